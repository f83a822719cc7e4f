/*
 * Runs the explanations that belong to single windows; GetSteps starts them when the window's
 * screen is shown. Most wait until the window has finished appearing, let Wren speak and then
 * record in the profile that the topic is done. Leaving the screen stops a step at its current
 * yield, so the place where a flag is set decides whether an interrupted message is repeated. The
 * league and legion steps continue hints begun at home, through fields shared with those steps.
 */
using System.Collections;
using Duskroll.Career.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players.Windows;
using Duskroll.Social.Legions.Windows;
using Duskroll.Social.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tutorial.Windows;

// Explanations at the first visit to a screen.
public sealed partial class TutorialController
{
    private const float LookAtLeague = 1.8f;

    /// <summary>
    /// Nothing here resets it, so later visits don't wait for the list again.
    /// </summary>
    private bool _leaderboardsLoaded;
    private bool _sawHostessLeagueTutorial;
    private bool _sawLeaguePopup;

    private IEnumerator BuyCustomsTutorial(CustomsListWindow window)
    {
        if (Player is not { CustomsTutorialDone: false } player)
            yield break;
        yield return Opened(window);
        // The first flag is set before the message and the second after it. If the message is
        // interrupted, the next visit skips it and only completes the tutorial.
        if (!player.HasSeenCustomsTutorialPart1)
        {
            player.HasSeenCustomsTutorialPart1 = true;
            yield return ShowHostessWindow(TutorialPhase.Customs1);
        }
        player.CustomsTutorialDone = true;
    }

    /// <summary>Explains the tech tree. The window for its purchases marks the tutorial as done.</summary>
    private IEnumerator ResearchTechTutorial(TechTreeWindow window)
    {
        if (Player is not { TechTreeTutorialDone: false, HasSeenTechTutorialPart1: false } player)
            yield break;
        yield return Opened(window);
        // Set only once the window is fully open, so leaving during its animation doesn't use up
        // the explanation.
        player.HasSeenTechTutorialPart1 = true;
        yield return ShowHostessWindow(TutorialPhase.TechTree);
    }

    /// <summary>Explains the inventory and highlights an item until it is used.</summary>
    private IEnumerator InventoryTutorial(InventoryWindow window)
    {
        var player = Player!;
        yield return Opened(window);
        if (!player.InventoryTutorialDone)
        {
            window.ShowCards();
            yield return ShowHostessWindow(TutorialPhase.Inventory, window.Places);
            // Set after the message, so an interrupted explanation is given again at the next
            // visit.
            player.InventoryTutorialDone = true;
        }
        if (player.ConsumeTutorialDone || FindConsumable() is not { } item)
            yield break;
        window.ShowConsumable(item);
        // Each pass covers one state of the selection. If the player selects another item, the
        // wait ends, the highlight goes out and the next pass waits unlit until this item is
        // selected again. The loop ends only when the item has left the inventory.
        while (player.ConsumableInventory.Contains(item))
        {
            // With something else selected, the same button equips a card or leads to the store.
            var isShown = window.IsShown(item);
            if (isShown)
                Highlight(MainOf(window));
            yield return Wait.While(() => player.ConsumableInventory.Contains(item) && window.IsShown(item) == isShown);
            DeactivateHighlights();
        }
        player.ConsumeTutorialDone = true;
        Analytics.FinishInventoryConsumeTutorial();
    }

    /// <summary>An item that the player loses nothing by using.</summary>
    private static Players.Records.UserProfile.InventoryItem? FindConsumable() => Player is { ConsumableInventory.Enabled: true } player
        ? player.ConsumableInventory.FirstOrDefault(item => player.CanUse(item) && Consumables.FindHeld(player, item) == null)
        : null;

    /// <summary>
    /// The condition is read after the window has opened, and the done flag is set only after
    /// Wren's message, so leaving early keeps the lesson due.
    /// </summary>
    private IEnumerator BattlePackStoreTutorial(Window window)
    {
        yield return Opened(window);
        if (!IsBattlePackNew)
            yield break;
        yield return ShowHostessWindow(TutorialPhase.BattlePack);
        Player!.BattlePackTutorialDone = true;
        Analytics.FinishBattlePackTutorial();
    }

    /// <summary>Leads through the opening of the first crate.</summary>
    private IEnumerator ChestTutorialScreen(ChestOpeningPopUp window)
    {
        yield return Wait.Seconds(1);
        if (Player is { ChestsTutorialDone: false })
        {
            // All are queued as mandatory at once. The spotlight takes the first visible one in
            // this order, so it moves on by itself as controls appear and vanish.
            foreach (var step in window.Steps)
                Highlight(step, Spotlight.Manner.Must);
            yield return Wait.Until(static () => Player is { ChestsTutorialDone: true });
            DeactivateHighlights();
        }
    }

    /// <summary>Continues from the animated leaderboard on the home screen.</summary>
    private IEnumerator LeagueTutorial(LeaderboardsWindow window)
    {
        // Removing the handler first keeps a single subscription when the same window is visited
        // again; removing one that isn't there does nothing.
        window.LoadedLeaderboards -= Loaded;
        window.LoadedLeaderboards += Loaded;
        yield return Wait.Until(() => _leaderboardsLoaded || window.CurrentFilledUpList);
        if (!_sawLeaderboardAnimationWindow)
            yield break;
        if (!_sawHostessLeagueTutorial)
            yield return ShowHostessWindow(TutorialPhase.League1, window.League);
        _sawHostessLeagueTutorial = true;
        if (_sawLeaguePopup)
            yield break;
        Highlight(window.League, Spotlight.Manner.Must);
        yield return Wait.Seconds(LookAtLeague);
        // Set before the popup's screen is shown, because a new screen stops this routine.
        _sawLeaguePopup = true;
        Menus.ShowScreen(Menus.Take<LeagueProgressionPopUp>().Screen);
    }

    private void Loaded() => _leaderboardsLoaded = true;

    private IEnumerator ShowSearchClansHighlight(LocalUserProfileWindow window)
    {
        if (!_showSearchClansHighlight)
            yield break;
        // Ends the highlight of the legion button at home, now that the player has followed it.
        _showedHostessClan = false;
        window.Search.FromTutorial = true;
        foreach (var way in window.WaysToLegions)
            Highlight(way);
        // Gives the window a frame to show its controls; with none active, the wait below would
        // end at once.
        yield return null;
        yield return Wait.While(() => window.WaysToLegions.Any(static way => way.ActiveInScene));
        // Reached only when no way is visible any more. Leaving earlier keeps the field set, and
        // the highlights return at the next visit.
        _showSearchClansHighlight = false;
        DeactivateHighlights();
    }
}
