/*
 * Covers the rules behind the profile windows as well as the windows themselves. MemberRights.Of
 * and OrderPlayers are called directly with players and results made up here. The other tests
 * prepare the profile or the stored player, open a window, let frames pass and then read its
 * labels and rows. FindPlay and Describe supply the battles, and a window always has to be opened
 * before Manager.Take can fetch it.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Social.Legions;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Players.Windows.UserBattleHistoryScoreboard;

namespace Duskroll.Tests.Players;

/// <summary>The player's profile and battle history, and actions on other players.</summary>
public sealed class ProfileTests : WindowTest
{
    /// <summary>Ranks of both players in their legion, from 1 to the owner's 5; 0 means that the player is in none.</summary>
    [Theory]
    [InlineData(5, 1, "Kick Promote")]
    [InlineData(5, 3, "Kick Demote Promote")]
    [InlineData(5, 4, "Kick Demote")]
    [InlineData(4, 5, "")]
    [InlineData(4, 2, "Kick Demote Promote")]
    [InlineData(4, 3, "Demote")]
    [InlineData(3, 4, "")]
    [InlineData(2, 2, "")]
    [InlineData(2, 0, "Invite")]
    [InlineData(1, 0, "")]
    [InlineData(0, 0, "")]
    public void RightsFollowFromBothLevels(int own, int theirs, string allowed)
    {
        // The rules are set here so that the table can be followed. Kicking and promoting need a
        // lead of two ranks, demoting a lead of one: rank 4 may only demote rank 3, but may do all
        // three to rank 2. The owner kicks even rank 4. Rank 1 can't be demoted further, and
        // inviting is allowed to rank 2 but not to rank 1.
        var rules = App.Clan;
        (rules.MinLevelToRemoveMember, rules.MinLevelOffsetToRemoveMember) = (1, 2);
        (rules.MinLevelOffsetToPromoteMember, rules.MinLevelOffsetToDemoteMember) = (2, 1);
        var other = new Profile(App.UserProfileData, UniqueId.Generate()) { PlayerLevel = GameData.Current.PlayerLevels[20] };
        // Both players share this legion. Rank 5 also makes a player its owner; if neither has it,
        // the owner's identifier stays at its default.
        var legion = new PlayerClanData.PlayerClan
        {
            publicId = UniqueId.Generate(), ownerPublicID = own == 5 ? Profile.PublicId : theirs == 5 ? other.PublicId : default,
            members =
            [
                new() { publicId = Profile.PublicId, level = own },
                .. theirs > 0 ? new PlayerClanData.PlayerClan.Member[] { new() { publicId = other.PublicId, level = theirs } } : [],
            ],
        };
        // A rank of 0 means no legion at all, which is null here and not an empty record.
        Profile.PlayerClan = own == 0 ? null : new() { Clan = legion };
        other.PlayerClan = theirs == 0 ? null : new() { Clan = legion };
        var rights = MemberRights.Of(Profile, other, rules);
        (bool IsThere, string Name)[] all =
        [
            (rights.Kick, "Kick"), (rights.Demote, "Demote"), (rights.Promote, "Promote"), (rights.ViewClan, "View"),
            (rights.Invite, "Invite"),
        ];
        // The order of the list above decides the order of words in the expected text. "View" is
        // in none of the cases, so a shared legion, or none, offers no such action.
        Assert.Equal(allowed, string.Join(' ', all.Where(right => right.IsThere).Select(right => right.Name)));

        // For a member of another legion, only the legion can be opened.
        var stranger = new Profile(App.UserProfileData, UniqueId.Generate())
        {
            PlayerLevel = other.PlayerLevel, PlayerClan = new() { Clan = new() { publicId = UniqueId.Generate() } },
        };
        // This is checked for each row of the table, so it also holds when the player himself is
        // in no legion.
        Assert.Equal(new(false, false, false, true, false), MemberRights.Of(Profile, stranger, rules));
    }

    [Fact]
    public void NoGunLiesBehindSomebodysNumbers()
    {
        // The muzzle's position is measured below, so the content and the tanks' visuals have to
        // be ready before the hangar shows a tank.
        InstalledContent.Open(Host);
        TankVisuals.Register(Data.Tanks, Host.Get<Templates>());
        Host.Scenes.Current.Add(new Hangar());
        var window = Manager.Take<UserProfileWindow>();
        foreach (var tank in Data.Tanks)
        {
            window.Setup(new Profile(App.UserProfileData, UniqueId.Generate())
            {
                PlayerLevel = Data.PlayerLevels[20], EquippedTank = tank.CreateItem(),
            });
            Open(window);
            Frames(60, 0.05);
            // The panel is found by one of its captions, and its bounds give the left edge that
            // the gun must not pass.
            var panel = window.GetAllBelow<Label>().First(static label => label.Text == "Battles").GetAbove<Panel>()!.Placement.GetBounds();
            var (shown, camera) = (Assert.Single(Parade.Current!.Tanks), Parade.Current.Object.GetAllBelow<Camera>()
                .First(static camera => camera.Enabled));
            Assert.Equal(tank.Name, shown.Design.Name);
            // The viewport runs from 0 to 1 across the screen, so the panel's edge is divided by
            // the width of 1280. A panel that begins at 640 would give a limit of 0.5.
            Assert.InRange(camera.WorldToViewport(shown.Muzzle.Position).X, 0, panel.X / 1280);
            // The window is closed before the next tank, so that each one is opened afresh and
            // stands alone in the parade.
            Manager.Back();
            Frames(30);
        }
    }

    /// <summary>The player's own team comes first, sorted by place, and empty places are last.</summary>
    [Fact]
    public void APastBattleHasItsPlayersInOrder()
    {
        var (team, alone) = (FindPlay(GameMode.DeathMatch), FindPlay(GameMode.FreeForAll));
        // These get the places 2 to 7 and the teams 0 and 1 in turn. The one with place 4 is left
        // out of the battle below.
        var others = Enumerable.Range(0, 6).Select(i => Describe(UniqueId.Generate(), i + 2, i % 2)).ToList();
        var rows = OrderPlayers(
            new(
                new()
                {
                    // A bot has replaced the last one, who has left.
                    playersResults = [others[0], Describe(Profile.PublicId, 1, 1), others[1], Describe(UniqueId.Generate(), 9, 1)],
                    botsResults = others[3..],
                },
                team, default),
            Profile.PublicId);
        // The player's team 1 has the places 1, 3, 5 and 7. Its member with place 9 is dropped, as
        // four others fill the team. Team 0 has only 2 and 6, so two empty rows with rank 9
        // complete it.
        Assert.Equal([1, 3, 5, 7, 2, 6, 9, 9], rows.Select(row => row.result!.battlefieldRank));
        Assert.Equal([true, true, true, true, false, false, false, false], rows.Select(row => row.isAlly));
        Assert.True(rows[0].isHistoryOwner && rows[^1].isEmptyResult);

        // The list is reversed so that the right order can't come from the input. The player
        // himself is fourth.
        var five = Enumerable.Range(1, 5)
            .Select(place => Describe(place == 4 ? Profile.PublicId : UniqueId.Generate(), place, (int)GameTeam.None)).Reverse().ToList();
        rows = OrderPlayers(new(new() { playersResults = five }, alone, default), Profile.PublicId);
        // Five results are filled up to eight rows with empty ones of rank 9.
        Assert.Equal([1, 2, 3, 4, 5, 9, 9, 9], rows.Select(row => row.result!.battlefieldRank));
        // Without teams, the first row marked as an ally is the player's own, at index 3.
        Assert.Equal(3, rows.FindIndex(row => row.isAlly));
        // If the given player isn't among the results, there are no rows at all.
        Assert.Empty(OrderPlayers(new(new() { playersResults = five }, alone, default), UniqueId.Generate()));
        // Nine results compete for eight rows: the player, who left and has place 9, and eight
        // bots.
        var (left, bots) = (Describe(Profile.PublicId, 9, (int)GameTeam.None), Enumerable.Range(1, 8)
            .Select(place => Describe(UniqueId.Generate(), place, (int)GameTeam.None)).ToList());
        rows = OrderPlayers(new(new() { playersResults = [left], botsResults = bots }, alone, default), Profile.PublicId);
        // The player's own row is always kept, so the bot in place 8 has to give way.
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 9], rows.Select(row => row.result!.battlefieldRank));
    }

    [Fact]
    public void BattlesAreListedWithHowTheyEnded()
    {
        var (team, alone) = (FindPlay(GameMode.DeathMatch), FindPlay(GameMode.FreeForAll));
        // The battles are stored out of order, and the last one has a map that the game doesn't
        // know. It must not get a row.
        Change(player => player.Account.Battles.Value =
        [
            Finished(alone, 1, 3, null), Finished(team, 0, 1, new() { ["0"] = 4, ["1"] = 9 }),
            Finished(team, 3, 1, new() { ["0"] = 9, ["1"] = 4 }), Finished(team, 2, 1, new() { ["0"] = 4 , ["1"] = 4 }),
            new() { mapId = UniqueId.Generate(), matchResults = new() },
        ]);
        LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Battles);
        Settle();
        Frames(30, 0.02);
        var window = Manager.Take<LocalUserProfileWindow>();
        // The list reuses its rows in any order.
        var rows = window.GetAllBelow<UserBattleHistorySummary>().OrderByDescending(static row => row.Position.Y).ToList();
        // The newest battle is on top. The player is in team 0: 4 to 9 is a defeat, 4 to 4 a draw
        // and 9 to 4 a victory. The battle without teams, an hour old, shows the place instead.
        Assert.Equal(["Defeat", "Place 3", "Draw", "Victory"], rows.Select(row => row.GetAllBelow<Label>()[2].Text));

        Press(rows[3]);
        var board = Manager.Take<UserBattleHistoryScoreboard>();
        Assert.True(Manager.IsOnTop(board));
        // The player's own team comes first and he is alone in it, so the first row is his.
        var own = board.GetAllBelow<BattleStatusPlayerHistory>()[0];
        // Describe sets neither a flag nor a rank, yet both pictures have to appear.
        Assert.True(
            own is { FlagImage: { ActiveInScene: true, Picture: not null }, RankImage: { ActiveInScene: true, Picture: not null } });
        // Pressing oneself leads back to the own profile and its individual page, not to a window
        // about another player.
        Press(own.GetBelow<Button>()!);
        Assert.True(Manager.IsOnTop(window));
        Assert.Equal(LocalUserProfileWindow.LocalUserProfileWindows.Individual, window.CurrentWindow);

        // Without scores, the battle is one without teams. Otherwise the player is in team 0, so
        // the score under "0" is his.
        UserBattleHistory.Battle Finished(PlayData play, int hoursAgo, int place, Dictionary<string, int>? scores) => new()
        {
            mapId = play.UniqueId, modeId = play.ModeId, matchEndDate = Server.Now.AddHours(-hoursAgo),
            matchResults = new()
            {
                playersResults = [Describe(Profile.PublicId, place, scores == null ? (int)GameTeam.None : 0)], teamsScores = scores,
            },
        };
    }

    /// <summary>The connection is lost while the battles load: the page doesn't say that there are none, and loads them later.</summary>
    [Fact]
    public void BattlesAreRequestedUntilTheyArrive()
    {
        var play = FindPlay(GameMode.FreeForAll);
        // One battle is stored, so a note that there are none would be wrong.
        Change(player => player.Account.Battles.Value =
        [
            new()
            {
                mapId = play.UniqueId, modeId = play.ModeId, matchEndDate = Server.Now,
                matchResults = new() { playersResults = [Describe(Profile.PublicId, 1, (int)GameTeam.None)] },
            },
        ]);
        // The order matters: answers are held back before the window asks, and let go only after
        // the connection is closed, so the request can't succeed.
        var answer = HoldAnswers();
        LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Battles);
        Frames(10);
        Client.Disconnect();
        answer.Set();
        Frames(30, 0.02);
        var window = Manager.Take<LocalUserProfileWindow>();
        Assert.DoesNotContain(window.GetAllBelow<EmptyNote>(), static note => note.ActiveInScene);
        SignIn(Profile.Id);
        // The window is still the same one. It has to ask again by itself after the new sign-in,
        // without being reopened.
        FramesUntil(() => window.GetAllBelow<UserBattleHistorySummary>().Exists(static row => row.ActiveInScene));
    }

    /// <summary>The total number of battles isn't shown, since a beginner's first ones count twice there.</summary>
    [Fact]
    public void HisBattlesAreThoseThatHeWonAndLost()
    {
        // The battles shown are 4 + 2 = 6 and not 10, and 9 kills in 6 battles make 1.5.
        Profile.Stats = new(Battles: 10, Wins: 4, Loses: 2, Kills: 9, Deaths: 3, ShotsFired: 1, ShotsHit: 1, DistanceDriven: 0, Score: 0);
        LocalUserProfileWindow.Open();
        Frames(120, 0.02);
        var shown = Manager.Take<LocalUserProfileWindow>().GetAllBelow<Label>().Select(static label => label.Text).ToList();
        // The number stands before the caption "Battles", but after "Kills per battle".
        Assert.Equal("6", shown[shown.IndexOf("Battles") - 1]);
        // The expected text is formatted in the current culture, so the test doesn't depend on the
        // decimal sign.
        Assert.Equal($"{1.5:F2}", shown[shown.IndexOf("Kills per battle") + 1]);
    }

    /// <summary>Medals that aren't earned yet are dark, and tell how to earn them.</summary>
    [Fact]
    public void EachMedalTellsHowItIsEarned()
    {
        LocalUserProfileWindow.Open();
        Frames(30, 0.02);
        var items = Manager.Take<LocalUserProfileWindow>().GetAllBelow<MedalItem>();
        var ways = new List<string>();
        foreach (var item in items)
        {
            item.Click();
            Frames(30, 0.02);
            // The last visible label of the window holds the way to earn the medal.
            ways.Add(Manager.Take<MedalRequirementWindow>().GetAllBelow<Label>().Last(label => label.ActiveInScene).Text);
            Manager.Back();
            Frames(30, 0.02);
        }
        // No two medals may share a text, otherwise a player couldn't tell them apart.
        Assert.Equal(items.Count, ways.Distinct().Count());
        Assert.Contains("Win the Tier 5 Tournament", ways);
        Assert.Contains("Reach the rank of Major", ways);
        Assert.DoesNotContain(ways, way => way.Contains("best 0"));
    }

    /// <summary>The week's medal glows until it is clicked, and again when it is won in another week.</summary>
    [Fact]
    public void AWeeklyMedalIsNewEachTimeItIsWon()
    {
        // Seen medals are kept as one text in which each entry ends with a space. It starts with a
        // lasting medal as already seen.
        var (kept, other) = (Host.Get<Preferences>(), $"{App.Medals.First(static medal => !medal.ResetByLeague).UniqueId} ");
        kept.Set(LocalProfile.SeenMedalsKey, other);
        Profile.Medals = [App.Medals.First(static medal => medal.ResetByLeague)];
        // The calls run from left to right: the first finds the medal new and clicks it, so the
        // second doesn't.
        Assert.Equal((true, false), (IsNew(), IsNew()));
        var seen = kept.GetText(LocalProfile.SeenMedalsKey);
        // Only the date of the next reset moves. The medal is the same, but it counts as won in
        // another week.
        Profile.NextLeagueReset += TimeSpan.FromDays(7);
        Assert.True(IsNew());
        // The former week's medal is forgotten, the lasting one isn't.
        var next = kept.GetText(LocalProfile.SeenMedalsKey);
        // An equal length shows that the new week's entry has replaced the old one instead of
        // being added.
        Assert.Equal(seen.Length, next.Length);
        Assert.StartsWith(other, next, StringComparison.Ordinal);

        bool IsNew()
        {
            LocalUserProfileWindow.Open();
            Frames(30, 0.02);
            var medal = Manager.Take<LocalUserProfileWindow>().GetBelow<MedalItem>()!;
            // This has to be read before the click, which marks the medal as seen.
            var isNew = medal.IsUntouched;
            medal.Click();
            Frames(30, 0.02);
            // The first step back closes the medal's requirements, the second the profile, so that
            // the next call opens it anew.
            Manager.Back();
            Frames(30, 0.02);
            Manager.Back();
            Frames(30, 0.02);
            return isNew;
        }
    }

    /// <summary>
    /// Tournaments are left out, since they can have the same game mode. First throws if no battle
    /// fits.
    /// </summary>
    private static PlayData FindPlay(GameMode mode) =>
        App.NetworkManager.PlayDatas.First(play => play.Mode.GameMode == mode && play.Mode.Tournament == null);

    /// <summary>
    /// The place is also part of the nickname, which tells the rows apart when a test fails.
    /// </summary>
    private static UserBattleHistory.Result Describe(UniqueId id, int place, int team) =>
        new() { publicId = id, result = new() { battlefieldRank = place, team = team, nickname = $"Player {place}" } };
}
