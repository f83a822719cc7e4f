using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// Changes that time alone makes. They are applied when the player next sends a request.
public sealed partial class Player
{
    /// <summary>Lets the lists go on from where the calendar's weeks had them in 2026.</summary>
    private const int ListWeeksAhead = 8;

    /// <summary>Applies everything that has become due since the last request.</summary>
    public void CatchUp()
    {
        Clock.RecordVisit();
        MoveUpgrades();
        // Other modes may be on offer than in an earlier version.
        User.playModes = [.. server.Modes];
        // Levels may need fewer battles than in an earlier version.
        RaiseLevel();
        Recharge();
        ReturnBattleCosts();
        EndLeagueWeek();
        MilitaryOrders.RollOver();
        SeasonShop.RollOver();
        LuckyDraw.RollOver();
        BeginRecharge();
        ReturnCustoms();
        RollOverDailyPack();
        RollOverDiscountOffers();
        RollOverDiscountCoupons();
        RollOverRewardCoupons();
        Savings.ResetExpired();
        HoldOpenedCrates();
    }

    /// <summary>Removes expired letters, when they are first used. One stays while its gift waits.</summary>
    private List<Email.UserEmail> ReadLetters()
    {
        var letters = Account.Letters.Value;
        letters.RemoveAll(letter => letter.endTime != default && letter.endTime <= Now
            && letter is { annex: null } or { cdkey: not null } or { status: Email.EMAIL_RECEIVED_REWARD });
        return letters;
    }

    /// <summary>Week number that selects from all weekly lists. It doesn't restart at New Year, when a list could come twice.</summary>
    public static int WeekOf(DateTime date) => LeagueWeekOf(date) + ListWeeksAhead;

    public static DateTime NextMonday(DateTime date) => date.Date.AddDays(7 - (((int)date.DayOfWeek + 6) % 7));

    /// <summary>Adds the VIP points for signing in, once a day of the player's time zone.</summary>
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

    /// <summary>Gives a new VIP today's points at once, as his game does.</summary>
    private void AddVipLoginPoints()
    {
        if (!HasVip || Now - User.lastVipLoginDate < TimeSpan.FromDays(1))
            return;
        User.lastVipLoginDate = Now;
        AddVipPoints(Data.Balance.LoginBonusVip);
    }

    /// <summary>Pays the gold of the active coupon, also when VIP time ended while the request was under way.</summary>
    public void ClaimRewardCoupon(UniqueId id)
    {
        if (!(Now - MaxLatency < User.vipEndingDate) || id == UniqueId.Empty || id != User.activeVipHcRewardId)
            throw new Refusal("This coupon doesn't hold now");
        Grant(new Email.Annex { hardCurrency = Data.RewardCoupons[id].HcReward });
        RollOverRewardCoupons(isUsed: true);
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

    private void RollOverDiscountCoupons(bool isUsed = false) => RollOverCoupons(
        ref User.activeCouponId, ref User.activeCouponExpiringDate, User.pendingCouponsIds ??= [],
        id => Data.DiscountCoupons.Get(id)?.CreateItem(), isUsed);

    /// <summary>Activates the next reward coupon. Its time starts at the end of the current one, even if that was used up early.</summary>
    private void RollOverRewardCoupons(bool isUsed = false) => RollOverCoupons(
        ref User.activeVipHcRewardId, ref User.activeVipHcRewardExpiringDate, User.pendingVipHcRewardsIds ??= [],
        id => Data.RewardCoupons.Get(id)?.CreateItem(), isUsed);

    /// <summary>Activates the next coupon when one is used up or over; its time started then. An ended one stays a moment, for requests
    /// that are under way.</summary>
    private void RollOverCoupons(
        ref UniqueId active, ref DateTime? end, List<UniqueId> waiting, Func<UniqueId, Store.IExpirableCoupon?> create, bool isUsed = false)
    {
        if (active == UniqueId.Empty ? waiting.Count == 0 : Now - MaxLatency < end && !isUsed)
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
