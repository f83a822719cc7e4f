/*
 * Builds the window's frame around a scroll view with a vertical layout, and keeps them in fields
 * for the code that adds rows and scrolls.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Ui.Unused;

public abstract partial class ListWindow<T, IT>
{
    private VerticalLayout _content = null!;
    private ScrollView _scrollRect = null!;
    private WindowFrame _frame = null!;

    /// <summary>
    /// Stored in the frame itself, so it can be used only once Build has run.
    /// </summary>
    public string Title
    {
        get => _frame.Title;
        set => _frame.Title = value;
    }

    protected override void Build() => Children =
    [
        _frame = new WindowFrame(
            this, "", _scrollRect = new ScrollView { Grow = 1, Content = _content = new VerticalLayout { Spacing = 14 } })
        {
            Size = new(1100, 860), FillsHeight = true,
        },
    ];
}
