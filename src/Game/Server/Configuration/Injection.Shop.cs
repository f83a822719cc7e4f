/*
 * Overwrites coupons and the packs of the shop. Many optional values of a pack keep the game's own
 * when the configuration lacks them, while rank, expiration and limited time are overwritten in
 * any case. The contents are built by PackReader, which looks at the pack's old contents and
 * returns the new list.
 */
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Server.Configuration;

// Packs and coupons.
internal sealed partial class Injection
{
    private static void Write(DiscountCouponData coupon, Metagame.Coupon told)
    {
        // Only this kind of coupon has a map, so only here is it required.
        if (coupon is PackCouponData packs)
            packs.CouponerizingMap = [.. Required(told.couponerizingMap).Select(pair => new PackCouponData.UUID(pair.Key, pair.Value))];
        coupon.ExpirationHours = told.expirationHours;
    }

    private static void Write(HcRewardCouponData coupon, Metagame.HcVipReward told)
    {
        coupon.HcReward = told.hcReward;
        coupon.ExpirationHours = told.expirationHours;
    }

    private void Write(PackItemData pack, Metagame.Pack told)
    {
        if (told.customConditions != null)
            pack.CustomConditions = new(told.customConditions);
        // Unlike in Member, an unknown or absent name is no error and keeps the current type.
        if (Enum.IsDefined(typeof(ConditionWindowType), told.windowType ?? ""))
            pack.WindowType = Enum.Parse<ConditionWindowType>(told.windowType!);
        // Only null keeps the old value; 0 or false overwrites it.
        pack.PerPurchaseLimit = told.perPurchaseLimit ?? pack.PerPurchaseLimit;
        pack.MainClaimable = told.mainClaimable ?? pack.MainClaimable;
        pack.HardCurrencySplits = told.hardCurrencySplits ?? pack.HardCurrencySplits;
        pack.SoftCurrencySplits = told.softCurrencySplits ?? pack.SoftCurrencySplits;
        pack.BaseStoreInfo = pack.BaseStoreInfo.Merge(Required(told.purchaseInfo));
        pack.UnlockedRank = GetUnlockedRankData(told.rankUnlocked);
        // For example, 48 means two days and -30 half an hour.
        pack.ExpirationTime = Hours(told.expirationHours);
        pack.LimitedTimeOffer = new(told.startDate, told.endDate);
        pack.PercentageOff = told.percentageOff ?? pack.PercentageOff;
        pack.GroupId = told.groupId ?? pack.GroupId;
        pack.FirstTimeIgnore = told.firstTimeIgnore ?? pack.FirstTimeIgnore;
        if (told.vipPurchaseInfo != null)
            pack.VipStoreInfo = pack.VipStoreInfo.Merge(told.vipPurchaseInfo, hasVipInfo: true);
        pack.ClaimablesFactories = new PackReader(pack, _data, _overridden).Read(told);
        // A limit below 1 keeps both the old duration and the old limit.
        if (told.cycleLimit >= 1)
            (pack.CycleDuration, pack.CycleLimit) = (Hours(told.cycleDurationHours), told.cycleLimit);
    }
}
