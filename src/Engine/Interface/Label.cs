using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Interface;

/// <summary>A text. Without a size of its own it is as large as its text needs; in a given size it breaks into lines and shrinks
/// until it fits.</summary>
public class Label : Widget
{
    private const float Smallest = 0.4f;

    private readonly TextLayout _layout = new();
    private string _text;
    private TextStyle _style;
    private Color? _color;
    private Anchor _align = Anchor.Left;
    private bool _shaped;
    private float _brokenAt = float.NaN;
    private (Vector2 Size, float Scale) _fitted = (new(float.NaN), 1);

    public Label(TextStyle? style = null) : this("", style)
    {
    }

    public Label(string text, TextStyle? style = null)
    {
        _text = text;
        _style = style ?? Look.Body;
        _align = _style.Align switch { TextAlign.Centre => Anchor.Centre, TextAlign.Right => Anchor.Right, _ => Anchor.Left };
    }

    public string Text { get => _text; set => SetShaped(ref _text, value ?? ""); }

    public TextStyle Style { get => _style; set => SetShaped(ref _style, value); }

    /// <summary>The letters' colour where markup does not set another.</summary>
    public Color Color
    {
        get => _color ?? _style.Color;
        set
        {
            if (Color == value)
                return;
            _color = value;
            Repaint();
        }
    }

    /// <summary>Whether tags between angle brackets set colours and sizes. Off for texts that players wrote.</summary>
    public bool HasMarkup { get; set => SetShaped(ref field, value); } = true;

    /// <summary>Breaks lines where the width ends.</summary>
    public bool Wraps { get; set => SetShaped(ref field, value); } = true;

    /// <summary>Gets smaller when there is no room for all of it.</summary>
    public bool Shrinks { get; set => SetShaped(ref field, value); } = true;

    /// <summary>Where the text lies in a rectangle that is larger.</summary>
    public Anchor Align
    {
        get => _align;
        set
        {
            _align = value;
            var align = value.Min.X switch { < 0.25f => TextAlign.Left, > 0.75f => TextAlign.Right, _ => TextAlign.Centre };
            if (align != _style.Align)
                Style = _style with { Align = align };
            Repaint();
        }
    }

    /// <summary>The text as it is shown, without markup.</summary>
    [ForTests]
    public string ShownText => GetLayout().Text;

    /// <summary>How far down the text's sizes were brought to make it fit; 1 when it is as large as it should be.</summary>
    [ForTests]
    public float Shrinkage => Fit(Rect.Size);

    /// <summary>In one line of this width it would be smaller than one can read.</summary>
    public bool IsTooLongFor(float width) => MeasureWidth() * Look.SmallestText > width * _style.Size;

    /// <summary>All of the text lies in its rectangle.</summary>
    [ForTests]
    public bool Fits => FitsAt(Shrinkage, Rect.Size);

    /// <summary>The part of its space that letters cover, without the room above and below them.</summary>
    [ForTests]
    public Rect Letters
    {
        get
        {
            var (corner, scale) = Place();
            var size = new Vector2(_layout.Width, _layout.Height) * scale;
            // Lines that break are aligned within the width at which they do.
            var free = (float.IsFinite(_brokenAt) ? _brokenAt * scale : size.X) - size.X;
            return new Rect(corner.X + (free * _align.Min.X), corner.Y - size.Y, size.X, size.Y)
                .Inset(new Edges(0, Slack * scale / 2));
        }
    }

    /// <summary>The room above and below the letters, which may reach out of the rectangle.</summary>
    private float Slack => 0.3f * _style.Size;

    protected internal override float MeasureWidth()
    {
        Break(float.PositiveInfinity);
        return MathF.Ceiling(_layout.Width);
    }

    protected internal override float MeasureHeight(float width)
    {
        Break(Wraps ? width : float.PositiveInfinity);
        if (!Shrinks || !_layout.BreaksWords)
            return _layout.Height;
        // A word that is wider than its line makes the text smaller, not higher.
        var scale = Fit(new(width, float.PositiveInfinity));
        Break(width / scale);
        return _layout.Height * scale;
    }

    protected internal override void Paint(Painter painter)
    {
        if (_text.Length == 0)
            return;
        var (corner, scale) = Place();
        painter.Text(_layout, corner, scale, _style, Color);
    }

    /// <summary>The upper left corner of the broken text, and its scale.</summary>
    private (Vector2 Corner, float Scale) Place()
    {
        var rect = Rect;
        var scale = Fit(rect.Size);
        Break(Wraps ? rect.Width / scale : float.PositiveInfinity);
        var width = float.IsFinite(_brokenAt) ? _brokenAt : _layout.Width;
        var left = rect.X + ((rect.Width - (width * scale)) * _align.Min.X);
        var top = rect.Top - ((rect.Height - (_layout.Height * scale)) * (1 - _align.Min.Y));
        return (new(left, top), scale);
    }

    private void SetShaped<T>(ref T part, T value)
    {
        if (EqualityComparer<T>.Default.Equals(part, value))
            return;
        part = value;
        _shaped = false;
        ContentChanged();
    }

    private TextLayout GetLayout()
    {
        if (_shaped)
            return _layout;
        _shaped = true;
        _layout.Shape(Host.Get<TextShaper>(), _text, _style, HasMarkup);
        _brokenAt = float.NaN;
        _fitted.Size = new(float.NaN);
        return _layout;
    }

    private void Break(float width)
    {
        var layout = GetLayout();
        if (_brokenAt == width)
            return;
        _brokenAt = width;
        layout.Arrange(width, _style, Host.Get<Fonts>().Get(_style.Weight));
    }

    /// <summary>The largest scale at which the text lies within the size.</summary>
    private float Fit(Vector2 size)
    {
        GetLayout();
        if (!Shrinks || _fitted.Size == size)
            return Shrinks ? _fitted.Scale : 1;
        var (low, high) = (Smallest, 1f);
        if (FitsAt(1, size))
            low = 1;
        for (var step = 0; step < 7 && low < 1; step++)
        {
            var middle = (low + high) / 2;
            (low, high) = FitsAt(middle, size) ? (middle, high) : (low, middle);
        }
        _fitted = (size, low);
        return low;
    }

    private bool FitsAt(float scale, Vector2 size)
    {
        Break(Wraps ? size.X / scale : float.PositiveInfinity);
        return (_layout.Height - Slack) * scale <= size.Y && _layout.Width * scale <= size.X + 0.5f && !_layout.BreaksWords;
    }
}
