using System.Globalization;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// What time alone does to an account. It happens when he next asks for something.
public sealed partial class Player
{
    /// <summary>Does all that became due since the last request.</summary>
    public void BringUpToNow()
    {
        Clock.Follow();
        MoveUpgrades();
        // The later levels once took more battles.
        RaiseLevel();
        Recharge();
        ReturnBattleCosts();
        EndLeagueWeek();
        MilitaryOrders.Turn();
        SeasonShop.Turn();
        LuckyDraw.Turn();
        BeginRecharge();
        ReturnCustoms();
        TurnDailyPack();
        TurnDiscountOffers();
        TurnDiscountCoupons();
        TurnRewardCoupons();
        Savings.EmptyWhatWaitedTooLong();
        KeepForLater();
        // A gift that he hasn't taken yet keeps its letter there.
        Letters.RemoveAll(letter => letter.endTime != default && letter.endTime <= Now
            && letter is { annex: null } or { cdkey: not null } or { status: Email.EMAIL_RECEIVED_REWARD });
    }

    /// <summary>The number of the calendar's week. It turns all weekly lists.</summary>
    public static int WeekOf(DateTime date) => ISOWeek.GetWeekOfYear(date);

    public static DateTime NextMonday(DateTime date) => date.Date.AddDays(7 - (((int)date.DayOfWeek + 6) % 7));

    /// <summary>The points for coming, once a day of his own.</summary>
    public void AddLoginPoints()
    {
        var isNewDay = DayOf(Now) > DayOf(User.lastLoginDate ?? default);
        if (!isNewDay)
        {
            AddVipLoginPoints();
            return;
        }
        AddVipPoints(HasVip ? Data.Balance.LoginBonusVip : Data.Balance.LoginBonusNoVip);
        User.lastLoginDate = Now;
        if (HasVip)
            User.lastVipLoginDate = Now;
    }

    /// <summary>Who becomes a VIP has today's points at once, as his game shows him.</summary>
    private void AddVipLoginPoints()
    {
        if (!HasVip || Now - User.lastVipLoginDate < TimeSpan.FromDays(1))
            return;
        User.lastVipLoginDate = Now;
        AddVipPoints(Data.Balance.LoginBonusVip);
    }

    /// <summary>Takes the gold of the coupon that holds now.</summary>
    public void ClaimRewardCoupon(UniqueId id)
    {
        if (!HasVip || id == UniqueId.Empty || id != User.activeVipHcRewardId)
            throw new Refusal("This coupon doesn't hold now");
        User.hardCurrency += Data.RewardCoupons[id].HcReward;
        TurnRewardCoupons(isUsed: true);
    }

    public DateTime DayOf(DateTime time) => time == default ? default : time.AddMinutes(Account.TimeZone).Date;

    private void Recharge()
    {
        if (User.energy >= MaxEnergy)
        {
            User.nextEnergy = null;
            return;
        }
        var period = Data.Balance.TimePerNextEnergy;
        (User.energy, User.nextEnergy) = LocalProfile.Recharge(User.energy, MaxEnergy, User.nextEnergy ?? Now + period, Now, period);
        if (User.energy >= MaxEnergy)
            User.nextEnergy = null;
    }

    private void ReturnCustoms()
    {
        Decals.RemoveAll(decal => decal.expiresAt <= Now);
        Patterns.RemoveAll(pattern => pattern.expiresAt <= Now);
        Inventory.RemoveAll(item => item.expiresAt <= Now);
        if (!Decals.Exists(decal => decal.decalId == User.activeDecalId))
            User.activeDecalId = UniqueId.Empty;
        if (!Patterns.Exists(pattern => pattern.patternId == User.activePatternId))
            User.activePatternId = UniqueId.Empty;
    }

    private void TurnDiscountCoupons(bool isUsed = false) => TurnCoupons(
        ref User.activeCouponId, ref User.activeCouponExpiringDate, User.pendingCouponsIds ??= [],
        id => Data.DiscountCoupons.Get(id)?.CreateItem(), isUsed);

    /// <summary>One that is used up makes room for the next, which has its time after the end of this one.</summary>
    private void TurnRewardCoupons(bool isUsed = false) => TurnCoupons(
        ref User.activeVipHcRewardId, ref User.activeVipHcRewardExpiringDate, User.pendingVipHcRewardsIds ??= [],
        id => Data.RewardCoupons.Get(id)?.CreateItem(), isUsed);

    /// <summary>When a coupon is over, the next one has been running since that moment. It waits for who has pressed in time.</summary>
    private void TurnCoupons(
        ref UniqueId active, ref DateTime? end, List<UniqueId> waiting, Func<UniqueId, Store.IExpirableCoupon?> create, bool isUsed = false)
    {
        if (active == UniqueId.Empty ? waiting.Count == 0 : Now - LongestDelay < end && !isUsed)
            return;
        var last = create(active);
        last?.ExpireTime = end ?? Now;
        var queue = new ExpirableCouponQueue(waiting.Select(create).OfType<Store.IExpirableCoupon>());
        var next = queue.DequeNextValid(Now, last);
        (active, end) = (next == null ? UniqueId.Empty : IdOf(next), next?.ExpireTime);
        waiting.Clear();
        waiting.AddRange(queue.Select(IdOf));
    }

    private static UniqueId IdOf(Store.IExpirableCoupon coupon) =>
        coupon is DiscountCouponData.Item discount ? discount.Data.UniqueId : ((HcRewardCouponData.Item)coupon).Data.UniqueId;
}
