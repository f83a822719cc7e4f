using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Engine.Input;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>The button for an instant respawn appears where the player has just been clicking to fire: such clicks must not spend
/// gold.</summary>
public sealed class FiringOnTests : OnlineRunTest
{
    private const int Gold = 100;

    private ScoresWindow Scores => Host.Scenes.Find<ScoresWindow>()!;

    [Fact]
    public void OnlyWhoMeansItPaysToComeBack()
    {
        GoIntoBattle();
        var cost = ScoresWindow.RespawnCost;
        Assert.True(cost > 0);
        Die();
        LiveOn(shotEvery: 8);
        Assert.Equal((Gold, true), (Kept().hardCurrency, Scores.Respawn.IsPriceNew));

        // The first click only asks for a confirmation.
        Die();
        LiveOn(shotEvery: 90);
        Assert.Equal((Gold - cost, false), (Kept().hardCurrency, Scores.Respawn.IsPriceNew));

        Die();
        LiveOn(shotEvery: 8);
        Assert.Equal((Gold - cost, Gold - cost), (Kept().hardCurrency, App.UserProfile!.HardCurrency));
    }

    [Fact]
    public void FiringOnAfterTheBattleStartsNoOther()
    {
        GoIntoBattle();
        var room = Rooms.Rooms.Running.Single().Host;
        room.Post(() => room.Scenes.Find<GameStatus>()!.EndGame(0));
        for (var (frame, seen) = (1, 0); seen < 300; frame++)
        {
            Assert.True(frame < 3000, "The results don't come");
            if (Host.Scenes.Find<MainButton>() is { ActiveInScene: true } next)
                Fire(frame, every: 8, next.Placement.GetBounds().Centre);
            if (Host.Scenes.Find<BattleResultsWindow>() is { Again: not null })
                seen++;
            else
                Assert.Equal(0, seen);
            Host.WaitForWork(TimeSpan.FromMilliseconds(2));
            Frame(0.03);
        }
    }

    protected override void Prepare(Player player)
    {
        var rank = player.Data.Ranks.First(static rank => !rank.FreeEnergy);
        (player.User.hardCurrency, player.User.rankId, player.User.totalScore) = (Gold, rank.UniqueId, rank.ScoreNeeded);
    }

    /// <summary>Damages the player's tank until it is destroyed: spawn protection ignores damage at first.</summary>
    private void Die()
    {
        var room = Rooms.Rooms.Running.Single().Host;
        FramesUntil(() =>
        {
            room.Post(static () =>
            {
                if (App.NetworkManager.Participants.Single().TankController is { IsAlive: true } own)
                    own.InflictDamage(own.Energy, own, null);
            });
            return App.NetworkManager.LocalController!.IsDead;
        });
    }

    /// <summary>Clicks every <paramref name="shotEvery"/> frames until the tank has respawned.</summary>
    private void LiveOn(int shotEvery)
    {
        var devices = Host.Get<Devices>();
        // A state from before the tank's destruction may arrive after it, and revive the tank for a moment.
        for (var frame = 1; frame < 30 || App.NetworkManager.LocalController!.IsDead; frame++)
        {
            Assert.True(frame < 3000, "The tank doesn't come back");
            devices.IsMouseCaught = devices.CatchesMouse;
            var at = Scores.Respawn.Placement.GetBounds().Centre;
            Fire(frame, shotEvery, at);
            Host.WaitForWork(TimeSpan.FromMilliseconds(2));
            Frame(0.03);
        }
    }

    private void Fire(int frame, int every, Vector2 at)
    {
        var devices = Host.Get<Devices>();
        if (frame % every == 0)
            devices.Post(InputEvent.MouseDown(at));
        else if (frame % every == 2)
            devices.Post(InputEvent.MouseUp(at));
    }
}
