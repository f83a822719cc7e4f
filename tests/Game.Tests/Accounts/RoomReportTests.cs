using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Tests.Rooms;

namespace Duskroll.Tests.Accounts;

/// <summary>Results of online battles in the account, as the room server reports them.</summary>
public sealed class RoomReportTests : AccountServerTest
{
    private readonly UniqueId _play = Data.Plays[0].UniqueId;
    private RoomHost _rooms;
    private RemoteRooms _line;

    public RoomReportTests()
    {
        _rooms = new RoomHost(Folder, Time);
        _line = new RemoteRooms(Server.Rooms, Folder);
    }

    public override void Dispose()
    {
        _line.Dispose();
        _rooms.Dispose();
        base.Dispose();
    }

    [Fact]
    public void ABattleIsCreditedOnceHoweverOftenItIsTold()
    {
        SignIn();
        var (drone, fire) =
            (Data.Cards.First(card => card.Name == "Drone").UniqueId, Data.Ammo.First(ammo => ammo.Name == "Fire").UniqueId);
        var account = Change(player =>
        {
            player.AddCards(drone, 1);
            player.AddAmmo(fire, 10);
            player.User.battleDeck = [null, drone, null];
            player.User.finishedChestsTutorial = true;
        });
        var stats = new BattleStats();
        stats.AddCard(drone, 1);
        for (var i = 0; i < 4; i++)
            stats.AddShot(fire);
        var report = Report(account, stats, place: 1, gainedChest: true);
        for (var i = 0; i < 2; i++)
            _rooms.Report(report).GetAwaiter().GetResult();

        var kept = Kept();
        Assert.Equal(
            (1, Data.Leagues[0].RewardWin, 0, 6),
            (kept.totalBattles, kept.softCurrency, kept.cardCollection![drone], kept.ammoCollection![fire]));
        Assert.All(kept.battleDeck!, Assert.Null);
        // The weekend bonus is computed from this pay.
        Change(
            player => Assert.Equal(
                (0, kept.softCurrency, kept.totalScore),
                (player.Account.LastPay!.Better, player.Account.LastPay.Pay.softCurrency, player.Account.LastPay.Pay.score)));
        Assert.Equal(("Common", 1), (kept.chestSlots![0]!.rarity, kept.numberReceivedChests));
        Assert.Null(kept.chestSlots[1]);
        var history = Assert.Single(Result(Client.GetBattleHistory(Profile.PublicId))!.battleHistories!);
        Assert.Equal(
            (_play, 3, kept.publicId),
            (history.mapId, history.matchResults!.teamsScores!["0"], Assert.Single(history.matchResults.playersResults!).publicId));
        Assert.Equal("Grub", Assert.Single(history.matchResults.botsResults!).result!.nickname);
        var own = history.matchResults.playersResults![0].result!;
        Assert.Equal((kept.name, kept.countryFlagId, kept.rankId), (own.nickname, own.flagId, own.rankId));
    }

    /// <summary>A bot has taken the player's place and is among the eight that are ranked.</summary>
    [Fact]
    public void WhoLeftABattleOfEightIsNotTheNinth()
    {
        SignIn();
        var report = Report(Kept(), new(), place: 9);
        _rooms.Report(report with { Players = [report.Players[0] with { HasGivenUp = true, HasPlace = false }, .. report.Players.Skip(1)] })
            .GetAwaiter().GetResult();
        var history = Assert.Single(Result(Client.GetBattleHistory(Profile.PublicId))!.battleHistories!);
        Assert.Equal(8, Assert.Single(history.matchResults!.playersResults!).result!.battlefieldRank);
    }

