/*
 * Plays out the life of legions (clans) against a local account server: joining, rights,
 * inheritance, simulated members, weekly wars with their crates, and common battles. A typical
 * test signs in, lifts the player to a sufficient level with Reach, sends requests through Client,
 * and unwraps the answers with Result or reads a refusal's text with Why. Time passes by moving
 * Time.Offset, and server state is read through Server.Legions or set up inside Change. Signing in
 * as somebody else replaces Profile, so tests with several players keep the earlier ids in locals.
 * Wars follow the calendar, which is why their tests first go to a Monday with UntilMonday.
 */
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Chat;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Social.Chat;
using Duskroll.Social.Legions;
using Microsoft.Data.Sqlite;
using LegionTexts = Duskroll.Social.Legions.Texts;

namespace Duskroll.Tests.Accounts;

/// <summary>Legions on the account server, with several players.</summary>
public sealed class LegionTests : AccountServerTest
{
    /// <summary>
    /// Refusals are compared as localized sentences, so the client must know how to word those of
    /// legions before a test sends its first request. Why reads these words.
    /// </summary>
    public LegionTests() => Client.DescribeClanRefusal = LegionRefusals.Describe;

    /// <summary>
    /// Type 0 takes players in at once, type 1 makes them apply and wait. The minimum rank is the
    /// lowest one, so rank keeps nobody out. For UpdateClan the caller must also set clanId, which
    /// stays unset here because a new legion has none yet.
    /// </summary>
    private static ClanArguments Plan(string name = "Night Owls", int type = 0) => new()
    {
        name = name,
        description = "Hoo",
        clanType = type,
        background = Data.ClanBadgeBackgrounds[2].UniqueId,
        pattern = Data.ClanBadgePatterns[3].UniqueId,
        minimumRank = Data.Ranks[0].UniqueId,
    };

    [Fact]
    public void APlayerOfAnyRankFindsALegionThatTakesHimIn()
    {
        // A fresh player is below the level that legions demand, so the first application is
        // refused, and the same one succeeds after Reach(5).
        SignIn();
        var offers = Result(Client.GetSuggestedClans(0, 10))!.clans!;
        Assert.True(offers.Count >= 3);
        Assert.Equal(LegionTexts.LevelTooLow.GetLocalized(), Why(Client.ApplyForMembership(offers[0].publicId)));
        Reach(5);
        Assert.True(Result(Client.ApplyForMembership(offers[0].publicId)));
        var clan = Result(Client.GetClan(offers[0].publicId))!;
        Assert.Equal(offers[0].membershipCount + 1, clan.membershipCount);
        // The roster has one entry less than the legion has members. The player himself is listed,
        // so the entry left out is somebody else's.
        Assert.Equal(clan.membershipCount, clan.roster!.Count + 1);
        Assert.Contains(clan.roster, member => member.user!.publicId == Profile.PublicId);
        Fetch();
        Assert.Equal((offers[0].publicId, offers[0].name), (Profile.ClanId, Profile.ClanName));
        // Belonging to one legion rules out applying to another, so he has to leave before the
        // list of his legions is empty again.
        Assert.Equal(LegionTexts.InOtherLegion.GetLocalized(), Why(Client.ApplyForMembership(offers[1].publicId)));
        Assert.True(Result(Client.LeaveClan(offers[0].publicId)));
        Assert.Empty(Result(Client.GetUserClans())!.clans!.approved!);
        // Applying to the same legion again has a cooldown, since each application is pushed to its members.
        Assert.Matches("ask them again in (1d|23h 59m)", Why(Client.ApplyForMembership(offers[0].publicId)));
    }

    /// <summary>A legion that the player has left doesn't invite him while he may not apply there.</summary>
    [Fact]
    public void ALegionDoesNotInviteSomebodyWhoHasJustLeft()
    {
        SignIn();
        Reach(5);
        var legions = Server.Legions;
        var ids = Result(Client.GetSuggestedClans(0, 100))!.clans!.Select(static clan => clan.publicId).ToList();
        // Bars the player for one day from the legions suggested to him, as if he had just left
        // them. Otherwise one of them could invite him right away.
        Change(player =>
        {
            foreach (var legion in ids.Select(id => legions.Find(id)!))
                legion.Denied.Add(new(player.User.publicId, Server.Now.AddDays(1)));
        });
        Assert.Empty(Result(Client.GetUserClans())!.clans!.pendingInvites!);
        // After three days the one-day bars have run out, and exactly one legion invites him.
        Time.Offset += TimeSpan.FromDays(3);
        Assert.Single(Result(Client.GetUserClans())!.clans!.pendingInvites!);
    }

