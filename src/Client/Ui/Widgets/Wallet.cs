using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>The player's balance, and the ways to get more of each currency.</summary>
public sealed class Wallet
{
    /// <summary>Opens the offers for a currency, with the amount that is missing. Set by the store.</summary>
    public Action<Store.Currency, int>? GetMore { get; set; }

    /// <summary>Opens the VIP offers. Set by the store.</summary>
    public Action? GetVip { get; set; }

    /// <summary>Opens the ways to get fuel, with the cost of the battle that couldn't be paid, or 0. Set by the home screen.</summary>
    public Action<int>? GetFuel { get; set; }

    /// <summary>Gold that the player already has, but whose animation is still pending: it isn't displayed yet.</summary>
    public int GoldOnItsWay { get; set; }

    /// <summary>Rewards of crates that are granted but not opened yet.</summary>
    public List<ChestRewards> Unopened { get; } = [];

    /// <summary>The balance to display: without the content of crates that the player hasn't opened yet, including one that was bought in a
    /// battle.</summary>
    public int CountSeen(int amount, Func<ChestRewards, int> held)
    {
        if (App.UserProfile?.DailyChestRewardsData is { } bought)
            amount -= held(bought);
        foreach (var crate in Unopened)
            amount -= held(crate);
        return Math.Max(0, amount);
    }

    /// <summary>The player's balance; null for currencies that the profile doesn't contain.</summary>
    public static long? Get(Store.Currency currency) => App.UserProfile is not { } profile ? null : currency switch
    {
        Store.Currency.Soft => profile.SoftCurrency,
        Store.Currency.Hard => profile.HardCurrency,
        Store.Currency.MilitaryToken => profile.MilitaryToken,
        _ => null,
    };
}
