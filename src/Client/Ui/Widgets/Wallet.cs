using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>What the player can pay with, and the way to more of it.</summary>
public sealed class Wallet
{
    /// <summary>Opens where a currency is to be had; told how much is missing. The store sets it.</summary>
    public Action<Store.Currency, int>? GetMore { get; set; }

    /// <summary>Opens where VIP is to be had. The store sets it.</summary>
    public Action? GetVip { get; set; }

    /// <summary>Opens where fuel is to be had; told what the battle costs that couldn't be paid, 0 without one. Home sets it.</summary>
    public Action<int>? GetFuel { get; set; }

    /// <summary>Gold that is the player's already and comes into his purse before his eyes.</summary>
    public int GoldOnItsWay { get; set; }

    /// <summary>How much the player has; none for what isn't counted in his profile.</summary>
    public static long? Get(Store.Currency currency) => App.UserProfile is not { } profile ? null : currency switch
    {
        Store.Currency.Soft => profile.SoftCurrency,
        Store.Currency.Hard => profile.HardCurrency,
        Store.Currency.MilitaryToken => profile.MilitaryToken,
        _ => null,
    };
}
