using System.Collections.Concurrent;
using System.Reflection;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A component with a rectangle on a canvas; by itself an empty container. All widgets on an object share its
/// <see cref="Interface.Placement"/>.</summary>
public class Widget : Component
{
    private static readonly ConcurrentDictionary<Type, bool> _listens = new();

    private bool? _stopsPointer;

    public Placement Placement => Object.Place();

    /// <inheritdoc cref="Placement.Anchor"/>
    public Anchor Anchor
    {
        get => Placement.Anchor;
        set => Placement.Anchor = value;
    }

    /// <inheritdoc cref="Placement.Pivot"/>
    public Vector2 Pivot
    {
        get => Placement.Pivot;
        set => Placement.Pivot = value;
    }

    /// <inheritdoc cref="Placement.Position"/>
    public Vector2 Position
    {
        get => Placement.Position;
        set => Placement.Position = value;
    }

    /// <inheritdoc cref="Placement.Size"/>
    public Vector2 Size
    {
        get => Placement.Size;
        set => Placement.Size = value;
    }

    /// <inheritdoc cref="Placement.Width"/>
    public float Width
    {
        get => Placement.Width;
        set => Placement.Width = value;
    }

    /// <inheritdoc cref="Placement.Height"/>
    public float Height
    {
        get => Placement.Height;
        set => Placement.Height = value;
    }

    /// <inheritdoc cref="Placement.Margins"/>
    public Edges Margins
    {
        get => Placement.Margins;
        set => Placement.Margins = value;
    }

    /// <inheritdoc cref="Placement.Rect"/>
    public Rect Rect => Placement.Rect;

    /// <summary>Bounding box in window pixels; empty while the widget is hidden.</summary>
    public Rect VisibleBounds => ActiveInScene ? Placement.GetBounds() : default;

    /// <inheritdoc cref="Placement.Grow"/>
    public float Grow
    {
        get => Placement.Grow;
        set => Placement.Grow = value;
    }

    /// <inheritdoc cref="Placement.IgnoresLayout"/>
    public bool IgnoresLayout
    {
        get => Placement.IgnoresLayout;
        set => Placement.IgnoresLayout = value;
    }

    /// <inheritdoc cref="Placement.KeepsSides"/>
    public bool? KeepsSides
    {
        get => Placement.KeepsSides;
        set => Placement.KeepsSides = value;
    }

    /// <inheritdoc cref="Placement.Alpha"/>
    public float Alpha
    {
        get => Placement.Alpha;
        set => Placement.Alpha = value;
    }

    /// <inheritdoc cref="Placement.Zoom"/>
    public float Zoom
    {
        get => Placement.Zoom;
        set => Placement.Zoom = value;
    }

    /// <inheritdoc cref="Placement.Interactable"/>
    public bool Interactable
    {
        get => Placement.Interactable;
        set => Placement.Interactable = value;
    }

    /// <summary>Uniform scale.</summary>
    public float Scale
    {
        get => Object.LocalScale.X;
        set => Object.LocalScale = new(value, value, 1);
    }

    /// <summary>Rotation around the pivot in degrees, counter-clockwise.</summary>
    public float Angle
    {
        get => Object.LocalAngles.Z;
        set => Object.LocalAngles = new(0, 0, value);
    }

    /// <summary>Whether the pointer hits this widget instead of what is behind it.</summary>
    public bool StopsPointer
    {
        get => _stopsPointer ?? IsSolid;
        set => _stopsPointer = value;
    }

    /// <summary>Whether the subtree is clipped to the rectangle, visually and for the pointer. Applies even while the widget is
    /// disabled.</summary>
    public bool Masks { get; set => SetPainted(ref field, value); }

    /// <summary>The canvas that contains the widget.</summary>
    public Canvas? Canvas => Object.GetAbove<Canvas>(inactive: true);

    /// <summary>The default anchor.</summary>
    protected virtual Anchor FirstAnchor => Anchor.Centre;

    /// <summary>Default of <see cref="StopsPointer"/>. A property, because constructors of derived classes run after
    /// <see cref="Component.Build"/> and would overwrite what it has set.</summary>
    protected virtual bool IsSolid => false;

    internal bool ListensToSize => _listens.GetOrAdd(GetType(), static type =>
        type.GetMethod(nameof(OnResized), BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Widget));

    /// <summary>Updates the layout of the subtree now, and notifies widgets whose size has changed.</summary>
    public void LayOut()
    {
        Placement.Invalidate();
        Canvas.NotifyResized(Object);
    }

    /// <summary>Width that the content needs. Used by layout groups, and until a size is set.</summary>
    protected internal virtual float MeasureWidth() => 0;

    protected internal virtual float MeasureHeight(float width) => 0;

    /// <summary>Paints the widget below its children.</summary>
    protected internal virtual void Paint(Painter painter) { }

    /// <summary>Paints above the children.</summary>
    protected internal virtual void PaintOver(Painter painter) { }

    /// <summary>Whether the pointer hits the widget at a point inside its rectangle.</summary>
    protected internal virtual bool IsHit(Vector2 point) => StopsPointer;

    /// <summary>Called when the size has changed, before the frame is painted.</summary>
    protected internal virtual void OnResized() { }

    /// <summary>Schedules repainting. Called by setters that only change the appearance.</summary>
    protected void Repaint() => OwnObject?.Placement?.Repaint();

    /// <summary>Schedules layout and repainting. Called by setters that may change the size.</summary>
    protected void ContentChanged() => OwnObject?.Placement?.ContentChanged();

    /// <summary>Sets a field and schedules repainting if the value has changed.</summary>
    protected void SetPainted<T>(ref T painted, T value)
    {
        if (EqualityComparer<T>.Default.Equals(painted, value))
            return;
        painted = value;
        Repaint();
    }

    /// <summary>Sets a field and schedules layout and repainting if the value has changed.</summary>
    protected void SetMeasured<T>(ref T measured, T value)
    {
        if (EqualityComparer<T>.Default.Equals(measured, value))
            return;
        measured = value;
        ContentChanged();
    }

    internal override void OnAttached(SceneObject? former)
    {
        if (Object.Placement == null)
        {
            if (former?.Placement is { } placement)
                Object.Place().CopyFrom(placement);
            else
                Object.Place().Anchor = FirstAnchor;
        }
    }
}
