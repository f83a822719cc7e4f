/*
 * Shows rankings, profiles, past battles, a medal and the name and flag windows. Pages whose
 * windows need account data derive from ServedPage: Prepare edits the account before sign-in, and
 * Open with the server runs once the client has its profile. The others open their window directly
 * or fill one they are given. PastBattlePage builds on OwnBattlesPage, reusing its invented
 * battles and its opening step, then clicks through to a scoreboard.
 */
using System.Collections;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Social.Windows;
using Duskroll.Ui;
using static Duskroll.Social.Windows.LeaderboardsWindow;

namespace Duskroll.Gallery.Windows;

/// <summary>
/// The tab serves twice, as the end of the page's name and as the tab to open: Weekly gives
/// "windows/ranking-Weekly". Derived pages therefore need nothing but a tab.
/// </summary>
public abstract class RankingPage(LeaderboardTabs tab) : ServedPage
{
    public override string Name => $"windows/ranking-{tab}";

    public override Type Window => typeof(LeaderboardsWindow);

    protected override void Open(ScreenManager manager, AccountServer server) => LeaderboardsWindow.Open(tab);
}

public sealed class LeagueRankingPage() : RankingPage(LeaderboardTabs.League);

public sealed class WeekRankingPage() : RankingPage(LeaderboardTabs.Weekly);

public sealed class BestPlayersPage() : RankingPage(LeaderboardTabs.BestPlayers);

public sealed class BestLegionsPage() : RankingPage(LeaderboardTabs.BestLegions);

public sealed class OwnProfilePage : ServedPage
{
    public override string Name => "windows/profile";

    public override Type Window => typeof(LocalUserProfileWindow);

    protected override void Open(ScreenManager manager, AccountServer server) => LocalUserProfileWindow.Open();
}

/// <summary>The medal of a cup that the player hasn't won.</summary>
public sealed class MedalRequirementPage : WindowPage<MedalRequirementWindow>
{
    protected override void Fill(MedalRequirementWindow window) =>
        window.Setup(App.Tournaments[1].Medal!.Sprite, won: false, App.Tournaments[1], minPosition: 0);
}

/// <summary>The profile of the best player of all time.</summary>
public sealed class OthersProfilePage : ServedPage
{
    public override string Name => "windows/profile-other";

    public override Type Window => typeof(UserProfileWindow);

    /// <summary>
    /// Takes the first entry of the all-time standings, so the server must have at least one ranked
    /// player.
    /// </summary>
    protected override void Open(ScreenManager manager, AccountServer server) =>
        UserProfileWindow.Open(server.Standings.OfAllTime(0, 1)[0].PublicId);
}

public sealed class NameAndFlagPage : WindowPage
{
    public override string Name => "windows/name-and-flag";

    public override Type Window => typeof(EditNameTutorialWindow);

    public override float ShotAfter => 2;

    protected override void Open(ScreenManager manager) => EditNameTutorialWindow.Open();
}

/// <summary>Battles of all modes.</summary>
public class OwnBattlesPage : ServedPage
{
    public override string Name => "windows/my-battles";

    public override Type Window => typeof(LocalUserProfileWindow);

    /// <summary>
    /// Adds five invented battles before sign-in. The base call goes first because it overwrites
    /// the user from the veteran's file, and the player's name is read from that user below.
    /// </summary>
    protected override void Prepare(Player player)
    {
        base.Prepare(player);
        (string Mode, int Own, int Other)[] battles =
        [
            ("Team Battle", 30, 21), ("Free for All", 0, 0), ("Capture the Flag", 1, 3), ("Conquest", 400, 400), ("Team Battle", 12, 30),
        ];
        var plays = player.Data.Plays.Where(static play => play.Mode.Tournament == null).ToList();
        for (var i = 0; i < battles.Length; i++)
        {
            var (mode, own, other) = battles[i];
            // Skipping i matches gives the two team battles different plays: the one at index 0
            // takes the first, the one at index 4 the fifth. A mode listed at index i thus needs
            // at least i + 1 plays outside tournaments, or First throws.
            var play = plays.Where(play => play.Mode.Name == mode).Skip(i).First();
            var team = (int)(play.Mode.IsTeam ? GameTeam.A : GameTeam.None);
            // Battles lie 7 hours apart: now, then 7, 14, 21 and 28 hours ago. The player takes
            // place i + 1 and the bots skip it. For i = 2 the player is third, bots 0 and 1 are
            // first and second, and bots 2 to 5 take places 4 to 7.
            player.Battles.Add(new()
            {
                modeId = play.ModeId, mapId = play.UniqueId, matchEndDate = player.Now.AddHours(-7 * i), matchResults = new()
                {
                    teamsScores = play.Mode.IsTeam ? new() { ["0"] = own, ["1"] = other } : null,
                    playersResults = [Describe(player.User.publicId, player.User.name!, i + 1, team)],
                    botsResults =
                    [
                        .. Enumerable.Range(0, 6)
                            .Select(
                                bot => Describe(
                                    UniqueId.Generate(), $"Bot {bot}", bot < i ? bot + 1 : bot + 2, play.Mode.IsTeam ? bot % 2 : team)),
                    ],
                },
            });
        }

        // Derives a whole result from the place. Place 3 gives a clan, score 130, 6 kills, 3
        // deaths, flag 21 and rank 6. Places run from 1 to 7, so the data needs at least 50 flags
        // and 15 ranks.
        UserBattleHistory.Result Describe(UniqueId id, string name, int place, int team) => new()
        {
            publicId = id, result = new()
            {
                nickname = name, clanName = place % 3 == 0 ? "Low Lanterns" : "", battlefieldRank = place,
                battleHistoryScore = 190 - (20 * place), kills = 9 - place, deaths = place, team = team,
                flagId = player.Data.Flags[place * 7].UniqueId, rankId = player.Data.Ranks[place * 2].UniqueId,
            },
        };
    }

    protected override void Open(ScreenManager manager, AccountServer server) =>
        LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Battles);
}

/// <summary>The scores of the first battle.</summary>
public sealed class PastBattlePage : OwnBattlesPage
{
    public override string Name => "windows/past-battle";

    public override Type Window => typeof(UserBattleHistoryScoreboard);

    protected override void Open(ScreenManager manager, AccountServer server)
    {
        base.Open(manager, server);
        manager.StartRoutine(OpenFirst(manager.Take<LocalUserProfileWindow>()));
    }

    /// <summary>
    /// The battle summaries may not exist yet when the window has just opened, so the click waits
    /// until at least one is there.
    /// </summary>
    private static IEnumerator OpenFirst(LocalUserProfileWindow window)
    {
        yield return Wait.Until(() => window.GetAllBelow<UserBattleHistorySummary>().Count > 0);
        window.GetAllBelow<UserBattleHistorySummary>()[0].Click();
    }
}

/// <summary>The flags of the player's own continent.</summary>
public sealed class FlagsPage : WindowPage
{
    public override string Name => "windows/flags";

    public override Type Window => typeof(FlagSelectWindow);

    public override float ShotAfter => 2;

    /// <summary>
    /// The flag window lies below the name window, which has to be opened first. Clicking the first
    /// item then leads to the flags.
    /// </summary>
    protected override void Open(ScreenManager manager)
    {
        EditNameTutorialWindow.Open();
        manager.Take<EditNameTutorialWindow>().GetBelow<FlagSelectWindow>()!.Items[0].Click();
    }
}
