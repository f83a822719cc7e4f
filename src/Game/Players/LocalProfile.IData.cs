using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// <summary>The game's balance, as far as the signed-in player's profile asks for it.</summary>
    public new interface IData : Profile.IData
    {
        int MaxEnergyNormalPlayer { get; }

        int MaxEnergyPayingPlayer { get; }

        PackItemData? FullEnergyPack { get; }

        /// <summary>How long one point of energy takes.</summary>
        TimeSpan TimePerNextEnergy { get; }

        IEnumerable<IProfileChange> TutorialRewards { get; }

        int InstantRespawnCost { get; }

        /// <summary>What a tank's own tech point is worth for any tank.</summary>
        float GlobalTechPointsRewardMultiplier { get; }

        float TechPointConversionCostInGems { get; }

        /// <summary>The signed-in player's VIP level gives this and the next four; 1 without a player.</summary>
        float UpgradeSpeedMultiplier { get; }

        float BattleRewardMultiplier { get; }

        /// <summary>Multiplies the time for which patterns and decals are rented.</summary>
        float CustomBonusTime { get; }

        float ChestSpeedMultiplier { get; }

        /// <summary>0 without a player.</summary>
        int EnergyDiscountPerBattle { get; }

        /// <summary>VIP time from so many days on counts as paid.</summary>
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

        /// <summary>Finds the product for real money that a text of the server names.</summary>
        Func<string?, IapId?> IapIdMap { get; }

        UniquelyIdentifiedList<ChestData> Chests { get; }

        ChestData? TutorialChest { get; }

        PlayerLevelData? PowerUpUnlockLevel { get; }

        PlayerLevelData? CustomUnlockLevel { get; }

        PlayerLevelData? AmmoUnlockLevel { get; }

        int PellixRewardHard { get; }
    }
}