    /// <summary>One player's account is full and can't store the result. The other player is still paid, the room's report is done, and
    /// letters after an outage still reach everybody else.</summary>
    [Fact]
    public void AFullAccountDoesntKeepOthersFromTheirPay()
    {
        SignIn();
        var (full, report) = (Profile.Id, Report(Kept(), new(), place: 1));
        Change(player =>
        {
            var room = (1 << 20) - AccountFile.Pack(player.Account).Length;
            player.Account.SentLetters.Add(new string('x', room - 200));
        });
        SignIn();
        report = report with { Players = [.. report.Players, Report(Kept(), new(), place: 1).Players[0]] };
        _rooms.Report(report).GetAwaiter().GetResult();
        Assert.Equal(1, Kept().totalBattles);
        Assert.Empty(_rooms.Untold);

        File.WriteAllText(
            Path.Combine(Folder, "waiting.json"), $$"""{"Since":"{{Server.Now:O}}","Players":["{{full}}","{{Profile.Id}}"]}""");
        Time.Offset += TimeSpan.FromMinutes(10);
        Outage.End(Server, Folder).GetAwaiter().GetResult();
        Assert.Single(Result(Client.GetUserEmails())!.emails!);
    }

    /// <summary>The connection to the account server breaks, and then the room server is stopped as well.</summary>
    [Fact]
    public void AResultWaitsForTheAccountsWhateverIsStopped()
    {
        SignIn();
        var report = Report(Kept(), new(), place: 1);
        _line.Dispose();
        Assert.Throws<IOException>(() => _rooms.Report(report).GetAwaiter().GetResult());
        _rooms.Dispose();
        _rooms = new RoomHost(Folder, Time);
        _line = new RemoteRooms(Server.Rooms, Folder);
        Assert.Equal(1, Kept().totalBattles);
        Assert.Empty(_rooms.Untold);
    }

    [Fact]
    public void WhoGaveUpGetsNothingAndHasUsedHisShells()
    {
        SignIn();
        var fire = Data.Ammo.First(ammo => ammo.Name == "Fire").UniqueId;
        var account = Change(player => player.AddAmmo(fire, 10));
        var stats = new BattleStats { Score = 300, Kills = 2 };
        stats.AddShot(fire);
        var report = Report(account, stats, place: 2);
        report =
            report with { Players = [.. report.Players.Select(player => player with { HasGivenUp = player.Info.UserId == account.id })] };
        _rooms.Report(report).GetAwaiter().GetResult();

        var kept = Kept();
        Assert.Equal(
            (account.totalBattles, account.totalScore, account.softCurrency, account.techTreePoints),
            (kept.totalBattles, kept.totalScore, kept.softCurrency, kept.techTreePoints));
        Assert.Equal(9, kept.ammoCollection![fire]);
    }

    /// <summary>Used items are charged once, also when the player comes back and leaves again, or the room repeats its report.</summary>
    [Fact]
    public void WhatHeUsedBeforeHeLeftIsTakenOnce()
    {
        SignIn();
        var (drone, fire) =
            (Data.Cards.First(card => card.Name == "Drone").UniqueId, Data.Ammo.First(ammo => ammo.Name == "Fire").UniqueId);
        var account = Change(player =>
        {
            player.AddCards(drone, 2);
            player.AddAmmo(fire, 10);
        });
        var stats = new BattleStats();
        var report = Report(account, stats, place: 1);
        Change(player =>
        {
            Use();
            player.LeaveBattle(report.BattleId, UsedStock.Of(stats));
            player.LeaveBattle(report.BattleId, UsedStock.Of(stats));
            Assert.Equal((1, 9), (player.Cards[drone], player.Ammo[fire]));
            Use();
            player.Finish(report, report.Players[0]);
        });
        // A report from before the battle's end may arrive after it.
        _rooms.Leave(account.id, report.BattleId, UsedStock.Of(stats)).GetAwaiter().GetResult();
        Assert.Equal((0, 8), (Kept().cardCollection![drone], Kept().ammoCollection![fire]));

        void Use()
        {
            stats.AddCard(drone, 1);
            stats.AddShot(fire);
        }
    }

