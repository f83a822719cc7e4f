/*
 * Picks the hints for the home screen from the battle count, the level and the done flags in the
 * profile. The steps are coroutines that wait for a condition, show Wren's message and queue
 * highlights. OnFrame stops running steps and clears highlights when another screen is shown, so a
 * step can end at any yield and must check its conditions again from the top. Progress that the
 * profile doesn't hold is kept in private fields, which steps of other screens also read or reset.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Social.Legions.Windows;
using Duskroll.Ui.Widgets;
using static Duskroll.Players.Records.UserProfile.InventoryItem;

namespace Duskroll.Tutorial.Windows;

// Hints on the home screen, each shown when its feature becomes useful.
public sealed partial class TutorialController
{
    /// <summary>
    /// Compared for equality, not as a minimum: the league lesson belongs to exactly 3 battles, and
    /// the hint after the crate lesson to exactly 4.
    /// </summary>
    private const int BattlesBeforeLeague = 3;
    private const int BattlesBeforeConsumables = 5;
    private const int LevelOfCrates = 3;
    private const int LevelOfLegions = 5;

    /// <summary>
    /// Keeps the explanation pending when a run ends early for a pop-up or the league lesson.
    /// Cleared once Wren has finished or the missions window is shown.
    /// </summary>
    private bool _tutorialTime;
    /// <summary>
    /// Set once the animated leaderboard was opened from home; LeagueTutorial continues only if it
    /// is set.
    /// </summary>
    private bool _sawLeaderboardAnimationWindow;
    /// <summary>
    /// Keeps the legion button lit on later visits home, until ShowSearchClansHighlight resets it.
    /// </summary>
    private bool _showedHostessClan;
    private bool _showSearchClansHighlight;

    /// <summary>The first won crate, once it has landed: its fall would wait behind Wren's message.</summary>
    private static Widget? CrateAtHome => Find<ChestsController>()?.GetAllBelow<ChestItemUI>()
        .Find(static crate => !crate.IsFalling && crate.State is not (ChestItemUI.ChestState.Empty or ChestItemUI.ChestState.Premium));

    /// <summary>
    /// False without a player or a pack. BattlePackStoreTutorial sets the done flag, which also
    /// ends the highlight at home.
    /// </summary>
    private static bool IsBattlePackNew =>
        Player is { BattlePackTutorialDone: false } && BattlePackManager.Instance?.CurrentPack is { Level: 1 };

    /// <summary>True when the lesson about leagues opens by itself, which stops whatever else is explained at home.</summary>
    private bool IsLeagueLessonDue =>
        !_sawLeaderboardAnimationWindow && Player is { LeagueTutorialDone: false, Stats.Battles: BattlesBeforeLeague };

    /// <summary>Explains the missions once, after a window that is about to open.</summary>
    private IEnumerator TalkAboutDailyMissions()
    {
        _tutorialTime |= MissionsManager.Instance?.DailyMissionTutorialTime == true;
        if (!_tutorialTime)
            yield break;
        // Prevents the missions from opening by themselves.
        Menus.Dequeue(Menus.Take<MissionsWindow>());
        MissionsManager.Instance?.HasNewMissionData = false;
        if (Menus.WillPopUp || IsLeagueLessonDue)
            yield break;
        yield return ShowHostessWindow(TutorialPhase.DailyMission, Find<MissionsButton>());
        _tutorialTime = false;
        Highlight(Find<MissionsButton>());
    }

    /// <summary>The player has already found the missions.</summary>
    private IEnumerator FindMissions()
    {
        _tutorialTime = false;
        yield break;
    }

    /// <summary>
    /// If this is stopped while the animated window is open, the next run finds the field already
    /// set, skips the window and only marks the lesson as done.
    /// </summary>
    private IEnumerator LeaderboardTutorial()
    {
        if (Player is not { LeagueTutorialDone: false, Stats.Battles: BattlesBeforeLeague } player)
            yield break;
        yield return WaitHostessWindow();
        if (!_sawLeaderboardAnimationWindow)
        {
            _sawLeaderboardAnimationWindow = Menus.HasPoppedUp = true;
            Menus.AppendWindow(Menus.Take<LeaderboardTutorial>());
            yield return Wait.While(static () => Menus.Take<LeaderboardTutorial>().Active);
        }
        player.LeagueTutorialDone = true;
    }

    /// <summary>
    /// Lights the button on each run until the tutorial is done. With the default limit of 15,
    /// nothing happens at 14 battles.
    /// </summary>
    private IEnumerator TechTreeTutorial()
    {
        if (Player is { TechTreeTutorialDone: false, Stats.Battles: var battles } && battles >= GetConfig().BattlesToHighlightTechButton)
            Highlight(Find<TechButton>());
        yield break;
    }

    private IEnumerator CustomsTutorial()
    {
        if (Player is { CustomsTutorialDone: false, Stats.Battles: var battles } && battles >= GetConfig().BattlesToHighlightCustomsButton)
            Highlight(Find<PaintButton>());
        yield break;
    }

    private IEnumerator BattlePackTutorial()
    {
        if (IsBattlePackNew)
            Highlight(Find<BattlePackButton>());
        yield break;
    }

    /// <summary>
    /// Needs a usable item as well as 5 battles, so that the highlight doesn't lead to an inventory
    /// with nothing to try.
    /// </summary>
    private IEnumerator ConsumeTutorial()
    {
        if (Player is { ConsumeTutorialDone: false, Stats.Battles: >= BattlesBeforeConsumables } && FindConsumable() != null)
            Highlight(Find<LoadoutButton>());
        yield break;
    }

    /// <summary>Explains the first crate; nothing else can be used until it is opened.</summary>
    private IEnumerator ChestTutorial()
    {
        if (Player is { ChestsTutorialDone: false, PlayerLevel.Level: >= LevelOfCrates, Stats.Battles: < BattlesOfVeteran })
        {
            yield return Wait.Until(static () => CrateAtHome != null);
            var crate = CrateAtHome;
            if (!Told.Crate)
            {
                // Set before the message, so that a restart while it is open goes straight to the
                // highlight.
                Told.Crate = true;
                yield return ShowHostessWindow(TutorialPhase.Chests, crate);
            }
            Highlight(crate, Spotlight.Manner.Must);
            yield return Wait.Until(static () => Player!.ChestsTutorialDone);
            DeactivateHighlights();
        }
        if (Player is not { ChestsTutorialDone: true } player)
            yield break;
        // Just after the league lesson, at 3 + 1 = 4 battles, the button is lit as a full step.
        // Otherwise it is only nudged, and only at level 3; at level 4 with 10 battles nothing is
        // lit.
        if (player.Stats.Battles == BattlesBeforeLeague + 1)
            Highlight(BattleButton);
        else if (player.PlayerLevel.Level == LevelOfCrates)
            Highlight(BattleButton, Spotlight.Manner.Nudge);
    }

    /// <summary>Players without a legion are reminded two levels later.</summary>
    private IEnumerator JoinClanTutorial()
    {
        var player = Player!;
        // If the last reminder was at level 5, level 6 fails (6 > 6) and level 7 passes (7 > 6).
        if (!_showedHostessClan && player is { HasClan: false, PlayerLevel.Level: >= LevelOfLegions and var level }
            && level > player.LastLevelClanTutorialDone + 1)
        {
            _showSearchClansHighlight = _showedHostessClan = true;
            player.LastLevelClanTutorialDone = level;
            yield return ShowHostessWindow(TutorialPhase.ClanTutorial, Find<LegionButton>());
        }
        if (_showedHostessClan)
            Highlight(Find<LegionButton>());
    }

    /// <summary>Equips the first pattern and decal. Completes even if the player leaves.</summary>
    private IEnumerator EquipFreeBuffTutorial()
    {
        if (Player is not { TutorialDone: true, PlayerLevel.Level: 2 } player)
            yield break;
        // Takes the first item of each type. A missing type gives null, which OfType drops, so the
        // list holds zero to two gifts.
        var gifts = new[] { ConsumableType.Pattern, ConsumableType.Decal }
            .Select(type => player.ConsumableInventory.FirstOrDefault(item => item.type == type))
                .OfType<Players.Records.UserProfile.InventoryItem>().ToList();
        // Both slots must be empty, so that nothing the player has equipped is replaced.
        if (gifts.Count > 0 && player is { EquippedDecal: null, EquippedPattern: null })
        {
            // No yield comes before this loop, so leaving the screen can cut off the message but
            // not the equipping.
            foreach (var gift in gifts)
                Consumables.Use(player, gift);
            yield return ShowHostessWindow(TutorialPhase.FreeBuff);
        }
        Highlight(BattleButton, Spotlight.Manner.Nudge);
    }
}
