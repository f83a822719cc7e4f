/*
 * Maps each listed pop-up button style to a colour by searching a small fixed table.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Colours of the button styles.</summary>
public sealed class PopUpStyleGuide
{
    private readonly List<ButtonStyle> _buttonStyles =
    [
        new(PopUpButtonData.StyleType.OK, Look.Amber),
        new(PopUpButtonData.StyleType.CANCEL, Look.Line),
        new(PopUpButtonData.StyleType.Activity, Look.Gold),
        new(PopUpButtonData.StyleType.Loss, Look.Bad),
    ];

    /// <summary>
    /// Find returns a default entry when nothing matches, so a style without an entry gives the
    /// default Color instead of an exception.
    /// </summary>
    public Color GetColor(PopUpButtonData.StyleType style) => _buttonStyles.Find(s => s.Style == style).Color;

    private readonly record struct ButtonStyle(PopUpButtonData.StyleType Style, Color Color);
}
