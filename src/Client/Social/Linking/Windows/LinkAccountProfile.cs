/*
 * Draws an account as a card: the tank in front of a dusk picture, then rank, name, career, fate
 * and a button. The owner fills it through Place, Fate and Setup and configures the button through
 * Action. DriveOut restarts a timer that OnFrame advances, enlarging the tank until DriveTime has
 * passed, while Setup ends that animation at once.
 */
using Duskroll.Battle.View;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Linking.Windows;

/// <summary>An account to choose: its tank, its player, and what happens to it.</summary>
public sealed class LinkAccountProfile : Panel
{
    private static readonly Color _ground = new(0x1C252D);
    private static readonly Picture _dusk = new("effects/dusk");
    private static readonly PanelStyle _shade = new(_ground.Fade(0), _ground);
    private static readonly PanelStyle _plain = new(Color.Clear) { Cut = Look.CutLarge, Border = 2, BorderColor = Look.Line };
    private static readonly PanelStyle _chosen = _plain with { Border = 3, BorderColor = Look.Amber };

    /// <summary>Height of the picture, and of its fade into the ground with the text.</summary>
    private const float Horizon = 456;
    private const float Fading = 190;

    /// <summary>
    /// In seconds. The window also waits this long after DriveOut before it loads the other
    /// account, so the two stay in step.
    /// </summary>
    public const float DriveTime = 0.9f;

    private readonly Label _place = new(Look.Strong with { Size = 20, Weight = 700 }) { Wraps = false };
    private readonly ModelView _tank = new()
    {
        Anchor = Anchor.TopEdge, Margins = new(26, 60, 14, 0), Height = 372, Yaw = 136, Pitch = 5, StandsBelow = true,
    };
    /// <summary>
    /// The offset of 456 equals Horizon, so the badge begins where the picture ends.
    /// </summary>
    private readonly Image _rank = new() { Anchor = Anchor.TopLeft, Position = new(30, -456), Size = new(92), StopsPointer = false };
    /// <summary>
    /// Markup is off so that a nickname containing tags is shown literally.
    /// </summary>
    private readonly Label _name = new(Look.Heading with { Size = 40 }) { HasMarkup = false, Wraps = false };
    private readonly Label _career = new(Look.Body with { Size = 23 }) { HasMarkup = false, Wraps = false };
    private readonly Label _fate = new(Look.Body with { Size = 22 })
    {
        Anchor = Anchor.TopEdge, Margins = new(30, 582, 30, 0), Height = 80,
    };

    /// <summary>
    /// Starts at the end value, so nothing moves before DriveOut sets it to 0.
    /// </summary>
    private float _driven = DriveTime;

    public LinkAccountProfile() : base(new PanelStyle(_ground) { Cut = Look.CutLarge })
    {
        var chip = new Panel(Look.Field) { Anchor = Anchor.TopLeft, Position = new(24, -24), Height = 42, Children = [_place] };
        chip.Components.Add(new HorizontalLayout { Padding = new(20, 0), Align = Anchor.Centre, Stretch = false });
        Children =
        [
            _tank, chip,
            _rank,
            new VerticalLayout { Anchor = Anchor.TopEdge, Margins = new(142, 458, 30, 0), Spacing = 2, Children = [_name, _career] },
            _fate,
            Action = new WaitButton("", Look.Plain) { Anchor = Anchor.BottomEdge, Margins = new(30, 0, 30, 30), Height = 90 },
        ];
    }

    /// <summary>
    /// Created in the constructor and without a setter, so owners change its properties in place.
    /// </summary>
    public WaitButton Action { get; }

    /// <summary>True for the account that was found, which the next step is about.</summary>
    public bool IsChosen { get; set => SetPainted(ref field, value); }

    public string Place
    {
        set => _place.Text = value;
    }

    public string Fate
    {
        set => _fate.Text = value;
    }

    /// <summary>Starts the animation for the account that is now played: its tank drives to the front.</summary>
    public void DriveOut() => _driven = 0;

    /// <summary>
    /// Also cancels a running drive, so a refresh of the window during the animation puts the tank
    /// back to its normal size.
    /// </summary>
    public void Setup(Profile profile)
    {
        (_driven, _tank.Fill) = (DriveTime, 1);
        (_name.Text, _rank.Picture) = (profile.Nickname, profile.Rank.Sprite);
        _career.Text = Texts.RankAndLevel.GetLocalized(profile.Rank.Title, profile.PlayerLevel.Title);
        _tank.ShowTankOf(profile);
    }

    protected override void OnFrame()
    {
        if (_driven >= DriveTime)
            return;
        _driven += Clock.UnscaledDelta;
        // The square makes the start slow: the fill is 1.15 at half time and 1.6 at the end. The
        // clamp stops a long last frame from overshooting.
        _tank.Fill = 1 + (0.6f * Maths.Clamp01(_driven / DriveTime) * Maths.Clamp01(_driven / DriveTime));
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        // Y grows upwards, so the picture takes the top 456 units: in a card 828 high it begins
        // 372 above the lower edge. The fade keeps that Y and covers the lowest 190 units of the
        // picture.
        var sky = Rect with { Y = Rect.Y + Rect.Height - Horizon, Height = Horizon };
        painter.PictureInCut(sky, Look.CutLarge, _dusk, Color.White);
        painter.Panel(sky with { Height = Fading }, _shade);
        painter.Panel(Rect, IsChosen ? _chosen : _plain);
    }
}
