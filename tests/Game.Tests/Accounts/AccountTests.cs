/*
 * Follows accounts on a real server through creation, restarts, conversion of old data, refused
 * requests, further connections and the passing of time. Most tests sign in, alter the stored
 * account directly with Change, and then read it back: Kept returns what the server holds, while
 * Fetch replaces the client's profile with the server's. Profile therefore shows a change made by
 * Change only after a Fetch or a new sign-in. Moving Time.Offset lets hours or days pass at once.
 */
using System.Text.Json.Nodes;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Pomelo;
using Duskroll.Server.Routes;
using Duskroll.Shop;
using Duskroll.Social.Legions;

namespace Duskroll.Tests.Accounts;

public sealed class AccountTests : AccountServerTest
{
    [Fact]
    public void ANewPlayerBeginsAtTheBeginningAndIsKnownAgain()
    {
        // Without an id, SignIn creates the account whose starting values are checked next.
        SignIn();
        Assert.Equal(
            ("Rookie", 1, 0, 0, 10),
            (Profile.Nickname, Profile.PlayerLevel.Level, Profile.Stats.Battles, Profile.SoftCurrency, Profile.Energy));
        Assert.Equal(Data.FirstTank.Name, Profile.EquippedTank!.Name);
        Assert.True(Profile.NextLeagueReset > App.ServerTime);

        Assert.True(Result(Client.SetUserNickname("Wren")));
        // Finished twice on purpose: the rewards checked below must not be paid twice, and the
        // repetition must not cause a resync.
        Client.FinishTutorial();
        Client.FinishTutorial();
        Settle();
        // Both ids are noted before the restart. The new server works on copied files, so what is
        // checked afterwards really was stored.
        var (id, publicId) = (Profile.Id, Profile.PublicId);
        RestartServer();
        SignIn(id);
        Assert.Equal(("Wren", publicId, 1), (Profile.Nickname, Profile.PublicId, Profile.AvaiableNicknameChanges));
        Assert.Equal((500, 20, true), (Profile.SoftCurrency, Profile.HardCurrency, Profile.TutorialDone));
        Assert.Equal(0, Resyncs);
    }

    // Tanks once had more, smaller upgrade levels, which are converted in proportion, and other skills, which are replaced.
    [Fact]
    public void UpgradesFromBeforeKeepTheirShare()
    {
        SignIn();
        var tank = Data.Tanks.First(tank => tank.Tier == 8);
        Change(player =>
        {
            // Levels 10, 5, 1 and an unset track must come back as 5, 3, 1 and 0, which is half of
            // each, rounded up. The skill id belongs to no node of the current tech trees.
            player.Tanks.Add(new()
            {
                tankId = tank.UniqueId, partsLevels = new() { muzzle = 10, turret = 5, chassis = 1 },
                techSkill = new("e76a78b8-7cf0-5761-a589-8aba215628f2"),
                techUpgrades = [new() { upgradeId = new("e76a78b8-7cf0-5761-a589-8aba215628f2") }],
            });
            // Marks the account as not yet converted, so that the conversion runs on the tank just
            // added.
            player.Account.HasMovedUpgrades = false;
        });
        // Fetched twice to show that the conversion happens once: a second one would turn the 5
        // into 3.
        Fetch();
        Fetch();
        var owned = Kept().duroz!.First(owned => owned.tankId == tank.UniqueId);
        Assert.Equal(
            (5, 3, 1, 0), (owned.partsLevels!.muzzle, owned.partsLevels.turret, owned.partsLevels.chassis, owned.partsLevels.track));
        // The replaced skill and the only upgrade must still name the same node, and that node
        // must exist in some tank's tree.
        Assert.Equal(owned.techSkill, Assert.Single(owned.techUpgrades!).upgradeId);
        Assert.Contains(Data.Tanks, tank => tank.TechTreeInfo.AllNodes.Any(node => node.UniqueId == owned.techSkill));
    }

    // When later levels need fewer battles than before, players who have fought enough get the level and its reward at once.
    [Fact]
    public void ALevelThatCameNearerIsReachedAtOnce()
    {
        SignIn();
        var (held, reached) = (Data.PlayerLevels[41], Data.PlayerLevels[43]);
        // The account is two levels behind its battles: it holds the level at index 41 but has
        // five battles more than index 43 needs. Those five must remain as progress within the
        // reached level.
        Change(
            player => (player.User.levelId, player.User.totalBattles, player.User.hardCurrency) = (held.UniqueId, reached.BattlesNeeded
                + 5, 100));
        Fetch();
        // The level that is jumped over pays as well, so the rewards of indices 42 and 43 are both
        // added to the 100.
        var gold = 100 + Data.PlayerLevels[42].HardCurrencyReward + reached.HardCurrencyReward;
        Assert.Equal((reached.UniqueId, gold), (Kept().levelId, Kept().hardCurrency));
        Assert.Equal((reached.Level, gold, 5), (Profile.PlayerLevel.Level, Profile.HardCurrency, Profile.LevelBattles.Done));
    }

