/*
 * Stacks a caption and a Counter in either order.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A number with its label above or below.</summary>
public sealed class Fact : VerticalLayout
{
    public Fact(string word, string value = "", bool isNumberFirst = false)
    {
        Spacing = 2;
        // The text is written directly, not through Value, so the first Value assigned later
        // replaces it without counting up.
        Number = new Counter(Look.Value with { Size = 32 }) { Text = value, Wraps = false };
        var name = new Label(word, isNumberFirst ? Look.Small : Look.Caption) { Wraps = false };
        Children = isNumberFirst ? [Number, name] : [name, Number];
    }

    public Counter Number { get; }
}
