/*
 * Collects notifications in a list, in call order, until they are cleared.
 */
namespace Duskroll.Engine.Platform;

/// <summary>Records scheduled notifications and shows none.</summary>
public sealed class KeptNotifications : INotifications
{
    public List<(string Id, string Message, TimeSpan Delay)> Planned { get; } = [];

    /// <summary>
    /// A repeated id adds another entry and doesn't replace the earlier one.
    /// </summary>
    public void ShowLater(string id, string message, TimeSpan delay) => Planned.Add((id, message, delay));

    public void Clear() => Planned.Clear();
}
