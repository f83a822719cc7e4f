/*
 * Runs an offline battle on a manual clock, so time passes only when a test asks for frames. The
 * constructor creates the host and enters it, builds a profile, finds the tank and play by name,
 * starts the battle and steps until the expected number of tanks has spawned. Tests then drive it
 * with Step, StepUntil or Fight, which all end in Frame. The host stays entered until Dispose,
 * because App and GameData.Current are read through it.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.LocalServer.Content;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Tests.Battle;

/// <summary>An offline battle with the game's real content, on a plain with a few walls or on the play's own map.</summary>
public sealed class OfflineMatch : IDisposable
{
    private readonly ManualTime _time = new();
    private readonly Host.Scope _entered;

    public OfflineMatch(ulong seed = 1, string play = "Offline Battle", string tank = "Thistle", bool isPlain = true)
    {
        Host = new Host(_time, seed);
        _entered = Host.Enter();
        ServerTexts.Open(Host);
        var data = GameData.Current;
        User = new LocalProfile(App.UserProfileData, UniqueId.Generate(), UniqueId.Generate(), default, default) { Nickname = "Ada" };
        User.EquippedTank = data.Tanks.First(t => t.Name == tank).CreateItem();
        User.EquippedAmmoDatas = [data.StandardAmmo!.CreateItem()];
        Play = data.Plays.First(p => ((DataRecord)p).Name == play);
        // Registered under the map scene's own id and before the battle starts, so that loading
        // the map runs MakePlain.
        if (isPlain)
            Host.Scenes.Register(Play.MapSceneData.MapScene!.Guid!, MakePlain);
        InstalledContent.Open(Host);
        Battle = OfflineBattle.Start(Host, User, Play);
        // Tests may rely on a full battle: the constructor returns only once MaxCount tanks have
        // spawned, or throws after 90 seconds of battle time.
        StepUntil(() => Manager.SpawnedOnClient.Count == Manager.MaxCount);
        Step();
    }

    public Host Host { get; }

    public LocalProfile User { get; }

    public PlayData Play { get; }

    public OfflineBattle Battle { get; }

    public TankNetworkManager Manager => App.NetworkManager;

    public TankController Player => Battle.Player!;

    public IEnumerable<TankController> Bots => Manager.ValidBotControllers;

    /// <summary>Runs frames, each with one physics step.</summary>
    public void Step(int steps = 1)
    {
        for (; steps > 0; steps--)
            Frame(Clock.PhysicsDelta);
    }

    public void Frame(double seconds)
    {
        // The clock moves first, so that the host's step sees these seconds as elapsed.
        _time.Advance(seconds);
        Host.Step();
    }

    public void StepUntil(Func<bool> condition, float seconds = 90)
    {
        // Counts 30 steps for each second, so 90 seconds allow 2700 steps. The condition is
        // checked before each step and once more after the last; if it holds at the start, no step
        // runs.
        for (var left = (int)(seconds * 30); !condition(); left--)
        {
            if (left == 0)
                throw new TimeoutException("It takes too long");
            Step();
        }
    }

    /// <summary>Stops all bots, so that only the test moves tanks.</summary>
    public void StopBots()
    {
        foreach (var bot in Host.Scenes.FindAll<AIController>())
            bot.Enabled = false;
    }

    /// <summary>Has the player chase and shoot the nearest enemy for one step.</summary>
    public void Fight()
    {
        var from = Player.Object.Position;
        // MinBy gives null when no enemy is alive; then the frame runs without new orders.
        var target = Bots.Where(bot => bot.IsAlive && bot.Team != Player.Team).MinBy(bot => Vector3.Distance(bot.Object.Position, from));
        if (target != null)
        {
            var way = target.Object.Position - from;
            // The turret's angle is relative to the hull, so the hull's yaw is subtracted. An
            // enemy straight along +X has a yaw of 90 degrees; with the hull already at 90, the
            // turret gets 0.
            Player.TurretAngle((MathF.Atan2(way.X, way.Z) * Maths.ToDegrees) - Player.Object.Angles.Y);
            Player.MoveDirection(Vector2.UnitY);
            Player.FireButtonState(true);
        }
        Step();
    }

    /// <summary>Destroys a tank with one shot, whatever its energy.</summary>
    public void Kill(TankController killer, TankController victim) =>
        victim.InflictDamage(victim.Energy, killer, new ShotDamageSource(Manager.StandardAmmo));

    public void Dispose()
    {
        _entered.Dispose();
        Host.Dispose();
    }

    /// <summary>Builds an open field with a few walls and with spawn points for all tanks.</summary>
    public static void MakePlain(Scene scene)
    {
        // The slab is 1 high and centred at -0.5, so the ground's surface lies at height 0.
        Solid(new Vector3(0, -0.5f, 0), new Vector3(120, 1, 120), Layers.Default);
        // Walls stand at x = -30, -10, 10 and 30, alternating between z = 12 and z = -12.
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
            // Points at positive z are turned by 180 degrees, so both teams start facing the
            // middle.
            point.Object.SetPose(position, Maths.Euler(0, position.Z > 0 ? 180 : 0, 0));
        }
    }
}
