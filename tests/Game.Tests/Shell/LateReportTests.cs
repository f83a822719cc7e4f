using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tests.Accounts;

namespace Duskroll.Tests.Shell;

/// <summary>The room's report about a battle may reach the account when the player is at home already.</summary>
public sealed class LateReportTests : OnlineRunTest
{
    [Fact]
    public void WhoIsHomeAlreadySeesWhatHeUsed()
    {
        Frames(60);
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        // As many shells were collected as cards were played.
        Kept(player => player.LeaveBattle(
            UniqueId.Generate(),
            new(new() { [player.Data.Ammo.First(static ammo => !ammo.Standard).UniqueId] = 1 }, [new(0, player.Cards.Keys.First())])));
        var profile = App.UserProfile;
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }

    /// <summary>The player has already closed the results and continued.</summary>
    [Fact]
    public void WhoIsHomeAlreadySeesWhatHisBattleBrought()
    {
        Frames(60);
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        var profile = App.UserProfile;
        Kept(player => player.Finish(
            new(UniqueId.Generate(), player.Data.Plays[0].UniqueId, 3, 2, []) { Ended = player.Now.AddMinutes(-1) },
            new(new MatchEndUserInfo { UserId = Id, Team = GameTeam.A, BattlefieldRank = 1, Victory = true }, new(), HasGivenUp: false)));
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }

    protected override void Prepare(Player player) => player.AddCards(player.Data.Cards[0].UniqueId, 3);
}