    /// <summary>The player may have selected another tank by the end of the battle.</summary>
    [Fact]
    public void TheTankThatFoughtEarnsThePoints()
    {
        SignIn();
        var account = Change(static player =>
        {
            player.AddTank(Data.Tanks[3].UniqueId);
            player.User.activeTankId = Data.Tanks[3].UniqueId;
        });
        var (fought, report) = (account.duroz![0].tankId, Report(account, new(), place: 1));
        Assert.NotEqual(Data.Tanks[3].UniqueId, fought);
        report = report with { Players = [report.Players[0] with { TankId = fought }, report.Players[1]] };
        _rooms.Report(report).GetAwaiter().GetResult();
        Assert.Equal(fought, Kept().duroz!.Single(static tank => tank.techTreePoints > 0).tankId);
    }

    /// <summary>Players who left after losing their only life are told at home that the battle has ended, or just to fetch the profile if
    /// they gave up. Players who stayed to the end fetch it on their way home, and the notice would break the connection that they need
    /// until then.</summary>
    [Theory]
    [InlineData(true, false, "singleLifeBattle.ended")]
    [InlineData(true, true, "game.newVersion")]
    [InlineData(false, false)]
    public void WhoWaitsAtHomeHearsThatHisBattleHasEnded(bool hasLeft, bool hasGivenUp, params string[] expected)
    {
        SignIn();
        var fire = Data.Ammo.First(ammo => ammo.Name == "Fire").UniqueId;
        var (account, stats, told) = (Change(player => player.AddAmmo(fire, 10)), new BattleStats(), new List<string>());
        stats.AddShot(fire);
        Result(Client.GetNewPlayerScoreActivity());
        Client.EventPushReceived += (route, _) => told.Add(route);
        var report = Report(account, stats, place: 1);
        _rooms.Report(
            report with { Players = [.. report.Players.Select(player => player with { HasLeft = hasLeft, HasGivenUp = hasGivenUp })] })
                .GetAwaiter().GetResult();
        Settle();
        Assert.Equal(expected, told);
    }

    /// <summary>The notice would make the client reconnect, so it waits until the player is back from the next battle.</summary>
    [Fact]
    public void WhoIsOnHisWayIntoTheNextBattleHearsNothingOfTheLastOne()
    {
        SignIn();
        var told = new List<string>();
        Client.EventPushReceived += (route, _) => told.Add(route);
        Server.Matches.Call(Profile.Id, "battle.start", Data.Plays[0], Server.OpenRoom(_play, [], []).GetAwaiter().GetResult());
        var report = Report(Kept(), new(), place: 1);
        _rooms.Report(report with { Players = [.. report.Players.Select(static player => player with { HasLeft = true })] })
            .GetAwaiter().GetResult();
        Settle();
        Assert.Equal(["battle.start"], told);
        Result(Client.GetNewPlayerScoreActivity());
        Settle();
        Assert.Equal(["battle.start", "singleLifeBattle.ended"], told);
    }

    /// <summary>A player who leaves while the battle loads may fetch his profile before the battle has charged its fuel.</summary>
    [Fact]
    public void FuelThatIsChargedAfterThePlayerHasLeftIsFetched()
    {
        SignIn();
        var told = new List<string>();
        Client.EventPushReceived += (route, _) => told.Add(route);
        var battle = Server.OpenRoom(_play, [], []).GetAwaiter().GetResult().BattleId;
        Change(static player => player.Account.HomeSince = null);
        Fetch();
        _rooms.SpendFuel(Profile.Id, _play, battle).GetAwaiter().GetResult();
        Result(Client.GetNewPlayerScoreActivity());
        Settle();
        Assert.Equal(["game.newVersion"], told);
    }

