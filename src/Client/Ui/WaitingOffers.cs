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

    /// <summary>True when an offer can't wait for its turn among the other windows.</summary>
    public bool IsAnyEndingSoon => _offers.Values.Any(static offer => offer.EndsSoon && IsStillOn(offer) && IsDue(offer));

    /// <summary>Dates are those of the device.</summary>
    public static int Today => DateOnly.FromDateTime(Host.Current.Clock.LocalNow).DayNumber;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>Returns false when another offer has the place. One that can't be shown today gives its place up, and each does for an
    /// offer that ends soon.</summary>
    public bool Add(Offer offer)
    {
        if (!offer.EndsSoon && _offers.TryGetValue(offer.Priority, out var other) && IsStillOn(other) && IsDue(other))
            return false;
        _offers[offer.Priority] = offer;
        return true;
    }

    /// <summary>Takes the next valid offer whose pause is over out of the queue, or returns null. One that ends soon comes first, then the
    /// one that was shown longest ago, then the one with the highest priority.</summary>
    public Offer? Take()
    {
        foreach (var ended in _offers.Values.Where(static offer => !IsStillOn(offer)).ToList())
            _offers.Remove(ended.Priority);
        var next = _offers.Values.Where(IsDue).MaxBy(static offer => (offer.EndsSoon, GetHistory(offer.Name).Pause));
        if (next != null)
            _offers.Remove(next.Priority);
        return next;
    }

    /// <summary>Starts the offer's pause, which grows with each showing.</summary>
    public static void MarkShown(Offer offer)
    {
        var (pause, times) = GetHistory(offer.Name);
        Preferences.Set(DayKey(offer.Name), Today);
        Preferences.Set(TimesKey(offer.Name), pause > ResetDays ? 1 : Math.Min(times, MaxPauseDays) + 1);
        offer.Shown?.Invoke();
    }

    /// <summary>Removes an offer from the queue, if it is there, and starts its pause.</summary>
    public void MarkShown(string name) => MarkShown(offer => offer.Name == name);

    /// <summary>Like <see cref="MarkShown(string)"/>, for the offer that a window always shows.</summary>
    public void MarkOpened(string window) => MarkShown(offer => offer.Window == window);

    private void MarkShown(Predicate<Offer> match)
    {
        if (_offers.Values.FirstOrDefault(waiting => match(waiting)) is not { } offer)
            return;
        _offers.Remove(offer.Priority);
        MarkShown(offer);
    }

    private static bool IsStillOn(Offer offer) => offer.IsStillOn?.Invoke() != false;

    /// <summary>True when the offer's pause is over.</summary>
    private static bool IsDue(Offer offer) =>
        GetHistory(offer.Name) is var (pause, times) && pause >= Math.Min(1 << Math.Max(0, times - 1), MaxPauseDays);

    /// <summary>Days since an offer was last shown, and how often it was.</summary>
    private static (int Pause, int Times) GetHistory(string name) =>
        (Math.Abs(Today - Preferences.GetInt(DayKey(name))), Preferences.GetInt(TimesKey(name)));

    private static string DayKey(string name) => App.UserProfile?.KeyOf($"Offered{name}") ?? name;

    private static string TimesKey(string name) => $"{DayKey(name)}Times";

    /// <summary><paramref name="Name"/> identifies the offer in the saved history. <paramref name="Window"/> is the name of its window, or
    /// null for one that shows different offers. <paramref name="Shown"/> is called when the player has seen the offer.</summary>
    public sealed record Offer(
        WindowPriority Priority, string Name, Func<ScreenManager, Window> Make, string? Window, Func<bool>? IsStillOn, Action? Shown,
        bool EndsSoon = false);
}
