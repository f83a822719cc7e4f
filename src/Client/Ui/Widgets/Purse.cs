/*
 * Reads a balance from the player's profile on each frame and hands it to the amount widget. The
 * fuel purse branches off to ShowFuel, which writes the text itself and doesn't use the reading
 * function. Presses go to the wallet's delegates and do nothing there while these are null.
 */
using Duskroll.Core.Helpers;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Ui.Widgets;

/// <summary>Balance of a currency in the top bar; updates itself with an animation.</summary>
public sealed class Purse : Button
{
    private static readonly Picture _freeFuel = new("fuel/free");

    private readonly Func<LocalProfile, long> _read;
    private readonly Image _picture;
    private readonly Amount _amount;
    private bool _isFuel;
    private (int Fuel, int Most, long FreeSeconds)? _shown;

    public Purse(string icon, Func<LocalProfile, long> read) : this(Icons.Get(icon), read)
    {
    }

    public Purse(Picture icon, Func<LocalProfile, long> read) : base(Look.Purse)
    {
        (_read, Icon) = (read, icon);
        Size = new(190, Look.Touch - 8);
        Children =
        [
            _picture = new Image(Icon) { Anchor = Anchor.Left, Size = new(44), StopsPointer = false },
            _amount = new Amount(size: 24) { Position = new(16, 0) },
        ];
    }

    public Picture Icon { get; }

    /// <summary>
    /// Each access creates a new widget, so keep the result to refer to the same purse.
    /// </summary>
    public static Purse Silver => new(
        "silver", static p => Host.Current.Get<Wallet>().CountSeen(p.SoftCurrency, static crate => crate.softCurrency))
    {
        Clicked = static () => GetMore(Store.Currency.Soft),
    };

    /// <summary>
    /// Gold that is still on its way is subtracted, so it appears here only once the wallet stops
    /// counting it as such.
    /// </summary>
    public static Purse Gold => new(
        "gold", static p => Host.Current.Get<Wallet>().CountSeen(p.HardCurrency, static crate => crate.hardCurrency)
            - Host.Current.Get<Wallet>().GoldOnItsWay)
    {
        Clicked = static () => GetMore(Store.Currency.Hard), Width = 174,
    };

    /// <summary>Fuel and its maximum, or how long it is free.</summary>
    public static Purse Fuel => new("fuel", static p => p.Energy)
    {
        _isFuel = true, Width = 170, Clicked = static () => Host.Current.Get<Wallet>().GetFuel?.Invoke(0),
    };

    protected override void OnFrame()
    {
        // Without a profile the last shown content stays.
        if (App.UserProfile is not { } profile)
            return;
        if (_isFuel)
            ShowFuel(profile);
        else
            _amount.Value = _read(profile);
    }

    private void ShowFuel(LocalProfile profile)
    {
        // Rounds up, so 0.4 seconds left still count as 1 and the free display lasts until the
        // end.
        var left = profile.HasFreeEnergy ? (long)Math.Ceiling((profile.FreeEnergyEndingDate - App.ServerTime).TotalSeconds) : 0;
        // Skips the formatting while nothing visible has changed; the first call always passes,
        // since _shown starts as null.
        if (_shown == (profile.Energy, profile.MaxEnergy, left))
            return;
        _shown = (profile.Energy, profile.MaxEnergy, left);
        (_picture.Picture, _amount.Color, _amount.Text) = left > 0
            ? (_freeFuel, Look.Gold, Utils.FormatTimeSpanShortestTimeLeft(TimeSpan.FromSeconds(left)))
            : (Icon, Look.Ink, $"{profile.Energy} / {profile.MaxEnergy}");
    }

    private static void GetMore(Store.Currency currency)
    {
        Analytics.StoreButtonClicked("TopBar");
        // The 0 means that no particular amount is lacking, whereas PriceButton passes what is
        // missing for its price.
        Host.Current.Get<Wallet>().GetMore?.Invoke(currency, 0);
    }
}
