using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// What the player can pay with, and the way to more of it.
public sealed class Wallet
{
    /// Opens where a currency is to be had; told how much is missing. The store sets it.
    public Action<Store.Currency, int>? GetMore { get; set; }

    /// Opens where VIP is to be had. The store sets it.
    public Action? GetVip { get; set; }

    /// Opens where fuel is to be had; told what the battle costs that couldn't be paid, 0 without one. Home sets it.
    public Action<int>? GetFuel { get; set; }

    /// Gold that is the player's already and comes into his purse before his eyes.
    public int GoldOnItsWay { get; set; }

    /// How much the player has; none for what isn't counted in his profile.
    public static long? Get(Store.Currency currency) => App.UserProfile is not { } profile ? null : currency switch
    {
        Store.Currency.Soft => profile.SoftCurrency,
        Store.Currency.Hard => profile.HardCurrency,
        Store.Currency.MilitaryToken => profile.MilitaryToken,
        _ => null,
    };
}