    /// <summary>Looking for another battle removes the player's tank from the former one, which charges the items used there. The notice to
    /// fetch the profile has to wait, since it would cancel the search.</summary>
    [Fact]
    public void WhoLooksForTheNextBattleIsNotFetchedForTheLastOne()
    {
        SignIn();
        var fire = Data.Ammo.First(ammo => ammo.Name == "Fire").UniqueId;
        var (stats, told) = (new BattleStats(), new List<string>());
        var battle = Server.OpenRoom(_play, [], []).GetAwaiter().GetResult().BattleId;
        stats.AddShot(fire);
        Client.EventPushReceived += (route, _) => told.Add(route);
        Change(player =>
        {
            player.AddAmmo(fire, 10);
            player.BeginBattle(battle, _play);
        });
        Fetch();
        Result(Client.GetNewPlayerScoreActivity());
        LeaveContext();
        Assert.NotNull(Server.Matches.TakeSeat(Profile.Id, Data.Plays[0].Mode, default).GetAwaiter().GetResult());
        _rooms.Leave(Profile.Id, battle, UsedStock.Of(stats)).GetAwaiter().GetResult();
        Settle();
        Assert.Empty(told);
        Result(Client.GetNewPlayerScoreActivity());
        Settle();
        Assert.Equal(["game.newVersion"], told);
    }

    /// <summary>The mission for pickups counts items of every kind.</summary>
    [Fact]
    public void RepairsAndBoostsArePickupsToo()
    {
        SignIn();
        var mission = Data.Missions.First(mission => mission.Counts == MissionData.Deed.Pickup);
        Change(player => player.Missions.missions = new() { ["one"] = new() { missionId = mission.UniqueId, targetValue = mission.Goal } });
        var stats = new BattleStats();
        foreach (var kind in (ItemType[])[ItemType.FixPackItem, ItemType.DamagePowerUpItem, ItemType.SoftCurrencyItem])
            stats.AddCollected(kind);
        _rooms.Report(Report(Kept(), stats, place: 1)).GetAwaiter().GetResult();
        Change(player => Assert.Equal(3, player.Missions.missions!["one"].progress));
    }

    /// <summary>The help for newcomers ends once they have done well in more than half of their battles. Only the first place wins a battle
    /// without teams, but the upper half of the places does well there.</summary>
    [Theory]
    [InlineData("Team Battle", true)]
    [InlineData("Team Battle", true, 1, 2)]
    [InlineData("Team Battle", false, 1, 2, 1)]
    [InlineData("Free for All", true, 5)]
    [InlineData("Free for All", false, 4)]
    [InlineData("Free for All", true, 1, 8)]
    [InlineData("Last Tank Standing", false, 8, 3, 2)]
    public void NewcomersGetHelpUntilTheyDoWell(string mode, bool isHelped, params int[] places)
    {
        SignIn();
        var play = Data.Plays.First(play => play.Mode.Name == mode);
        foreach (var place in places)
        {
            var report = Report(Kept(), new(), place) with { PlayDataId = play.UniqueId };
            var own = (MatchEndUserInfo)report.Players[0].Info;
            (own.Victory, own.Team) = (place == 1, play.Mode.IsTeam ? GameTeam.A : GameTeam.None);
            _rooms.Report(report).GetAwaiter().GetResult();
        }
        Assert.Equal(isHelped, NewcomerHelp.IsDue(Kept()));
    }

    /// <summary>Players must not earn rewards by dying at once, again and again.</summary>
    [Fact]
    public void TooManyLastPlacesADayEarnNothing()
    {
        SignIn();
        for (var battle = 1; battle <= 7; battle++)
            _rooms.Report(Report(Kept(), new(), place: 2)).GetAwaiter().GetResult();
        Assert.Equal((7, 5 * Data.Leagues[0].RewardWin), (Kept().totalBattles, Kept().softCurrency));
        Time.Offset += TimeSpan.FromDays(1);
        _rooms.Report(Report(Kept(), new(), place: 2)).GetAwaiter().GetResult();
        Assert.Equal(6 * Data.Leagues[0].RewardWin, Kept().softCurrency);
    }

