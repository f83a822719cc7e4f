/*
 * Plays through the legion windows as a user would: a test opens a window, lets frames pass,
 * presses buttons by their text, and compares the labels with the server's legions. State exists
 * twice, so after a change on the server through Change, the client has to be brought up to date
 * with Fetch, SignIn or App.UpdatePlayerClan before its windows can show it. Time is moved with
 * Time.Offset, and Server.Legions.CatchUp then carries out what has become due. HoldAnswers keeps
 * the server's answers back until Set, and PressInHaste presses without waiting for the outcome,
 * which together put the player's next step before an answer.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Social.Chat.Windows;
using Duskroll.Social.Legions;
using Duskroll.Social.Legions.Windows;
using Duskroll.Social.Mail.Windows;
using Duskroll.Social.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Players.Windows.LocalUserProfileWindow;
using Player = Duskroll.LocalServer.Accounts.Player;

namespace Duskroll.Tests.Social;

/// <summary>Legion windows with a real server, which carries out the player's actions or refuses them with a reason.</summary>
public sealed class LegionWindowTests : WindowTest
{
    /// <summary>
    /// Tests start with a player who has no legion and no hard currency. A PlayerClan that isn't
    /// null tells that the legion data has arrived, so HasClan is then a real answer and not a
    /// missing one.
    /// </summary>
    public LegionWindowTests()
    {
        Change(player => (player.User.clanIdContributingTo, player.User.hardCurrency) = (UniqueId.Empty, 0));
        Fetch();
        App.UpdatePlayerClan();
        Host.Scenes.Current.Add(new ClanWarController());
        FramesUntil(() => Profile is { HasClan: false, PlayerClan: not null });
    }

    /// <summary>
    /// Asks the server anew at each use and not the client's copy, so a test can compare the two.
    /// It is null while the player belongs to no legion.
    /// </summary>
    private Legion? Own => Server.Legions.Of(Profile.PublicId);

    /// <summary>
    /// Follows one player from the search to an application, the acceptance and the departure. Each
    /// stage needs the window as the previous one has left it.
    /// </summary>
    [Fact]
    public void APlayerFindsALegionJoinsItAndLeavesIt()
    {
        // The page is closed before the suggestions arrive, and shows them later.
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        Frames(1);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Individual);
        Settle();
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        Frames(60, 0.02);
        var page = Manager.Take<LocalUserProfileWindow>().Search;
        FramesUntil(() => page.GetAllBelow<ClanItem>().Exists(static row => row.ActiveInScene));
        page.GetBelow<InputField>()!.Text = "kett";
        Frames(3);
        Press("Search");
        // One visible row shows that the search results have replaced the longer list of
        // suggestions.
        FramesUntil(() => page.GetAllBelow<ClanItem>().Count(static row => row.ActiveInScene) == 1);
        Assert.False(page.SuggestedClans);
        // An empty field brings back the suggestions.
        page.GetBelow<InputField>()!.Text = "";
        Frames(3);
        Assert.True(page.SuggestedClans);
        page.GetBelow<InputField>()!.Text = "kett";
        Frames(3);
        Press("Search");
        FramesUntil(() => page.GetAllBelow<ClanItem>().Count(static row => row.ActiveInScene) == 1);
        var row = page.GetAllBelow<ClanItem>().First(static row => row.ActiveInScene);
        // Search results stay while the player looks at one of them.
        Press(row);
        Manager.Back();
        Frames(60, 0.02);
        Assert.Equal("kett", page.GetBelow<InputField>()!.Text);
        // The same row object, and not just an equal one, shows that the list wasn't filled again
        // on the way back.
        Assert.Same(row, Assert.Single(page.GetAllBelow<ClanItem>(), static row => row.ActiveInScene));
        Press(row);
        Assert.Contains(Manager.Take<LegionWindow>().GetAllBelow<Label>(), static label => label.Text == "They answer in their chat");
        Press("Ask to join");
        FramesUntil(
            () => Manager.Take<LegionWindow>().GetAllBelow<Label>()
                .Exists(static label => label.Text == "You’ve asked. They will answer."));

        // The legion doesn't answer at once. Three minutes later the application is due, and
        // CatchUp lets the server decide on it.
        Time.Offset += TimeSpan.FromMinutes(3);
        Server.Legions.CatchUp();
        Assert.Equal("Copper Kettles", Own!.Name);
        // The server has accepted the player by now, but the client learns of it through this
        // request.
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        Frames(60, 0.02);
        var hub = Manager.Take<LocalUserProfileWindow>();
        // The test didn't open this page: the hub comes to the front with the legion's tab by
        // itself once the client knows of the membership.
        Assert.Equal((true, LocalUserProfileWindows.Legion), (Manager.IsOnTop(hub), hub.CurrentWindow));
        Assert.Equal("Copper Kettles", Profile.ClanName);
        Press("Members");
        Assert.Contains(hub.GetAllBelow<LegionMemberRow>(), static member => member.ActiveInScene);

        // Leaving asks for confirmation first. Declining it must leave the membership on the
        // server untouched.
        Press("Leave");
        Press("Stay");
        Assert.NotNull(Own);
        Press("Leave");
        Press("Yes, leave");
        // Server and client are checked separately, since the client's profile has to forget the
        // legion's name as well.
        Assert.Null(Own);
        Assert.Equal((false, ""), (Profile.HasClan, Profile.ClanName));
    }

    /// <summary>Others would fill in the form and be refused.</summary>
    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    public void AVainSearchOffersALegionOfOnesOwnToThoseWhoCanFoundIt(bool isNewcomer, bool isMember, bool isOffered)
    {
        // Without either flag, the player keeps the level and battles of the test's profile, which
        // suffice to found a legion. A newcomer is set back to the first level with no battles,
        // and a member already has a legion.
        Change(player =>
        {
            if (isMember)
                FoundNightOwls(player);
            if (isNewcomer)
                (player.User.levelId, player.User.totalBattles) = (Data.PlayerLevels[0].UniqueId, 0);
        });
        Fetch();
        App.UpdatePlayerClan();
        // Comparing with isMember serves both outcomes: a member waits for the legion to appear,
        // and the others wait just for the legion data.
        FramesUntil(() => Profile.PlayerClan != null && Profile.HasClan == isMember);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        Settle();
        Frames(60, 0.02);
        var page = Manager.Take<LocalUserProfileWindow>().Search;
        // No legion matches this, so the note for an empty result appears. Its button is the offer
        // to found one.
        page.GetBelow<InputField>()!.Text = "nobody";
        Frames(3);
        Press("Search");
        FramesUntil(() => page.GetBelow<EmptyNote>() != null);
        Assert.Equal(isOffered, page.GetBelow<EmptyNote>()!.GetBelow<Button>() != null);
    }

    /// <summary>
    /// The field is emptied while the answer to the search is still on its way. The late answer
    /// must not take the place of the suggestions.
    /// </summary>
    [Fact]
    public void ASearchThatWasClearedBringsBackTheSuggestions()
    {
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        Settle();
        Frames(60, 0.02);
        var page = Manager.Take<LocalUserProfileWindow>().Search;
        page.GetBelow<InputField>()!.Text = "kett";
        Frames(3);
        // Set up after the suggestions have loaded, so that just the search's answer is held back.
        var answer = HoldAnswers();
        PressInHaste(page.GetAllBelow<WaitButton>().First(static button => button.Text == "Search"));
        page.GetBelow<InputField>()!.Text = "";
        Frames(3);
        answer.Set();
        Settle();
        // Full opacity shows that the list isn't left faded out, as if it were still waiting for
        // the abandoned search.
        Assert.Equal(1, page.GetBelow<RecyclingList>()!.Alpha);
    }

    /// <summary>The connection is lost during the first visit. The page doesn't say that there is no such legion, and shows suggestions
    /// when the player is connected again.</summary>
    [Fact]
    public void ALostAnswerIsNotTakenForNoLegions()
    {
        // Held from before the first visit, so the page has received neither suggestions nor
        // results when the connection breaks.
        var answer = HoldAnswers();
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        Frames(60, 0.02);
        var page = Manager.Take<LocalUserProfileWindow>().Search;
        page.GetBelow<InputField>()!.Text = "kett";
        Frames(3);
        PressInHaste(page.GetAllBelow<WaitButton>().First(static button => button.Text == "Search"));
        Frames(10);
        // The connection goes before the answers are released, so they no longer reach the page as
        // a valid result.
        Client.Disconnect();
        answer.Set();
        Frames(30, 0.02);
        // An empty note here would claim that no legion matches, although no answer has told so.
        Assert.DoesNotContain(page.GetAllBelow<EmptyNote>(), static note => note.ActiveInScene);
        SignIn(Profile.Id);
        // Emptying the field asks for suggestions again, which can be answered now that the player
        // is signed in.
        page.GetBelow<InputField>()!.Text = "";
        FramesUntil(() => page.GetAllBelow<ClanItem>().Exists(static row => row.ActiveInScene));
    }

    /// <summary>The player chose a legion but went back before it had loaded, so the next search starts empty.</summary>
    [Fact]
    public void GoingBackBeforeALegionHasLoadedEmptiesTheSearch()
    {
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        Settle();
        Frames(60, 0.02);
        var page = Manager.Take<LocalUserProfileWindow>().Search;
        var term = page.GetBelow<InputField>()!;
        term.Text = "kett";
        Frames(3);
        Press("Search");
        FramesUntil(() => page.GetAllBelow<ClanItem>().Count(static row => row.ActiveInScene) == 1);
        // From here on, the chosen legion can't finish loading before the player goes back.
        var answer = HoldAnswers();
        PressInHaste(page.GetAllBelow<ClanItem>().First(static row => row.ActiveInScene));
        Frames(2);
        Manager.Back();
        Frames(60, 0.02);
        // The answer arrives after the player has left the page and must not restore the old
        // search.
        answer.Set();
        Settle();
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        Frames(60, 0.02);
        // Differs from going back from a legion that has loaded, which keeps the term "kett" and
        // its single row.
        Assert.Equal(("", true), (term.Text, page.SuggestedClans));
    }

    /// <summary>Another player succeeds the founder before any simulated player does. Rewards that the founder has earned are
    /// kept.</summary>
    [Fact]
    public void AFounderReadsWhoLeadsAfterHim()
    {
        FoundNightOwls();
        var id = Own!.Id;
        // Gives simulated players two days to join, so that there are other candidates for the
        // succession.
        Time.Offset += TimeSpan.FromDays(2);
        Server.Legions.CatchUp();
        Assert.True(Own!.Members.Count > 1);
        // Marta joins after the simulated members and still has to come before them. The highest
        // level and rank let her meet the legion's conditions.
        Server.Use(UniqueId.Generate(), player =>
        {
            (player.User.name, player.User.levelId, player.User.rankId) =
                ("Marta", Data.PlayerLevels[^1].UniqueId, Data.Ranks[^1].UniqueId);
            Server.Legions.Apply(player, id);
            return true;
        }).AsTask().GetAwaiter().GetResult();
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
        Frames(60, 0.02);
        // The question has to name the successor before the founder decides.
        Press("Leave");
        Assert.Contains(Manager.Object.GetAllBelow<Label>(), static label => label is
        {
            ActiveInScene: true,
            Text: "Leave Night Owls? Your share in its war and its mission is still yours. Marta will lead it then. "
                + "You can only ask to come back after 24 hours.",
        });
        Press("Yes, leave");
        // Compares the promise in the question with what the server has really done: the legion's
        // owner is now Marta.
        Assert.Equal("Marta", Server.FindUser(Server.Legions.Find(id)!.Owner)!.name);
    }

    /// <summary>Others would look for a button that isn't there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyMembersWhoMayInviteReadHow(bool isFounder)
    {
        if (isFounder)
            FoundNightOwls();
        else
        {
            // Another account founds the legion, and the player becomes an ordinary member of it.
            // The founder gets the highest level because a fresh account may be too low to found
            // one.
            var legion = Use(UniqueId.Generate(), founder =>
            {
                founder.User.levelId = Data.PlayerLevels[^1].UniqueId;
                return FoundNightOwls(founder).Id;
            });
            Change(player => Server.Legions.Apply(player, legion));
        }
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
        Frames(60, 0.02);
        // Compared with isFounder, so the hint has to appear for the founder and also has to be
        // missing for the ordinary member.
        Assert.Equal(isFounder, Manager.Object.GetAllBelow<Label>().Exists(
            static label => label.ActiveInScene && label.Text.StartsWith("Room for", StringComparison.Ordinal)));
    }

    /// <summary>Leaving has a cooldown of a day. It is shown before the player leaves, and then with the time that remains.</summary>
    [Fact]
    public void WhoLeavesReadsWhenHeCanComeBack()
    {
        // Type 0 is a legion that anybody may join at once, and with fewer than 25 members it has
        // room, so the application below makes the player a member immediately.
        var legion = Server.Legions.Ranked().First(static legion => legion.Type == 0 && legion.Members.Count < 25).Id;
        Result(Client.ApplyForMembership(legion));
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
        Frames(60, 0.02);
        Press("Leave");
        // The rule is read here before the player confirms, while he can still change his mind.
        Assert.Contains(
            Manager.Object.GetAllBelow<Label>(),
            static label => label.ActiveInScene
                && label.Text.EndsWith("You can only ask to come back after 24 hours.", StringComparison.Ordinal));
        Press("Yes, leave");
        // The server leaves the legion out of its suggestions during the cooldown, because an
        // application would be refused.
        Assert.DoesNotContain(Result(Client.GetSuggestedClans(0, 50))!.clans!, clan => clan.publicId == legion);
        LegionWindow.Open(legion);
        Settle();
        Frames(30, 0.02);
        var join = Manager.Take<LegionWindow>().GetBelow<MainButton>()!;
        Assert.False(join.Interactable);
        // Both texts are right: a full day remains directly after leaving, and 23 hours and 59
        // minutes as soon as a moment has passed.
        Assert.Matches("ask them again in (1d|23h 59m)", join.Note);
        // The frames that have already run come on top of this day, so the 24 hours are certainly
        // over.
        Time.Offset += TimeSpan.FromDays(1);
        Frames(60, 0.02);
        Assert.Equal((true, "You’re in right away"), (join.Interactable, join.Note));
    }

    /// <summary>An application isn't answered any more once the legion is open to everybody.</summary>
    [Fact]
    public void WhoStillWaitsAtAnOpenLegionCanJoin()
    {
        var legion = Server.Legions.Ranked().First(static legion => legion.Type == 0 && legion.Members.Count < 25);
        // Placed directly into the server's state, because the client would be admitted to an open
        // legion at once and no application would remain.
        legion.Applications.Add(new(Profile.PublicId, Server.Now));
        LegionWindow.Open(legion.Id);
        Settle();
        Frames(30, 0.02);
        // The button has to say "Join" and not "Ask to join", although an application is pending.
        Press("Join");
        FramesUntil(() => Profile.HasClan);
    }

    /// <summary>Known wars stay visible while the list is updated, and an empty list is only shown after the server has answered.</summary>
    [Fact]
    public void TheLegionsWarsStandThereAtEachVisit()
    {
        Result(Client.ApplyForMembership(Server.Legions.Ranked().First(static legion => legion is { Type: 0, Members.Count: < 25 }).Id));
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        // The number of wars that the client knows before the visit: none at first, and ten at the
        // second, which the first has loaded.
        foreach (var known in (int[])[0, 10])
        {
            var answer = HoldAnswers();
            LocalUserProfileWindow.Open(LocalUserProfileWindows.BattlesLegion);
            Frames(30, 0.02);
            // Answers are held, so this is the page while it waits: known rows stay, and the note
            // that there were no wars isn't shown yet.
            Assert.Equal((known, false), Look());
            answer.Set();
            Settle();
            Frames(5);
            Assert.Equal((10, false), Look());
            // Closes the page so that the next round is a new visit.
            Manager.Back();
            Frames(60, 0.02);
        }

        (int Wars, bool SaysNone) Look()
        {
            // Counts the rows that are visible, since a recycling list may also keep hidden ones.
            var page = Manager.Take<LocalUserProfileWindow>().GetBelow<BattlesLegionPage>()!;
            return (page.GetAllBelow<ClanWarCellView>().Count(static row => row.ActiveInScene),
                page.GetAllBelow<Label>().Exists(static label => label is { ActiveInScene: true, Text: "They haven’t fought yet" }));
        }
    }

    /// <summary>
    /// Needs no legion or server data: the row gets a made-up war that ends in two seconds.
    /// </summary>
    [Fact]
    public void AWarThatEndsInTheListShowsItsDate()
    {
        var row = new ClanWarCellView();
        // The row has to be part of the scene, or the frames below wouldn't update it.
        Host.Scenes.Current.Add(new Canvas { Children = [row] });
        var end = App.ServerTime.AddSeconds(2);
        row.Setup(new() { valid = true, endDate = end });
        Assert.Contains("2s left", Read());
        // Thirty frames of 0.1 seconds make three seconds, one more than the war has left.
        Frames(30, 0.1);
        Assert.Contains(Wording.Day(end), Read());
        // A row that merely stopped counting would stay at zero instead of changing to the date.
        Assert.DoesNotContain("0s left", Read());

        List<string> Read() =>
            [.. row.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.Text)];
    }

    /// <summary>The client fetches the profile when a war begins, or the home screen would show the last war until the next
    /// request.</summary>
    [Fact]
    public void WhoLooksElsewhereHearsThatTheWarHasBegun()
    {
        // Takes the place of the connection keeper and counts the resyncs that are asked for, so
        // the test can tell that one was requested.
        var keeper = new ScriptedKeeper();
        Host.Put<IConnectionKeeper>(keeper);
        FoundNightOwls();
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        var start = App.ServerTime.AddMinutes(1);
        // Set on the client alone: the start is a minute away, and the client has to notice by its
        // own clock when it has passed.
        App.ClanWarDate = new() { isWarDefinitionDay = true, nextClanWarStartingDate = start };
        // Another window lies on top, so the start can't be noticed by the legion's page.
        Open<OptionsWindow>();
        Assert.Equal(0, keeper.Resyncs);
        // 1.1 minutes are 66 seconds, six more than the war needed to begin.
        Time.Offset += TimeSpan.FromMinutes(1.1);
        Frames(10);
        // Exactly one after ten frames: the request isn't repeated in each frame after the start.
        Assert.Equal(1, keeper.Resyncs);
    }

    /// <summary>Members of both legions fight on while the player stays in the menus.</summary>
    [Fact]
    public void WhoStaysAtHomeSeesHowTheWarGoesAndEnds()
    {
        var keeper = new ScriptedKeeper();
        Host.Put<IConnectionKeeper>(keeper);
        // A war's phases depend on the day of the week, so the clock is first taken to a known
        // point, five hours past the coming Monday's start.
        Time.Offset += UntilMonday + TimeSpan.FromHours(5);
        EnterLegion();
        Time.Offset += TimeSpan.FromDays(2);
        Synchronise();
        var score = App.ClanWar!.clanScore;
        // The points are counted on the server alone, so the client still shows the old score.
        Change(static player => player.CountForWar(300));
        // A little over a minute, after which the client has to ask for the war again by itself.
        Time.Offset += TimeSpan.FromMinutes(1.1);
        Frames(3);
        Settle();
        // The score has followed without a resync, so a running war is refreshed with a lighter
        // request.
        Assert.Equal((score + 300, 0), (App.ClanWar!.clanScore, keeper.Resyncs));
        // As after a request that has failed.
        App.ClanWar = null;
        // The refresh must also work when the client has no war at all, or one failed request
        // would end the updates.
        Time.Offset += TimeSpan.FromMinutes(1.1);
        Frames(3);
        Settle();
        Assert.Equal(score + 300, App.ClanWar?.clanScore);
        // Jumps to one minute after the end, calculated from the war's own date because the time
        // until then depends on the steps before.
        Time.Offset += App.ClanWar!.endDate!.Value - Server.Now + TimeSpan.FromMinutes(1);
        Frames(10);
        // The end does need a resync, and ten frames must not cause more than one.
        Assert.Equal(1, keeper.Resyncs);
    }

    /// <summary>Suggestions that arrive while the player is typing are shown as well: the best at once, the list when the field is
    /// empty.</summary>
    [Fact]
    public void SuggestionsWaitForWhoSearchesFirst()
    {
        var answer = HoldAnswers();
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        var page = Manager.Take<LocalUserProfileWindow>().Search;
        var term = page.GetBelow<InputField>()!;
        // Typed before the suggestions arrive, so the page has to keep them without filling the
        // list.
        term.Text = "kett";
        answer.Set();
        Settle();
        Frames(60, 0.02);
        // Three suggestions are offered apart from the list, which has no visible rows while the
        // field contains a term.
        Assert.Equal(3, page.GetAllBelow<Label>().Count(static label => label is { ActiveInScene: true, Text: "You can join" }));
        Assert.DoesNotContain(page.GetAllBelow<ClanItem>(), static row => row.ActiveInScene);
        // Emptying the field brings the suggestions into the list.
        term.Text = "";
        Frames(60, 0.02);
        Assert.Contains(page.GetAllBelow<ClanItem>(), static row => row.ActiveInScene);
    }

    /// <summary>Players who are accepted while they look at a member get to their legion's page, one step from the ranking. Only legions
    /// that were suggested are reported as suggestions to analytics.</summary>
    [Fact]
    public void WhoCameFromTheRankingGoesBackThere()
    {
        // Collects the names of the reported events, so that the test can show which one is
        // missing.
        var told = new List<string>();
        Host.Get<Analytics.Reports>().Reported += (name, _) => told.Add(name);
        // Visiting the search first loads the suggestions. The legion below is reached through the
        // ranking, so it must not count as suggested even if it was among them.
        LocalUserProfileWindow.Open(LocalUserProfileWindows.SearchLegion);
        Frames(60, 0.02);
        Manager.Back();
        Frames(60, 0.02);
        LeaderboardsWindow.Open(LeaderboardsWindow.LeaderboardTabs.BestLegions);
        Frames(60, 0.02);
        var legion = Server.Legions.Ranked().First(static legion => legion.Name == "Copper Kettles");
        LegionWindow.Open(legion.Id);
        Settle();
        Frames(30, 0.02);
        Press("Ask to join");
        Assert.DoesNotContain(nameof(Analytics.TryiedToJoinClanOnSuggestedClans), told);
        // The player is two windows deep, at the owner's profile, when the legion accepts him.
        UserProfileWindow.Open(legion.Owner);
        Settle();
        Frames(30, 0.02);
        Time.Offset += TimeSpan.FromMinutes(3);
        Server.Legions.CatchUp();
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        Frames(60, 0.02);
        // The hub lies directly above the ranking: the windows of the legion and its owner have
        // gone from between them, so one step back leads to the ranking.
        Assert.Equal([Manager.Take<LocalUserProfileWindow>().Screen, Manager.Take<LeaderboardsWindow>().Screen], Manager.Screens.Take(2));
    }

    /// <summary>The former legion's row would cover the player's own one.</summary>
    [Fact]
    public void AFormerLegionLeavesTheRanking()
    {
        Change(static player => player.User.hardCurrency = 100_000);
        Fetch();
        var legion = Result(Client.CreateClan(new()
        {
            name = "Night Owls", background = App.ClanBadgeBackgrounds[0].UniqueId, pattern = App.ClanBadgePatterns[0].UniqueId,
            minimumRank = Data.Ranks[0].UniqueId,
        }))!.clanId;
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        var window = OpenRanking(LeaderboardsWindow.LeaderboardTabs.BestLegions);
        // Puts the list at a known position before the pinned rows are read.
        window.GetBelow<RecyclingList>()!.ScrollTo(0, atOnce: true);
        Frames(5);
        Assert.Equal(["Night Owls"], OwnPlaces());
        Manager.Back();
        Frames(60, 0.02);

        // Leaves through the client and then refreshes its legion data, so the ranking is opened
        // again by a player without a legion.
        Assert.True(Result(Client.LeaveClan(legion)));
        App.UpdatePlayerClan();
        FramesUntil(() => !Profile.HasClan);
        OpenRanking(LeaderboardsWindow.LeaderboardTabs.BestPlayers);
        // Just the player's own row may be pinned now. A second name would be the former legion's.
        Assert.Equal([Profile.Nickname], OwnPlaces());

        LeaderboardsWindow OpenRanking(LeaderboardsWindow.LeaderboardTabs tab)
        {
            LeaderboardsWindow.Open(tab);
            // The lists are filled after the window has opened, and reading the rows before that
            // would find none.
            FramesUntil(() => Manager.Take<LeaderboardsWindow>().FilledUpLists);
            Frames(30, 0.02);
            return Manager.Take<LeaderboardsWindow>();
        }

        // Reads the window from the first opening, also after the second, and so relies on the
        // manager showing the same instance again. The second label of a row contains the name.
        IEnumerable<string> OwnPlaces() => window.GetAllBelow<RankingRow>().Where(static row => row.IsPinned && row.ActiveInScene)
            .Select(static row => row.GetAllBelow<Label>()[1].Text);
    }

    /// <summary>
    /// Covers an invitation from its arrival to the membership, with one in between whose legion
    /// doesn't exist.
    /// </summary>
    [Fact]
    public void AnInvitationWaitsAmongTheLetters()
    {
        FramesUntil(() => Profile.PlayerClan!.HasPendingInvites);
        var host = Assert.Single(Profile.PlayerClan!.PendingInvites!);
        MailPopUp.Open(typeof(ClanInvites));
        Frames(60, 0.02);
        // A legion that is gone can't be looked at, and the player is told.
        Profile.PlayerClan.PendingInvites!.Add(new() { publicId = UniqueId.Generate(), name = "Gone" });
        // The invented invitation was added to the client's list alone. Touch announces the
        // change, so that the page gets a row for it.
        Profile.Touch();
        Frames(5);
        // Finds the row through its text and goes up to the button that contains the label.
        var gone = Manager.Take<MailPopUp>().GetAllBelow<Label>().First(static label => label.Text == "Gone").GetAbove<WaitButton>()!;
        Exception? told = null;
        // Catches the refusal, so that the test can check that the player is told and of what kind
        // the error is.
        gone.Refused = error => told = error;
        Press(gone);
        Assert.IsType<RefusedException>(told);
        Press("Join");
        FramesUntil(() => Profile.HasClan);
        Frames(60, 0.02);
        // Checks that the player is in the legion that really invited him, which was noted before
        // the invented entry was added.
        Assert.Equal(host.publicId, Own!.Id);
        Press("Legion chat");
        Assert.True(Manager.IsOnTop(Manager.Take<ChatWindow>()));
        // Members can't be invited any more, so the invitations' tab leads to the letters.
        MailPopUp.Open(typeof(ClanInvites));
        Frames(60, 0.02);
        Assert.True(Manager.Take<MailPopUp>().GetAllBelow<LettersPage>().Exists(static page => page.ActiveInScene));
    }

    /// <summary>The next invitation comes to lie under the pointer.</summary>
    [Fact]
    public void ADoubleClickDeclinesOneInvitation()
    {
        FramesUntil(() => Profile.PlayerClan!.HasPendingInvites);
        // Makes the next invitation due at once, so that fetching brings a second one.
        Change(static player => player.Account.NextInvitation = default);
        Fetch();
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.PlayerClan!.PendingInvites!.Count == 2);
        MailPopUp.Open(typeof(ClanInvites));
        Frames(60, 0.02);
        var decline = Manager.Take<MailPopUp>().GetAllBelow<Button>().First(static button => button.Text == "Decline");
        // Presses eleven times in about 0.2 seconds without waiting, so the later presses can meet
        // a row that has moved up into the place of the first.
        PressInHaste(decline);
        for (var frame = 0; frame < 10; frame++)
        {
            Frames(1, 0.02);
            PressInHaste(decline);
        }
        Settle();
        Frames(5);
        // One of the two has to remain: the first press declines one, and the ten others nothing.
        Assert.Single(Profile.PlayerClan!.PendingInvites!);
    }

    /// <summary>
    /// Tries names that are refused with a reason, then founds a legion and edits it in the same
    /// form.
    /// </summary>
    [Fact]
    public void AFoundingIsRefusedInWordsUntilItIsRight()
    {
        CreateLegion.Open();
        Frames(30, 0.02);
        var window = Manager.Take<CreateLegion>();
        var (name, description) = (window.GetAllBelow<InputField>()[0], window.GetAllBelow<InputField>()[1]);
        // Spaces don't count as letters: " ab " and "a b" both have two and get the same answer as
        // a short name.
        foreach (var (tried, told) in new[]
        {
            (" ab ", "At least three letters"), ("a b", "At least three letters"),
            ("Rookie", "A legion can’t have this name."), ("night column", "There is already a legion with this name."),
        })
        {
            name.Text = tried;
            Press(window.GetBelow<MainButton>()!);
            Assert.Contains(window.GetAllBelow<Label>(), label => label.Text == told);
            // A refused name must not leave a legion behind on the server.
            Assert.Null(Own);
        }
        // Contains characters with a meaning in markup. They have to reach the server unchanged,
        // neither removed nor escaped.
        name.Text = "Rust & <b>Glory";
        description.Text = "Hoo";
        // Neither choice is the first in its list, so a form that ignored the selection and sent
        // its default would be noticed.
        window.GetBelow<FlagsListsController>()!.SetUp(App.ClanBadgeBackgrounds[4].UniqueId, App.ClanBadgePatterns[7].UniqueId);
        Press(window.GetBelow<MainButton>()!);
        FramesUntil(() => Profile.HasClan);
        Assert.Equal(
            ("Rust & <b>Glory", "Hoo", App.ClanBadgeBackgrounds[4].UniqueId, App.ClanBadgePatterns[7].UniqueId),
            (Own!.Name, Own.Description, Own.Colours, Own.Sign));
        Frames(30, 0.02);

        // The button with the icon on the legion's page opens the form again, this time to edit
        // the legion.
        Press(Manager.Take<LocalUserProfileWindow>().GetBelow<LegionPage>()!.GetAllBelow<Button>()
            .First(static button => button.Style == Look.Icon));
        // The name is fixed once the legion exists, so its field is hidden while editing.
        Assert.False(name.ActiveInScene);
        description.Text = "Hoo hoo";
        // The first stepper sets the legion's type, which is compared below with the server's.
        window.GetAllBelow<Stepper>()[0].Chosen = 2;
        Press("Save");
        Assert.Equal(("Rust & <b>Glory", "Hoo hoo", 2), (Own.Name, Own.Description, Own.Type));
    }

    /// <summary>A player who was accepted by another legion meanwhile can't found one, and doesn't change the other.</summary>
    [Fact]
    public void FoundingChangesNobodysLegion()
    {
        var host = Server.Legions.Ranked().First(static legion => legion.Type == 0 && legion.Members.Count < 25);
        CreateLegion.Open("Second Column");
        Frames(30, 0.02);
        // The player joins on the server while the form for founding is open, so the form doesn't
        // know of it yet.
        Result(Client.ApplyForMembership(host.Id));
        // As an officer, the player could change the legion.
        Change(player => Server.Legions.Find(host.Id)!.Find(player.User.publicId)!.Level = ClanData.HighestMemberLevel);
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        var window = Manager.Take<CreateLegion>();
        // The form is still there although the client now knows of a legion. Sending it must not
        // be taken for an edit of that legion.
        Press(window.GetBelow<MainButton>()!);
        Assert.Contains(window.GetAllBelow<Label>(), static label => label.Text == "Already in a legion.");
        // The legion that accepted him keeps its name, description and sign.
        Assert.Equal((host.Name, host.Description, host.Sign), (Own!.Name, Own.Description, Own.Sign));
    }

    /// <summary>The server has founded the legion, but its response was lost. Another founding would be refused.</summary>
    [Fact]
    public void ALegionThatWasFoundedUnseenIsShown()
    {
        CreateLegion.Open("Second Column");
        Frames(30, 0.02);
        // Founds the legion past the open form, which therefore doesn't get the answer, just as if
        // it had been lost.
        Result(Client.CreateClan(new()
        {
            name = "Second Column", background = App.ClanBadgeBackgrounds[0].UniqueId, pattern = App.ClanBadgePatterns[0].UniqueId,
            minimumRank = Data.Ranks[0].UniqueId,
        }));
        App.UpdatePlayerClan();
        // The next update of the legion data shows that the player has one, and its page has to
        // replace the form without a press.
        Await(() => Manager.IsOnTop(Manager.Take<LocalUserProfileWindow>()));
        Frames(30, 0.02);
        Assert.False(Manager.Take<CreateLegion>().ActiveInScene);
    }

    /// <summary>The player keeps pressing the button until the legion is joined.</summary>
    [Fact]
    public void PressingJoinAgainAndAgainJoinsOnce()
    {
        LegionWindow.Open(Server.Legions.Ranked().First(static legion => legion.Type == 0 && legion.Members.Count < 25).Id);
        Settle();
        Frames(30, 0.02);
        var join = Manager.Take<LegionWindow>().GetBelow<MainButton>()!;
        // Presses in each frame until the profile has a legion. The button may vanish meanwhile,
        // so it is pressed just while visible.
        FramesUntil(() =>
        {
            if (join.ActiveInScene)
                PressInHaste(join);
            return Profile.HasClan;
        });
        // Answers to the surplus presses can arrive after the player has joined, so they are
        // awaited before looking for an error. A missing message window counts as an empty text.
        Settle();
        Frames(30, 0.02);
        // No error is shown.
        Assert.Equal("", Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>()?.Text ?? "");
    }

    /// <summary>The page of invitations stays until the legion is loaded.</summary>
    [Fact]
    public void AnInvitationIsAcceptedOnceHoweverOftenItIsPressed()
    {
        FramesUntil(() => Profile.PlayerClan!.HasPendingInvites);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
        Frames(60, 0.02);
        var window = Manager.Take<LocalUserProfileWindow>();
        // The button is looked up again in each frame, because the page may be rebuilt or gone
        // while the legion loads.
        FramesUntil(() =>
        {
            if (window.GetAllBelow<Button>().Find(static button => button is { Text: "Join", ActiveInScene: true }) is { } join)
                PressInHaste(join);
            return Profile.HasClan;
        });
        // As with joining, the late answers have to be in before the absence of an error means
        // anything.
        Settle();
        Frames(30, 0.02);
        Assert.Equal("", Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>()?.Text ?? "");
    }

    /// <summary>The menus, which would have told him at once, are closed during a battle.</summary>
    [Fact]
    public void WhoIsSentAwayDuringABattleIsToldAfterIt()
    {
        var legion = EnterLegion();
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.HasClan);
        // Without the controller nothing watches the membership, as during a battle. The frame
        // lets the removal take effect.
        Host.Scenes.Find<ClanWarController>()!.Object.Destroy();
        Frame();
        // The server ends the membership, and Fetch brings that to the client while nobody is
        // there to announce it.
        Change(player => Server.Legions.Leave(player, legion));
        Fetch();
        // The new controller didn't see the change happen, so the message with the former legion's
        // name can't depend on its having watched.
        Host.Scenes.Current.Add(new ClanWarController());
        FramesUntil(() => Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>() is { Text: "You no longer belong to First Column." });
    }

    /// <summary>
    /// Raises a member and then removes the same one, through the profile window, in a legion that
    /// the player leads.
    /// </summary>
    [Fact]
    public void WhoLeadsRaisesSomebodyAndSendsHimAway()
    {
        var id = EnterLegion();
        // Invites eight simulated players without a home legion, so that at least one is likely to
        // accept. The list fixes the selection before the first invitation.
        foreach (var person in Server.People.All.Where(static person => person.HomeLegion == null).Take(8).ToList())
            Change(player => Server.Legions.Invite(player, id, person.PublicId));
        Time.Offset += TimeSpan.FromMinutes(3);
        Server.Legions.CatchUp();
        // The last in the list is the one who joined most recently.
        var member = Server.Legions.Find(id)!.Members[^1].PublicId;
        SignIn(Profile.Id);
        App.UpdatePlayerClan();
        // The profile window can offer its actions once the client's copy of the legion contains
        // the member.
        FramesUntil(() => Profile.PlayerClan?.Clan?.members?.Exists(known => known.publicId == member) == true);
        Manager.ShowScreen(Manager.Take<LocalUserProfileWindow>().Screen);
        // Pairs a button with the level expected afterwards, where 0 stands for no membership. The
        // order matters, since a removed member can't be promoted.
        foreach (var (verb, level) in new[] { ("Promote", 2), ("Remove", 0) })
        {
            UserProfileWindow.Open(member);
            var window = Manager.Take<UserProfileWindow>();
            FramesUntil(() => Manager.IsOnTop(window));
            Frames(30, 0.02);
            Press(verb);
            // Removing asks for confirmation with a button of the same text, so the search is
            // limited to the window on top.
            if (level == 0)
                Press(Manager.Top!.Windows[0].GetAllBelow<Label>().First(label => label.Text == verb).GetAbove<Button>()!);
            FramesUntil(() => !Manager.IsOnTop(window));
            // A member who isn't found gives 0 as well, which is what the removal expects.
            Assert.Equal(level, Server.Legions.Find(id)!.Find(member)?.Level ?? 0);
            Frames(30, 0.02);
        }
    }

    /// <summary>A war from the day before it begins to its crates. Client and account count the same points.</summary>
    [Fact]
    public void AWarIsChosenFoughtAndCollected()
    {
        // The day before the war, when a legion can still decide whether it takes part.
        Time.Offset += UntilMonday + TimeSpan.FromHours(5);
        var legion = EnterLegion();
        SignIn(Profile.Id);
        App.UpdatePlayerClan();
        FramesUntil(() => App.ClanWarParticipation);
        ClanWarJoinPopUp.Open();
        Frames(30, 0.02);
        Press("Stay out");
        Assert.False(Server.Legions.Find(legion)!.TakesPart);
        // Ends with taking part, because without it there would be no war for the rest of the
        // test.
        Press("We’re in");
        Assert.True(Server.Legions.Find(legion)!.TakesPart);
        Manager.Back();

        // Three days on, the war is running and its points can be counted.
        Time.Offset += TimeSpan.FromDays(3);
        Change(player => player.CountForWar(3000));
        Synchronise();
        var war = App.ClanWar!;
        // The legion has exactly the player's 3000 points, while the opponent has scored without
        // any help from the test.
        Assert.True(war.valid && war.clanScore == 3000 && war.opponentScore > 0);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
        Frames(60, 0.02);
        var page = Manager.Take<LocalUserProfileWindow>().GetBelow<LegionPage>()!;
        // Name and points have to be in the same row. The points are shown with a separator.
        Assert.Contains(
            page.GetAllBelow<ClanWarMemberCell>(),
            row => row.GetAllBelow<Label>().Exists(label => label.Text == Profile.Nickname)
                && row.GetAllBelow<Label>().Exists(static label => label.Text == "3,000"));

        // Eight days after the start of the test the war is over, and its crates can be collected.
        Time.Offset += TimeSpan.FromDays(5);
        Synchronise();
        Assert.Equal(3, App.ClanWarRewards!.chests!.Count);
        Frames(10, 0.02);
        // The first press collects, and a second is needed after the results have run for 2.4
        // seconds (120 frames of 0.02).
        Press("Collect");
        Frames(120, 0.02);
        Press("Collect");
        for (var crate = 0; crate < 3; crate++)
        {
            Press("Open");
            // Opening a crate takes a while: 400 frames of 0.02 seconds are eight seconds. Going
            // back earlier could interrupt it.
            Frames(400, 0.02);
            Manager.Back();
            Frames(60, 0.02);
        }
        var kept = Kept();
        // Kept is the server's record. The client adds the contents of the crates itself, so a
        // difference would mean that the two count differently.
        Assert.Equal((kept.softCurrency, kept.hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
        // The player started with no hard currency, so a positive amount has been earned since.
        Assert.True(kept.hardCurrency > 0);
        Assert.Null(App.ClanWarRewards);
    }

    /// <summary>
    /// The same panel is read before and after the legion decides to stay out.
    /// </summary>
    [Fact]
    public void TheNextWarIsPromisedOnlyToALegionThatTakesPart()
    {
        const string Promise = "No war yet. The next one is yours.";
        Time.Offset += UntilMonday + TimeSpan.FromHours(5);
        EnterLegion();
        SignIn(Profile.Id);
        App.UpdatePlayerClan();
        FramesUntil(() => App.ClanWarParticipation);
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
        Frames(60, 0.02);
        var panel = Manager.Take<LocalUserProfileWindow>().GetBelow<WarPanel>()!;
        Assert.Contains(panel.GetAllBelow<Label>(), static label => label.Text == Promise);
        ClanWarJoinPopUp.Open();
        Frames(30, 0.02);
        Press("Stay out");
        // The panel wasn't opened again, so it has to follow the decision by itself.
        Assert.DoesNotContain(panel.GetAllBelow<Label>(), static label => label.Text == Promise);
    }

    /// <summary>The war is fetched after the player has joined.</summary>
    [Fact]
    public void WhoJoinsDuringAWarIsNotToldThatThereIsNone()
    {
        Time.Offset += UntilMonday + TimeSpan.FromHours(5);
        EnterLegion();
        Time.Offset += TimeSpan.FromDays(3);
        // Lets the server begin the war, of which the client still knows nothing.
        Server.Legions.CatchUp();
        // Opened before the client knows of its legion, so the panel is visible while legion and
        // war arrive one after the other.
        LocalUserProfileWindow.Open(LocalUserProfileWindows.Legion);
        var panel = Manager.Take<LocalUserProfileWindow>().GetBelow<WarPanel>()!;
        App.UpdatePlayerClan();
        // Gathers the texts of each frame between the legion's arrival and the war's. A wrong
        // promise could stand there briefly and be gone by the last frame.
        var told = new HashSet<string>();
        FramesUntil(() =>
        {
            if (Profile.HasClan)
                told.UnionWith(panel.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.Text));
            return App.ClanWar != null;
        });
        Assert.DoesNotContain("No war yet. The next one is yours.", told);
    }

    /// <summary>Crates belong to the war in which they were won, even if the player is in another legion now. Players without a legion see
    /// none.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void CratesOfAWarFollowWhoChangesHisLegion(bool isFounder)
    {
        Time.Offset += UntilMonday + TimeSpan.FromHours(5);
        var former = EnterLegion();
        Time.Offset += TimeSpan.FromDays(3);
        Change(player => player.CountForWar(3000));
        Time.Offset += TimeSpan.FromDays(5);
        Synchronise();
        // Kept for comparison, because App.ClanWar is cleared when the player leaves.
        var war = App.ClanWar!;
        Change(player => Server.Legions.Leave(player, former));
        App.UpdatePlayerClan();
        FramesUntil(() => !Profile.HasClan);
        Settle();
        // Without a legion, the client shows neither war nor crates, and the server offers none
        // when asked directly.
        Assert.Equal((null, null, 0), (App.ClanWar, App.ClanWarRewards, Result(Client.GetClanWarRewards())!.chests!.Count));

        // Both ways to a new legion have to bring the crates back: founding one, or joining the
        // first that is suggested.
        if (isFounder)
        {
            CreateLegion.Open("Second Column");
            Frames(30, 0.02);
            Press(Manager.Take<CreateLegion>().GetBelow<MainButton>()!);
        }
        else
        {
            Result(Client.ApplyForMembership(Result(Client.GetSuggestedClans(0, 1))!.clans![0].publicId));
        }
        Synchronise();
        Assert.NotEqual(former, Profile.ClanId);
        var his = App.ClanWar!;
        // The war is still the former legion's, with its name, badge, score and opponent, although
        // the profile already has another legion.
        Assert.Equal(
            (former, "First Column", war.clanBadgeBg, war.clanScore, war.opponentId),
            (his.clanId, his.clanName, his.clanBadgeBg, his.clanScore, his.opponentId));
        Assert.Equal(3, App.ClanWarRewards!.chests!.Count);
        ClanWarResultsPopUp.Open();
        Frames(120, 0.02);
        Assert.Contains(Manager.Take<ClanWarResultsPopUp>().GetAllBelow<Label>(), static label => label.Text == "Victory");
        // Read before collecting, because the check below needs the difference.
        var silver = Kept().softCurrency;
        Press("Collect");
        Assert.True(App.ClanWarRewards == null && Kept().softCurrency > silver);
        // The client asks for the new legion's war after that.
        FramesUntil(() => App.ClanWar?.clanId != former);
    }

    /// <summary>The answer to the collection was lost, so the page would offer crates that the player already has.</summary>
    [Fact]
    public void CollectedWarCratesAreNotOfferedAgain()
    {
        Host.Scenes.Current.Add(new ClanWarController());
        Time.Offset += UntilMonday + TimeSpan.FromHours(5);
        EnterLegion();
        Time.Offset += TimeSpan.FromDays(3);
        Change(player => player.CountForWar(3000));
        Time.Offset += TimeSpan.FromDays(5);
        Synchronise();
        ClanWarResultsPopUp.Open();
        Frames(120, 0.02);
        var page = Manager.Take<ClanWarResultsPopUp>();
        Assert.True(Manager.IsOnTop(page));
        // Claims on the server behind the client's back, so the client still has the crates on its
        // page, as after a lost answer.
        Change(static player => player.ClaimClanWar());
        Synchronise();
        // The page has to close by itself once the synchronised profile shows that nothing is left
        // to collect.
        Await(() => !page.ActiveInScene);
    }

    /// <summary>
    /// Founds the legion for the test's own player. The overload below takes whichever player is
    /// being changed.
    /// </summary>
    private void FoundNightOwls() => Change(player => FoundNightOwls(player));

    /// <summary>
    /// Founds directly on the server, past the form and its checks. Type 0 and the lowest rank let
    /// others join at once, which the tests with a second player need.
    /// </summary>
    private Legion FoundNightOwls(Player player) => Server.Legions.Found(player, "Night Owls", 0, new()
    {
        icon = new() { background = Data.ClanBadgeBackgrounds[0].UniqueId, pattern = Data.ClanBadgePatterns[0].UniqueId },
        minimumRank = Data.Ranks[0].UniqueId,
    });

    /// <summary>Synchronises the profile as the menus do after each connection.</summary>
    private void Synchronise()
    {
        // Needs a player who has a legion with a war, since it waits for both. The sign-in comes
        // first because the legion data is then fetched over the new connection.
        SignIn(Profile.Id);
        App.UpdatePlayerClan();
        App.NotifyServerSyncDone();
        FramesUntil(() => Profile.HasClan && App.ClanWar != null);
        Settle();
        Frames(10, 0.02);
    }
}
