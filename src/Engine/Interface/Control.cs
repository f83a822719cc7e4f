using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>Something to press, turn or write into, by pointer and by keyboard.</summary>
public abstract class Control : Widget, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IMoving
{
    private const float PressedScale = 0.96f;
    private const float PressTime = 0.06f;

    private float _depth;

    /// <summary>A pointer went down on it and is not released yet.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>The mouse is over it.</summary>
    public bool IsHovered { get; private set; }

    /// <summary>Whether Tab and the arrows stop here.</summary>
    public bool CanFocus { get; set; } = true;

    /// <summary>Enter presses it while the keyboard is nowhere else: the next step of a screen or window.</summary>
    public bool TakesEnter { get; set; }

    internal virtual bool LooksDisabled => !IsHeld && !Placement.IsInteractable;

    protected override bool IsSolid => true;

    /// <summary>Whether there is anything to press. What only shows something answers neither pointer nor keyboard.</summary>
    protected internal virtual bool IsLive => true;

    /// <summary>Whether it yields when it is pressed.</summary>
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

    /// <summary>Moves it on by so many seconds; true as long as it doesn't rest.</summary>
    private protected virtual bool Advance(float delta)
    {
        var goal = IsHeld && Yields ? 1 : 0;
        _depth = Maths.MoveTowards(_depth, goal, delta / PressTime);
        Zoom = 1 - (_depth * (1 - PressedScale));
        return _depth != goal;
    }

    /// <summary>Enter or Space while it has the focus.</summary>
    protected internal virtual void Submit() { }

    /// <summary>A key while it has the focus; true when it used it.</summary>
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

    /// <summary>Lets the display move it until it rests.</summary>
    private protected void Move()
    {
        Repaint();
        if (ActiveInScene)
            Host.Get<Display>().Move(this);
    }
}
