/*
 * Shows the leagues side by side as clickable steps, with details of one league above them.
 * MakePage builds the steps from App.Leagues and creates the labels, which Refresh then fills, so
 * it has to run first. A click on a step stores the league in _chosen and refreshes the page;
 * without a choice the player's own league is described. Step keeps its own colours, which Refresh
 * updates for the own and the chosen league.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>The leagues as steps, whose heights show their rewards. The player's tank stands on the current one.</summary>
public sealed class LeagueProgressionPopUp : CareerWindow
{
    private const float MinStepHeight = 320;
    /// <summary>
    /// Height per unit of silver that a victory brings beyond the first league's reward. A league
    /// that brings 200 more is 180 higher, so 500 in all.
    /// </summary>
    private const float HeightOfSilver = 0.9f;

    private readonly ModelView _tank = new()
    {
        Size = new(290, 150), StandsBelow = true, Yaw = 100, Pitch = 6, GoesAhead = true,
    };
    private Label _title = null!;
    private Label _brings = null!;
    private Label _score = null!;
    private Label _goal = null!;
    private Meter _meter = null!;
    private TimeChip _time = null!;
    private Step[] _steps = [];
    /// <summary>
    /// Null stands for the player's own league, so the page follows the player into a new league
    /// until a step is clicked.
    /// </summary>
    private LeagueData? _chosen;
    /// <summary>
    /// The tank that the view was last filled with, so that a refresh or a click on a step doesn't
    /// set it up again.
    /// </summary>
    private UniqueId _shownTank;

    protected override Page Own => Page.Leagues;

    protected override string Title => Texts.Leagues;

    protected override Purse[] Purses => [Purse.Fuel, Purse.Silver, Purse.Gold];

    public override void Show()
    {
        // Forgets the choice from the last visit, so that the window opens with the player's own
        // league.
        _chosen = null;
        base.Show();
    }

    protected override IEnumerable<Widget> MakePage() =>
    [
        new Widget
        {
            // Each step spans an equal part of this widget's width: of five leagues, the third
            // reaches from 0.4 to 0.6. The tank is a child of the same widget, so it can be placed
            // by the same fractions.
            Anchor = Anchor.BottomEdge, Margins = new(31, 0, 33, 0), Children =
            [
                .. _steps = [.. App.Leagues.Select((league, i) => new Step(league)
                {
                    Anchor = new(new Vector2(PlaceOf(i), 0), new Vector2(PlaceOf(i + 1), 0)), Margins = new(9, 0, 9, 0),
                    Height = MinStepHeight + (HeightOfSilver * (league.RewardWin - App.Leagues[0].RewardWin)),
                    Clicked = () => Choose(league),
                })],
                _tank,
            ],
        },
        _title = new Label(Headline) { Anchor = Anchor.TopLeft, Position = new(78, -226), Size = new(760, 104), Wraps = false },
        _brings = new Label(Look.Body with { Size = 26, Shadow = new(0, 2) })
        {
            Anchor = Anchor.TopLeft, Position = new(80, -330), Size = new(960, 80), Align = Anchor.TopLeft, Wraps = false,
        },
        _score = new Label(Look.Value with { Size = 40, Weight = 800 })
        {
            Anchor = Anchor.TopLeft, Position = new(82, -398), Size = new(300, 50), Wraps = false,
        },
        _goal = new Label(Look.Strong)
        {
            Anchor = Anchor.TopLeft, Position = new(300, -406), Size = new(400, 40), Align = Anchor.Right, Wraps = false,
        },
        _meter = new Meter { Anchor = Anchor.TopLeft, Position = new(80, -456), Size = new(620, 20) },
        new HorizontalLayout
        {
            Anchor = Anchor.TopLeft, Position = new(80, -498), Spacing = 22, Align = Anchor.Left, Stretch = false,
            Children =
            [
                _time = new TimeChip { Words = Ui.Texts.TimeLeft },
                new Label(Texts.NobodyFalls, Look.Strong with { Size = 22, Shadow = new(0, 2) }) { Wraps = false },
            ],
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        base.Refresh(profile);
        var own = profile.League;
        var league = _chosen ?? own;
        (_title.Text, _time.Until) = (league.Title, profile.NextLeagueReset);
        // Written anew at each refresh, before ShowWay, which may append a second line. In the
        // other order that line would be lost.
        _brings.Text = Texts.WinBrings.GetLocalized(
            $"{league.RewardWin:N0}",
            $"{league.RewardLose:N0}",
            $"{profile.ConvertToGlobalTechPoints(league.TechPointsWin)}");
        ShowWay(profile, own, league);
        foreach (var step in _steps)
            step.Show(own, league);
        // The half step centres the tank: at index 2 of five it stands at 0.5. It is placed 12
        // below the step's upper edge, halfway down the roof of 24. The own league has to be in
        // App.Leagues, since its index also picks the step.
        var place = App.Leagues.IndexOf(own);
        (_tank.Anchor, _tank.Pivot, _tank.Position) = (new(PlaceOf(place + 0.5f), 0), new(0.5f, 0), new(0, _steps[place].Height - 12));
        PresentEvening();
        if (profile.EquippedTankId == _shownTank)
            return;
        _shownTank = profile.EquippedTankId;
        Battle.View.OwnTank.ShowOwnTank(_tank);
    }

    /// <summary>Left edge of a step, as a fraction of the width.</summary>
    private static float PlaceOf(float step) => step / App.Leagues.Count;

    /// <summary>Shows the weekly points towards the next league; for other leagues, what they require.</summary>
    private void ShowWay(LocalProfile profile, LeagueData own, LeagueData league)
    {
        // Null in the highest league, where neither the meter nor a goal is shown.
        var next = App.Leagues.GetNext(own);
        var isOwn = league == own;
        _meter.Active = isOwn && next != null;
        _score.Text = isOwn ? $"{profile.LeagueScore:N0}" : "";
        // The lower limit of 1 avoids a division by zero if a league requires no points. With 300
        // of 1,200 points the meter stands at 0.25.
        _meter.Value = (float)profile.LeagueScore / Math.Max(1, own.ScoreToRise);
        _goal.Text = isOwn ? next == null ? "" : Texts.PointsFor.GetLocalized($"{own.ScoreToRise:N0}", next.Title) : "";
        // The meter and the goal already tell the way up. The other cases get a line of text
        // instead.
        if (isOwn && next != null)
            return;
        // This is -1 for the first league, but the index is used only for leagues above the own
        // one, which have one before them. The points come from that league, as they are what it
        // takes to rise out of it.
        var before = App.Leagues.IndexOf(league) - 1;
        _brings.Text += "\n" + (isOwn ? Texts.AtTheTop
            : league < own ? Texts.YouWereThere
            : Texts.WayToLeague.GetLocalized($"{App.Leagues[before].ScoreToRise:N0}", App.Leagues[before].Title));
    }

    private void Choose(LeagueData league)
    {
        _chosen = league;
        Refresh();
    }

    /// <summary>A league, with its reward per victory.</summary>
    private sealed class Step : Button
    {
        /// <summary>
        /// Height of the strip at the top of the step that shows the roof picture. Paint shortens
        /// the front by the same amount, so the two meet without overlapping.
        /// </summary>
        private const float Roof = 24;

        /// <summary>
        /// The button's own background is transparent because Paint draws the front and the roof.
        /// </summary>
        private static readonly ButtonStyle _style = new(new(Color.Clear), Look.Ink);
        private static readonly PanelStyle _front = new(new(0x2C3A45), new(0x151C22));
        private static readonly PanelStyle _ownFront = new(new(0xF2A33A), new(0x7A450F));
        private static readonly Picture _roof = new("leagues/step");

        private readonly LeagueData _league;
        private readonly Image _shield;
        private readonly Label _name;
        private readonly Amount _silver;
        private readonly Amount _points;
        /// <summary>
        /// Set by Show and read by Paint, which has no access to the player's league.
        /// </summary>
        private bool _isOwn;

        public Step(LeagueData league) : base(_style)
        {
            _league = league;
            Children =
            [
                _shield = new Image(league.Sprite) { Anchor = Anchor.Top, Position = new(0, -44), Size = new(112), StopsPointer = false },
                _name = new Label(league.Title, Look.Strong with { Weight = 700 })
                {
                    Anchor = Anchor.TopEdge, Margins = new(6, 160, 6, 0), Height = 36, Align = Anchor.Centre, Wraps = false,
                },
                _silver = new Amount(Shop.Store.Currency.Soft, league.RewardWin, 34) { Anchor = Anchor.Top, Position = new(0, -198) },
                _points = new Amount(Icons.Get("tech-points"), $"{league.TechPointsWin}", 26)
                {
                    Anchor = Anchor.Top, Position = new(-4, -250),
                },
            ];
        }

        public void Show(LeagueData own, LeagueData chosen)
        {
            _isOwn = _league == own;
            // Dark ink on the amber front of the own league, muted for leagues below it and bright
            // for those above.
            var ink = _isOwn ? Look.OnAmber : _league < own ? Look.Muted : Look.Ink;
            (_name.Color, _silver.Color, _points.Color) = (ink, ink, _isOwn ? Look.OnAmber : Look.Muted);
            _shield.Alpha = _league < own ? 0.6f : 1;
            // While the own league is described, all steps are fully visible. Once another is
            // chosen, the rest fade to 0.75, except for that one and the own league.
            Alpha = chosen == own || _league == chosen || _isOwn ? 1 : 0.75f;
            // The front and the roof get their colours only in Paint, so a change of _isOwn needs
            // a new drawing.
            Repaint();
        }

        protected override void Paint(Painter painter)
        {
            painter.Panel(
                Rect with { Height = Rect.Height - Roof }, _isOwn ? _ownFront : _front, IsHovered ? new(1.15f, 1.15f, 1.15f) : Color.White);
            painter.Picture(Rect with { Y = Rect.Top - Roof, Height = Roof }, _roof, _isOwn ? new(0xFFD089) : new(0x52656F));
        }
    }
}
