using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>What stands where a list has nothing to show: that it is empty, how to fill it, and a button that leads there.</summary>
public sealed class EmptyNote : VerticalLayout
{
    public EmptyNote(string text, string action = "", Action? clicked = null)
    {
        (Spacing, Align, Stretch, Padding) = (24, Anchor.Centre, false, new(40, 56));
        Children = [new Label(text, Look.Note with { Align = TextAlign.Centre })];
        if (action.Length > 0)
            Object.AddChild(new Button(action) { Clicked = clicked }.Object);
    }
}
