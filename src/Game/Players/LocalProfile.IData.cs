using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// <summary>Game balance that the signed-in player's profile depends on.</summary>
    public new interface IData : Profile.IData
    {
        int MaxEnergyNormalPlayer { get; }

        int MaxEnergyPayingPlayer { get; }

        PackItemData? FullEnergyPack { get; }

        /// <summary>Time to recharge one point of energy.</summary>
        TimeSpan TimePerNextEnergy { get; }

        IEnumerable<IProfileChange> TutorialRewards { get; }

        int InstantRespawnCost { get; }

        /// <summary>Factor for converting a tank's own tech points to points for any tank.</summary>
        float GlobalTechPointsRewardMultiplier { get; }

        float TechPointConversionCostInGems { get; }

        /// <summary>This and the next four values depend on the signed-in player's VIP level; 1 without a player.</summary>
        float UpgradeSpeedMultiplier { get; }

        float BattleRewardMultiplier { get; }

        /// <summary>Factor for the rental time of patterns and decals.</summary>
        float CustomBonusTime { get; }

        float ChestSpeedMultiplier { get; }

        /// <summary>0 without a player.</summary>
        int EnergyDiscountPerBattle { get; }

        /// <summary>VIP time of at least this many days counts as paid.</summary>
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

        /// <summary>Finds an in-app product by the server's name for it.</summary>
        Func<string?, IapId?> IapIdMap { get; }

        UniquelyIdentifiedList<ChestData> Chests { get; }

        ChestData? TutorialChest { get; }

        PlayerLevelData? PowerUpUnlockLevel { get; }

        PlayerLevelData? CustomUnlockLevel { get; }

        PlayerLevelData? AmmoUnlockLevel { get; }

        int PellixRewardHard { get; }
    }
}