    /// <summary>A legion of simulated players answers an application after some minutes, even if no request comes meanwhile.</summary>
    [Fact]
    public void PeopleAnswerWhoAsksThem()
    {
        SignIn();
        Reach(5);
        // The legion must let applicants wait (type 1) and have room, or the application would be
        // settled at once or fail for another reason.
        var asked = Server.Legions.Ranked().First(legion => legion.Type == 1 && legion.Members.Count < 25);
        // With the highest rank, no legion's minimum rank can stand in the way.
        Change(player => player.User.rankId = Data.Ranks[^1].UniqueId);
        Assert.True(Result(Client.ApplyForMembership(asked.Id)));
        Assert.Equal(asked.Id, Assert.Single(Result(Client.GetUserClans())!.clans!.pendingApplications!).clanId);
        Time.Offset += TimeSpan.FromMinutes(3);
        Assert.Equal(asked.Id, Assert.Single(Result(Client.GetUserClans())!.clans!.approved!).clanId);
    }

    [Fact]
    public void WhoLeadsDecidesWhoComesRisesAndGoes()
    {
        SignIn();
        Reach(8);
        // Without its padding this name has just two characters. The next one is taken although no
        // player has founded a legion yet, so names of the server's own legions count, too.
        Assert.Equal(LegionTexts.NameNotAllowed.GetLocalized(), Why(Client.CreateClan(Plan("  ab  "))));
        Assert.Equal(LegionTexts.NameTaken.GetLocalized(), Why(Client.CreateClan(Plan("night column"))));
        var id = Result(Client.CreateClan(Plan(type: 1)))!.clanId;
        var owner = Profile.Id;
        var members = new List<UniqueId>();
        // Two new players apply one after the other. Each also tries to approve himself, which is
        // refused because an applicant isn't a member.
        foreach (var _ in Enumerable.Range(0, 2))
        {
            SignIn();
            Reach(5);
            members.Add(Profile.Id);
            Assert.True(Result(Client.ApplyForMembership(id)));
            Assert.Equal(
                LegionTexts.NotInLegion.GetLocalized(), Why(Client.ApproveOrDenyMembershipApplication(id, Profile.PublicId, true)));
        }
        var (first, second) = (PublicIdOf(members[0]), PublicIdOf(members[1]));
        SignIn(owner);
        // Applications are listed in the order in which they came, which the expected order of
        // first and second relies on.
        Assert.Equal(
            [first, second], Result(Client.GetClan(id))!.memberships!.pendingApplications!.Select(waiting => waiting.user!.publicId));
        Assert.True(Result(Client.ApproveOrDenyMembershipApplication(id, first, true)));
        Assert.True(Result(Client.ApproveOrDenyMembershipApplication(id, second, false)));
        // The denial removed the application, so there is nothing left to approve a moment later.
        Assert.Equal(LegionTexts.LegionGone.GetLocalized(), Why(Client.ApproveOrDenyMembershipApplication(id, second, true)));
        // Three promotions succeed, to levels 2, 3 and 4. The fourth is refused even for the
        // leader.
        for (var level = 2; level <= 4; level++)
            Assert.True(Result(Client.PromoteOrDemoteMember(id, first, true)));
        Assert.Equal(LegionTexts.NoRight.GetLocalized(), Why(Client.PromoteOrDemoteMember(id, first, true)));

        SignIn(members[1]);
        Assert.Matches("ask them again in (1d|23h 59m)", Why(Client.ApplyForMembership(id)));
        SignIn(members[0]);
        // The denial keeps the second player from applying for a day, but an invitation is another
        // way in: he can accept it during that time.
        Assert.True(Result(Client.InviteForMembership(id, second)));
        // Level 4 allows inviting and kicking ordinary members, but neither kicking the owner nor
        // changing the legion. The refused change is kept, since the same player sends it again
        // once he leads.
        Assert.Equal(LegionTexts.NoRight.GetLocalized(), Why(Client.KickMember(id, PublicIdOf(owner))));
        var change = Plan(type: 2);
        change.clanId = id;
        Assert.Equal(LegionTexts.NoRight.GetLocalized(), Why(Client.UpdateClan(change)));
        SignIn(members[1]);
        Assert.Contains(Result(Client.GetUserClans())!.clans!.pendingInvites!, invitation => invitation.clanId == id);
        Assert.True(Result(Client.ApproveOrDenyMembershipInvitation(id, true)));
        SignIn(members[0]);
        Assert.True(Result(Client.KickMember(id, second)));
        Assert.Null(Server.Legions.Of(second));

        // The next member becomes the leader and can change the legion.
        SignIn(owner);
        Assert.True(Result(Client.LeaveClan(id)));
        SignIn(members[0]);
        Assert.True(Result(Client.UpdateClan(change)));
        // After a restart the legion comes from storage, so the next assertion shows that its
        // type, its new owner and its pattern were saved.
        RestartServer();
        var legion = Server.Legions.Find(id)!;
        Assert.Equal((2, first, Data.ClanBadgePatterns[3].UniqueId), (legion.Type, legion.Owner, legion.Sign));
        SignIn(members[0]);
        // He is the last member, since the owner left and the second player was kicked. His
        // leaving therefore dissolves the legion.
        Assert.True(Result(Client.LeaveClan(id)));
        Assert.Null(Server.Legions.Find(id));
    }

