/*
 * Tells the account server that the player has completed a tutorial, with one request per
 * tutorial. Each method picks a route and hands it to Tell, or to Ask where something must follow
 * the answer. All pass Hold.ProfileElseResync, and the first battle's request adds
 * Hold.WrittenLate and a message of its own. Nothing here checks whether a tutorial was already
 * finished, so a repeated call goes the same way again.
 */
using System.Text.Json.Nodes;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Marks tutorials as finished.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>The tutorial's rewards are items, so the inventory is reloaded.</summary>
    public void FinishTutorial() =>
        Ask(UserHandler.FinishTutorial, Hold.ProfileElseResync, () => CreateUserIdMessage(), _ =>
        {
            // Done in the callback, not straight after Ask, so that the reload follows the answer,
            // whose content is ignored.
            GetInventory();
            return true;
        });

    /// <summary>
    /// Passes neither a message nor a callback, so nothing is reloaded from here afterwards.
    /// </summary>
    public void FinishEditUserTutorial() => Tell(UserHandler.FinishEditUserTutorial, Hold.ProfileElseResync);

    public void FinishCustomsTutorial() => Tell(UserHandler.FinishCustomsTutorial, Hold.ProfileElseResync);

    public void FinishDurozTutorial() => Tell(UserHandler.FinishDurozTutorial, Hold.ProfileElseResync);

    /// <summary>Completes the first battle's tutorial. Unlike other requests, this one contains only the player's id.</summary>
    public void FinishBattleTutorial() =>
        Tell(
            UserHandler.FinishBattleTutorial, Hold.ProfileElseResync | Hold.WrittenLate,
            () => new JsonObject { ["userId"] = Json.Write(SignedIn.Id) });

    public void FinishLegionTutorial() => Tell(UserHandler.FinishLegionTutorial, Hold.ProfileElseResync);

    public void FinishLeagueTutorial() => Tell(UserHandler.FinishLeagueTutorial, Hold.ProfileElseResync);

    public void FinishTechTreeTutorial() => Tell(UserHandler.FinishTechTreeTutorial, Hold.ProfileElseResync);

    public void FinishInventoryTutorial() => Tell(UserHandler.FinishInventoryTutorial, Hold.ProfileElseResync);

    public void FinishPowerUpsTutorial() => Tell(UserHandler.FinishPowerUpsTutorial, Hold.ProfileElseResync);

    public void UpdateLevelClanTutorialDone() => Tell(UserHandler.UpdateLevelClanTutorial, Hold.ProfileElseResync);

    public void FinishChestsTutorial() => Tell(UserHandler.FinishChestsTutorial, Hold.ProfileElseResync);

    public void FinishBattlePackTutorial() => Tell(UserHandler.FinishBattlePackTutorial, Hold.ProfileElseResync);

    public void FinishAmmoTutorial() => Tell(UserHandler.FinishAmmoTutorial, Hold.ProfileElseResync);

    public void FinishConsumeTutorial() => Tell(UserHandler.FinishConsumeTutorial, Hold.ProfileElseResync);
}
