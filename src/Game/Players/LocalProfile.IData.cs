using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// The game's balance, as far as the signed-in player's profile asks for it.
    public new interface IData : Profile.IData
    {
        int MaxEnergyNormalPlayer { get; }

        int MaxEnergyPayingPlayer { get; }

        PackItemData? FullEnergyPack { get; }

        /// How long one point of energy takes.
        TimeSpan TimePerNextEnergy { get; }

        IEnumerable<IProfileChange> TutorialRewards { get; }

        int InstantRespawnCost { get; }

        /// What a tank's own tech point is worth for any tank.
        float GlobalTechPointsRewardMultiplier { get; }

        float TechPointConversionCostInGems { get; }

        /// The signed-in player's VIP level gives this and the next four; 1 without a player.
        float UpgradeSpeedMultiplier { get; }

        float BattleRewardMultiplier { get; }

        /// Multiplies the time for which patterns and decals are rented.
        float CustomBonusTime { get; }

        float ChestSpeedMultiplier { get; }

        /// 0 without a player.
        int EnergyDiscountPerBattle { get; }

        /// VIP time from so many days on counts as paid.
        int PayerVipMinDays { get; }

        int LoginBonusNoVip { get; }

        int LoginBonusVip { get; }

        int BattlesForFirstOffer { get; }

        Utils.Range BattlesForSecondAndThirdOffers { get; }

        Utils.Range BattlesForOtherOffers { get; }

        List<AdsPlacementData> AdsPlacements { get; }

        List<ChestData> ChestsOrder { get; }

        List<UserLocalProfileData.ChestCycle> ChestCycles { get; }

        List<UserLocalProfileData.ChestRigged> ChestsRigged { get; }

        int ChestSlots { get; }

        List<PowerUpCardData> TutorialCards { get; }

        int TutorialChestSoftAmount { get; }

        VipLevelDataCollection VipLevels { get; }

        UniquelyIdentifiedList<DiscountCouponData> IapDiscountCoupons { get; }

        UniquelyIdentifiedList<HcRewardCouponData> HcRewardCoupons { get; }

        /// Finds the product for real money that a text of the server names.
        Func<string?, IapId?> IapIdMap { get; }

        UniquelyIdentifiedList<ChestData> Chests { get; }

        ChestData? TutorialChest { get; }

        PlayerLevelData? PowerUpUnlockLevel { get; }

        PlayerLevelData? CustomUnlockLevel { get; }

        PlayerLevelData? AmmoUnlockLevel { get; }

        int PellixRewardHard { get; }
    }
}
