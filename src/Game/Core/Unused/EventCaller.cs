namespace Duskroll.Core.Unused;

/// <summary>Raises an event from an animation or a control.</summary>
public sealed class EventCaller : Component
{
    public Action? Event { get; set; }

    public void Call() => Event?.Invoke();
}
