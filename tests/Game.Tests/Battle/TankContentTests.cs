using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Shell;

namespace Duskroll.Tests.Battle;

public sealed class TankContentTests
{
    [Fact]
    public void EveryTankOfTheContentHasItsObjectInAMatch()
    {
        using var host = new Host(new ManualTime());
        var manager = App.NetworkManager;
        var play = manager.SetupMatch(new MatchInfo(GameData.Current.OfflineBattle.UniqueId));
        Assert.Equal((GameData.Current.OfflineBattle, GameMode.DeathMatch), (play, manager.GameRules!.Mode));
        Assert.Equal(GameData.Current.OnboardingBattle, manager.GetPlayData(UniqueId.Generate()));
        foreach (var data in manager.Duroz)
        {
            var tank = manager.Spawn(Vector3.Zero, data.PrefabAssetId)?.Get<TankController>();
            Assert.NotNull(tank);
            tank.Tank = data.CreateItem();
            tank.Reset();
            Assert.True(tank is { IsAlive: true, CanFire: true, MaxSpeed: > 3 }, data.Name);
            manager.Unspawn(tank.Object);
        }
        Assert.Empty(manager.SpawnedOnClient);
    }
}
