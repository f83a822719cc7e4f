/*
 * Connects the change events of a profile to requests to the account server and to analytics.
 * Subscribe adds the handlers, and each goes through When, directly or by way of WhenDressed or
 * Once, so it acts only while its profile is the signed-in player's. The handlers are never
 * removed here; that check is what silences a replaced profile. Most read the profile when the
 * event fires, so they send the value of that moment.
 */
using System.Collections;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Tracking;

namespace Duskroll.Server;

/// <summary>Sends changes of the player's profile to the account server (optimistic updates): the game applies them first, and reloads the
/// profile when the server refuses.</summary>
public static class ProfileReporter
{
    /// <summary>First step of the clan tutorial that is reported.</summary>
    private const int FirstClanStepToTell = 5;

    /// <summary>
    /// Looked up at each use, because the handlers live as long as the profile and shouldn't hold
    /// on to one client.
    /// </summary>
    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    /// <summary>Reports all further changes of a profile, until another one becomes the signed-in player's. Call this once for each
    /// profile.</summary>
    public static void Subscribe(LocalProfile profile)
    {
        profile.NicknameChanged += When(() => Server.SetUserNickname(profile.Nickname));
        // Having no flag is also a change to report, and goes out as the default id. Decal and
        // pattern do the same.
        profile.FlagChanged += When(() => Server.SetUserFlag(profile.CountryFlag?.UniqueId ?? default));
        profile.EquippedTankChanged += WhenDressed(() => Server.EquipTank(profile.EquippedTankId));
        profile.DecalChanged += WhenDressed(() => Server.EquipDecal(profile.EquippedDecal?.Data.UniqueId ?? default));
        profile.PatternChanged += WhenDressed(() => Server.EquipPattern(profile.EquippedPattern?.Data.UniqueId ?? default));
        // The deck needs a coroutine, as its second step waits for the first. The handler itself
        // goes on at once.
        profile.EquippedPowerUpSlotChanged += WhenDressed(() => Server.StartRoutine(UpdateDeck(profile)));
        // When takes an action without parameters, so the handler wraps the event's arguments in a
        // new one and calls it immediately. A null node means that the tank's choice was removed.
        profile.TankSkillNodeChanged += (tank, node) => When(() =>
        {
            if (node == null)
                Server.DeselectTechUpgrade(tank.Data.UniqueId);
            else
                Server.SelectTechUpgrade(node.UniqueId);
        })();

        profile.TutorialDoneChanged += Once(() => profile.TutorialDone, static () => Server.FinishTutorial());
        profile.EditUserTutorialDoneChanged += Once(() => profile.EditUserTutorialDone, static () => Server.FinishEditUserTutorial());
        profile.CustomsTutorialDoneChanged += Once(() => profile.CustomsTutorialDone, static () => Server.FinishCustomsTutorial());
        profile.DurozTutorialDoneChanged += Once(() => profile.DurozTutorialDone, static () => Server.FinishDurozTutorial());
        profile.BattleTutorialDoneChanged += Once(() => profile.BattleTutorialDone, static () => Server.FinishBattleTutorial());
        profile.LegionTutorialDoneChanged += Once(() => profile.LegionTutorialDone, static () => Server.FinishLegionTutorial());
        profile.LeagueTutorialDoneChanged += Once(() => profile.LeagueTutorialDone, static () => Server.FinishLeagueTutorial());
        profile.TechTreeTutorialDoneChanged += Once(() => profile.TechTreeTutorialDone, static () => Server.FinishTechTreeTutorial());
        profile.InventoryTutorialDoneChanged += Once(() => profile.InventoryTutorialDone, static () => Server.FinishInventoryTutorial());
        profile.PowerUpsTutorialDoneChanged += Once(() => profile.PowerUpsTutorialDone, static () => Server.FinishPowerUpsTutorial());
        profile.ChestsTutorialDoneChanged += Once(() => profile.ChestsTutorialDone, static () => Server.FinishChestsTutorial());
        profile.BattlePackTutorialDoneChanged += Once(() => profile.BattlePackTutorialDone, static () => Server.FinishBattlePackTutorial());
        profile.AmmoTutorialDoneChanged += Once(() => profile.AmmoTutorialDone, static () => Server.FinishAmmoTutorial());
        profile.ConsumeTutorialDoneChanged += Once(() => profile.ConsumeTutorialDone, static () => Server.FinishConsumeTutorial());
        profile.ViewPurchaseRewardChanged += Once(() => profile.ViewPurchaseRewardDone, static () => Server.ViewPurchaseReward());
        // This progress is a step number, not a flag: step 4 sends nothing, while 5 and each later
        // change send the request, which doesn't name the step.
        profile.LastLevelClanTutorialDoneChanged +=
            Once(() => profile.LastLevelClanTutorialDone >= FirstClanStepToTell, static () => Server.UpdateLevelClanTutorialDone());

        profile.BattleStatsChanged += When(Analytics.BattleStatsChanged);
        // The former tank comes with the event, because the profile is asked for nothing here.
        profile.EquippedTankChangedLog += (former, tank) => When(() => Analytics.EquippedTank(former, tank))();
        profile.EquippedPatternChangedLog += (former, pattern) => When(() => Analytics.EquippedPattern(former, pattern))();
        profile.EquippedDecalChangedLog += (former, decal) => When(() => Analytics.EquippedDecal(former, decal))();

        Action When(Action tell) => () =>
        {
            // Checked when the event fires, not when subscribing, so a profile may be subscribed
            // before it becomes the player's.
            if (App.UserProfile == profile)
                tell();
        };

        // Crash reports contain the equipped tank.
        Action WhenDressed(Action tell) => When(() =>
        {
            tell();
            // Set after each change of equipment, also of decal, pattern or deck; empty when no
            // tank is equipped.
            App.SetCrashlyticsCustomKey("EquippedTank", profile.EquippedTank?.ToString() ?? "");
        });

        // Tells only if the flag is set, so resetting a tutorial sends nothing. It doesn't
        // remember having told: another event with the flag still set sends the request again.
        Action Once(Func<bool> isDone, Action tell) => When(() =>
        {
            if (isDone())
                tell();
        });
    }

    /// <summary>Saves the deck, and then updates the cards that the party sees.</summary>
    private static IEnumerator UpdateDeck(LocalProfile profile)
    {
        // Waits for the request before going on. A missing deck is sent as an empty one.
        yield return Server.BuildDeck(profile.BattleDeck ?? []);
        // Read only after the wait, so a party that was joined or left meanwhile counts as it is
        // now.
        if (profile.CurrentParty is { } party)
            App.UpdatePartyEquippedPowerUps(party.party);
    }
}
