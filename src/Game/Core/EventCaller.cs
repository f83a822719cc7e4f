namespace Duskroll.Core;

/// Lets an animation or a control raise an event.
public sealed class EventCaller : Component
{
    public Action? Event { get; set; }

    public void Call() => Event?.Invoke();
}
