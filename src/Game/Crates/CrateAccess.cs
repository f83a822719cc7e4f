using Duskroll.Data;

namespace Duskroll.Crates;

public static class CrateAccess
{
    extension(App)
    {
        public static PowerupShopManager PowerupShopManager => PowerupShopManager.Instance!;

        public static UniquelyIdentifiedList<ChestData> Chests => GameData.Current.Chests;

        public static UniquelyIdentifiedList<BattlePackData> BattlePacks => GameData.Current.BattlePacks;

        /// <summary>The chest that the tutorial gives.</summary>
        public static ChestData? TutorialChestData => App.Chests.FirstOrDefault(chest => chest.Tutorial);

        /// <summary>The chest that a review of the game earns.</summary>
        public static ChestData? ReviewChestData => App.Chests.FirstOrDefault(chest => chest.Review);

        public static PiggyBankManager? PiggyBankManager => PiggyBankManager.Instance;

        public static IBattlePackManager? BattlePackManager => Host.Current.Find<IBattlePackManager>();

        public static IIntegralShopManager? IntegralShopManager => Host.Current.Find<IIntegralShopManager>();
    }
}
