using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>Base of interactive widgets, which can be used with pointer and keyboard.</summary>
public abstract class Control : Widget, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IMoving
{
    private const float PressedScale = 0.96f;
    private const float PressTime = 0.06f;

    private float _depth;

    /// <summary>True while a pointer presses the control.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>True while the mouse is over the control.</summary>
    public bool IsHovered { get; private set; }

    /// <summary>Whether the keyboard can focus it.</summary>
    public bool CanFocus { get; set; } = true;

    /// <summary>Whether Enter presses it when no control has the focus: the main action of a screen or window.</summary>
    public bool TakesEnter { get; set; }

    internal bool LooksDisabled => !IsHeld && !Placement.IsInteractable;

    protected override bool IsSolid => true;

    /// <summary>False for a control that only displays something at the moment, and ignores pointer and keyboard.</summary>
    protected internal virtual bool IsLive => true;

    /// <summary>Whether it shrinks a little while pressed.</summary>
    protected virtual bool Yields => true;

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        IsHeld = IsLive;
        Move();
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        IsHeld = false;
        Move();
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        IsHovered = IsLive && !pointer.IsTouch;
        Repaint();
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        IsHovered = false;
        Repaint();
    }

    bool IMoving.Advance(float delta) => Advance(delta);

    /// <summary>Advances the press animation. Returns false once it has ended.</summary>
    private protected virtual bool Advance(float delta)
    {
        var goal = IsHeld && Yields ? 1 : 0;
        _depth = Maths.MoveTowards(_depth, goal, delta / PressTime);
        Zoom = 1 - (_depth * (1 - PressedScale));
        return _depth != goal;
    }

    /// <summary>Called for Enter or Space while the control has the focus.</summary>
    protected internal virtual void Submit() { }

    /// <summary>Called for a key while the control has the focus. Returns whether the key was handled.</summary>
    protected internal virtual bool PressKey(Key key, KeyModifiers modifiers) => false;

    protected internal virtual void Type(string text) { }

    protected internal virtual void Compose(string text, int caret) { }

    protected internal virtual void GainFocus() => Repaint();

    protected internal virtual void LoseFocus() => Repaint();

    protected internal override void PaintOver(Painter painter)
    {
        var focus = Host.Get<Focus>();
        if (focus.IsVisible && focus.Control == this)
            painter.Panel(Rect.Inset(-6), Look.Focus);
    }

    protected override void OnDisabled()
    {
        IsHeld = IsHovered = false;
        _depth = 0;
        Zoom = 1;
    }

    /// <summary>Runs the press animation until it ends.</summary>
    private protected void Move()
    {
        Repaint();
        if (ActiveInScene)
            Host.Get<Display>().Move(this);
    }
}
