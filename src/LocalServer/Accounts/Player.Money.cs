using System.Globalization;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts.Parts;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// Purchases with real money. Only a confirmed payment triggers them, never a request of the game.
public sealed partial class Player
{
    /// <summary>Grants a product, once for each store order. A subscription is paid until <paramref name="paidUntil"/>: VIP never ends
    /// before.</summary>
    public void BuyForMoney(string product, string order, DateTime? paidUntil = null)
    {
        if (Account.PaidOrders.Contains(order))
            return;
        // VIPs may have a product id of their own for the same pack.
        var pack = Data.Packs.FirstOrDefault(
            pack => pack.BaseStoreInfo.IapId?.ToString() == product || pack.VipStoreInfo.IapId?.ToString() == product)
            ?? throw new Refusal($"Nothing is sold as {product}");
        Account.PaidOrders.Add(order);
        CountPurchase(pack);
        if (pack.Category == PackItemData.PackCategory.PiggyBank)
            Savings.SmashBank();
        else
            GrantBought(pack, isForMoney: true);
        if (paidUntil is { } end && end > (User.vipEndingDate ?? default))
            AddVipTime(end - (HasVip ? User.vipEndingDate!.Value : Now));
        var price = Data.Products.First(known => known.ToString() == product).ExpectedPriceDollars;
        Book(price);
        if (paidUntil == null)
            SeasonShop.AddCoinsOf(price);
        HoldOpenedCrates();
    }

    /// <summary>Keeps opened crates that no response contains until the game asks for them.</summary>
    public void HoldOpenedCrates()
    {
        Account.ToldCrates.RemoveAll(Opened.Contains);
        Account.PaidCrates.AddRange(Opened);
        Opened.Clear();
        // A letter or the store shows the player these rewards.
        Granted.Clear();
    }

    /// <summary>Has the game ask for all crates that it hasn't acknowledged: their response may have been lost. The profile, which is
    /// fetched now, contains what was in them.</summary>
    public void HoldUnseenCrates()
    {
        HoldOpenedCrates();
        Account.PaidCrates.AddRange(Account.ToldCrates);
        Account.PaidCrates.RemoveRange(0, Math.Max(0, Account.PaidCrates.Count - MaxUnseen));
        Account.ToldCrates.Clear();
        // Older accounts have crates without an id.
        foreach (var crate in Account.PaidCrates.Where(static crate => crate.id == default))
            crate.id = UniqueId.Generate();
        User.heldCrates = Account.PaidCrates.Count;
    }

    /// <summary>Removes crates that the game has shown.</summary>
    public void AcknowledgeCrates(IReadOnlyCollection<UniqueId> seen)
    {
        User.heldCrates -= Account.PaidCrates.Take(User.heldCrates).Count(IsSeen);
        Account.PaidCrates.RemoveAll(IsSeen);
        Account.ToldCrates.RemoveAll(IsSeen);

        bool IsSeen(ChestRewards crate) => seen.Contains(crate.id);
    }

    private void Book(decimal dollars)
    {
        (User.paying, User.lastPayTime) = (true, Now);
        User.estimatedExpenseDollars = Text(AmountOf(User.estimatedExpenseDollars) + dollars);
        if (Activity.IsActivityTime(Activities.totalRechargeActivity, Now)
            && User.accumulativeRecharge?.GetValueOrDefault(Activities.totalRechargeActivity!.startDate!) is { } recharge)
        {
            // A pack for 4.99 reaches the gift for 5.
            recharge.totalRecharge = Text(AmountOf(recharge.totalRecharge) + decimal.Ceiling(dollars));
        }
        User.maxSinglePayment = Text(Math.Max(AmountOf(User.maxSinglePayment), dollars));
        User.firstIapBonusStatus = Math.Max(User.firstIapBonusStatus, LocalProfile.FIRST_IAP_BONUS_AVAILABLE);
        User.newFirstIapBonusStatus = Math.Max(User.newFirstIapBonusStatus, LocalProfile.FIRST_IAP_BONUS_AVAILABLE);
    }

    /// <summary>Enters the player into a running recharge event. Its gifts depend on what he has paid before.</summary>
    private void BeginRecharge()
    {
        if (Activities.totalRechargeActivity is not { pools: { Count: > 0 } pools, startDate: { } start } activity
            || !Activity.IsActivityTime(activity, Now))
            return;
        var expense = AmountOf(User.estimatedExpenseDollars);
        (User.accumulativeRecharge ??= []).TryAdd(
            start,
            new() { poolId = pools.FirstOrDefault(pool => pool.Value.from <= expense && expense <= pool.Value.to, pools.First()).Key });
    }

    /// <summary>Grants the recharge gift for a sum that the player has reached.</summary>
    public void ClaimRechargeReward(string target)
    {
        if (Promises.Collect(Promises.Recharge, target))
            return;
        var gift = OpenRechargeGifts.FirstOrDefault(open => open.Key == target).Gift ?? throw new Refusal("There is nothing to be had");
        User.accumulativeRecharge![Activities.totalRechargeActivity!.startDate!].receivedRewards.Add(target);
        Grant(gift);
    }

    public IEnumerable<(string Key, Email.Annex Gift)> OpenRechargeGifts =>
        Activities.totalRechargeActivity is { startDate: { } start, pools: { } pools }
            && User.accumulativeRecharge?.GetValueOrDefault(start) is { } paid
            ? (pools.GetValueOrDefault(paid.poolId)?.contents ?? [])
                .Where(step => IsDue(paid, step.target!))
                .Select(static step => (step.target!, step.rewards ?? new()))
            : [];

    /// <summary>True when the player's payments have reached this gift's amount, and he hasn't claimed it yet.</summary>
    public static bool IsDue(UserProfile.AccRechargeData paid, string target) =>
        AmountOf(paid.totalRecharge) >= AmountOf(target) && !paid.receivedRewards.Contains(target);

    public static decimal AmountOf(string? text) => decimal.TryParse(text, CultureInfo.InvariantCulture, out var amount) ? amount : 0;

    private static string Text(decimal amount) => amount.ToString(CultureInfo.InvariantCulture);
}