    /// <summary>Players come before simulated ones, then the highest level, then the longest membership.</summary>
    [Fact]
    public void TheHighestPlayerInherits()
    {
        // The legion is built by hand and isn't entered on the server; HeirOf needs nothing but
        // its members. Random ids count as players because they belong to none of the server's
        // simulated people.
        var (legion, now) = (new Legion(), Server.Now);
        foreach (var (level, days) in ((int, int)[])[(2, 9), (3, 4), (3, 5), (1, 9)])
            legion.Members.Add(new() { PublicId = UniqueId.Generate(), Level = level, Since = now.AddDays(-days) });
        legion.Members.Add(
            new() { PublicId = Server.People.All[0].PublicId, Level = ClanData.HighestMemberLevel, Since = now.AddDays(-9) });
        // Members[2] has level 3 for 5 days. It beats level 3 for 4 days by time, level 2 for 9
        // days by level, and the simulated member of the highest level because that one isn't a
        // player.
        Assert.Same(legion.Members[2], Server.Legions.HeirOf(legion));
    }

    /// <summary>Applications are accepted in their order when the legion opens to everybody; the rest are dropped, since these players can
    /// join without asking.</summary>
    [Fact]
    public void ALegionThatOpensTakesInWhoWaitsWhileThereIsRoom()
    {
        SignIn();
        Reach(8);
        var id = Result(Client.CreateClan(Plan(type: 1)))!.clanId;
        // People without a home legion are free to join; anybody who already had one could not be
        // taken in.
        var waiting = Server.People.All.Where(static person => person.HomeLegion == null).Take(2).Select(static person => person.PublicId)
            .ToList();
        Change(_ =>
        {
            var legion = Server.Legions.Find(id)!;
            // Fills the legion up to one free place, so that of the two who wait the first gets in
            // and the second doesn't.
            while (legion.Members.Count < Data.Clans.MaxMembers - 1)
                legion.Members.Add(new() { PublicId = UniqueId.Generate(), Since = Server.Now });
            legion.Applications.AddRange(waiting.Select(person => new Legion.Wish(person, Server.Now)));
        });
        // Plan's default type 0 opens the legion to everybody, and this change of type is what
        // settles the waiting applications.
        var change = Plan();
        change.clanId = id;
        Assert.True(Result(Client.UpdateClan(change)));
        Assert.Equal([id, null], waiting.Select(person => Server.Legions.Of(person)?.Id));
        Assert.Empty(Server.Legions.Find(id)!.Applications);
    }

    /// <summary>Simulated players join new legions, so that founders don't stay alone.</summary>
    [Fact]
    public void AFoundedLegionGrows()
    {
        SignIn();
        Reach(8);
        var id = Result(Client.CreateClan(Plan()))!.clanId;
        var friend = Server.People.All.First(person => person.HomeLegion == null).PublicId;
        // Eighteen steps of four hours make three days. The friend need not come at the first
        // invitation, so it is repeated at each step until he is a member.
        for (var hours = 0; hours < 72; hours += 4)
        {
            if (Server.Legions.Of(friend) == null)
                Assert.True(Result(Client.InviteForMembership(id, friend)));
            Time.Offset += TimeSpan.FromHours(4);
            // Lets the simulated players do what has become due by the new time.
            Server.Legions.CatchUp();
        }
        // The range is wide because it covers the founder, the friend and however many simulated
        // players have joined by themselves.
        Assert.InRange(Server.Legions.Find(id)!.Members.Count, 8, 20);
        Assert.NotNull(Server.Legions.Of(friend));
    }

