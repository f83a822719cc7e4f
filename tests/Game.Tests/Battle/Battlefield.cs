/*
 * Sets up a small battle by hand and records what the player would be told. The constructor enters
 * a host with a manual clock, then gives the offline manager its ammo, rules and a RecordingHud.
 * After that, Place and Wall fill the scene, and Step or StepFrame moves the clock and runs the
 * host; time stands still between these calls. Tests then read the tanks themselves or the lists
 * of the HUD. Dispose must be called to leave the entered host.
 */
using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using Duskroll.Players;

namespace Duskroll.Tests.Battle;

/// <summary>An offline battle on an empty plain, without a server: tests place tanks, drive them and step the clock.</summary>
public sealed class Battlefield : IDisposable
{
    /// <summary>
    /// Shared by all tanks placed here; they differ only in their attributes, pose and profile.
    /// </summary>
    private static readonly TankDesign _design = new() { Hull = { Width = 3, Height = 1.5f, Length = 5 } };

    private readonly ManualTime _time = new();
    private short _nextId;

    public Battlefield(GameMode mode = GameMode.DeathMatch)
    {
        Host = new Host(_time);
        // Comes before the first use of Manager, which is reached through the static App and not
        // through the Host property.
        Entered = Host.Enter();
        Host.Put(new GameData(new Records()));
        var standard = new AmmoData();
        new SimpleJsonOverride("""{"_standard":true}""").Overwrite(standard);
        Manager.Ammo.Add(standard);
        Manager.OfflineMode = true;
        Manager.GameRules = new GameRulesInfo(mode, 60, 0);
        Manager.GameHud = Hud = Host.Scenes.Current.Add(new RecordingHud());
    }

    /// <summary>
    /// The damage multipliers are 1 and so drop out of a product, while front and back armour
    /// differ from the side at 0.75 and 1.25, so a test can tell which side was hit. A test that
    /// needs other values passes its own attributes to Place.
    /// </summary>
    public static TankData.Attributes Attributes { get; } = new(
        turnForce: 5400, force: 900, forwardFriction: 3, rotationFriction: 3, roundsPerMinute: 20, turretSpeed: 90,
        totalEnergy: 400, baseDamage: 100, frontDamageMultiplier: 1, backDamageMultiplier: 1, sideDamageMultiplier: 1,
        lowEnergyDamageMultiplier: 1, fullEnergyDamageMultiplier: 1, frontArmorMultiplier: 0.75f, backArmorMultiplier: 1.25f,
        sideArmorMultiplier: 1, zoomLevel: 2, shells: 3, baseLongShotDistance: 0, incrementalLongShotDistance: 0,
        minLongShotDamageMultiplier: 1, maxLongShotDamageMultiplier: 1);

    public Host Host { get; }

    /// <summary>Total number of bytes that the steps have allocated.</summary>
    public long Allocated { get; private set; }

    public RecordingHud Hud { get; }

    public TankNetworkManager Manager => App.NetworkManager;

    private Host.Scope Entered { get; }

    /// <summary>
    /// Runs one step before it returns, so tanks placed earlier have already moved on by a step for
    /// each later one. Ids count up from 0 in the order of placing.
    /// </summary>
    public TankController Place(
        Vector3 position, float yaw = 0, GameTeam team = GameTeam.A, TankData.Attributes? attributes = null, bool isPlayer = false)
    {
        var data = new TankData { BaseAttributes = attributes ?? Attributes, Tier = 3 };
        // Uses the id before it is raised below, so the name "Tank 0" belongs to the player with
        // id 0. Tests rely on this when they compare HUD messages.
        var profile = new Profile(new NoData(), UniqueId.Empty) { Nickname = $"Tank {_nextId}" };
        var tank = TankTemplate.Make(_design, data.Mass);
        tank.UserProfile = new BattleProfile(_nextId++, profile, team);
        tank.Tank = data.CreateItem();
        tank.OfflineLocalPlayer = isPlayer;
        // The pose is set before the tank is reset and enters the scene, so it doesn't spend a
        // step at the origin.
        tank.Object.SetPose(position, Maths.Euler(0, yaw, 0));
        tank.Reset();
        Manager.AddToClient(tank);
        Host.Scenes.Current.Add(tank);
        Step();
        return tank;
    }

