/*
 * Plays whole cup runs against a local server and checks wins, losses, prices and rewards. Enter
 * opens a run through the client, Fight hands finished battles straight to the server's rooms, and
 * Collect asks for the prize of an ended run. Change edits the account on the server, so a test
 * can set up gold, tanks or dates without playing for them. The two theories hold back a battle's
 * report and deliver it late, to see which run it counts for. Run reads the counters they compare.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>Cup runs, from the entry to the prize.</summary>
public sealed class CupTests : AccountServerTest
{
    /// <summary>
    /// Static fields are initialised in textual order, so this one must stay above _mode, whose
    /// search compares with it.
    /// </summary>
    private static readonly TournamentData _cup = Data.Tournaments[0];
    private static readonly ModeData _mode = Data.Modes.First(static mode => mode.Tournament == _cup);

    /// <summary>
    /// An instance field is set before the base constructor runs, so OpenRooms can return it even
    /// if it is called from there.
    /// </summary>
    private readonly ScriptedRooms _rooms = new();

    public CupTests()
    {
        SignIn();
        // The tank has the cup's tier because a search with a tank of another tier is refused. The
        // 25 gold must cover a second entry at twice the price.
        Change(player =>
        {
            var tank = Data.Tanks.First(tank => tank.Tier == _cup.Tier);
            player.AddTank(tank.UniqueId);
            (player.User.activeTankId, player.User.hardCurrency) = (tank.UniqueId, 25);
        });
        Fetch();
    }

    protected override IRooms OpenRooms(IRoomAccounts accounts) => _rooms;

    [Fact]
    public void ACompleteRunPaysOnceAndTheNextOneCostsGoldUntilItIsFreeAgain()
    {
        var entered = Enter();
        // The gold is still 25, so the first entry was free. The next line shows that nobody can
        // enter again during a run.
        Assert.Equal((true, 25), (entered!.isInTournament, Kept().hardCurrency));
        Assert.Null(Enter());
        // One loss fewer than the maximum, so it is the wins that end this run and not the losses.
        Fight(wins: _cup.WinsNeeded, losses: _cup.MaxLoses - 1);
        Assert.True(Assert.Single(Result(Client.GetTournaments(Profile.PublicId))!.tournaments!).pendingAcknowledgeEnd);
        var silver = Kept().softCurrency;
        var rewards = Collect();
        Assert.Equal((_cup.RewardSoft, _cup.RewardCards), (rewards.softCurrency, rewards.cards!.Values.Sum(card => card.amount)));
        Assert.Equal((silver + _cup.RewardSoft, true), (Kept().softCurrency, Kept().medals!.Contains(_cup.Medal!.UniqueId)));
        // The prize is gone after the first collection: a second one gets an error, and the silver
        // stays as it was.
        Assert.Equal("not_enough_wins", Collect().error);
        Assert.Equal(silver + _cup.RewardSoft, Kept().softCurrency);

        // After a win the next entry costs twice as much.
        Assert.Equal(2 * _cup.EntryPrice, PriceOfEntry());
        // PriceOfEntry has already entered the second run, so these losses belong to it. Without a
        // win there is nothing to collect.
        Fight(wins: 0, losses: _cup.MaxLoses);
        Assert.Equal("not_enough_wins", Collect().error);
        // With no gold the entry is refused until the waiting time has passed. The price of 0 is
        // then measured on an empty purse.
        Change(player => player.User.hardCurrency = 0);
        Assert.Null(Enter());
        Time.Offset += _cup.FreeWaitTime;
        Assert.Equal(0, PriceOfEntry());
        Fight(wins: _cup.MinWins, losses: _cup.MaxLoses);
        Assert.Equal(_cup.MinRewardSoft, Collect().softCurrency);
    }

    /// <summary>The game's clock may be ahead a little: it has promised a free entry.</summary>
    [Fact]
    public void WhoPressesAsTheWaitingTimeEndsEntersForFree()
    {
        // By the server's clock one second of the waiting time is left, and the entry must be free
        // all the same.
        Change(player => player.Account.Cups.Add(new()
        {
            playerPublicId = player.User.publicId, tournamentId = _cup.UniqueId,
            lastFreeTournamentPlayedDate = player.Now - _cup.FreeWaitTime + TimeSpan.FromSeconds(1),
        }));
        Assert.Equal(0, PriceOfEntry());
    }

    [Fact]
    public void OnlyWhoIsInItGetsABattle()
    {
        Assert.False(Result(Client.FindTournamentMatch(_cup.UniqueId)).Success);
        Enter();
        Assert.True(Result(Client.FindTournamentMatch(_cup.UniqueId)).Success);
        // The run still goes on here, so the tank's tier is the only reason for the refusal.
        Change(player => player.User.activeTankId = Data.Tanks.First(tank => tank.Tier != _cup.Tier).UniqueId);
        Assert.False(Result(Client.FindTournamentMatch(_cup.UniqueId)).Success);
        Assert.True(Result(Client.FindTournamentMatch(UniqueId.Generate())).Error.HasCustomError(HandlerErrorCode.TournamentNotFound));
        // The second cup requires the first one's medal.
        Assert.Null(Result(Client.EnterTournament(Profile.PublicId, Data.Tournaments[1].UniqueId)));
    }

    /// <summary>Leaving a battle loses it as soon as the player looks for the next one, which may end the run. The room's report comes
    /// later and must not count for a new run.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void ABattleThatHeLeftIsLostBeforeTheNextOne(int losses, bool goesOn)
    {
        Enter();
        Fight(wins: _cup.WinsNeeded - 1, losses);
        // This only builds the report. It reaches the server further down, after the search for
        // the next battle has already counted the loss.
        var left = Report(isWon: false);
        _rooms.Fought = left.BattleId;
        Change(player =>
        {
            player.BeginBattle(left.BattleId, left.PlayDataId);
            player.LeaveBattle(left.BattleId, new([], []));
        });
        LeaveContext();
        var seat = Server.Matches.TakeSeat(Profile.Id, _mode, default).GetAwaiter().GetResult();
        // The battle he left adds one loss. From 1 loss it makes 2, and he gets a seat; from 2 it
        // makes 3, which ends the run, so there is no seat.
        Assert.Equal((goesOn, (_cup.WinsNeeded - 1, losses + 1, goesOn)), (seat != null, Run()));
        if (!goesOn)
        {
            Collect();
            Enter();
        }
        // In the second case this is already the new run. The late report must change neither that
        // one nor the run that went on, where the loss has been counted once.
        var before = Run();
        Server.Rooms.Report(left).GetAwaiter().GetResult();
        Assert.Equal(before, Run());
        // A fresh battle still counts, so ignoring the late report hasn't blocked the run.
        Fight(wins: 1, losses: 0);
        Assert.Equal(before.Wins + 1, Run().Wins);
    }

    /// <summary>A battle that was fought to its end counts when its room reports the result, also after a lost connection or a return to
    /// the battle, but never for a new run.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(1, 1, true)]
    [InlineData(1, 1, false, true)]
    [InlineData(3, 0)]
    public void ABattleThatHeFoughtToItsEndCountsForItsOwnRun(int losses, int counted, params bool[] mayComeBack)
    {
        Enter();
        var late = Report(isWon: true);
        _rooms.Fought = late.BattleId;
        Change(player =>
        {
            player.BeginBattle(late.BattleId, late.PlayDataId);
            // Each flag stands for one departure from the battle, in order. Without flags he never
            // leaves it before he looks for the next one.
            foreach (var told in mayComeBack)
                player.LeaveBattle(late.BattleId, new([], []) { MayComeBack = told });
        });
        LeaveContext();
        Assert.NotNull(Server.Matches.TakeSeat(Profile.Id, _mode, default).GetAwaiter().GetResult());
        Fight(wins: 0, losses);
        // With 3 losses the run is over before the late win arrives, so a new run is opened and
        // must stay at 0 wins.
        if (losses == _cup.MaxLoses)
        {
            Collect();
            Enter();
        }
        Server.Rooms.Report(late).GetAwaiter().GetResult();
        Assert.Equal(counted, Run().Wins);
    }

    /// <summary>
    /// Single also demands that the account keeps one record for the cup, even after a second
    /// entry.
    /// </summary>
    private (int Wins, int Losses, bool GoesOn) Run()
    {
        var run = default((int, int, bool));
        Change(player =>
        {
            var cup = player.Account.Cups.Single();
            run = (cup.currentWins, cup.currentLoses, cup.isInTournament);
        });
        return run;
    }

    /// <summary>
    /// Measures the price by really entering, so the caller is in a new run afterwards. It fails if
    /// the entry is refused.
    /// </summary>
    private int PriceOfEntry()
    {
        var gold = Kept().hardCurrency;
        Assert.NotNull(Enter());
        return gold - Kept().hardCurrency;
    }

    private UserTournament? Enter() => Result(Client.EnterTournament(Profile.PublicId, _cup.UniqueId));

    private ChestRewards Collect() => Result(Client.CollectTournamentRewards(Profile.PublicId, _cup.UniqueId))!;

    /// <summary>
    /// Wins come first: with 2 wins and 1 loss, battles 0 and 1 are won and battle 2 is lost.
    /// </summary>
    private void Fight(int wins, int losses)
    {
        for (var battle = 0; battle < wins + losses; battle++)
            Server.Rooms.Report(Report(isWon: battle < wins)).GetAwaiter().GetResult();
    }

    /// <summary>
    /// Each call makes a new battle id, so a report has to be kept in a variable to be delivered
    /// later. Won and lost battles differ only in GainedChest.
    /// </summary>
    private MatchReport Report(bool isWon)
    {
        var account = Kept();
        var own = new MatchEndUserInfo
        {
            UserId = account.id, UserPublicId = account.publicId, Team = GameTeam.A, BattlefieldRank = 1, TournamentId = _cup.UniqueId,
            GainedChest = isWon,
        };
        var play = Data.Plays.First(static play => play.ModeId == _mode.UniqueId).UniqueId;
        return new(UniqueId.Generate(), play, 0, 0, [new(own, new(), HasGivenUp: false)]);
    }
}
