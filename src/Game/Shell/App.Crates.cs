/*
 * Gives static access to the chests, the power-up shop and three optional managers. The chests are
 * read from the current game data at each call, while the power-up shop is made with the App and
 * lives as long.
 */
using Duskroll.Crates;
using Duskroll.Data;

namespace Duskroll.Shell;

public sealed partial class App
{
    private readonly PowerupShopManager _powerupShopManager = new();

    public static PowerupShopManager PowerupShopManager => Instance._powerupShopManager;

    public static UniquelyIdentifiedList<ChestData> Chests => GameData.Current.Chests;

    /// The chest that the tutorial gives.
    public static ChestData? TutorialChestData => Chests.FirstOrDefault(chest => chest.Tutorial);

    /// The chest that a review of the game earns.
    public static ChestData? ReviewChestData => Chests.FirstOrDefault(chest => chest.Review);

    /// <summary>
    /// Null when the host has no such manager, so callers must check, as with the two below.
    /// </summary>
    public static IPiggyBankManager? PiggyBankManager => Running<IPiggyBankManager>();

    public static IBattlePackManager? BattlePackManager => Running<IBattlePackManager>();

    public static IIntegralShopManager? IntegralShopManager => Running<IIntegralShopManager>();
}