    /// <summary>A simulated player applies while the server isn't running; the leader finds the application in the chat.</summary>
    [Fact]
    public void WhoKnocksWhileTheServerSleepsIsTold()
    {
        SignIn();
        Reach(8);
        var id = Result(Client.CreateClan(Plan(type: 1)))!.clanId;
        // The day passes before the restart, so the new server finds the time gone by and has to
        // make up for it when it starts.
        Time.Offset += TimeSpan.FromDays(1);
        RestartServer();
        var visitor = Assert.Single(Server.Legions.Find(id)!.Applications).PublicId;
        using var chat = new HeardChat();
        // The application came when no chat was attached. Nothing else happens before the
        // assertion, so attaching the chat must itself deliver the message, and just once.
        Server.Chat = chat;
        Assert.Equal((ChatRooms.OfClan(id), visitor), Assert.Single(chat.Heard));
    }

    /// <summary>Three weeks of wars, during one of which the server isn't running.</summary>
    [Fact]
    public void WarsFollowOneAnother()
    {
        SignIn();
        Reach(5);
        // Monday is the day on which wars are defined, and the battles begin on Tuesday at
        // midnight. Three hours into Monday is thus before the war.
        Time.Offset += UntilMonday + TimeSpan.FromHours(3);
        var id = Result(Client.GetSuggestedClans(0, 10))!.clans![0].publicId;
        Assert.True(Result(Client.ApplyForMembership(id)));
        Fetch();
        Assert.True(App.ClanWarDate is { isWarDefinitionDay: true, isWarBattleDay: false });
        Assert.Equal(Server.Now.Date.AddDays(1), App.ClanWarDate!.nextClanWarStartingDate);
        var enemies = new HashSet<UniqueId>();
        for (var week = 0; week < 3; week++)
        {
            // Each round goes from Monday to Wednesday, in the middle of the war, and five days
            // later to the next Monday, when that war is over and the next hasn't begun.
            Time.Offset += TimeSpan.FromDays(2);
            var war = Result(Client.GetCurrentClanWar(id))!;
            Assert.True(war.valid && war.clanId == id && war.clanScore > 0 && war.opponentScore > 0);
            enemies.Add(war.opponentId);
            Change(player => player.CountForWar(5));
            var own = Result(Client.GetClanWarContributions(id))!.contributions!;
            Assert.Equal(
                (5L, false),
                own.Where(entry => entry.publicId == Profile.PublicId).Select(entry => (entry.contribution, entry.timeout)).Single());
            war = Result(Client.GetCurrentClanWar(id))!;
            // The legion's score is nothing but the sum of its members' contributions, so the
            // player's 5 points must be in both.
            Assert.Equal(war.clanScore, own.Sum(entry => entry.contribution));
            Assert.Empty(Result(Client.GetClanWarRewards())!.chests!);
            if (week == 1)
            {
                // In the second week the clock moves before the restart, so the war ends while no
                // server is running and has to be settled at the start.
                Time.Offset += TimeSpan.FromDays(5);
                RestartServer();
                SignIn(Profile.Id);
            }
            else
            {
                Time.Offset += TimeSpan.FromDays(5);
            }
            var over = Result(Client.GetCurrentClanWar(id))!;
            Assert.Equal((false, war.opponentId), (over.valid, over.opponentId));
            // The legion's share of both modified scores decides the crates: one for each mark of
            // 1/3, 1/2 and 2/3 that it exceeds. A share of 0.55 gives two, and exactly 0.5 gives
            // one, since the comparison is strict.
            var share = (float)over.ClanModifiedScore / (over.ClanModifiedScore + over.OpponentModifiedScore);
            var crates = Result(Client.GetClanWarRewards())?.chests ?? [];
            Assert.Equal(new[] { 1 / 3f, 1 / 2f, 2 / 3f }.Count(mark => share > mark), crates.Count);
            var before = Kept().cardCollection!.Values.Sum();
            // Without crates the claim yields null, which is then compared as an empty list. With
            // crates the cards must grow, and the second claim below must yield null so that
            // nothing is paid twice.
            var won = Result(Client.ClaimClanWarRewards());
            Assert.Equal(crates, won?.rewards!.Select(crate => crate.chestId) ?? []);
            Assert.Equal(crates.Count > 0, Kept().cardCollection!.Values.Sum() > before);
            Assert.Null(Result(Client.ClaimClanWarRewards()));
        }
        Assert.True(enemies.Count > 1);
        // Nobody promotes the player in this test, so his level has risen by itself during the
        // three weeks.
        Assert.Equal(4, Server.Legions.Find(id)!.Find(Profile.PublicId)!.Level);
        var past = Result(Client.GetLastClanWarsResults(id))!.clanWarBattles!;
        // Just three of the ten wars were fought here, so the legion's history reaches back before
        // the player came. The newest comes first.
        Assert.Equal(10, past.Count);
        Assert.All(past, war => Assert.True(!war.valid && war.clanId == id && war.clanSyncBattleWins + war.opponentSyncBattleWins >= 6));
        Assert.Equal(past.Select(war => war.endDate).OrderDescending(), past.Select(war => war.endDate));
    }

