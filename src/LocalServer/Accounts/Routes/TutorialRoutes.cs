/*
 * Records which tutorials a player has finished. Two of them also pay a reward, and there the
 * stored flag decides whether it is still due. The others only store a value on the user, so they
 * need no check before writing.
 */
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Finished tutorials. Repeated calls change nothing and are never refused.</summary>
public static class TutorialRoutes
{
    /// <summary>Pays the reward of the first battle, once.</summary>
    [Route(UserHandler.FinishTutorial)]
    public static void FinishTutorial(Player player)
    {
        // The flag still has its old value here, so only the first call pays.
        if (!player.User.finishedTutorial)
            player.ApplyChange(player.Data.Balance.TutorialCurrencyRewards);
        // Set after the payment: if paying throws, the flag stays unset and a later call can still
        // pay.
        player.User.finishedTutorial = true;
    }

    /// <summary>The client shows the tutorial's crate by itself; its contents are granted here.</summary>
    [Route(UserHandler.FinishChestsTutorial)]
    public static void FinishChestsTutorial(Player player)
    {
        // Guards the currency and the cards together, so a repeated call grants neither.
        if (!player.User.finishedChestsTutorial)
        {
            // Only the first amount is paid; the second is 0.
            player.ApplyChange(new LocalProfile.CurrencyChange(player.Data.Balance.TutorialChestSoftAmount, 0));
            // Adds one copy per entry, so a card listed twice would be given twice.
            foreach (var card in player.Data.Balance.TutorialCards)
                player.AddCards(card.UniqueId, 1);
        }
        // Comes last for the same reason as in FinishTutorial: a grant that throws leaves the flag
        // unset.
        player.User.finishedChestsTutorial = true;
    }

    /// <summary>
    /// Stores the player's current level instead of a flag, so a call after a level-up replaces the
    /// number.
    /// </summary>
    [Route(UserHandler.UpdateLevelClanTutorial)]
    public static void UpdateLevelClanTutorial(Player player) => player.User.lastLevelClanTutorialFinished = player.Level.Level;

    /// <summary>
    /// From here on the routes set a flag to true and pay nothing, which makes repeating them
    /// harmless without a check.
    /// </summary>
    [Route(UserHandler.FinishEditUserTutorial)]
    public static void FinishEditUserTutorial(Player player) => player.User.finishedEditUserTutorial = true;

    [Route(UserHandler.FinishCustomsTutorial)]
    public static void FinishCustomsTutorial(Player player) => player.User.finishedCustomsTutorial = true;

    [Route(UserHandler.FinishDurozTutorial)]
    public static void FinishDurozTutorial(Player player) => player.User.finishedDurozTutorial = true;

    [Route(UserHandler.FinishBattleTutorial)]
    public static void FinishBattleTutorial(Player player) => player.User.finishedBattleTutorial = true;

    [Route(UserHandler.FinishLegionTutorial)]
    public static void FinishLegionTutorial(Player player) => player.User.finishedLegionTutorial = true;

    [Route(UserHandler.FinishLeagueTutorial)]
    public static void FinishLeagueTutorial(Player player) => player.User.finishedLeagueTutorial = true;

    [Route(UserHandler.FinishTechTreeTutorial)]
    public static void FinishTechTreeTutorial(Player player) => player.User.finishedTechTreeTutorial = true;

    [Route(UserHandler.FinishInventoryTutorial)]
    public static void FinishInventoryTutorial(Player player) => player.User.finishedInventoryTutorial = true;

    [Route(UserHandler.FinishPowerUpsTutorial)]
    public static void FinishPowerUpsTutorial(Player player) => player.User.finishedPowerUpsTutorial = true;

    [Route(UserHandler.FinishBattlePackTutorial)]
    public static void FinishBattlePackTutorial(Player player) => player.User.finishedBattlePackTutorial = true;

    [Route(UserHandler.FinishAmmoTutorial)]
    public static void FinishAmmoTutorial(Player player) => player.User.finishedAmmoTutorial = true;

    [Route(UserHandler.FinishConsumeTutorial)]
    public static void FinishConsumeTutorial(Player player) => player.User.finishedConsumeTutorial = true;
}
