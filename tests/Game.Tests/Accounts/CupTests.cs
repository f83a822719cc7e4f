using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>Runs through a cup, from the entry to the prize.</summary>
public sealed class CupTests : AccountServerTest
{
    private static readonly TournamentData _cup = Data.Tournaments[0];

    public CupTests()
    {
        SignIn();
        Change(player =>
        {
            var tank = Data.Tanks.First(tank => tank.Tier == _cup.Tier);
            player.AddTank(tank.UniqueId);
            (player.User.activeTankId, player.User.hardCurrency) = (tank.UniqueId, 25);
        });
        Fetch();
    }

    [Fact]
    public void ACompleteRunPaysOnceAndTheNextOneCostsGoldUntilItIsFreeAgain()
    {
        var entered = Enter();
        Assert.Equal((true, 25), (entered!.isInTournament, Kept().hardCurrency));
        Assert.Null(Enter());
        Fight(wins: _cup.WinsNeeded, losses: _cup.MaxLoses - 1);
        Assert.True(Assert.Single(Result(Client.GetTournaments(Profile.PublicId))!.tournaments!).pendingAcknowledgeEnd);
        var silver = Kept().softCurrency;
        var rewards = Collect();
        Assert.Equal((_cup.RewardSoft, _cup.RewardCards), (rewards.softCurrency, rewards.cards!.Values.Sum(card => card.amount)));
        Assert.Equal((silver + _cup.RewardSoft, true), (Kept().softCurrency, Kept().medals!.Contains(_cup.Medal!.UniqueId)));
        Assert.Equal("not_enough_wins", Collect().error);
        Assert.Equal(silver + _cup.RewardSoft, Kept().softCurrency);

        // Once won, the next entry costs twice as much.
        Assert.Equal(2 * _cup.EntryPrice, PriceOfEntry());
        Fight(wins: 0, losses: _cup.MaxLoses);
        Assert.Equal("not_enough_wins", Collect().error);
        Change(player => player.User.hardCurrency = 0);
        Assert.Null(Enter());
        Time.Offset += _cup.FreeWaitTime;
        Assert.Equal(0, PriceOfEntry());
        Fight(wins: _cup.MinWins, losses: _cup.MaxLoses);
        Assert.Equal(_cup.MinRewardSoft, Collect().softCurrency);
    }

    [Fact]
    public void OnlyWhoIsInItGetsABattle()
    {
        Assert.False(Result(Client.FindTournamentMatch(_cup.UniqueId)).Success);
        Enter();
        Assert.True(Result(Client.FindTournamentMatch(_cup.UniqueId)).Success);
        Change(player => player.User.activeTankId = Data.Tanks.First(tank => tank.Tier != _cup.Tier).UniqueId);
        Assert.False(Result(Client.FindTournamentMatch(_cup.UniqueId)).Success);
        Assert.True(Result(Client.FindTournamentMatch(UniqueId.Generate())).Error.HasCustomError(HandlerErrorCode.TournamentNotFound));
        // The second cup wants the first one's medal.
        Assert.Null(Result(Client.EnterTournament(Profile.PublicId, Data.Tournaments[1].UniqueId)));
    }

    private int PriceOfEntry()
    {
        var gold = Kept().hardCurrency;
        Assert.NotNull(Enter());
        return gold - Kept().hardCurrency;
    }

    private UserTournament? Enter() => Result(Client.EnterTournament(Profile.PublicId, _cup.UniqueId));

    private ChestRewards Collect() => Result(Client.CollectTournamentRewards(Profile.PublicId, _cup.UniqueId))!;

    private void Fight(int wins, int losses)
    {
        var mode = Data.Modes.First(mode => mode.Tournament == _cup);
        for (var battle = 0; battle < wins + losses; battle++)
        {
            var account = Kept();
            var own = new MatchEndUserInfo
            {
                UserId = account.id, UserPublicId = account.publicId, Team = GameTeam.A, BattlefieldRank = 1, TournamentId = _cup.UniqueId,
                GainedChest = battle < wins,
            };
            var report = new MatchReport(
                UniqueId.Generate(),
                Data.Plays.First(play => play.ModeId == mode.UniqueId).UniqueId,
                0, 0, [new(own, new(), HasGivenUp: false)]);
            Server.Rooms.Report(report).GetAwaiter().GetResult();
        }
    }
}
