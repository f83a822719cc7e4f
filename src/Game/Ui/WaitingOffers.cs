using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Ui;

/// What wants to be sold by itself in this run of the game, the most important first.
internal sealed class WaitingOffers
{
    private readonly SortedDictionary<WindowPriority, Offer> _offers = new(Comparer<WindowPriority>.Create(static (a, b) => b - a));

    public bool IsEmpty => _offers.Count == 0;

    public bool Add(WindowPriority priority, Offer offer) => _offers.TryAdd(priority, offer);

    /// The next that is still on and wasn't offered today, by the device's calendar. Taking it marks the day.
    public Offer? Take()
    {
        var kept = Host.Current.Get<Preferences>();
        var today = Host.Current.Clock.LocalNow.ToString("d", CultureInfo.InvariantCulture);
        foreach (var (priority, offer) in _offers.ToList())
        {
            var key = $"Offered{offer.Name}";
            if (offer.IsStillOn?.Invoke() == false)
                _offers.Remove(priority);
            else if (kept.GetText(key) != today)
            {
                _offers.Remove(priority);
                kept.Set(key, today);
                kept.Save();
                return offer;
            }
        }
        return null;
    }

    /// How it is called among those that were offered today.
    public sealed record Offer(string Name, Func<bool>? IsStillOn, Func<ScreenManager, Window> Make);
}
