using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>Placeholder of an empty list: a text, and a button that helps to fill it.</summary>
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
