using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Home;

/// <summary>All keys of a battle, and what they do.</summary>
internal sealed class KeyLines : VerticalLayout
{
    public KeyLines()
    {
        (Width, Spacing, Align, Stretch) = (980, 10, Anchor.TopLeft, false);
        Children =
        [
            new HorizontalLayout
            {
                Height = 34, Spacing = 26, Stretch = false, Align = Anchor.Left, Children =
                [
                    Tell(new(Key.W, Key.A, Key.S, Key.D), Battle.Texts.Drive), Tell(new(Battle.Texts.TurnKeys), Battle.Texts.Turn),
                    Tell(new(Battle.Texts.FireKeys), Battle.Texts.Fire), Tell(new(Battle.Texts.ZoomKeys), Battle.Texts.Zoom),
                ],
            },
            new HorizontalLayout
            {
                Height = 34, Spacing = 26, Stretch = false, Align = Anchor.Left, Children =
                [
                    Tell(new("1 2 3 …"), Battle.Texts.Shells), Tell(new(GameplayBattleDeck.Keys), Garage.Texts.Cards),
                    Tell(new(QuickChat.OpenKey), Texts.Chat), Tell(new(GameHud.ScoresKey), Battle.Texts.Scores),
                    Tell(new(GameHud.PointerKey), Texts.Pointer),
                ],
            },
        ];
    }

    private static HorizontalLayout Tell(KeyCap keys, string what)
    {
        keys.IgnoresLayout = false;
        return new()
        {
            Height = 34, Spacing = 10, Stretch = false, Align = Anchor.Left,
            Children = [keys, new Label(what, Look.Body with { Size = 21, Shadow = new(0, 2) }) { Wraps = false }],
        };
    }
}
