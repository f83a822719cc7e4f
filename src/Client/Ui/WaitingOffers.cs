using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>Queue of offers that open automatically, by priority.</summary>
internal sealed class WaitingOffers : IPlayerState
{
    /// <summary>Maximum pause between two showings of an offer in days, and the pause after which its history is reset.</summary>
    private const int MaxPauseDays = 7;
    private const int ResetDays = 30;

    private readonly SortedDictionary<WindowPriority, Offer> _offers = new(Comparer<WindowPriority>.Create(static (a, b) => b - a));

    public bool IsEmpty => _offers.Count == 0;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>Dates are those of the device.</summary>
    private static int Today => DateOnly.FromDateTime(Host.Current.Clock.LocalNow).DayNumber;

    /// <summary>Returns false when another offer has the place. One that can't be shown today gives its place up.</summary>
    public bool Add(WindowPriority priority, Offer offer)
    {
        if (_offers.TryGetValue(priority, out var other) && IsDue(other))
            return false;
        _offers[priority] = offer;
        return true;
    }

    /// <summary>Takes the next valid offer whose pause is over, or returns null. The pause grows with each showing.</summary>
    public Offer? Take()
    {
        foreach (var (priority, offer) in _offers.ToList())
        {
            if (offer.IsStillOn?.Invoke() == false)
                _offers.Remove(priority);
            else if (IsDue(offer))
            {
                MarkShown(offer.Name);
                return offer;
            }
        }
        return null;
    }

    /// <summary>Removes an offer from the queue, if it is there, and starts its pause.</summary>
    public void MarkShown(string name) => MarkShown(offer => offer.Name == name);

    /// <summary>Like <see cref="MarkShown(string)"/>, for the offer that a window always shows.</summary>
    public void MarkOpened(string window) => MarkShown(offer => offer.Window == window);

    private void MarkShown(Predicate<Offer> match)
    {
        if (_offers.FirstOrDefault(waiting => match(waiting.Value)) is not { Value: { Name: var name }, Key: var priority })
            return;
        _offers.Remove(priority);
        var (pause, times) = GetHistory(name);
        Preferences.Set(DayKey(name), Today);
        Preferences.Set(TimesKey(name), pause > ResetDays ? 1 : Math.Min(times, MaxPauseDays) + 1);
    }

    /// <summary>True when the offer's pause is over.</summary>
    private static bool IsDue(Offer offer) =>
        GetHistory(offer.Name) is var (pause, times) && pause >= Math.Min(1 << Math.Max(0, times - 1), MaxPauseDays);

    /// <summary>Days since an offer was last shown, and how often it was.</summary>
    private static (int Pause, int Times) GetHistory(string name) =>
        (Math.Abs(Today - Preferences.GetInt(DayKey(name))), Preferences.GetInt(TimesKey(name)));

    private static string DayKey(string name) => $"Offered{name}";

    private static string TimesKey(string name) => $"Offered{name}Times";

    /// <summary><paramref name="Name"/> identifies the offer in the saved history. <paramref name="Window"/> is the name of its window, or
    /// null for one that shows different offers.</summary>
    public sealed record Offer(string Name, Func<bool>? IsStillOn, Func<ScreenManager, Window> Make, string? Window);
}
