using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Interface;

/// <summary>A text. Without a fixed size it is as large as the text; otherwise the text wraps and shrinks until it fits.</summary>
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

    /// <summary>Text colour, unless markup sets another.</summary>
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

    /// <summary>Whether tags in angle brackets set colours and sizes. Off for texts that players wrote.</summary>
    public bool HasMarkup { get; set => SetShaped(ref field, value); } = true;

    /// <summary>Whether long lines wrap.</summary>
    public bool Wraps { get; set => SetShaped(ref field, value); } = true;

    /// <summary>Whether the text shrinks when it doesn't fit.</summary>
    public bool Shrinks { get; set => SetShaped(ref field, value); } = true;

    /// <summary>Alignment of the text in a larger rectangle.</summary>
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

    /// <summary>The visible text, without markup.</summary>
    [ForTests]
    public string ShownText => GetLayout().Text;

    /// <summary>Scale at which the text is shown to make it fit; 1 for full size.</summary>
    [ForTests]
    public float Shrinkage => Fit(Rect.Size);

    /// <summary>True when the text in one line of this width would have to shrink below the smallest readable size.</summary>
    public bool IsTooLongFor(float width) => MeasureWidth() * Look.MinTextSize > width * _style.Size;

    /// <summary>True when the whole text is inside its rectangle.</summary>
    [ForTests]
    public bool Fits => FitsAt(Shrinkage, Rect.Size);

    /// <summary>Rectangle that the letters cover, without the line spacing above and below.</summary>
    [ForTests]
    public Rect Letters
    {
        get
        {
            var (corner, scale) = Place();
            var size = new Vector2(_layout.Width, _layout.Height) * scale;
            // Wrapped lines are aligned within the width at which they wrap.
            var free = (float.IsFinite(_brokenAt) ? _brokenAt * scale : size.X) - size.X;
            return new Rect(corner.X + (free * _align.Min.X), corner.Y - size.Y, size.X, size.Y)
                .Inset(new Edges(0, Slack * scale / 2));
        }
    }

    /// <summary>Space above and below the letters, which may extend beyond the rectangle.</summary>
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
        // A word wider than the line shrinks the text instead of making it higher.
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

    /// <summary>Upper left corner and scale of the wrapped text.</summary>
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

    /// <summary>Largest scale at which the text fits the size.</summary>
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
