using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A surface of 1920 × 1080 units that fills the window. A window of another shape shows more units to the sides or above
/// and below, never fewer. A canvas below another is an ordinary rectangle of it; with an <see cref="Order"/> of its own
/// it is painted before or after the others instead of among its siblings.</summary>
public sealed partial class Canvas : Widget
{
    public static readonly Vector2 Reference = new(1920, 1080);

    private readonly CanvasPainting _painting = new();
    private Display? _display;
    private int? _order;

    /// <summary>Higher ones lie in front; equal ones in the order in which they were switched on.</summary>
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

    /// <summary>Whether Tab, arrows, Enter and Space act on its controls. Off for what lies over the battle, where they steer.</summary>
    public bool TakesKeys { get; set; } = true;

    /// <summary>Window pixels a unit.</summary>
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

    /// <summary>No canvas above it is switched off.</summary>
    internal bool IsShown => Above?.Canvas is not { } above || (above.Enabled && above.IsShown);

    /// <summary>The game's language is read from the right.</summary>
    internal bool FromRight => _display?.FromRight ?? false;

    internal bool PaintsItself => _order != null || Above == null;

    /// <summary>It is no other canvas' child.</summary>
    internal bool FillsWindow => Above == null;

    private Placement? Above => Object.Parent?.GetAbove<Canvas>(inactive: true)?.Placement;

    /// <summary>A point of the window in canvas units from the canvas' centre.</summary>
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
        Above?.Repaint();
    }

    internal override void OnAttached(SceneObject? former)
    {
        base.OnAttached(former);
        Placement.Canvas = this;
    }

    /// <summary>What turns canvas units into window pixels.</summary>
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
