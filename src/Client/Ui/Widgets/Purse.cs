using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Ui.Widgets;

/// <summary>Balance of a currency in the top bar; updates itself with an animation.</summary>
public sealed class Purse : Button
{
    private readonly Func<LocalProfile, long> _read;
    private readonly Amount _amount;
    private Func<LocalProfile, long>? _readMost;
    private (long Amount, long Most)? _shown;

    public Purse(string icon, Func<LocalProfile, long> read) : this(Icons.Get(icon), read)
    {
    }

    public Purse(Picture icon, Func<LocalProfile, long> read) : base(Look.Purse)
    {
        (_read, Icon) = (read, icon);
        Size = new(190, Look.Touch - 8);
        Children =
        [
            new Image(Icon) { Anchor = Anchor.Left, Size = new(44), StopsPointer = false },
            _amount = new Amount(size: 24) { Position = new(16, 0) },
        ];
    }

    public Picture Icon { get; }

    public static Purse Silver => new(
        "silver", static p => Host.Current.Get<Wallet>().CountSeen(p.SoftCurrency, static crate => crate.softCurrency))
    {
        Clicked = static () => GetMore(Store.Currency.Soft),
    };

    public static Purse Gold => new(
        "gold", static p => Host.Current.Get<Wallet>().CountSeen(p.HardCurrency, static crate => crate.hardCurrency)
            - Host.Current.Get<Wallet>().GoldOnItsWay)
    {
        Clicked = static () => GetMore(Store.Currency.Hard), Width = 174,
    };

    public static Purse Fuel => new("fuel", static p => p.Energy)
    {
        _readMost = static p => p.MaxEnergy, Width = 170, Clicked = static () => Host.Current.Get<Wallet>().GetFuel?.Invoke(0),
    };

    protected override void OnFrame()
    {
        if (App.UserProfile is not { } profile)
            return;
        if (_readMost == null)
            _amount.Value = _read(profile);
        else if (_shown != (_read(profile), _readMost(profile)))
            (_shown, _amount.Text) = ((_read(profile), _readMost(profile)), $"{_read(profile)} / {_readMost(profile)}");
    }

    private static void GetMore(Store.Currency currency)
    {
        Analytics.StoreButtonClicked("TopBar");
        Host.Current.Get<Wallet>().GetMore?.Invoke(currency, 0);
    }
}