    /// <summary>War crates that can't be collected any more come by letter, once: after the time to collect them, or after the player left
    /// the legion, even if that dissolved it. They include the bonus for the legion's place, half as much again for the best one.</summary>
    [Theory]
    [InlineData(false, 1, 0)]
    [InlineData(false, 2, 1)]
    [InlineData(false, 30, 1)]
    [InlineData(true, 1, 1)]
    [InlineData(true, 30, 1)]
    public void TheCratesOfAWarGoAfterWhoCantCollectThem(bool leaves, int weeks, int letters)
    {
        Time.Offset += UntilMonday + TimeSpan.FromHours(5);
        SignIn();
        var legion = EnterLegion();
        // Thursday lies within the war, so the 3000 points count for it. They are enough for the
        // three crates expected below.
        Time.Offset += TimeSpan.FromDays(3);
        Change(static player => player.CountForWar(3000));
        if (leaves)
            Assert.True(Result(Client.LeaveClan(legion)));
        Time.Offset += TimeSpan.FromDays(7 * weeks);
        RestartServer();
        // So many medals put the legion in the best place, which earns the largest bonus. The
        // legion may be gone after the player left it, hence the null check.
        Server.Legions.Find(legion)?.Medals = 1_000_000;
        SignIn(Profile.Id);
        Fetch();
        var gifts = Result(Client.GetUserEmails())!.emails!.Where(static letter => letter.title == "Your legion’s war")
            .Select(static letter => letter.annex!).ToList();
        // The crates come one way or the other: after one week a member can still claim them and
        // gets no letter, later there is one letter and nothing to claim. Even after 30 weeks it
        // is one letter.
        Assert.Equal((letters, letters == 0), (gifts.Count, Result(Client.ClaimClanWarRewards()) != null));
        Assert.All(gifts, gift =>
        {
            // Whoever left gets the crates without a bonus. Otherwise it is half of the crates'
            // middle soft rewards: if these add up to 300, it is 150.
            var bonus = leaves ? 0 : (int)(gift.chests.Sum(static id => Data.Chests[id].SoftReward.Middle) / 2);
            Assert.Equal((3, bonus), (gift.chests.Count, gift.softCurrency));
        });
    }

    /// <summary>The clock was ahead by up to two months and is right again. Rewards from that time aren't granted again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WarsGoOnWhenTheCalendarIsTurnedBack(bool isRestarted)
    {
        SignIn();
        Reach(5);
        Time.Offset += UntilMonday;
        var id = Result(Client.GetSuggestedClans(0, 10))!.clans![0].publicId;
        Assert.True(Result(Client.ApplyForMembership(id)));
        // Each round gains two days in the end, so after the three leaps it is Wednesday, Friday
        // and Sunday of the same week, when a war must be running.
        foreach (var ahead in (int[])[60, 3, 10])
        {
            Time.Offset += TimeSpan.FromDays(2 + ahead);
            Change(player => player.CountForWar(5));
            Time.Offset -= TimeSpan.FromDays(ahead);
            if (isRestarted)
                RestartServer();
            SignIn(Profile.Id);
            var war = Server.Legions.FoughtBy(Profile.PublicId);
            Assert.True(war != null && !war.IsOver, $"There is no war after {ahead} days ahead");
            var contributions = Result(Client.GetClanWarContributions(id))!.contributions!;
            // The 5 points were earned in the time that has been taken back, so they mustn't show
            // up in the present war. Likewise, no past war may have begun later than now.
            Assert.Equal(0, contributions.Find(own => own.publicId == Profile.PublicId)!.contribution);
            Assert.All(Result(Client.GetLastClanWarsResults(id))!.clanWarBattles!, past => Assert.True(past.startDate <= Server.Now));
        }
    }

