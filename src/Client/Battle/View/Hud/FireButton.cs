using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// Fires as soon as it is touched, and tells how long it is held.
public sealed class FireButton : Control, IDrag
{
    /// It went down or up.
    public Action<bool>? Held { get; set; }

    /// The finger on it moved.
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