    /// <summary>
    /// The account gets the fifteenth rank but no medals. After a fetch it must have the medals of
    /// all ranks up to that one, in rank order, leaving out ranks that have none.
    /// </summary>
    [Fact]
    public void WhoIsPastARankHasItsMedalAllTheSame()
    {
        SignIn();
        var ranks = Data.Ranks.Take(15).ToList();
        Change(player => (player.User.rankId, player.User.medals) = (ranks[^1].UniqueId, null));
        Fetch();
        Assert.Equal(
            ranks.Where(static rank => rank.Medal != null).Select(static rank => rank.Medal!.UniqueId),
            Profile.Medals!.Select(static medal => medal.UniqueId));
        // Two empty lists would also be equal above, so this makes sure that medals were compared
        // at all.
        Assert.NotEmpty(Profile.Medals!);
    }

    [Fact]
    public void ARefusedRequestChangesNothing()
    {
        SignIn();
        Change(player => player.User.hardCurrency = 10);
        Assert.False(Result(Client.SetUserNickname("Rookie")));
        // Four zero-width spaces: the name has a length but shows nothing.
        Assert.False(Result(Client.SetUserNickname("\u200B\u200B\u200B\u200B")));
        Assert.False(Result(Client.SetUserFlag(UniqueId.Generate())));
        // This call returns no result to check, so its refusal shows only in the count of resyncs.
        Client.ConvertTechPoints(Profile.EquippedTank!.UniqueId, -5);
        Assert.Null(Result(Client.BuyTank(Data.Tanks[0].UniqueId, Store.Currency.Hard)));
        // Five requests were sent and each refusal costs one resync, while name and gold are as
        // before.
        Assert.Equal((5, "Rookie", 10), (Resyncs, Kept().name, Kept().hardCurrency));
    }

    /// <summary>A private id is all that it takes to sign in as a player, so profiles for others must not contain it.</summary>
    [Fact]
    public void OthersSeeAPlayerWithoutWhatIsHisAlone()
    {
        SignIn();
        var (id, publicId) = (Profile.Id, Profile.PublicId);
        // A second sign-in without an id makes the client another, new player, who then looks at
        // the first one.
        SignIn();
        var seen = Result(Client.GetPublicUserProfile(publicId))!;
        // The private id arrives as the default value, which shows that it was left out.
        Assert.Equal(("Rookie", default), (seen.name, seen.id));
        Assert.Equal(seen.activeTankId, Assert.Single(seen.duroz!).tankId);
        // Knowing the private id does not help over this connection: neither the full nor the
        // public lookup finds a profile by it.
        Assert.Null(Result(Client.GetUserProfile(id)));
        Assert.Null(Result(Client.GetPublicUserProfile(id)));
    }

    /// <summary>A game that has lost its battle and its connection asks what has become of the battle, while the player may be on another
    /// device.</summary>
    [Fact]
    public void AVisitMayAskForTheBattleAndEndsNoOtherConnection()
    {
        SignIn();
        var (visitor, told) = (SilentClient.Call(Server), 0);
        Client.EventServerDisconnected += (_, _) => told++;
        // The visitor greets with the same user id as the connected player, and only isVisit tells
        // the two apart. Compare the next test, where an ordinary second connection ends the
        // first.
        visitor.Greet(new() { ["userId"] = $"{Profile.Id}", ["isVisit"] = true, [ProtocolVersion.Key] = ProtocolVersion.Current });
        LeaveContext();
        Assert.False((bool)Ask(BattleHandler.IsFighting)["isFighting"]!);
        // A visit may ask about the battle but gets an error instead of the profile.
        Assert.NotNull(Ask(UserHandler.GetUser)["error"]);
        visitor.End();
        Settle();
        // The visitor has left by now, so the one player counted is the client, who was never told
        // of a disconnection.
        Assert.Equal((0, 1), (told, Server.PlayersHere));

        JsonObject Ask(string route) => visitor.Handle(route, []).AsTask().GetAwaiter().GetResult();
    }

    [Fact]
    public void TheSecondConnectionOfAPlayerEndsTheFirst()
    {
        SignIn();
        (DisconnectReason, string?)? end = null;
        Client.EventServerDisconnected += (reason, data) => end = (reason, data?["reason"]?.GetValue<string>());
        var other = new PomeloClient(TimeProvider.System);
        var user = new JsonObject { ["userId"] = Profile.Id.ToString(), [ProtocolVersion.Key] = ProtocolVersion.Current };
        // The other client signs in from the callback of initClient, with the id of the player who
        // is already connected.
        other.initClient("127.0.0.1", Server.Port, false, null, _ => other.connect(user, _ => { }));
        FramesUntil(() => end != null);
        Assert.Equal((DisconnectReason.Kicked, "account share"), end);
        other.disconnect();
    }

