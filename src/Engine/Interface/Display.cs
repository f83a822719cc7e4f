using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Interface;

/// <summary>The window from the game's point of view: its size and the painted interface. The window sets the size before the first frame
/// and after each change, and draws <see cref="Paintings"/> after each <see cref="Host.Step"/>.</summary>
public sealed partial class Display
{
    /// <summary>Minimum seconds between two clearings of the atlas, which interrupt the game.</summary>
    private const double AtlasClearInterval = 10;

    private readonly Host _host;
    private readonly Painter _painter;
    private readonly Atlas _atlas;
    private readonly Fonts _fonts;
    private readonly List<Canvas> _canvases = [];
    private readonly List<Canvas> _hidden = [];
    private readonly List<CanvasPainting> _paintings = [];
    private readonly List<IMoving> _moving = [];
    private double _atlasClearedAt = -AtlasClearInterval;

    public Display(Host host)
    {
        _host = host;
        _atlas = host.Get<Atlas>();
        _painter = new Painter(_atlas);
        _fonts = host.Get<Fonts>();
        _fonts.DirectionChanged += Mirror;
        host.Hook(FramePhase.Layout, Paint);
        // A battle's pictures are large, and the next one has others.
        host.Scenes.Unloaded += _ => ClearAtlas();
    }

    /// <summary>Returns the host's display, after connecting it with the input devices.</summary>
    internal static Display Open(Host host)
    {
        _ = host.Get<Pointers>();
        _ = host.Get<Focus>();
        return host.Get<Display>();
    }

    public static Display Current => Host.Current.Get<Display>();

    public int Width { get; private set; } = 1920;

    public int Height { get; private set; } = 1080;

    /// <summary>Display scaling; 96 is 100 %.</summary>
    public float DotsPerInch { get; private set; } = 96;

    /// <summary>True for right-to-left languages, in which the interface is mirrored.</summary>
    public bool FromRight => _fonts.FromRight;

    /// <summary>The painted canvases, from back to front.</summary>
    public IReadOnlyList<CanvasPainting> Paintings => _paintings;

    /// <summary>Whether the interface receives input. Switching it off releases all pressed controls without a click.</summary>
    public bool TakesInput
    {
        get;
        set
        {
            field = value;
            if (!value)
                _host.Get<Pointers>().ReleaseAll();
        }
    } = true;

    public event Action? Resized;

    /// <summary>Raised when the player uses a control, before it acts. For sounds.</summary>
    public event Action<Control>? Used;

    /// <summary>Raised when a list has been scrolled by one row. For sounds.</summary>
    public event Action? RowPassed;

    /// <summary>The enabled canvases, from back to front.</summary>
    internal IReadOnlyList<Canvas> Canvases => _canvases;

    /// <summary>Sets the size of the drawable area in physical pixels.</summary>
    public void Resize(int width, int height, float dotsPerInch = 96)
    {
        (width, height) = (Math.Max(1, width), Math.Max(1, height));
        if ((width, height, dotsPerInch) == (Width, Height, DotsPerInch))
            return;
        (Width, Height, DotsPerInch) = (width, height, dotsPerInch);
        Resized.Raise();
    }

    /// <summary>Renders a letter's glyph into the atlas in advance, to avoid a delay when it is first shown.</summary>
    [Unused]
    public void Prepare(char letter, TextStyle style)
    {
        var layout = new TextLayout();
        layout.Shape(_host.Get<TextShaper>(), letter.ToString(), style, markup: false);
        foreach (var run in layout.Runs)
        {
            foreach (var glyph in layout.Glyphs)
                _atlas.GetGlyph(run.Face, glyph.Glyph, run.Size * PixelsPerUnit, 0, 0);
        }
    }

    internal void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        Sort();
    }

    internal void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        _hidden.Add(canvas);
    }

    internal void Sort()
    {
        // Insertion sort: it is stable, and the list is nearly sorted.
        for (var i = 1; i < _canvases.Count; i++)
        {
            for (var at = i; at > 0 && (_canvases[at - 1].Order ?? 0) > (_canvases[at].Order ?? 0); at--)
                (_canvases[at - 1], _canvases[at]) = (_canvases[at], _canvases[at - 1]);
        }
    }

    /// <summary>Advances an animation each frame until it ends.</summary>
    internal void Move(IMoving item)
    {
        if (!_moving.Contains(item))
            _moving.Add(item);
    }

    internal void RaiseUsed(Control control) => Used?.Raise(control);

    internal void RaiseRowPassed() => RowPassed.Raise();

    private void Mirror()
    {
        foreach (var canvas in _canvases)
            canvas.Object.PoseChanged();
    }

    private void ClearAtlas()
    {
        _atlas.Clear();
        foreach (var canvas in _canvases)
            canvas.NeedsPaint = true;
    }

    private void Paint()
    {
        for (var i = 0; i < _moving.Count; i++)
        {
            if (_moving[i] is Component { Destroyed: false, ActiveInScene: true } && _moving[i].Advance(_host.Clock.UnscaledDelta))
                continue;
            _moving.RemoveAt(i--);
        }
        if (_atlas.IsLarge && _host.Clock.UnscaledTime - _atlasClearedAt >= AtlasClearInterval)
        {
            _atlasClearedAt = _host.Clock.UnscaledTime;
            ClearAtlas();
        }
        var changed = false;
        _paintings.Clear();
        // A hidden canvas would keep pages of the atlas. The last frame may still have shown it.
        foreach (var canvas in _hidden)
        {
            if (!_canvases.Contains(canvas))
                canvas.Painting.Begin();
        }
        _hidden.Clear();
        for (var i = 0; i < _canvases.Count; i++)
        {
            var canvas = _canvases[i];
            if (!canvas.PaintsItself || !canvas.IsShown)
                continue;
            if (canvas.NeedsPaint)
            {
                changed = true;
                canvas.PaintAll(_painter, new PixelRect(0, 0, Width, Height));
            }
            _paintings.Add(canvas.Painting);
        }
        if (changed)
            _host.Get<Pointers>().Refresh();
    }
}
