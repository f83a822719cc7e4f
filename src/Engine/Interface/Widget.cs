using System.Collections.Concurrent;
using System.Reflection;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A component with a rectangle on a canvas; by itself an empty one that holds others. Widgets on the same object share
/// the rectangle. The members that place it are those of <see cref="Interface.Placement"/>.</summary>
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

    /// <summary>The same scale in width and height.</summary>
    public float Scale
    {
        get => Object.LocalScale.X;
        set => Object.LocalScale = new(value, value, 1);
    }

    /// <summary>The turn about the pivot in degrees, counter-clockwise.</summary>
    public float Angle
    {
        get => Object.LocalAngles.Z;
        set => Object.LocalAngles = new(0, 0, value);
    }

    /// <summary>The pointer stops here and does not reach what lies behind.</summary>
    public bool StopsPointer
    {
        get => _stopsPointer ?? IsSolid;
        set => _stopsPointer = value;
    }

    /// <summary>Cuts off what reaches beyond the rectangle, for the eye and for the pointer; also while the widget is off.</summary>
    public bool Masks { get; set => SetPainted(ref field, value); }

    /// <summary>The canvas it is painted on.</summary>
    public Canvas? Canvas => Object.GetAbove<Canvas>(inactive: true);

    /// <summary>Where it holds on to its parent unless it was told.</summary>
    protected virtual Anchor FirstAnchor => Anchor.Centre;

    /// <summary>Whether it stops the pointer unless it was told. No constructor sets that: it would run after <see cref="Component.Build"/>
    /// and take back what was set there.</summary>
    protected virtual bool IsSolid => false;

    internal bool ListensToSize => _listens.GetOrAdd(GetType(), static type =>
        type.GetMethod(nameof(OnResized), BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Widget));

    /// <summary>Lays out this and all below now, and tells those who hear of their size.</summary>
    public void LayOut()
    {
        Placement.Invalidate();
        Canvas.TellSizes(Object);
    }

    /// <summary>The width that the content asks for; used until a size is set, and by layout groups.</summary>
    protected internal virtual float MeasureWidth() => 0;

    protected internal virtual float MeasureHeight(float width) => 0;

    /// <summary>Paints the rectangle's own content, below its children.</summary>
    protected internal virtual void Paint(Painter painter) { }

    /// <summary>Paints over the children.</summary>
    protected internal virtual void PaintOver(Painter painter) { }

    /// <summary>Whether the pointer hits this; asked only when the point lies inside the rectangle.</summary>
    protected internal virtual bool IsHit(Vector2 point) => StopsPointer;

    /// <summary>The rectangle got another size; runs before the frame is painted.</summary>
    protected internal virtual void OnResized() { }

    /// <summary>Has it painted again; called by setters that change what it looks like.</summary>
    protected void Repaint() => OwnObject?.Placement?.Repaint();

    /// <summary>The same, and its size may have changed too.</summary>
    protected void ContentChanged() => OwnObject?.Placement?.ContentChanged();

    /// <summary>For setters: takes over a value that can be seen, and has the widget painted again if it is new.</summary>
    protected void SetPainted<T>(ref T painted, T value)
    {
        if (EqualityComparer<T>.Default.Equals(painted, value))
            return;
        painted = value;
        Repaint();
    }

    /// <summary>For setters of what the widget's size follows from.</summary>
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
                Object.Place().Take(placement);
            else
                Object.Place().Anchor = FirstAnchor;
        }
    }
}
