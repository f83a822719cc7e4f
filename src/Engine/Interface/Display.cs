using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Interface;

/// <summary>The window as the game sees it: its size in pixels and what is painted on it. The window's owner sets the size before
/// the first frame and whenever it changes; after each <see cref="Host.Step"/> it draws <see cref="Paintings"/>.</summary>
public sealed partial class Display
{
    private const double TidyInterval = 10;

    private readonly Host _host;
    private readonly Painter _painter;
    private readonly Atlas _atlas;
    private readonly Fonts _fonts;
    private readonly List<Canvas> _canvases = [];
    private readonly List<CanvasPainting> _paintings = [];
    private readonly List<IMoving> _moving = [];
    private bool _tidySoon;
    private double _tidied = -TidyInterval;

    public Display(Host host)
    {
        _host = host;
        _atlas = host.Get<Atlas>();
        _painter = new Painter(_atlas);
        _fonts = host.Get<Fonts>();
        _fonts.TurnedRound += TurnRound;
        host.Hook(FramePhase.Layout, Paint);
        // Pictures of a battle are large, and the next one has others.
        host.Scenes.Unloaded += _ => ClearAtlas();
    }

    /// <summary>Makes sure that a host has its interface with the devices that speak to it.</summary>
    internal static Display Open(Host host)
    {
        _ = host.Get<Pointers>();
        _ = host.Get<Focus>();
        return host.Get<Display>();
    }

    public static Display Current => Host.Current.Get<Display>();

    public int Width { get; private set; } = 1920;

    public int Height { get; private set; } = 1080;

    /// <summary>96 on an ordinary screen.</summary>
    public float DotsPerInch { get; private set; } = 96;

    /// <summary>The game's language is read from the right, and the interface begins there.</summary>
    public bool FromRight => _fonts.FromRight;

    /// <summary>The visible canvases, the hindmost first.</summary>
    public IReadOnlyList<CanvasPainting> Paintings => _paintings;

    /// <summary>While it is off, neither pointer nor keyboard reaches the interface. What is held is let go without a click.</summary>
    public bool TakesInput
    {
        get;
        set
        {
            field = value;
            if (!value)
                _host.Get<Pointers>().LetGo();
        }
    } = true;

    public event Action? Resized;

    /// <summary>Raised for every control that the player pressed or turned, before it acts; a place for sounds.</summary>
    public event Action<Control>? Used;

    /// <summary>Raised for every row of a list that goes by while it is scrolled.</summary>
    public event Action? RowPassed;

    /// <summary>The canvases that are switched on, the hindmost first.</summary>
    internal IReadOnlyList<Canvas> Canvases => _canvases;

    /// <summary>Tells the size of the drawable area in real pixels (not in points of a scaled desktop).</summary>
    public void Resize(int width, int height, float dotsPerInch = 96)
    {
        (width, height) = (Math.Max(1, width), Math.Max(1, height));
        if ((width, height, dotsPerInch) == (Width, Height, DotsPerInch))
            return;
        (Width, Height, DotsPerInch) = (width, height, dotsPerInch);
        Resized.Raise();
    }

    /// <summary>Draws a letter's glyph before it is needed, so that the frame that shows it does not wait for it.</summary>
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

    internal void Remove(Canvas canvas) => _canvases.Remove(canvas);

    internal void Sort()
    {
        // Insertion keeps equal ones in order, and the list is nearly sorted.
        for (var i = 1; i < _canvases.Count; i++)
        {
            for (var at = i; at > 0 && (_canvases[at - 1].Order ?? 0) > (_canvases[at].Order ?? 0); at--)
                (_canvases[at - 1], _canvases[at]) = (_canvases[at], _canvases[at - 1]);
        }
    }

    /// <summary>Moves something in every frame until it rests.</summary>
    internal void Move(IMoving item)
    {
        if (!_moving.Contains(item))
            _moving.Add(item);
    }

    internal void TellUsed(Control control) => Used?.Raise(control);

    internal void TellRowPassed() => RowPassed.Raise();

    /// <summary>Has the atlas cleared when it holds much that is no longer seen, but not again and again.</summary>
    internal void TidySoon() => _tidySoon = true;

    private void TurnRound()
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
        if (_tidySoon && _host.Clock.UnscaledTime - _tidied >= TidyInterval)
        {
            (_tidySoon, _tidied) = (false, _host.Clock.UnscaledTime);
            if (_atlas.IsLarge)
                ClearAtlas();
        }
        var changed = false;
        _paintings.Clear();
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