    /// <summary>The database was damaged, and the start that should have replaced the lost wars was interrupted, too.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void LostWarsBeginAnew(int hoursBack)
    {
        SignIn();
        var before = CountAtWar();
        // Two wars survive the damage below, so there must be clearly more at first for the test
        // to mean anything.
        Assert.True(before > 20);
        Time.Offset -= TimeSpan.FromHours(hoursBack);
        RestartServer(damage: static path =>
        {
            // Without pooling, the file is released as soon as the connection is disposed, and the
            // server can open it again.
            using var file = new SqliteConnection($"Data Source={path};Pooling=False");
            file.Open();
            // Deletes the wars except for two. LIMIT -1 means no limit and OFFSET 2 skips the
            // first two rows, which leaves the state of a start that had saved just part of the
            // new wars.
            new SqliteCommand(
                "DELETE FROM kept WHERE key IN (SELECT key FROM kept WHERE key GLOB 'war *' LIMIT -1 OFFSET 2)", file).ExecuteNonQuery();
        });
        Assert.Equal(before, CountAtWar());

        int CountAtWar() => Server.Legions.Ranked().Count(legion => Server.Legions.WarOf(legion.Id) != null);
    }

    /// <summary>A clash of simulated players ends each day of the war, also when nothing else happens to the legions.</summary>
    [Fact]
    public void EachDayOfAWarBringsAClash()
    {
        // 25 hours after Monday's midnight it is one o'clock on Tuesday: the war has begun, but
        // none of its days has ended, so the count of clashes starts at 0 and equals the number of
        // days.
        Time.Offset += UntilMonday + TimeSpan.FromHours(25);
        var legion = Server.Legions.Ranked()[0].Id;
        for (var day = 0; day < 4; day++)
        {
            Assert.Equal(day, Server.Legions.WarOf(legion)!.Clashes.Length);
            Time.Offset += TimeSpan.FromDays(1);
        }
    }

    /// <summary>The other members join the lobby by themselves, and each legion sees the result from its own side.</summary>
    [Fact]
    public void ACommonBattleIsFoughtInARoomAndCountsForTheWar()
    {
        var (id, pushes) = EnterClash();
        var lobby = Lobby(pushes).lobby!.players!;
        // Four players on each side, the signed-in one included, so simulated members fill the
        // other seven places.
        Assert.Equal([4, 4], lobby.GroupBy(player => player.clanId).Select(side => side.Count()));
        Assert.Contains(lobby, player => player.publicId == Profile.PublicId);
        Assert.True((int)pushes.Find(push => push.Route == "syncBattle.start").Body!["action"]!["port"]! > 0);

        var battle = Server.Legions.FoughtBy(Profile.PublicId)!.Battle!.Value;
        // The player fights in team B, and the report below gives the scores as 1 and 5. He wins,
        // so the second number is his team's.
        var own = new MatchEndUserInfo
        {
            UserId = Profile.Id, UserPublicId = Profile.PublicId, Team = GameTeam.B, BattlefieldRank = 1, Kills = 3,
        };
        var play = Data.Plays.First(play => play.Mode.ClanWarSyncBattle).UniqueId;
        // The report is awaited by blocking this thread, so the test leaves its context first;
        // continuations that had to come back to it could not run meanwhile.
        LeaveContext();
        Server.Rooms.Report(new(battle, play, 1, 5, [new(own, new(), HasGivenUp: false)])).GetAwaiter().GetResult();
        FramesUntil(() => Lobby(pushes).results == "W");
        var war = Result(Client.GetCurrentClanWar(id))!;
        Assert.Equal(("W", 1L, 0L), (war.syncBattle!.results, war.clanSyncBattleWins, war.opponentSyncBattleWins));
        // Seen from the opponent's side, the same clash is a loss.
        Assert.Equal("L", Server.Legions.FoughtBy(Profile.PublicId)!.ClashesOf(war.opponentId));
        Assert.Equal(
            3,
            Result(Client.GetClanWarContributions(id))!.contributions!.Find(member => member.publicId == Profile.PublicId)!.contribution);
    }

