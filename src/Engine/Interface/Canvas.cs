using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>The root of an interface: 1920 × 1080 units scaled to the window. A window of another aspect ratio shows more units
/// horizontally or vertically, never fewer. A canvas within another one is an ordinary rectangle; with an <see cref="Order"/> it is painted
/// before or after the others instead of among its siblings.</summary>
public sealed partial class Canvas : Widget
{
    public static readonly Vector2 Reference = new(1920, 1080);

    private readonly CanvasPainting _painting = new();
    private Display? _display;
    private int? _order;

    /// <summary>Painting order: higher ones are in front. Equal ones are sorted by when they were enabled.</summary>
    public int? Order
    {
        get => _order;
        set
        {
            _order = value;
            _display?.Sort();
            NeedsPaint = true;
            Above?.Repaint();
        }
    }

    /// <summary>Whether its controls can be used with Tab, arrows, Enter and Space. Off for the battle's interface, where these keys
    /// control the tank.</summary>
    public bool TakesKeys { get; set; } = true;

    /// <summary>Window pixels per unit.</summary>
    public float PixelsPerUnit => Object.World.M22;

    internal CanvasPainting Painting => _painting;

    internal bool NeedsPaint
    {
        get;
        set
        {
            field = value;
            if (value && !PaintsItself)
                Above?.Canvas?.NeedsPaint = true;
        }
    } = true;

    /// <summary>True when all canvases above it in the tree are enabled.</summary>
    internal bool IsShown => Above?.Canvas is not { } above || (above.Enabled && above.IsShown);

    /// <summary>True for right-to-left languages.</summary>
    internal bool FromRight => _display?.FromRight ?? false;

    internal bool PaintsItself => _order != null || Above == null;

    /// <summary>True for a root canvas.</summary>
    internal bool FillsWindow => Above == null;

    private Placement? Above => Object.Parent?.GetAbove<Canvas>(inactive: true)?.Placement;

    /// <summary>Converts window pixels to canvas units from the centre.</summary>
    public Vector2 ToLocal(Vector2 pixel) => Placement.ToLocal(pixel);

    protected override void OnEnabled()
    {
        _display = Display.Open(Host);
        _display.Add(this);
        Fit();
        _display.Resized += Fit;
    }

    protected override void OnDisabled()
    {
        _display!.Resized -= Fit;
        _display.Remove(this);
        _display = null;
        NeedsPaint = true;
        Above?.Repaint();
    }

    internal override void OnAttached(SceneObject? former)
    {
        base.OnAttached(former);
        Placement.Canvas = this;
    }

    /// <summary>Window pixels per unit of a root canvas.</summary>
    internal float WindowScale
    {
        get
        {
            var window = GetWindow();
            return MathF.Min(window.X / Reference.X, window.Y / Reference.Y);
        }
    }

    internal (Vector2 Size, Vector2 Centre) GetWindowPlace() => (GetWindow() / WindowScale, GetWindow() / 2);

    private Vector2 GetWindow()
    {
        var display = _display ?? (Host.IsAnyCurrent ? Host.Get<Display>() : null);
        return display == null ? Reference : new(display.Width, display.Height);
    }

    private void Fit()
    {
        if (!FillsWindow)
            return;
        Placement.Invalidate();
        Object.PoseChanged();
    }
}
