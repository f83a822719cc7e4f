/*
 * Sizes a window from its content. The column reports each resize, which has the frame measured
 * again; MeasureHeight adds the title strip, the gaps and the action row to the column's natural
 * height. Arrange applies the same distances as margins and has to run again whenever the action
 * row or the scroll view is switched on or off.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Frame of a window over a screen: title, close button, content and action buttons, the main one last. Its height follows the
/// content, which scrolls if necessary.</summary>
public sealed class WindowFrame : Panel
{
    public const float Edge = 40;

    private const float ActionHeight = 96;
    private const float Gap = 28;
    private const float MaxFrameHeight = 960;

    private readonly Heading _heading;
    private readonly Column _column;
    private readonly ScrollView _scroll;
    private readonly HorizontalLayout _actions;
    private readonly CloseButton _close;

    public WindowFrame(Window window, string title, params Widget[] content) : base(Look.Window)
    {
        window.CoversGround = true;
        Components.Add(new Backdrop());
        Width = 1000;
        Children =
        [
            _heading = new Heading(title),
            _scroll = new ScrollView { Anchor = Anchor.Fill, Content = _column = new Column { Spacing = 14, Children = content } },
            _actions = new HorizontalLayout
            {
                Anchor = Anchor.BottomEdge, Margins = new(Edge, 0, Edge, Edge), Height = ActionHeight, Spacing = 20, Align = Anchor.Centre,
                Active = false,
            },
            _close = new CloseButton { Clicked = window.Back },
        ];
        _column.Resized = ContentChanged;
        Arrange();
    }

    public string Title
    {
        get => _heading.Title;
        set => _heading.Title = value;
    }

    /// <summary>The buttons at the bottom, which share the width.</summary>
    public IReadOnlyList<Widget> Actions
    {
        get => [.. _actions.Children.OfType<Widget>()];
        init
        {
            _actions.Children = value;
            // Replaces whatever size the buttons had; equal Grow lets them share the row evenly.
            foreach (var action in value)
                (action.Size, action.Grow) = (new(180, ActionHeight), 1);
            _actions.Active = value.Count > 0;
            // The constructor arranged the frame before this initialiser ran, still without room
            // for buttons.
            Arrange();
        }
    }

    /// <summary>Whether the content fills a window of fixed height and scrolls itself, for long lists (with Grow = 1).</summary>
    public bool FillsHeight
    {
        init
        {
            if (!value)
                return;
            // The column must leave the scroll view before that is switched off, or it would
            // vanish with it.
            _column.Object.SetParent(Object, keepPlace: false);
            _scroll.Active = false;
            Arrange();
        }
    }

    /// <summary>
    /// Room under the content: 40 without actions, 40 + 96 + 28 = 164 with them.
    /// </summary>
    private float Below => Edge + (_actions.Active ? ActionHeight + Gap : 0);

    /// <summary>
    /// The content is measured at the width left between the edges, 920 for a frame of 1000. Above
    /// 960 the frame stops growing and the scroll view takes over.
    /// </summary>
    protected override float MeasureHeight(float width) =>
        MathF.Min(MaxFrameHeight, Heading.StripHeight + Gap + _column.Placement.GetNaturalHeight(width - (2 * Edge)) + Below);

    private void Arrange()
    {
        _scroll.Margins = new(Edge, Heading.StripHeight + Gap, Edge, Below);
        // An inactive scroll view stands for FillsHeight; the column then lies directly in the
        // frame and takes over its margins.
        if (!_scroll.Active)
            (_column.Anchor, _column.Margins) = (Anchor.Fill, _scroll.Margins);
        ContentChanged();
    }

    private sealed class Column : VerticalLayout
    {
        public Action? Resized { get; set; }

        protected override void OnResized() => Resized?.Invoke();
    }
}
