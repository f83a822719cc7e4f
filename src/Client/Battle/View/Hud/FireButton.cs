using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Fires on touch, not on release, and reports how long it is held.</summary>
public sealed class FireButton : Control, IDrag
{
    /// <summary>Called with true when the button is pressed, and with false when it is released.</summary>
    public Action<bool>? Held { get; set; }

    /// <summary>Called when the finger moves while the button is pressed.</summary>
    public Action? Dragged { get; set; }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Held?.Invoke(true);
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        Held?.Invoke(false);
    }

    public void OnDrag(PointerEvent pointer) => Dragged?.Invoke();

    protected override bool IsHit(Vector2 point) => Vector2.Distance(point, Rect.Centre) <= Width / 2;

    protected override void OnDisabled()
    {
        if (IsHeld)
            Held?.Invoke(false);
        base.OnDisabled();
    }
}
