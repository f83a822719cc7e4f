/*
 * Plays a film of three shots of four seconds, each with a tank before a map picture, and reports
 * whether it was seen in full. `OnStart` blocks the back action and picks the tanks; `OnFrame`
 * derives shot, curtain and countdown from `_time`, and `Show` swaps tank and picture. The film
 * doesn't close itself: the last shot stays until the close button, Escape or a scene change
 * destroys the object. `OnDestroyed` then releases the back action and calls `Ended`.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Services.Windows;

/// <summary>A built-in ad: a short film about tanks that the player doesn't own.</summary>
public sealed class HouseFilm : Component
{
    private const int Shots = 3;
    private const float ShotTime = 4;
    private const float Cut = 0.5f;

    /// <summary>Above popups and notifications.</summary>
    private const int CanvasOrder = 150;

    private readonly Image _ground = new() { Anchor = Anchor.Fill, KeepsShape = false, Margins = new(-40) };
    private readonly ModelView _view = new()
    {
        Anchor = Anchor.BottomRight, Position = new(-60, 90), Size = new(1150, 700), StandsBelow = true, Pitch = 6, Spin = 12,
    };
    private readonly Label _title = new(Look.Title with { Size = 110, Weight = 900, Spacing = 0, LineHeight = 0.95f })
    {
        Anchor = Anchor.TopLeft, Position = new(90, -210), Size = new(900, 330),
    };
    private readonly Label _note = new(Look.Strong with { Size = 34 })
    {
        Anchor = Anchor.BottomLeft, Position = new(92, 110), Size = new(900, 50), Wraps = false,
    };
    private readonly Panel _curtain = new(new PanelStyle(Color.Black)) { Anchor = Anchor.Fill, Margins = new(-600) };
    private readonly Label _rest = new(Look.Strong with { Size = 27 })
    {
        Anchor = Anchor.TopRight, Position = new(-170, -58), Align = Anchor.Right, Wraps = false,
    };
    private readonly Label _warning = new(Look.Small with { Size = 21 })
    {
        Anchor = Anchor.TopRight, Position = new(-170, -98), Align = Anchor.Right, Wraps = false,
    };
    private List<TankData> _tanks = [];
    private float _time;
    /// <summary>
    /// Matches no shot, so the first frame calls `Show` for shot 0.
    /// </summary>
    private int _shot = -1;

    /// <summary>Called once when the film is gone; true when it was watched to the end.</summary>
    public required Action<bool> Ended { get; init; }

    internal static float Length => Shots * ShotTime;

    private bool IsOver => _time >= Length;

    protected override void Build()
    {
        var screen = new Widget
        {
            Anchor = Anchor.Fill, StopsPointer = true, Children =
            [
                new Panel(new PanelStyle(Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600) },
                _ground,
                new Panel(new PanelStyle(Look.Night.Fade(0.1f), Look.Night.Fade(0.92f)))
                {
                    Anchor = Anchor.Fill, Margins = new(-600, 0), StopsPointer = false,
                },
                _view, _title, _note, _curtain, _rest, _warning,
                new CloseButton { Position = new(-50, -44), Clicked = () => Object.Destroy() },
            ],
        };
        screen.Components.Add(new EscapeHandler { EscapePressed = () => Object.Destroy() });
        Children = [new Canvas { Order = CanvasOrder, Children = [screen] }];
    }

    protected override void OnStart()
    {
        App.ScreenManager?.SetBackBlocked(this, true);
        // Tanks without a garage model are left out, since the film has to show one.
        var tanks = GameData.Current.Tanks.Where(static tank => tank.GaragePrefab?.Guid != null).ToList();
        var wanted = tanks.Where(static tank => App.UserProfile?.HasTank(tank) != true).ToList();
        // Each shot should have its own tank: if only two are missing from the player's garage,
        // the film draws from all tanks with a model, owned ones included.
        _tanks = wanted.Count >= Shots ? wanted : tanks;
        Utils.RandomizeItems(_tanks);
    }

    /// <summary>Uses unscaled time, since the game is paused.</summary>
    protected override void OnFrame()
    {
        _time += Clock.UnscaledDelta;
        // Capped, because time runs on after the end: 9 s gives shot 2, and 13 s would give 3 but
        // stays at 2.
        var shot = Math.Min((int)(_time / ShotTime), Shots - 1);
        if (shot != _shot)
            Show(_shot = shot);
        var inShot = _time - (shot * ShotTime);
        // Black at a cut and clear half a second away from it: 0.25 s after the start of a shot,
        // or before its end, alpha is 0.5. The last shot only fades in, because its picture stays
        // until the film is closed.
        _curtain.Alpha = 1 - Maths.Clamp01((shot == Shots - 1 ? inShot : MathF.Min(inShot, ShotTime - inShot)) / Cut);
        // The margins go from -40 to -184 in 12 seconds, which slowly enlarges the picture; the
        // cap stops this at the end.
        _ground.Margins = new(-40 - (12 * MathF.Min(_time, Length)));
        // Rounded up, so that the last fraction of a second still shows 1 and not 0.
        _rest.Text = IsOver ? Texts.RewardEarned : Texts.RewardIn.GetLocalized($"{MathF.Ceiling(Length - _time):0}");
        _warning.Text = IsOver ? "" : Texts.NoReward;
    }

    /// <summary>Runs when the film is closed or the scene changes.</summary>
    protected override void OnDestroyed()
    {
        // Delayed, so that the key that closes the film doesn't close another window too.
        if (App.ScreenManager is { Destroyed: false } menus)
            menus.After(0.1f, () => menus.SetBackBlocked(this, false));
        // Judged by the time at closing: 11.9 s reports false, 12 s or more true.
        Ended(IsOver);
    }

    private void Show(int shot)
    {
        // The remainder repeats tanks when there are fewer than shots: with two, the third shot
        // shows the first again.
        var (tank, places) = (_tanks[shot % _tanks.Count], GameData.Current.Maps);
        _view.Show(TankDesigns.Current.Of(tank));
        _view.Yaw = 120;
        // The shuffled tanks don't affect this choice, only their number does: five tanks and four
        // maps give maps 1, 2 and 3.
        _ground.Picture = places[(shot + _tanks.Count) % places.Count].Thumbnail;
        (_title.Text, _note.Text) = (Texts.Meet.GetLocalized(tank.Title), Texts.InTheGarage.GetLocalized($"{tank.Tier}"));
    }
}
