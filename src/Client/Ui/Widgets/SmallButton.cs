/*
 * Button with a fixed height and a minimum width, its label kept on one line.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A button in normal case for rows and other content.</summary>
public sealed class SmallButton : WaitButton
{
    public SmallButton(string text, ButtonStyle? style = null) : base(text, style)
    {
        Label?.Style = Look.Action with { Size = 25, Weight = 700, Capitals = false, Color = Style.Text };
        Label?.Wraps = false;
    }

    /// <summary>
    /// Takes 10 off the base width but stays at least 150: 200 becomes 190, 155 becomes 150.
    /// </summary>
    protected override float MeasureWidth() => MathF.Max(150, base.MeasureWidth() - 10);

    protected override float MeasureHeight(float width) => 68;
}
