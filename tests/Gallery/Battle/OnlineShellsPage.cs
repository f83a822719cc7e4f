using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Gallery.Battle;

/// Fires one kind of special shells after the other at whoever is nearest, in a battle that a room server decides.
internal sealed class OnlineShellsPage : OnlinePage
{
    private static readonly string[] _shells = ["High-Explosive", "Fire", "Electromagnetic"];

    private int _turn;

    public override string Name => "battle/online-shells";

    public override float ShotAfter => 30;

    protected override void Prepare(UserProfile account)
    {
        (account.levelId, account.totalBattles) = (GameData.Current.PlayerLevels[^1].UniqueId, 48);
        account.equippedAmmos = [.. _shells.Select(name => GameData.Current.Ammo.First(ammo => ammo.Name == name).UniqueId)];
        account.ammoCollection = account.equippedAmmos.ToDictionary(id => id, _ => 9);
        App.InitializeUserProfile(account);
        App.UserProfile!.TutorialFinished = true;
    }

    protected override void Act(float time, TankController player)
    {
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
