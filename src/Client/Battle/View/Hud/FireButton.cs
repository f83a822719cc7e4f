using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Fires as soon as it is touched, and tells how long it is held.</summary>
public sealed class FireButton : Control, IDrag
{
    /// <summary>It went down or up.</summary>
    public Action<bool>? Held { get; set; }

    /// <summary>The finger on it moved.</summary>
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
