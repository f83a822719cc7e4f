/*
 * Adds press and release events to a button, each raised after the base class has handled the
 * pointer.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>A button with events for pressing and releasing.</summary>
public sealed class GameButton(string text = "", ButtonStyle? style = null) : Button(text, style)
{
    public event Action? OnDown;

    public event Action? OnUp;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        OnDown.Raise();
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        // Raised without a check for dragging or interactability, unlike the click in
        // ButtonNoDrag.
        OnUp.Raise();
    }
}
