using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// A number with the word for it above, one of several in a grid.
public sealed class Fact : VerticalLayout
{
    public Fact(string word, string value = "")
    {
        Spacing = 2;
        Children = [new Label(word, Look.Caption) { Wraps = false }, Number = new Counter(Look.Value with { Size = 32 }) { Text = value, Wraps = false }];
    }

    public Counter Number { get; }
}