    [Fact]
    public void TimeDoesItsWorkOnAnAccount()
    {
        SignIn();
        Change(player =>
        {
            // Of 10 energy 3 are left; after 41 minutes the test expects 5, so two have come back.
            player.SpendEnergy(7);
            player.User.leagueScore = "1600";
            player.Rent(Data.Decals[0]);
            player.AddVipTime(TimeSpan.FromDays(1));
        });
        Time.Offset += TimeSpan.FromMinutes(41);
        Assert.Equal((5, Data.Decals[0].UniqueId), (Kept().energy, Kept().activeDecalId));

        // Eight days outlast the rental and cross a league reset: energy is full again, the decal
        // is gone, and the score starts at 0 with the old league kept as the previous one.
        Time.Offset += TimeSpan.FromDays(8);
        var later = Kept();
        Assert.Equal((10, default(UniqueId), "0"), (later.energy, later.activeDecalId, later.leagueScore));
        Assert.Equal(("Copper", "Iron"), (Data.Leagues[later.leagueId].Name, Data.Leagues[later.previousLeague].Name));
        Assert.Empty(later.decals!);
        Assert.True(later.nextLeagueReset > Server.Now);
    }

    /// <summary>Becoming a VIP, or reaching a higher VIP level, also shortens orders and prolongs rentals that already run.</summary>
    [Fact]
    public void AVipWaitsLessAndKeepsLonger()
    {
        SignIn();
        var (custom, step) = (Data.Patterns[0], Data.Tanks.First(tank => tank.Name == "Massif").Parts.Muzzle[5]);
        // The order's timestamp also serves as the start of the rental below, since both are made
        // within one change.
        var before = Change(player =>
        {
            player.Rent(custom);
            player.Orders.Add(new()
            {
                itemId = step.UniqueId, itemType = "upgrade", timestamp = player.Now, deliverTimeNoVip = player.Now.AddHours(2),
                deliverTime = player.Now.AddHours(2),
            });
        }).pendingOrders![0].timestamp;
        // VIP comes after the order and the rental, so both must be recalculated: delivery after
        // two hours becomes one hour.
        var kept = Change(player =>
        {
            player.AddVipTime(TimeSpan.FromDays(1));
            player.AddVipPoints(Data.VipLevels[^1].VipPointsNeeded);
        });
        // The highest VIP level halves the waiting time and doubles the rental.
        Assert.Equal(
            (before.AddHours(1), before + (2 * custom.Duration)), (kept.pendingOrders![0].deliverTime, kept.patterns![0].expiresAt));
    }

    [Fact]
    public void VideosPayAsOftenAsTheirPlaceAllows()
    {
        SignIn();
        var place = Data.AdsPlacements.First(place => place.CurrencyReward.HardCurrency > 0);
        bool Watch() => Result(Client.WatchedAd(place, App.ServerTime));
        // Uses up the whole cycle. With a limit of 3, the fourth video is refused, the one after a
        // full cycle pays, and the account ends with four rewards.
        for (var i = 0; i < place.CycleLimit; i++)
            Assert.True(Watch());
        Assert.False(Watch());
        Time.Offset += place.CycleDuration;
        Assert.True(Watch());
        Assert.Equal((place.CycleLimit + 1) * place.CurrencyReward.HardCurrency, Kept().hardCurrency);
    }

    /// <summary>Eligibility depends on the payments in the account, not on what the client claims, and doesn't change afterwards.</summary>
    [Fact]
    public void WhetherSomebodyTakesPartInAnActivityIsDecidedOnce()
    {
        // Only players who have not paid take part, and the setting is in place before the account
        // is created.
        Server.Configuration.Activities.doubleActivity = new()
        {
            hard = true, hardStartDate = "2020-01-01", hardEndDate = "2099-01-01", hardPayerType = "NONPAYER",
        };
        SignIn();
        // Two rounds: in the first the player has not paid, in the second he has. Both times the
        // client claims false and the server must answer true, as it decided at first.
        foreach (var _ in new[] { true, false })
        {
            Profile.ActivityLogs =
                new() { activityLogs = new() { ["hardDouble"] = [new() { startAt = "2020-01-01", enableByPayer = false }] } };
            Assert.True(Result(Client.SyncActivityLogs(null)));
            Assert.True(Assert.Single(Result(Client.GetActivityLogs())!.activityLogs!["hardDouble"]).enableByPayer);
            Change(player => player.User.paying = true);
        }
        Assert.All(Enum.GetNames<ActivityLogType>(), kind => Assert.NotNull(Profile.ActivityLogs!.activityLogs![kind]));
    }

    /// <summary>The account is older than one of the modes.</summary>
    [Fact]
    public void ANewModeReachesOldAccounts()
    {
        SignIn();
        var all = Kept().playModes!.Count;
        // Taking a mode out makes the account look older than that mode; after the restart the
        // count must be complete again.
        Change(static player => player.User.playModes!.RemoveAt(0));
        RestartServer();
        SignIn(Profile.Id);
        Assert.Equal(all, Kept().playModes!.Count);
    }
}
