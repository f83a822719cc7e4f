using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Remaining time and team scores, with additional information of the mode below.</summary>
public sealed class MatchClock : Widget
{
    private static readonly TextStyle _numbers = Look.Heading with { Size = 46, Weight = 900 };

    private Widget _gameTimePanel = null!;
    private Label _gameTime = null!;
    private Widget _gameTimeAlertLabel = null!;
    private NumberLabel _gameTimeAlert = null!;
    private AnimationPlayer _gameTimeAnimator = null!;
    private AnimationClip _gameTimeAnimation = null!;
    private Widget _clockNotes = null!;
    private Widget _teamScorePanel = null!;
    private NumberLabel _teamAScore = null!;
    private NumberLabel _teamBScore = null!;
    private Widget _teamAliveText = null!;
    private Widget _alivePanel = null!;
    private NumberLabel _aliveText = null!;

    /// <summary>Hiding the clock also hides the countdown.</summary>
    public bool IsShown
    {
        get => _gameTimePanel.Active;
        set
        {
            _gameTimePanel.Active = value;
            _gameTimeAlertLabel.Active &= value;
        }
    }

    /// <summary>Container for messages below the clock.</summary>
    public Widget Notes => _clockNotes;

    /// <summary>The screen's upper edge down to the lowest part of the clock, with the buttons beside it; empty while the clock is
    /// hidden.</summary>
    public Rect Strip
    {
        get
        {
            var lowest = _alivePanel.ActiveInScene ? _alivePanel : _teamAliveText.ActiveInScene ? _teamAliveText : _gameTimePanel;
            var display = Host.Get<Display>();
            // Reaches beyond the edge, where names of high tanks would be.
            return lowest.VisibleBounds is { Width: > 0 } clock ? new(0, clock.Y, display.Width, display.Height) : default;
        }
    }

    /// <summary>Screen area of the final countdown; empty when it isn't shown.</summary>
    public Rect Countdown => _gameTimeAlertLabel.VisibleBounds;

    public void SetRules(GameRulesInfo rules)
    {
        _teamScorePanel.Active = rules.IsTeams;
        _alivePanel.Active = rules.Mode == GameMode.LastManStanding;
        _teamAliveText.Active = rules.Mode == GameMode.HardcoreDeathMatch;
        // Some modes have their own display directly below the clock.
        var isBelow = rules.Mode is GameMode.LastManStanding or GameMode.HardcoreDeathMatch or GameMode.CaptureTheFlag;
        _clockNotes.Position = new(0, isBelow ? -66 : -20);
    }

    /// <summary>Hides what battles of one life show below the clock.</summary>
    public void HideLives() => _alivePanel.Active = _teamAliveText.Active = false;

    public void SetScores(int allies, int enemies) => (_teamAScore.Number, _teamBScore.Number) = (allies, enemies);

    public void SetTime(int seconds) => _gameTime.Text = $"{seconds / 60 % 60:d2}:{seconds % 60:d2}";

    /// <summary>Shows the final countdown in large digits.</summary>
    public void Alert(int seconds)
    {
        _gameTimeAlertLabel.Active = true;
        _gameTimeAlert.Number = seconds;
        _gameTimeAnimator.Play(_gameTimeAnimation);
    }

    protected override void Build()
    {
        Size = new(520, 76);
        _gameTimeAnimation = new("Pulse") { { Curve.Smooth((0, 1.35f), (0.25f, 1)), zoom => _gameTimeAlert.Placement.Zoom = zoom } };
        Children =
        [
            _gameTimePanel = new Image(Icons.Get("score-plate"))
            {
                Anchor = Anchor.Fill, StopsPointer = false, Children =
                [
                    _gameTime = new Label(_numbers with { Weight = 800 }) { Position = new(0, 2) },
                    // The player's own score is where the result and the score table have it.
                    _teamScorePanel = new Widget
                    {
                        KeepsSides = false, Children =
                        [
                            _teamAScore = new NumberLabel(_numbers with { Color = Look.Ally }) { Position = new(-170, 2) },
                            _teamBScore = new NumberLabel(_numbers with { Color = Look.Enemy }) { Position = new(170, 2) },
                        ],
                    },
                ],
            },
            _clockNotes = new VerticalLayout
            {
                Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Position = new(0, -6), Align = Anchor.Top, Stretch = false, Children =
                [
                    _gameTimeAlertLabel = new HorizontalLayout
                    {
                        Active = false, Components = { (_gameTimeAnimator = new AnimationPlayer()) },
                        Children =
                        [
                            _gameTimeAlert = new NumberLabel(
                                _numbers with { Size = 76, Color = Look.Bad, Outline = 3, OutlineColor = Look.Night }),
                        ],
                    },
                ],
            },
            _teamAliveText = new Label(Texts.TanksLeft, Look.Caption with { Color = Look.Ink, Outline = 2, OutlineColor = Look.Night })
            {
                Position = new(0, -54), Active = false,
            },
            _alivePanel = new Panel(Look.BattlePlate with { Cut = Look.CutSmall })
            {
                Position = new(0, -70), Size = new(300, 48), StopsPointer = false, Active = false,
                Children = [_aliveText = new NumberLabel(Look.Strong, Texts.Alive)],
            },
        ];
    }

    protected override void OnFrame()
    {
        if (!_alivePanel.Active)
            return;
        var alive = 0;
        foreach (var tank in App.NetworkManager.SpawnedOnClient)
            alive += tank.Exists() && tank.IsAlive ? 1 : 0;
        _aliveText.Number = alive;
    }
}