    /// <summary>The client doesn't rank players who have left, so it may show the last place where the room reports a better one. The
    /// account follows the client and pays nothing.</summary>
    [Fact]
    public void TheAccountPaysNothingForTheLastPlaceOfWhichTheGameTells()
    {
        SignIn();
        using var match = new RoomMatch("Free for All at Harvest Ridge");
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        bob.Do(bob.Manager.Leave);
        match.StepUntil(() => bob.Manager.LocalClient == null);
        foreach (var client in match.Match.SpawnedOnServer.Values)
            client.UserProfile.Stats.Score = client.UserPublicId == match.Seats[0].PublicId ? 1 : 500;
        ada.Do(() => App.UserProfile!.NegativeBattleTimes = App.ActivityData.negativeBattleTimes);
        ada.Do(() => App.UserProfile!.LastBattleRewardedDate = App.ServerTime);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => ada.Manager.Result != null && match.Reports.Count > 0);
        ada.Do(() => Assert.True(App.UserProfile!.IsNegativeBattle));

        var (report, silver) = (match.Reports[0], Kept().softCurrency);
        var account = Change(player =>
        {
            (player.User.negativeBattleTimes, player.User.lastBattleRewardedDate) =
                (Server.Configuration.Values.activity!.negativeBattleTimes, player.Now);
            player.Finish(report, report.Players.Single(player => player.Info.UserId == match.Seats[0].UserId));
        });
        Assert.Equal((1, silver), (account.totalBattles, account.softCurrency));
    }

    /// <summary>The client repeats a request whose answer was lost, after the player has fought another battle. That one must not be
    /// doubled instead.</summary>
    [Fact]
    public void OnlyTheBattleThatWasMeantIsDoubledLater()
    {
        SignIn();
        var place = Data.AdsPlacements.First(static place => place.Name == "Double Reward");
        var (former, last) = (Report(Kept(), new(), place: 1), Report(Kept(), new(), place: 1));
        Change(player => player.Finish(former, former.Players[0]));
        Change(player => player.Finish(last, last.Players[0]));
        Assert.True(Result(Client.GetExtraBattleReward(place, Server.Now, 0, former.BattleId)));
        Assert.Equal((2, 2), (Kept().totalBattles, Profile.Stats.Battles));
        for (var i = 0; i < 2; i++)
            Assert.True(Result(Client.GetExtraBattleReward(place, Server.Now, 0, last.BattleId)));
        Assert.Equal((3, 3), (Kept().totalBattles, Profile.Stats.Battles));
    }

    /// <summary>The room server was stopped, so there will be no result, and everything spent on the battle is refunded.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(15)]
    public void ABattleThatNeverEndsCostsNothing(int fuel)
    {
        SignIn();
        var (battle, fire, used) = (UniqueId.Generate(), Data.Ammo.First(ammo => ammo.Name == "Fire").UniqueId, new BattleStats());
        var drone = Data.Cards.First(static card => card.Name == "Drone").UniqueId;
        used.AddShot(fire);
        used.AddCard(drone, 1);
        var account = Change(player =>
        {
            player.User.energy = fuel;
            player.User.hardCurrency = 20;
            player.AddAmmo(fire, 10);
            player.AddCards(drone, 1);
            player.User.battleDeck = [null, drone, null];
            player.BeginBattle(battle, _play);
            player.PayInBattle(battle, 5);
            player.LeaveBattle(battle, UsedStock.Of(used));
        });
        Assert.Equal((fuel - 1, 15, 9), (account.energy, account.hardCurrency, account.ammoCollection![fire]));
        Assert.Equal([null, null, null], account.battleDeck!);
        RestartServer();
        SignIn(Profile.Id);
        Assert.Equal((fuel, 20, 10), (Profile.Energy, Profile.HardCurrency, Kept().ammoCollection![fire]));
        Assert.Equal((1, drone), (Kept().cardCollection![drone], Profile.BattleDeck![1]?.UniqueId));
    }

    [Fact]
    public void RespawnsArePaidFromTheAccount()
    {
        SignIn();
        Change(player => player.User.hardCurrency = 7);
        Assert.False(Pay(8));
        Assert.True(Pay(7));

        bool Pay(int gold) => _rooms.Pay(Profile.Id, UniqueId.Generate(), gold, "A respawn").GetAwaiter().GetResult();
    }

    /// <summary>The account server may be killed after it has charged the gold, before the room hears of it.</summary>
    [Theory]
    [InlineData(0, 20)]
    [InlineData(5, 15)]
    public void GoldForWhichARoomGaveNothingComesBack(int spent, int left)
    {
        SignIn();
        var report = Report(Kept(), new(), place: 1);
        var own = report.Players[0] with { HasGivenUp = true, GoldSpent = spent };
        var account = Change(player =>
        {
            player.User.hardCurrency = 20;
            player.PayInBattle(report.BattleId, 5);
            player.PayInBattle(report.BattleId, 5);
            player.Finish(report, own);
            player.Finish(report, own);
            // A payment that was requested before the battle's end may arrive after it.
            Assert.Throws<Refusal>(() => player.PayInBattle(report.BattleId, 5));
        });
        Assert.Equal(left, account.hardCurrency);
    }

    /// <summary>The battle ended on Sunday evening, and the account server was down until Monday.</summary>
    [Fact]
    public void ABattleThatIsToldLateCountsForItsOwnDayAndWeek()
    {
        Time.Offset += UntilMonday - TimeSpan.FromHours(1);
        SignIn();
        var mission = Data.Missions.First(static mission => mission is { Counts: MissionData.Deed.Battle, Mode: null, TankType: "" });
        var account = Change(player => player.Missions.missions = new()
        {
            ["his"] = new() { missionId = mission.UniqueId, targetValue = 1 },
        });
        var week = account.subLeague;
        var stats = new BattleStats();
        var report = Report(account, stats, place: 1) with { Ended = Server.Now.AddMinutes(50) };
        ((MatchEndUserInfo)report.Players[0].Info).KillsScore = 70;
        Time.Offset += TimeSpan.FromHours(3);
        _rooms.Report(report).GetAwaiter().GetResult();
        Change(player =>
        {
            Assert.Equal(DayOfWeek.Sunday, player.Account.LastPay!.Day.DayOfWeek);
            Assert.Equal((week, "70", "0"), (player.Account.FormerSubLeague, player.Account.FormerLeagueScore, player.User.leagueScore));
            player.PayFormerMissions();
            Assert.True(player.Account.Missions!.missions!["his"].rewardCollected);
        });
    }

    /// <summary>The player rises to the next league on Monday, during the battle. His game tells the pay of the league in which it
    /// began.</summary>
    [Fact]
    public void ABattleOverMondaysMidnightIsPaidByTheLeagueInWhichItBegan()
    {
        Time.Offset += UntilMonday - TimeSpan.FromSeconds(10);
        SignIn();
        var battle = Server.OpenRoom(_play, [], []).GetAwaiter().GetResult().BattleId;
        var account = Change(player =>
        {
            player.User.leagueScore = $"{player.League.ScoreToRise}";
            player.BeginBattle(battle, _play);
        });
        Time.Offset += TimeSpan.FromSeconds(20);
        _rooms.Report(Report(account, new(), place: 1) with { BattleId = battle }).GetAwaiter().GetResult();
        var kept = Kept();
        Assert.Equal((Data.Leagues[1].UniqueId, Data.Leagues[0].RewardWin), (kept.leagueId, kept.softCurrency));
    }

    private MatchReport Report(UserProfile account, BattleStats stats, int place, bool gainedChest = false)
    {
        var own = new MatchEndUserInfo
        {
            UserId = account.id,
            UserPublicId = account.publicId,
            Team = GameTeam.A,
            BattlefieldRank = place,
            Victory = true,
            GainedChest = gainedChest,
            DropsTotal = stats.TotalPacks,
        };
        var bot = new MatchEndBotInfo { IsBot = true, Team = GameTeam.A, BattlefieldRank = 3 - place, Nickname = "Grub" };
        return new(UniqueId.Generate(), _play, 3, 2, [new(own, stats, HasGivenUp: false), new(bot, new(), HasGivenUp: false)])
        {
            Ended = Time.GetUtcNow().UtcDateTime,
        };
    }
}
