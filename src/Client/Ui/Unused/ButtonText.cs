/*
 * Swaps a label's colour by listening to the press and release events of a GameButton, from
 * creation until destruction.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Changes the colour of a button's text while it is pressed.</summary>
public sealed class ButtonText : Component
{
    public required GameButton Button { get; init; }

    public required Label Text { get; init; }

    /// <summary>
    /// Applied only on release: until the first one, the label keeps whatever colour it has.
    /// </summary>
    public Color NormalColor { get; set; } = Color.White;

    public Color PressColor { get; set; } = Color.Black;

    protected override void OnCreated()
    {
        Button.OnDown += Press;
        Button.OnUp += Release;
    }

    protected override void OnDestroyed()
    {
        // Otherwise the button would keep a reference to this component and go on calling it.
        Button.OnDown -= Press;
        Button.OnUp -= Release;
    }

    private void Press() => Text.Color = PressColor;

    private void Release() => Text.Color = NormalColor;
}