    /// <summary>Clients would take the next lobby for this one if it kept its players after a draw, and start no battle.</summary>
    [Fact]
    public void ADrawnBattleLeavesNobodyInTheLobby()
    {
        // The scores reported below are equal, 3 to 3, so the clash has no winner. Its result
        // stays empty instead of "W" or "L".
        var (_, pushes) = EnterClash();
        var battle = Server.Legions.FoughtBy(Profile.PublicId)!.Battle!.Value;
        var own = new MatchEndUserInfo { UserId = Profile.Id, UserPublicId = Profile.PublicId };
        var play = Data.Plays.First(play => play.Mode.ClanWarSyncBattle).UniqueId;
        LeaveContext();
        Server.Rooms.Report(new(battle, play, 3, 3, [new(own, new(), HasGivenUp: false)])).GetAwaiter().GetResult();
        // The server pushes the change without a request.
        FramesUntil(() => Lobby(pushes) is { lobby.players.Count: 0, results: "" });
    }

    /// <summary>A simulated player would never manage the legion.</summary>
    [Fact]
    public void AFoundersLegionGoesToAPlayer()
    {
        SignIn();
        Reach(8);
        var (founder, id) = (Profile.Id, Result(Client.CreateClan(Plan()))!.clanId);
        Time.Offset += TimeSpan.FromDays(2);
        Server.Legions.CatchUp();
        // Makes sure that simulated members have joined. They have been there longer than the
        // player who comes next, so by length of membership one of them would inherit.
        Assert.True(Server.Legions.Find(id)!.Members.Count > 1);
        SignIn();
        Reach(5);
        Assert.True(Result(Client.ApplyForMembership(id)));
        var player = Profile.PublicId;
        SignIn(founder);
        Assert.True(Result(Client.LeaveClan(id)));
        Assert.Equal(player, Server.Legions.Find(id)!.Owner);
    }

    /// <summary>Both clients show open applications and invitations, so each side is told when the other withdraws.</summary>
    [Fact]
    public void WhoLeadsHearsWhenSomebodyWaitsNoLonger()
    {
        SignIn();
        Reach(8);
        var id = Result(Client.CreateClan(Plan(type: 1)))!.clanId;
        // A second client on the same server, whose received routes are recorded in line.Told.
        // Both sides can thus be watched at once without signing the leader out.
        var (guest, line) = SilentClient.Enter(Server);
        // The client has just been told of its own legion.
        Settle();
        var (told, guestId) = (0, default(UniqueId));
        Client.EventPushReceived += (route, _) => told += route == "clan.update" ? 1 : 0;
        UseGuest(player =>
        {
            guestId = player.User.publicId;
            (player.User.levelId, player.User.rankId) = (Data.PlayerLevels[^1].UniqueId, Data.Ranks[^1].UniqueId);
            Server.Legions.Apply(player, id);
        });
        Settle();
        Assert.Equal(1, told);
        // Joining an open legion withdraws the guest's application to the leader's legion, and
        // this is the second push that the leader receives.
        var open = Server.Legions.Ranked().First(static legion => legion is { Type: 0, Members.Count: < 25 });
        UseGuest(player => Server.Legions.Apply(player, open.Id));
        Settle();
        Assert.Equal(2, told);

        // The guest must be without a legion again before he can be invited. When the leader then
        // leaves, the legion dissolves and takes the invitation with it, which the guest has to
        // hear.
        UseGuest(player => Server.Legions.Leave(player, player.Legion!.Id));
        Change(player => Server.Legions.Invite(player, id, guestId));
        var before = Heard();
        Change(player => Server.Legions.Leave(player, id));
        Assert.Equal(before + 1, Heard());

        // Settles first, so that pushes still on their way are counted. The lock is needed because
        // the other client adds to the list while the test runs.
        int Heard()
        {
            Settle();
            lock (line.Told)
                return line.Told.Count(static route => route == "clan.update");
        }

        // Works on the guest's account directly on the server, without a request from his client.
        // It blocks until that is done, so the test's context must be left first.
        void UseGuest(Action<LocalServer.Accounts.Player> work)
        {
            LeaveContext();
            Server.Use(guest.AccountId, player =>
            {
                work(player);
                return true;
            }).AsTask().GetAwaiter().GetResult();
        }
    }

