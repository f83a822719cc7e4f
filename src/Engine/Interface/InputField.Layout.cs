/*
 * Shapes the text, paints the field and converts between caret indices, layout positions and
 * pixels. Arrange rebuilds _layout only when the width or mirroring differs from _arranged, or
 * when Rearrange has set that to null. It must therefore run before anything reads _layout;
 * ScrollToCaret and GetCaretRect leave that to their callers. The layout measures downwards from
 * the corner that GetCorner returns, while the field's rectangle measures upwards, hence the
 * subtractions from corner.Y.
 */
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Interface;

// Layout of text and caret.
public partial class InputField
{
    private static readonly Color _selection = Look.Ally.Fade(0.35f);

    /// <summary>The text including what an input method is composing.</summary>
    private string ShownText => Composed.Length == 0 ? Text : Text.Insert(Math.Min(_editor.Caret, Text.Length), Composed);

    private int ShownCaret => _editor.Caret + (Composed.Length > 0 ? _composedCaret : 0);

    private bool IsRightToLeft
    {
        get
        {
            Arrange();
            return _layout.Runs.Count > 0 && _layout.Runs[0].Level == 1;
        }
    }

    protected internal override float MeasureWidth() => 400;

    protected internal override float MeasureHeight(float width) => IsMultiline ? 160 : 64;

    protected internal override void Paint(Painter painter)
    {
        painter.Panel(Rect, _isEditing ? Look.EditedField : IsHovered ? Look.HoveredField : Look.Field);
        Arrange();
        var room = Rect.Inset(new Edges(Margin, 4));
        var clip = painter.Clip;
        // Two units wider than the room, so that a caret at the very edge isn't cut off.
        painter.ClipTo(room.Inset(-2));
        var corner = GetCorner(room);
        if (_isEditing && _editor.HasSelection)
            PaintStretch(painter, corner, _editor.SelectionStart, _editor.SelectionEnd, _selection, 0);
        painter.Text(_layout, corner, 1, _style, _style.Color);
        if (Composed.Length > 0)
            PaintStretch(painter, corner, _editor.Caret, _editor.Caret + Composed.Length, Look.Muted, 2);
        if (_isEditing && _caretShown)
            painter.Fill(GetCaretRect(), Look.Ink);
        painter.Clip = clip;
    }

    /// <summary>Highlights a range of text, or underlines it with the given <paramref name="thickness"/>.</summary>
    private void PaintStretch(Painter painter, Vector2 corner, int start, int end, Color color, float thickness)
    {
        foreach (var line in _layout.Lines)
        {
            for (var at = Math.Max(start, line.Start); at < Math.Min(end, line.End); at++)
            {
                var extent = _layout.GetExtent(at);
                var bottom = corner.Y - line.Top - line.Height;
                painter.Fill(new(corner.X + extent.X, bottom, extent.Y - extent.X, thickness > 0 ? thickness : line.Height), color);
            }
        }
    }

    private void Arrange()
    {
        // An infinite width keeps a single line from wrapping; it scrolls sideways instead.
        var arranged = (IsMultiline ? Rect.Width - (2 * Margin) : float.PositiveInfinity, Placement.IsMirrored);
        if (_arranged == arranged)
            return;
        _arranged = arranged;
        // Without markup, so angle brackets that a player types stay visible.
        _layout.Shape(Host.Get<TextShaper>(), ShownText, _style, markup: false);
        _layout.Arrange(arranged.Item1, _style, Host.Get<Fonts>().Get(_style.Weight), edited: true, arranged.IsMirrored);
    }

    /// <summary>Upper left corner of the text, scrolled so that the caret is visible.</summary>
    private Vector2 GetCorner(Rect room)
    {
        var top = IsMultiline ? Rect.Top - FirstLine : room.Centre.Y + (_layout.Height / 2);
        return new(room.X - _scroll.X, top + _scroll.Y);
    }

    private Rect GetCaretRect()
    {
        var (x, index) = _layout.GetCaret(ShownCaret);
        var line = _layout.Lines[index];
        var corner = GetCorner(Rect.Inset(new Edges(Margin, 4)));
        return new(corner.X + x - 1, corner.Y - line.Top - line.Height + 2, 2, line.Height - 4);
    }

    private void ScrollToCaret()
    {
        var room = Rect.Inset(new Edges(Margin, 4));
        var (x, index) = _layout.GetCaret(ShownCaret);
        var line = _layout.Lines[index];
        // Scrolls only as far as the caret needs. With a room 364 wide and the caret at the end of
        // a text of 500, _scroll.X goes from 0 to 138. If the text then shrinks to 300, the inner
        // limit brings it back to 0, so no empty space stays on the right.
        if (IsMultiline)
            _scroll.Y = MathF.Max(line.Top + line.Height - room.Height + 16, MathF.Min(_scroll.Y, line.Top));
        else
            _scroll.X = MathF.Max(x - room.Width + 2, MathF.Min(_scroll.X, MathF.Max(0, MathF.Min(x, _layout.Width - room.Width + 2))));
    }

    private int GetPlace(Vector2 pixel)
    {
        Arrange();
        var corner = GetCorner(Rect.Inset(new Edges(Margin, 4)));
        var local = Placement.ToLocal(pixel);
        // The shown text is longer than Text during a composition, so the index is limited to what
        // the editor holds.
        return Math.Min(_layout.GetIndex(new(local.X - corner.X, corner.Y - local.Y)), Text.Length);
    }
}
