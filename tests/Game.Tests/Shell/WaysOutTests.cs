/*
 * Leaves a running battle in several ways and checks that the profile in the menus ends up equal
 * to the account. The main test enters a shot and a card on the room's side, leaves the battle,
 * and compares the holdings once the room is gone. It also checks through a weak reference that
 * the battle's HUD can be collected. The other test has the player kicked during loading.
 */
using System.Runtime.CompilerServices;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Shell;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;

namespace Duskroll.Tests.Shell;

/// <summary>However a player leaves a running battle, the game finally shows what the account holds, and lets go of the battle.</summary>
public sealed class WaysOutTests : OnlineRunTest
{
    private const int Held = 5;

    private static readonly UniqueId _fire = GameData.Current.Ammo.First(static ammo => ammo.Name == "Fire").UniqueId;
    private static readonly UniqueId _drone = GameData.Current.Cards.First(static card => card.Name == "Drone").UniqueId;

    public enum Way
    {
        GivesUp,
        HasFallen,
        LostTheLine,
    }

    [Theory]
    [InlineData(GameMode.DeathMatch, Way.GivesUp, false)]
    [InlineData(GameMode.DeathMatch, Way.LostTheLine, true)]
    [InlineData(GameMode.LastManStanding, Way.HasFallen, true)]
    public void TheGameShowsWhatTheAccountHolds(GameMode mode, Way way, bool isPaid)
    {
        var wanted = App.PlayingModes.PlayingModes.First(offered => offered.ModeData is { Tournament: null } data && data.GameMode == mode);
        App.ScreenManager!.StartBattle.Fight(wanted, takesAdvice: false);
        FramesUntil(() => App.NetworkManager.LocalController != null);
        // Set in the room and awaited by the test, which must not leave before the shot and the
        // card are entered.
        var (room, hasFought) = (Rooms.Rooms.Running.Single().Host, false);
        room.Post(() =>
        {
            var own = App.NetworkManager.Participants.Single();
            own.UserProfile.Stats.AddShot(_fire);
            own.UserProfile.Stats.AddCard(_drone, 0);
            // Damage as high as the remaining energy destroys the tank in one go.
            if (way == Way.HasFallen)
                own.TankController!.InflictDamage(own.TankController.Energy, own.TankController, null);
            hasFought = true;
        });
        // For the ways without a death, this waits only for the room's action and a living tank.
        FramesUntil(() => hasFought && App.NetworkManager.LocalController!.IsDead == (way == Way.HasFallen));
        if (way == Way.LostTheLine)
            App.NetworkManager.StopClient();
        var hud = GiveUp();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        // Players who haven't given up are paid when the battle ends.
        if (isPaid)
            room.Post(static () => App.NetworkManager.Host.Scenes.Find<GameStatus>()!.EndGame(0));
        // The comparison waits until the room has closed.
        FramesUntil(() => Rooms.Rooms.Count == 0);
        FramesUntil(() => Holdings.Of(Kept()) == Holdings.Of(App.UserProfile!));
        var kept = Kept();
        // One of the five rounds and one of the five cards are used up, which leaves 4 each. The
        // battle is counted only for a player who is paid, which makes the total 2 instead of 1.
        Assert.Equal((isPaid ? 2 : 1, Held - 1, Held - 1), (kept.totalBattles, kept.ammoCollection![_fire], kept.cardCollection![_drone]));
        // Without a collection, the weak reference could still be alive though nothing refers to
        // the HUD.
        GC.Collect();
        Assert.False(hud.IsAlive, "The menus keep the battle in memory");
    }

    /// <summary>The player signs in on another machine while the battle loads, and then wants to play on this one.</summary>
    [Fact]
    public void WhoIsKickedWhileABattleLoadsGetsHome()
    {
        App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
        // Catches the moment when the HUD exists but the change of scene isn't finished, so the
        // kick falls into the loading.
        FramesUntil(() => Host.Scenes.Find<GameHud>() != null && App.Instance.ChangingScene);
        // Entering with the same account id is what gets this game kicked.
        SilentClient.Enter(Accounts, id: Id);
        FramesUntil(static () => App.UserKicked);
        Host.Get<StatusScreens>().ReconnectAfterKick!();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && App.IsMetagameConnected);
        Assert.False(App.UserKicked);
    }

    /// <summary>Not inlined, so that no variable of the test refers to the battle.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference GiveUp()
    {
        // A strong reference exists only inside this method; the caller gets a weak one, which
        // doesn't keep the HUD in memory.
        var hud = Host.Scenes.Find<GameHud>()!;
        hud.GiveUp();
        return new(hud);
    }

    protected override void Prepare(Player player)
    {
        player.User.levelId = player.Data.PlayerLevels[^1].UniqueId;
        player.AddAmmo(_fire, Held);
        player.AddCards(_drone, Held);
    }
}
