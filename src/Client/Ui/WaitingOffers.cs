using Duskroll.Engine.Storage;

namespace Duskroll.Ui;

/// <summary>Queue of offers that open automatically, by priority.</summary>
internal sealed class WaitingOffers
{
    /// <summary>Maximum pause between two showings of an offer in days, and the pause after which its history is reset.</summary>
    private const int MaxPauseDays = 7;
    private const int ResetDays = 30;

    private readonly SortedDictionary<WindowPriority, Offer> _offers = new(Comparer<WindowPriority>.Create(static (a, b) => b - a));

    public bool IsEmpty => _offers.Count == 0;

    public bool Add(WindowPriority priority, Offer offer) => _offers.TryAdd(priority, offer);

    /// <summary>Takes the next valid offer whose pause is over, or returns null. The pause grows with each showing; dates are those of the
    /// device.</summary>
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
            else if (pause >= Math.Min(1 << Math.Max(0, times - 1), MaxPauseDays))
            {
                _offers.Remove(priority);
                kept.Set(dayKey, today);
                kept.Set(timesKey, pause > ResetDays ? 1 : Math.Min(times, MaxPauseDays) + 1);
                kept.Save();
                return offer;
            }
        }
        return null;
    }

    /// <summary><paramref name="Name"/> identifies the offer in the saved history.</summary>
    public sealed record Offer(string Name, Func<bool>? IsStillOn, Func<ScreenManager, Window> Make);
}
