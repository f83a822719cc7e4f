/*
 * Draws one tab, either as a box or as an underlined word, and switches its page on and off. Its
 * TabBar calls Arrange once when the tab is added, which fixes the kind, and Show whenever another
 * tab opens. IsWord and IsOpen together decide the style, the width and the painted line. The tab
 * doesn't open itself: the click handler of the bar calls Locked if it is set, and opens the tab
 * otherwise.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>A tab of a <see cref="TabBar"/> with its page.</summary>
public sealed class Tab : Button
{
    private static readonly ButtonStyle _closed = new(
        new(Look.Night.Fade(0.85f)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Line }, Look.Muted);
    private static readonly ButtonStyle _open = new(
        new(Look.Raised, Look.Steel) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Amber }, Look.Ink);
    private static readonly ButtonStyle _closedWord = new(new(Color.Clear), Look.Muted);
    private static readonly ButtonStyle _openWord = new(new(Color.Clear), Look.Ink);
    private static readonly PanelStyle _line = new(Color.White);
    private const float LockRoom = 14;

    private Image? _lock;

    public Tab(string text, Widget? page = null) : base(text)
    {
        Page = page;
        Children = [Badge = new AlertBadge()];
    }

    public Widget? Page { get; }

    /// <summary>Notification badge.</summary>
    public AlertBadge Badge { get; }

    public bool IsOpen { get; private set; }

    /// <summary>Called instead of opening the tab while it is locked; null unlocks it.</summary>
    public Action? Locked
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            // The icon is made at the first lock and afterwards only hidden or shown.
            if (value != null && _lock == null)
            {
                _lock = new(Icons.Get("lock")) { Anchor = Anchor.Right, Size = new(30), Color = Look.Muted, StopsPointer = false };
                Object.AddChild(_lock.Object);
            }
            _lock?.Active = value != null;
            // Makes room for the lock.
            if (!IsWord)
                Label!.Margins = value == null ? new(14, 6) : new(12, 6, 34, 6);
            // The measured width includes LockRoom while the tab is locked.
            ContentChanged();
        }
    }

    private bool IsWord { get; set; }

    internal void Arrange(bool isWord)
    {
        IsWord = isWord;
        Height = isWord ? 58 : 64;
        Label!.Style = isWord ? Look.Strong with { Size = 27, Weight = 700 } : Look.Action with { Size = 24, Weight = 700, Spacing = 1 };
        Label.Wraps = false;
        // Also drops the margins that Locked sets on a tab locked before it was added, when IsWord
        // was still false.
        if (isWord)
            (Label.Align, Label.Margins) = (Anchor.Left, default);
        Badge.Position = isWord ? new(-20, -14) : new(-8, -8);
        // Comes last because the style depends on IsWord.
        Show(IsOpen);
    }

    internal void Show(bool isOpen)
    {
        IsOpen = isOpen;
        Style = (IsWord, isOpen) switch { (true, true) => _openWord, (true, false) => _closedWord, (false, true) => _open, _ => _closed };
        Page?.Active = isOpen;
    }

    /// <summary>
    /// A box measured at 200 becomes 230, or 244 when locked; a word of the same width becomes 196,
    /// or 210.
    /// </summary>
    protected override float MeasureWidth() =>
        (IsWord ? base.MeasureWidth() - 4 : MathF.Max(230, base.MeasureWidth())) + (Locked == null ? 0 : LockRoom);

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        if (IsOpen || IsWord)
        {
            // The line of a box starts to the right of its cut corner, so that it doesn't stick
            // out there; words have no cut.
            var corner = IsWord ? 0 : Look.CutSmall;
            painter.Panel(new(Rect.X + corner, Rect.Y, Rect.Width - corner, IsOpen ? 4 : 2), _line, IsOpen ? Look.Amber : Look.Line);
        }
    }
}
