using System.Numerics;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Tests.Accounts;

namespace Duskroll.Tests.Shell;

/// <summary>The game ends in the middle of a battle, and is started again.</summary>
public sealed class KilledGameTests : OnlineRunTest
{
    /// <summary>He may go back for a minute. Until then home knows of it, too.</summary>
    [Fact]
    public void TheLastCardThatHePlayedIsNoMoreInItsPlace()
    {
        GoIntoBattle();
        FramesUntil(() =>
        {
            App.NetworkManager.LocalController!.ActivateCardPowerUp(0, Vector3.Zero);
            return Host.Scenes.Find<PowerUpControllerBase>() != null;
        });
        Host.Dispose();
        using var again = new Host(Time);
        using var _ = again.Enter();
        GameRun.Start(again);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Accounts.Port, GUID = Id.ToString() });
        for (var left = 3000; again.Scenes.Find<GarageHome>() == null || App.UserProfile?.BattleDeck?[0] != null; left--)
        {
            Assert.True(left > 0, "The card is still there");
            again.WaitForWork(TimeSpan.FromMilliseconds(5));
            Time.Advance(0.01);
            again.Step();
        }
        Assert.Single(Rooms.Rooms.Running);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }

    protected override void Prepare(Player player)
    {
        var card = player.Data.Cards.First(static card => card.Name == "Nitro").UniqueId;
        player.AddCards(card, 1);
        player.User.battleDeck = [card, null, null];
        player.User.levelId = player.Data.PlayerLevels.First(static level => level.Level == 7).UniqueId;
    }
}
