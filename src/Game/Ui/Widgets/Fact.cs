using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// A number with the word for it below, one of several in a grid.
public sealed class Fact : VerticalLayout
{
    public Fact(string word, string value = "")
    {
        Spacing = -4;
        Children = [Number = new Counter(Look.Value with { Size = 30 }) { Text = value, Wraps = false }, new Label(word, Look.Small) { Wraps = false }];
    }

    public Counter Number { get; }
}
