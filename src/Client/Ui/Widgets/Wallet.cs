using Duskroll.Players;
using Duskroll.Players.Records;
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

    /// <summary>Crates that the player has yet to open, though all that is in them is his already.</summary>
    public List<ChestRewards> Unopened { get; } = [];

    /// <summary>How much of his silver or gold the player has seen: not what lies in crates that he has yet to open, nor in the one that he
    /// has bought in a battle.</summary>
    public int CountSeen(int amount, Func<ChestRewards, int> held)
    {
        if (App.UserProfile?.DailyChestRewardsData is { } bought)
            amount -= held(bought);
        foreach (var crate in Unopened)
            amount -= held(crate);
        return Math.Max(0, amount);
    }

    /// <summary>How much the player has; none for what isn't counted in his profile.</summary>
    public static long? Get(Store.Currency currency) => App.UserProfile is not { } profile ? null : currency switch
    {
        Store.Currency.Soft => profile.SoftCurrency,
        Store.Currency.Hard => profile.HardCurrency,
        Store.Currency.MilitaryToken => profile.MilitaryToken,
        _ => null,
    };
}
