/*
 * Draws a tall card with the player's tank in front of a dusk picture that fades into the plate,
 * and an optional invitation to find a legion. The constructor builds both child groups, with the
 * invitation hidden. The owner then sets LeadsToLegions to reveal it and calls Show to load the
 * tank, while Paint draws the backdrop itself instead of using a child widget.
 */
using Duskroll.Battle.View;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>Placeholder for the legion's mission: the player's tank, and a link to the legions.</summary>
public sealed class OwnTankCard : Panel
{
    /// <summary>Height below the picture, and height of the picture's fade into the card.</summary>
    private const float BelowPicture = 104;
    private const float Fading = 300;

    private static readonly Picture _dusk = new("effects/dusk");
    private static readonly PanelStyle _shade = new(Look.Steel.Fade(0), Look.Steel);

    private readonly ModelView _tank = new()
    {
        Anchor = Anchor.Fill, Margins = new(30, 110, 30, 254), Yaw = 142, Pitch = 5, StandsBelow = true,
        StopsPointer = false,
    };
    private readonly VerticalLayout _way = new()
    {
        Active = false, Anchor = Anchor.BottomEdge, Margins = new(30, 0, 30, 60), Height = 150, Spacing = 18, Align = Anchor.Centre,
        Stretch = false,
    };

    public OwnTankCard() : base(Look.MarkedPlate)
    {
        Size = new(720, 894);
        _way.Children =
        [
            new Label(Texts.BiggerTogether, Look.Heading with { Shadow = new(0, 2) }) { Wraps = false },
            new SmallButton(Texts.FindLegion)
            {
                Clicked = static () => LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.SearchLegion),
            },
        ];
        Children = [_tank, _way];
    }

    /// <summary>True when the player may join a legion.</summary>
    public bool LeadsToLegions
    {
        set => _way.Active = value;
    }

    public void Show() => _tank.ShowOwnTank();

    protected override void Paint(Painter painter)
    {
        // The order matters: the plate comes first, the picture covers it, and the fade goes last
        // to hide the picture's hard lower edge.
        base.Paint(painter);
        // On the card of 720 by 894 this gives a picture of 716 by 786: 2 stay free at each side,
        // 104 below and 4 above.
        var picture = new Rect(Rect.X + 2, Rect.Y + BelowPicture, Rect.Width - 4, Rect.Height - BelowPicture - 4);
        painter.PictureInCut(picture, Look.Cut, _dusk, Color.White);
        painter.Panel(picture with { Height = Fading }, _shade);
    }
}
