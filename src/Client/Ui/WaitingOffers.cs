using Duskroll.Engine.Storage;

namespace Duskroll.Ui;

/// <summary>What wants to be sold by itself in this run of the game, the most important first.</summary>
internal sealed class WaitingOffers
{
    /// <summary>In days.</summary>
    private const int LongestRest = 7;
    private const int TimeToForget = 30;

    private readonly SortedDictionary<WindowPriority, Offer> _offers = new(Comparer<WindowPriority>.Create(static (a, b) => b - a));

    public bool IsEmpty => _offers.Count == 0;

    public bool Add(WindowPriority priority, Offer offer) => _offers.TryAdd(priority, offer);

    /// <summary>The next that is still on and wasn't offered lately, by the device's calendar: who was told of something yesterday hears
    /// of it once more, and then ever more rarely. Taking it marks the day.</summary>
    public Offer? Take()
    {
        var kept = Host.Current.Get<Preferences>();
        var today = DateOnly.FromDateTime(Host.Current.Clock.LocalNow).DayNumber;
        foreach (var (priority, offer) in _offers.ToList())
        {
            var (dayKey, timesKey) = ($"Offered{offer.Name}", $"Offered{offer.Name}Times");
            var (pause, times) = (Math.Abs(today - kept.GetInt(dayKey)), kept.GetInt(timesKey));
            if (offer.IsStillOn?.Invoke() == false)
                _offers.Remove(priority);
            else if (pause >= Math.Min(1 << Math.Max(0, times - 1), LongestRest))
            {
                _offers.Remove(priority);
                kept.Set(dayKey, today);
                kept.Set(timesKey, pause > TimeToForget ? 1 : Math.Min(times, LongestRest) + 1);
                kept.Save();
                return offer;
            }
        }
        return null;
    }

    /// <summary>How it is called among those that were offered today.</summary>
    public sealed record Offer(string Name, Func<bool>? IsStillOn, Func<ScreenManager, Window> Make);
}