    /// <summary>A clash counts when it ends before its war. One takes almost four minutes, with its lobby.</summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(6, true)]
    public void NoClashBeginsThatWouldEndAfterItsWar(int minutesLeft, bool isOpen)
    {
        SignIn();
        Reach(5);
        Time.Offset += UntilMonday;
        Assert.True(Result(Client.ApplyForMembership(Result(Client.GetSuggestedClans(0, 10))!.clans![0].publicId)));
        // UntilMonday is read anew after the clock has moved, so this leads to the end of the
        // war's week, less the given minutes. With 4 left a clash would not fit in, with 6 it
        // does.
        Time.Offset += UntilMonday - TimeSpan.FromMinutes(minutesLeft);
        SignIn(Profile.Id);
        if (isOpen)
            Assert.True(Result(Client.JoinSyncBattleLobby()));
        else
            Assert.Equal(LegionTexts.NotNow.GetLocalized(), Why(Client.JoinSyncBattleLobby()));
    }

    /// <summary>Brings the player into the common battle on the second day of a war.</summary>
    private (UniqueId Legion, List<(string Route, JsonObject? Body)> Pushes) EnterClash()
    {
        SignIn();
        Reach(5);
        Time.Offset += UntilMonday + TimeSpan.FromHours(3);
        var id = Result(Client.GetSuggestedClans(0, 10))!.clans![0].publicId;
        Assert.True(Result(Client.ApplyForMembership(id)));
        // On Monday the war hasn't begun, so the lobby is closed. A day later it is open.
        Assert.Throws<RefusedException>(() => Result(Client.JoinSyncBattleLobby()));
        Time.Offset += TimeSpan.FromDays(1);
        var pushes = new List<(string Route, JsonObject? Body)>();
        // Must be attached before joining, or the first updates of the lobby would be missed.
        Client.EventPushReceived += (route, body) => pushes.Add((route, body));
        Assert.True(Result(Client.JoinSyncBattleLobby()));
        // The others enter the lobby one by one. Opening the battle takes real time, in which the connection must not time out.
        FramesUntil(() => pushes.Count(static push => push.Route == "syncbattle.update") >= 8, seconds: 0.03);
        // The two routes are spelled differently, "syncbattle.update" and "syncBattle.start", and
        // the comparison heeds the case.
        FramesUntil(() => pushes.Exists(static push => push.Route == "syncBattle.start"));
        return (id, pushes);
    }

    /// <summary>
    /// Takes the newest state, since each update carries the whole lobby. At least one update must
    /// have arrived; without one there is no body to read.
    /// </summary>
    private static UserProfile.ClanWarSyncBattleState Lobby(List<(string Route, JsonObject? Body)> pushes) =>
        Json.Read<UserProfile.ClanWarSyncBattleState>(pushes.FindLast(static push => push.Route == "syncbattle.update").Body!["action"])!;

    /// <summary>
    /// Stands in for the chat server: it opens no ports and keeps the room and the sender of each
    /// message, so that a test can see who was announced where.
    /// </summary>
    private sealed class HeardChat : IChat
    {
        public List<(string Room, UniqueId Who)> Heard { get; } = [];

        public int Port => 0;

        public int HistoryPort => 0;

        public bool UsesTls => false;

        public void Tell(string room, Duskroll.Social.Chat.ChatController.ChatMessageObject message) =>
            Heard.Add((room, message.player!.publicID));

        public void Dispose()
        {
        }
    }

    /// <summary>
    /// Reads the failure from the finished task, because Result would throw on a refusal. A request
    /// that succeeds fails the assertion, so Why also proves that the request was refused.
    /// </summary>
    private string Why<T>(Task<T> task)
    {
        FramesUntil(() => task.IsFinished);
        return Assert.IsType<RefusedException>(task.Failure).Words;
    }

    /// <summary>
    /// Sets the level on the server without earning it. The level must exist in the game's data, or
    /// First throws.
    /// </summary>
    private void Reach(int level) =>
        Change(player => player.User.levelId = Data.PlayerLevels.First(known => known.Level == level).UniqueId);

    /// <summary>
    /// Accounts are signed in by their private id, but legions know players by the public one.
    /// Asking the server works for players who aren't signed in at the moment, too.
    /// </summary>
    private UniqueId PublicIdOf(UniqueId id) => Use(id, player => player.User.publicId);
}
