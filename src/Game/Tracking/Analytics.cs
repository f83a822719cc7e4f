namespace Duskroll.Tracking;

/// Reports what players do. Each operation is one event of the game.
public static partial class Analytics
{
    internal static void Report(string name, params object?[] values) => Host.Current.Get<Reports>().Add(name, values);

    /// Where this run's reports arrive.
    public sealed class Reports
    {
        /// The event's name and its values.
        public event Action<string, object?[]>? Reported;

        internal void Add(string name, object?[] values) => Reported?.Invoke(name, values);
    }
}
