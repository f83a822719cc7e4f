/*
 * Draws a card for one playable account, with its tank, rank, nickname, level and a button. The
 * constructor lays out the children once at fixed offsets, and Setup fills in what comes from the
 * profile. The owner supplies the rest through Place, Fate, IsChosen and Action. Paint adds the
 * backdrop and the border, whose style depends on IsChosen.
 */
using Duskroll.Battle.View;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Linking.Windows;

/// One of the accounts that can be played: its tank in the evening light, whose it is, and what becomes of it.
public sealed class LinkAccountProfile : Panel
{
    private static readonly Picture _dusk = new("effects/dusk");
    private static readonly PanelStyle _shade = new(Look.Raised.Fade(0), new(0x1A2229)) { Cut = Look.CutLarge };
    private static readonly PanelStyle _plain = new(Color.Clear) { Cut = Look.CutLarge, Border = 2, BorderColor = Look.Line };
    /// <summary>
    /// Copies the plain style, so the cut corners and the clear fill stay the same and only the
    /// border changes.
    /// </summary>
    private static readonly PanelStyle _chosen = _plain with { Border = 3, BorderColor = Look.Amber };

    private readonly Label _place = new(Look.Strong with { Size = 20, Weight = 700 }) { Wraps = false };
    private readonly ModelView _tank = new() { Anchor = Anchor.TopEdge, Margins = new(20, 70, 20, 0), Height = 370, Yaw = 232, Pitch = 6, StandsBelow = true };
    private readonly Image _rank = new() { Anchor = Anchor.Fill, Margins = new(12), StopsPointer = false };
    /// <summary>
    /// Markup is off because the nickname is a player's text and has to appear as typed.
    /// </summary>
    private readonly Label _name = new(Look.Heading with { Size = 40 }) { HasMarkup = false, Wraps = false };
    private readonly Label _career = new(Look.Body with { Size = 23 }) { HasMarkup = false, Wraps = false };
    private readonly Label _fate = new(Look.Body with { Size = 22 }) { Anchor = Anchor.TopEdge, Margins = new(30, 582, 30, 0), Height = 80 };

    public LinkAccountProfile() : base(Look.Plate with { Cut = Look.CutLarge })
    {
        var chip = new Panel(Look.Field) { Anchor = Anchor.TopLeft, Position = new(24, -24), Height = 42, Children = [_place] };
        chip.Components.Add(new HorizontalLayout { Padding = new(20, 0), Align = Anchor.Centre, Stretch = false });
        // The text column starts at 142: the rank plate's left edge at 30, its width of 92 and a
        // gap of 20.
        Children =
        [
            _tank, chip,
            new Panel(Look.Field) { Anchor = Anchor.TopLeft, Position = new(30, -456), Size = new(92), Children = [_rank] },
            new VerticalLayout { Anchor = Anchor.TopEdge, Margins = new(142, 458, 30, 0), Spacing = 2, Children = [_name, _career] },
            _fate,
            Action = new WaitButton("", Look.Plain) { Anchor = Anchor.BottomEdge, Margins = new(30, 0, 30, 30), Height = 90 },
        ];
    }

    /// <summary>
    /// Created by the constructor within the list of children, with an empty label that the owner
    /// has to fill.
    /// </summary>
    public WaitButton Action { get; }

    /// The one that was found, and the next step.
    public bool IsChosen { get; set => SetPainted(ref field, value); }

    public string Place
    {
        set => _place.Text = value;
    }

    public string Fate
    {
        set => _fate.Text = value;
    }

    /// <summary>
    /// Leaves Place, Fate and the button as they are, so set those separately when the card changes
    /// to another account.
    /// </summary>
    public void Setup(Profile profile)
    {
        (_name.Text, _rank.Picture) = (profile.Nickname, profile.Rank.Sprite);
        _career.Text = Texts.RankAndLevel.GetLocalized(profile.Rank.Title, profile.PlayerLevel.Title);
        _tank.ShowTankOf(profile);
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        painter.PictureInCut(Rect with { Y = Rect.Y + 388, Height = Rect.Height - 388 }, Look.CutLarge, _dusk, Color.White);
        // Overlaps the upper 172 units of the picture, which begins at 388, and ends at 560, just
        // above the fate text at 582.
        painter.Panel(Rect with { Height = 560 }, _shade);
        // The border comes last, as the picture and the shade would otherwise cover it.
        painter.Panel(Rect, IsChosen ? _chosen : _plain);
    }
}
