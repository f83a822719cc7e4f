/*
 * Forwards changes in a player's currency, rank, clan and equipment to Report. The methods keep no
 * state and check nothing; they pass values by position, so the order of the arguments matters to
 * whoever reads them. Event names come from nameof, which ties each one to its method's exact
 * spelling.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Social.Legions;

namespace Duskroll.Tracking;

public static partial class Analytics
{
    /// <summary>
    /// The variation is signed, with costs negative, and newTotalCurrency is the balance after the
    /// change.
    /// </summary>
    public static void CurrencyVariation(Store.Currency currency, string kind, int variation, int newTotalCurrency) =>
        Report(nameof(CurrencyVariation), currency, kind, variation, newTotalCurrency);

    public static void VipPoinsVariation(int variation, int newTotal) => Report(nameof(VipPoinsVariation), variation, newTotal);

    public static void VipLevelUp(int vipLevel) => Report(nameof(VipLevelUp), vipLevel);

    /// <summary>
    /// The method's spelling is the event's name, so respelling it would rename the event.
    /// </summary>
    public static void FinishOpenChestTuroial() => Report(nameof(FinishOpenChestTuroial));

    public static void OpenChest(ChestData? chest, float timeElapsed, ChestRewards rewards) =>
        Report(nameof(OpenChest), chest, timeElapsed, rewards);

    public static void JoinedClan(PlayerClanData.PlayerClan clan) => Report(nameof(JoinedClan), clan);

    public static void LeftClan() => Report(nameof(LeftClan));

    public static void PlayerUpgradeToLevel(int level) => Report(nameof(PlayerUpgradeToLevel), level);

    public static void StayInCurrentLevelDays(int level) => Report(nameof(StayInCurrentLevelDays), level);

    public static void StayInCurrentRankDays(int rank) => Report(nameof(StayInCurrentRankDays), rank);

    public static void BattleStatsChanged() => Report(nameof(BattleStatsChanged));

    /// <summary>
    /// Only the ids are sent. A null tank gives a null id, which stands for nothing equipped on
    /// that side.
    /// </summary>
    public static void EquippedTank(TankData.Item? tankBefore, TankData.Item? tankAfter) => Report(nameof(EquippedTank), tankBefore?.UniqueId, tankAfter?.UniqueId);

    public static void EquippedPattern(TankPatternData.Item? before, TankPatternData.Item? after) => Report(nameof(EquippedPattern), before?.UniqueId, after?.UniqueId);

    public static void EquippedDecal(TankDecalData.Item? before, TankDecalData.Item? after) => Report(nameof(EquippedDecal), before?.UniqueId, after?.UniqueId);

    /// <summary>
    /// The tank must not be null here, unlike in the equipment events, since its id is read
    /// directly.
    /// </summary>
    public static void ConvertedTechPoints(TankData.Item tank, int amount, int price) => Report(nameof(ConvertedTechPoints), tank.UniqueId, amount, price);
}
