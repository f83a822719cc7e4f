using System.Globalization;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// What time alone does to an account. It happens when he next asks for something.
public sealed partial class Player
{
    /// Does all that became due since the last request.
    public void BringUpToNow()
    {
        Recharge();
        EndLeagueWeek();
        ReturnCustoms();
        TurnDiscountCoupons();
        TurnRewardCoupons();
    }

    /// The number of the calendar's week. It turns all weekly lists.
    public static int WeekOf(DateTime date) => ISOWeek.GetWeekOfYear(date);

    public static DateTime NextMonday(DateTime date) => date.Date.AddDays(7 - (((int)date.DayOfWeek + 6) % 7));

    /// Puts him into the league's group of the running week.
    public void EnterLeagueWeek()
    {
        var week = WeekOf(Now);
        (User.leagueScore, User.nextLeagueReset, User.resourcesActivityWeek) = ("0", NextMonday(Now), week);
        User.subLeague = string.Create(CultureInfo.InvariantCulture, $"{League.Name.ToLowerInvariant()}:1:{week}");
    }

    /// The reward coupon was collected: the next one begins.
    public void EndRewardCoupon()
    {
        User.activeVipHcRewardExpiringDate = Now;
        TurnRewardCoupons();
    }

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

    /// Nobody falls, and one league a week is the most.
    private void EndLeagueWeek()
    {
        if (Now < User.nextLeagueReset)
            return;
        User.previousLeague = User.leagueId;
        if (League.ScoreToRise is > 0 and var needed && LeagueScore >= needed)
        {
            User.leagueId = Data.Leagues[Data.Leagues.IndexOf(League) + 1].UniqueId;
            AddMedal(League.Medal);
        }
        Medals.RemoveAll(id => Data.Medals.Get(id) is { ResetByLeague: true });
        EnterLeagueWeek();
    }

    private int LeagueScore => int.TryParse(User.leagueScore, CultureInfo.InvariantCulture, out var score) ? score : 0;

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

    private void TurnDiscountCoupons() => TurnCoupons(
        ref User.activeCouponId, ref User.activeCouponExpiringDate, User.pendingCouponsIds ??= [], id => Data.DiscountCoupons.Get(id)?.CreateItem());

    private void TurnRewardCoupons() => TurnCoupons(
        ref User.activeVipHcRewardId, ref User.activeVipHcRewardExpiringDate, User.pendingVipHcRewardsIds ??= [],
        id => Data.RewardCoupons.Get(id)?.CreateItem());

    /// When a coupon is over, the next one has been running since that moment.
    private void TurnCoupons(ref UniqueId active, ref DateTime? end, List<UniqueId> waiting, Func<UniqueId, Store.IExpirableCoupon?> create)
    {
        if (active == UniqueId.Empty ? waiting.Count == 0 : Now < end)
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
