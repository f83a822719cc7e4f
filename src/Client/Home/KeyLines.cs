/*
 * Builds a fixed two-line key list once, in the constructor: `MakeRow` pairs a key cap with its
 * label, and each line sets several pairs side by side.
 */
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Home;

/// <summary>List of all keys in a battle.</summary>
internal sealed class KeyLines : VerticalLayout
{
    public KeyLines()
    {
        (Width, Spacing, Align, Stretch) = (980, 10, Anchor.TopLeft, false);
        // Chat, scores, pointer and card keys come from members of other classes and follow
        // changes there; W, A, S, D and "1 2 3 …" are written here and need changing by hand.
        Children =
        [
            new HorizontalLayout
            {
                Height = 34, Spacing = 26, Stretch = false, Align = Anchor.Left, Children =
                [
                    MakeRow(new(Key.W, Key.A, Key.S, Key.D), Battle.Texts.Drive), MakeRow(new(Battle.Texts.TurnKeys), Battle.Texts.Turn),
                    MakeRow(new(Battle.Texts.FireKeys), Battle.Texts.Fire), MakeRow(new(Battle.Texts.ZoomKeys), Battle.Texts.Zoom),
                ],
            },
            new HorizontalLayout
            {
                Height = 34, Spacing = 26, Stretch = false, Align = Anchor.Left, Children =
                [
                    MakeRow(new("1 2 3 …"), Battle.Texts.Shells), MakeRow(new(GameplayBattleDeck.Keys), Garage.Texts.Cards),
                    MakeRow(new(QuickChat.OpenKey), Texts.Chat), MakeRow(new(GameHud.ScoresKey), Battle.Texts.Scores),
                    MakeRow(new(GameHud.PointerKey), Texts.Pointer),
                ],
            },
        ];
    }

    /// <summary>
    /// The label must not wrap: two lines of size 21 need at least 42, but the row is 34 high.
    /// </summary>
    private static HorizontalLayout MakeRow(KeyCap keys, string what)
    {
        // Makes the row reserve space for the cap, so that the label starts after it.
        keys.IgnoresLayout = false;
        return new()
        {
            Height = 34, Spacing = 10, Stretch = false, Align = Anchor.Left,
            Children = [keys, new Label(what, Look.Body with { Size = 21, Shadow = new(0, 2) }) { Wraps = false }],
        };
    }
}
