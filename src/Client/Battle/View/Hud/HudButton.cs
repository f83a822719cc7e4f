/*
 * Builds a square button of 64 whose icon is inset by the margin on each side, which leaves 40 by
 * default, and adds a key cap only when a key is given.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>A button of the battle's interface, with its key.</summary>
public sealed class HudButton : Button
{
    private static readonly ButtonStyle _style = new(Look.BattlePlate with { Cut = Look.CutSmall }, Look.Ink);

    public HudButton(string icon, Key? key, float margin = 12) : base(_style)
    {
        (Size, CanFocus) = (new(64), false);
        Object.AddChild(new Image(Icons.Get(icon)) { Anchor = Anchor.Fill, Margins = new(margin), StopsPointer = false }.Object);
        if (key is { } named)
            Object.AddChild(new KeyCap(named).Object);
    }
}
