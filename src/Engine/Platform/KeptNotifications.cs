namespace Duskroll.Engine.Platform;

/// <summary>Shows nothing, but keeps what it was told.</summary>
public sealed class KeptNotifications : INotifications
{
    public List<(string Id, string Message, TimeSpan Delay)> Planned { get; } = [];

    public void ShowLater(string id, string message, TimeSpan delay) => Planned.Add((id, message, delay));

    public void Clear() => Planned.Clear();
}
