using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tests.Accounts;

namespace Duskroll.Tests.Shell;

/// <summary>The room tells what somebody used who has left it. He may be home before that.</summary>
public sealed class LateStockTests : OnlineRunTest
{
    [Fact]
    public void WhoIsHomeAlreadySeesWhatHeUsed()
    {
        Frames(60);
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        // He found as many shells as he played cards.
        Kept(player => player.LeaveBattle(
            UniqueId.Generate(),
            new(new() { [player.Data.Ammo.First(static ammo => !ammo.Standard).UniqueId] = 1 }, [new(0, player.Cards.Keys.First())])));
        var profile = App.UserProfile;
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }

    protected override void Prepare(Player player) => player.AddCards(player.Data.Cards[0].UniqueId, 3);
}
