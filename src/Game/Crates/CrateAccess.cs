/*
 * Adds the crates' records and managers to App as static properties. Each read looks them up
 * again, so nothing is cached here.
 */
using Duskroll.Data;

namespace Duskroll.Crates;

public static class CrateAccess
{
    extension(App)
    {
        // The ! only silences the nullable warning; it doesn't check that an instance exists.
        public static PowerupShopManager PowerupShopManager => PowerupShopManager.Instance!;

        public static UniquelyIdentifiedList<ChestData> Chests => GameData.Current.Chests;

        public static UniquelyIdentifiedList<BattlePackData> BattlePacks => GameData.Current.BattlePacks;

        public static ChestData? TutorialChestData => App.Chests.FirstOrDefault(chest => chest.Tutorial);

        public static ChestData? ReviewChestData => App.Chests.FirstOrDefault(chest => chest.Review);

        public static PiggyBankManager? PiggyBankManager => PiggyBankManager.Instance;

        // Can be null, so callers have to check it.
        public static IBattlePackManager? BattlePackManager => Host.Current.Find<IBattlePackManager>();

        public static IIntegralShopManager? IntegralShopManager => Host.Current.Find<IIntegralShopManager>();
    }
}