    /// <summary>
    /// Unlike Place, this runs no step; the clock stays where it is.
    /// </summary>
    public BoxCollider Wall(Vector3 position, Vector3 size, int layer = Layers.Wall)
    {
        var wall = new SceneObject("Wall") { Position = position, Layer = layer };
        var box = wall.Add(new BoxCollider { Size = size });
        Host.Scenes.Current.Add(wall);
        return box;
    }

    /// <summary>Runs physics steps, one a frame.</summary>
    public void Step(int steps = 1)
    {
        for (var i = 0; i < steps; i++)
        {
            // The clock goes first, so that the host finds exactly one physics step of time to
            // work off.
            _time.Advance(Clock.PhysicsDelta);
            // Taken after the clock has moved, so only the host's work is measured, and only on
            // this thread.
            var before = GC.GetAllocatedBytesForCurrentThread();
            Host.Step();
            Allocated += GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    /// <summary>Runs one frame, which may be shorter than a physics step.</summary>
    public void StepFrame(float seconds)
    {
        // Leaves Allocated alone, which counts the work of Step only.
        _time.Advance(seconds);
        Host.Step();
    }

    /// <summary>
    /// Takes 30 steps for a second and rounds to whole ones, halves to the even number: 0.75 s is
    /// 22.5 and gives 22 steps, 0.01 s gives none.
    /// </summary>
    public void StepSeconds(float seconds) => Step((int)MathF.Round(seconds * 30));

    public void Dispose()
    {
        // The scope is left before the host it belongs to is disposed.
        Entered.Dispose();
        Host.Dispose();
    }

    /// <summary>
    /// Notes calls as short texts in the order they come, so a test can compare a whole course of
    /// events with one list. Changing a text breaks the tests that look for it.
    /// </summary>
    public sealed class RecordingHud : NullGameHud
    {
        public List<string> Told { get; } = [];

        public Dictionary<short, GameTeam> Sides { get; } = [];

        public IReadOnlyList<PlayerScore> Scores { get; private set; } = [];

        /// <summary>Sum of the points that the player was told of.</summary>
        public int ScoreShown { get; private set; }

        /// <summary>Number of matches that have ended.</summary>
        public int Ends { get; private set; }

        /// <summary>Remaining seconds that the clock has shown.</summary>
        public List<int> Times { get; } = [];

        public override float LimitTime { get; set; } = 1;

        public override void UpdateGameTime(int time) => Times.Add(time);

        /// <summary>
        /// Copies the list, so that scores read later don't change with the caller's own list.
        /// </summary>
        public override void UpdateScores(IReadOnlyList<PlayerScore> scores) => Scores = [.. scores];

        public override void ShowTimeOut() => Ends++;

        public override void ShowRespawnWindow(float totalTime) => Told.Add($"respawn window {totalTime}");

        public override void HideRespawnWindow() => Told.Add("respawn window gone");

        public override void ShowSpectateWindow() => Told.Add("spectate window");

        /// <summary>
        /// Rounds to whole degrees and formats without regard to the machine's language, whose
        /// minus sign may differ. A small negative angle such as -0.3 is written as "-0".
        /// </summary>
        public override void HitMe(float angle) => Told.Add(string.Create(CultureInfo.InvariantCulture, $"hit from {MathF.Round(angle)}"));

        public override void ShowEnergyBar(short userId) => Told.Add($"bar of {userId}");

        public override void HideEnergyBar(short userId) => Told.Add($"no bar of {userId}");

        public override void SetTeam(short userId, GameTeam team) => Sides[userId] = team;

        /// <summary>
        /// Notes the name of any accolade but adds points only for Score; a score that comes with
        /// another accolade is left out of the sum.
        /// </summary>
        public override void ShowAccolade(KillAccolades accolade, int score, string message)
        {
            Told.Add(accolade.ToString());
            ScoreShown += accolade == KillAccolades.Score ? score : 0;
        }

        /// <summary>
        /// Reads both profiles without a check, so killer and victim must have one; the assistant
        /// is not noted.
        /// </summary>
        public override void BattleLogKilled(TankController killer, TankController victim, TankController? assistant) =>
            Told.Add($"{killer.UserProfile!.Nickname} killed {victim.UserProfile!.Nickname}");

        public override void BattleLogJoinedLeft(TankController tank, bool joined) =>
            Told.Add($"{tank.UserProfile!.Nickname} {(joined ? "joined" : "left")}");

        public override void FireSoundEffect() => Told.Add("shot");

        public override void RefuseShot() => Told.Add("not loaded");
    }
}
