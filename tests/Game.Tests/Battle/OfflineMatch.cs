using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Tests.Battle;

/// An offline battle with the game's own content, on a plain with a few walls.
public sealed class OfflineMatch : IDisposable
{
    public const string Map = "Maps/Plain";

    private readonly ManualTime _time = new();
    private readonly Host.Scope _entered;

    public OfflineMatch(ulong seed = 1, string play = "Offline Battle", string tank = "Thistle")
    {
        Host = new Host(_time, seed);
        _entered = Host.Enter();
        var data = GameData.Current;
        User = new LocalProfile(App.UserProfileData, UniqueId.Generate(), UniqueId.Generate(), default, default) { Nickname = "Ada" };
        User.EquippedTank = data.Tanks.First(t => t.Name == tank).CreateItem();
        User.EquippedAmmoDatas = [data.StandardAmmo!.CreateItem()];
        Play = data.Plays.First(p => ((DataRecord)p).Name == play);
        Host.Scenes.Register(Play.MapSceneData.MapScene!.Guid!, MakePlain);
        Battle = OfflineBattle.Start(Host, User, Play);
    }

    public Host Host { get; }

    public LocalProfile User { get; }

    public PlayData Play { get; }

    public OfflineBattle Battle { get; }

    public TankNetworkManager Manager => App.NetworkManager;

    /// Runs frames of one physics step each.
    public void Step(int steps = 1)
    {
        for (; steps > 0; steps--)
        {
            _time.Advance(Clock.PhysicsDelta);
            Host.Step();
        }
    }

    public void StepUntil(Func<bool> condition, float seconds = 90)
    {
        for (var left = (int)(seconds * 30); !condition(); left--)
        {
            Assert.True(left > 0, "It takes too long");
            Step();
        }
    }

    public void Dispose()
    {
        _entered.Dispose();
        Host.Dispose();
    }

    private static void MakePlain(Scene scene)
    {
        Solid(new Vector3(0, -0.5f, 0), new Vector3(120, 1, 120), Layers.Default);
        for (var i = 0; i < 4; i++)
            Solid(new Vector3(-30 + (20 * i), 1.5f, i % 2 == 0 ? 12 : -12), new Vector3(6, 3, 2), Layers.Wall);
        for (var i = 0; i < 6; i++)
        {
            Point(GameTeam.A, new Vector3(-40 + (16 * i), 0, -45));
            Point(GameTeam.B, new Vector3(-40 + (16 * i), 0, 45));
            Point(GameTeam.None, new Vector3(-40 + (16 * i), 0, 0));
        }

        void Solid(Vector3 position, Vector3 size, int layer) =>
            scene.Add(new SceneObject("Solid") { Position = position, Layer = layer }).Add(new BoxCollider { Size = size });

        void Point(GameTeam team, Vector3 position)
        {
            var point = scene.Add(new TankSpawnPoint(team));
            point.Object.SetPose(position, Maths.Euler(0, position.Z > 0 ? 180 : 0, 0));
        }
    }
}
