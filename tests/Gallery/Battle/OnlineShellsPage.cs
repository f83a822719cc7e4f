/*
 * Builds on the online battle to show special shells and the respawn screen. The first page equips
 * three kinds of shells and switches between them by key presses while it fights. The second keeps
 * that account but has the player destroyed inside the room, and the third adds a store and too
 * little currency before it asks for an instant respawn. Prepare and Act call their base versions
 * where they extend them, so the order of those calls matters.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.LocalServer;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Gallery.Battle;

/// <summary>Fires one kind of special shells after the other at the nearest enemy, in a battle on a room server.</summary>
internal class OnlineShellsPage : OnlinePage
{
    private static readonly string[] _shells = ["High-Explosive", "Fire", "Electromagnetic"];

    private int _turn;

    public override string Name => "battle/online-shells";

    public override float ShotAfter => 9;

    protected override void Prepare(UserProfile account)
    {
        (account.levelId, account.totalBattles) = (GameData.Current.PlayerLevels[^1].UniqueId, 48);
        account.equippedAmmos = [.. _shells.Select(name => GameData.Current.Ammo.First(ammo => ammo.Name == name).UniqueId)];
        account.ammoCollection = account.equippedAmmos.ToDictionary(id => id, _ => 9);
        // Flags on App.UserProfile are set after this call, so that initialising it from the
        // account can't undo them.
        App.InitializeUserProfile(account);
        App.UserProfile!.TutorialFinished = true;
    }

    protected override void Act(float time, TankController player)
    {
        // The turn is 0 for the first six seconds, equal to the initial _turn, so no key is
        // pressed. At 6 seconds it becomes 1 and presses Digit3; turn 3 wraps round to Digit2.
        if ((int)(time / 6) is var turn && turn != _turn)
        {
            _turn = turn;
            var key = Key.Digit2 + (turn % _shells.Length);
            player.Host.Get<Devices>().Post(InputEvent.KeyDown(key));
            player.Host.Get<Devices>().Post(InputEvent.KeyUp(key));
        }
        Fight(player);
    }
}

/// <summary>The respawn screen: who destroyed the player, the shells on sale, and the button to return.</summary>
internal class BetweenLivesPage : OnlineShellsPage
{
    private bool _done;

    public override string Name => "battle/between-lives";

    public override float ShotAfter => 21;

    protected override void Prepare(UserProfile account)
    {
        base.Prepare(account);
        var player = App.UserProfile!;
        (player.AmmoTutorialFinished, player.HardCurrency, player.Rank) = (true, 340, GameData.Current.Ranks[3]);
    }

    /// <summary>
    /// Leaves out the base step, so the tank neither fights nor changes shells while it waits for
    /// its end.
    /// </summary>
    protected override void Act(float time, TankController player)
    {
        if (time < 14 || _done)
            return;
        _done = true;
        // The damage must strike the room's own tanks, so the room's host is entered and the
        // client's player only helps to find them by user id and team.
        using var _ = Room!.Host.Enter();
        var tanks = Room.Host.Scenes.FindAll<TankController>();
        var (own, enemy) = (tanks.Find(tank => tank.UserId == player.UserId)!, tanks.Find(tank => tank.Team != player.Team)!);
        own.InflictDamage(9999, enemy, new ShotDamageSource(enemy.StandardAmmo));
    }
}

/// <summary>The player wants to return at once, but can't pay for it.</summary>
internal sealed class NoGoldPage : BetweenLivesPage
{
    private bool _isAsked;

    public override string Name => "battle/between-lives-no-gold";

    protected override void Prepare(UserProfile account)
    {
        TrialBilling.Open(Host.Current, static () => null);
        base.Prepare(account);
        App.OpenStore(App.UserProfile!);
    }

    protected override void Act(float time, TankController player)
    {
        // Repeated in each frame, so neither the 340 from Prepare nor a later update of the
        // balance lasts.
        App.UserProfile!.HardCurrency = 3;
        base.Act(time, player);
        // Three seconds after the destruction at 14, which leaves time for the respawn screen to
        // appear.
        if (time < 17 || _isAsked)
            return;
        _isAsked = true;
        var hud = player.Host.Scenes.Find<GameHud>()!;
        hud.TryInstantRespawn();
        hud.ChatButtonPressed();
    }
}
