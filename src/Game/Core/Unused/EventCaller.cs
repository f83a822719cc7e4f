namespace Duskroll.Core.Unused;

/// <summary>Lets an animation or a control raise an event.</summary>
public sealed class EventCaller : Component
{
    public Action? Event { get; set; }

    public void Call() => Event?.Invoke();
}
