/*
 * Plays a battle to its end as fast as the machine allows and measures how the bots behave. Play
 * opens the content in a new host, starts an offline battle and then alternates one physics step
 * with one Look until the manager has a result. The first Look that finds all tanks spawned calls
 * Begin, which gives every tank a bot and a Driver. From then on each Driver sums up standing and
 * resting times step by step. The returned object outlives its host, so scores are copied into it
 * beforehand.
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

/// <summary>A whole battle in which bots of one difficulty drive all eight tanks, and the statistics that tell how well bots and map
/// work.</summary>
public sealed class BotBattle
{
    /// <summary>Distance in metres within which a wall counts as cover.</summary>
    private const float CoverReach = 6;

    private readonly string _name;
    private readonly Host _host;
    private readonly TankNetworkManager _manager;
    private readonly AIController.DifficultyLevel _difficulty;
    private readonly List<Collider> _near = [];
    /// <summary>
    /// Called once, when the drivers exist but before any of them is measured, so a caller can set
    /// their Acts here.
    /// </summary>
    private Action<BotBattle>? _begins;
    /// <summary>
    /// Clock time at which all tanks were there; FirstHit counts from it and not from the start of
    /// the host.
    /// </summary>
    private double _start;

    /// <summary>
    /// Needs an entered host with opened content, because it reads GameData.Current and the static
    /// App.
    /// </summary>
    private BotBattle(Host host, string map, AIController.DifficultyLevel difficulty, string tank)
    {
        (_name, _host, _difficulty) = ($"{difficulty} battle on {map}", host, difficulty);
        var data = GameData.Current;
        var user = new LocalProfile(App.UserProfileData, UniqueId.Generate(), UniqueId.Generate(), default, default)
        {
            EquippedTank = Named(data.Tanks, tank).CreateItem(),
            EquippedAmmoDatas = [data.StandardAmmo!.CreateItem()],
        };
        OfflineBattle.Start(host, user, Named(data.Plays, "Offline Battle"), Named(data.Maps, map));
        _manager = App.NetworkManager;
    }

    /// <summary>
    /// Empty until the last tank has spawned.
    /// </summary>
    public List<Driver> Drivers { get; } = [];

    /// <summary>Seconds until the first hit.</summary>
    public float FirstHit { get; private set; } = float.NaN;

    public int ScoreA { get; private set; }

    public int ScoreB { get; private set; }

    public static BotBattle Play(
        ulong seed, string map, AIController.DifficultyLevel difficulty, string tank = "Hawthorn", Action<BotBattle>? begins = null)
    {
        var time = new ManualTime();
        using var host = new Host(time, seed);
        using var _ = host.Enter();
        ServerTexts.Open(host);
        InstalledContent.Open(host);
        // The callback is set after the constructor has started the battle, which is early enough,
        // as it is first used in Look.
        var battle = new BotBattle(host, map, difficulty, tank) { _begins = begins };
        while (battle._manager.Result == null)
        {
            time.Advance(Clock.PhysicsDelta);
            host.Step();
            battle.Look();
        }
        (battle.ScoreA, battle.ScoreB) = (battle._manager.Result.TeamA, battle._manager.Result.TeamB);
        return battle;
    }

    public override string ToString() => $"{_name} ({ScoreA}:{ScoreB}, first hit {FirstHit:F1} s; {string.Join("; ", Drivers)})";

    /// <summary>
    /// Throws if no record has exactly this name, so a misspelt map or tank fails at once.
    /// </summary>
    private static T Named<T>(IEnumerable<T> records, string name) where T : DataRecord => records.First(record => record.Name == name);

    private void Look()
    {
        // Nothing is measured while a tank is missing from the client's list, neither at the start
        // nor later.
        if (_manager.SpawnedOnClient.Count < _manager.MaxCount)
            return;
        if (Drivers.Count == 0)
            Begin();
        foreach (var driver in Drivers)
        {
            // Set anew in every step, so a difficulty that was chosen elsewhere doesn't last.
            driver.Bot.Difficulty = _difficulty;
            if (driver.Bot.MyTankController.Exists())
                Look(driver);
        }
    }

    private void Begin()
    {
        _start = _host.Clock.Time;
        foreach (var tank in _manager.SpawnedOnClient)
        {
            // A tank without a bot, such as the player's own, gets one here; otherwise it would
            // stand idle and spoil the figures.
            if (tank.Object.Get<AIControllerClient>() is not { } bot)
            {
                tank.Object.Add(bot = new AIControllerClient());
                bot.RegisterControlable(tank);
            }
            // NaN marks that there was no hit yet. Any tank's first hit replaces it, and later
            // ones keep the value.
            tank.EventShotReceived += (_, _) => FirstHit = float.IsNaN(FirstHit) ? (float)(_host.Clock.Time - _start) : FirstHit;
            Drivers.Add(new Driver(bot, tank));
        }
        _begins?.Invoke(this);
    }

    private void Look(Driver driver)
    {
        var tank = driver.Tank;
        // Asks for the wall layer only, so other tanks nearby don't count as cover.
        _host.Get<PhysicsWorld>().OverlapSphere(tank.Object.Position, CoverReach, _near, Layers.Mask(Layers.Wall));
        driver.Look(isCovered: _near.Count > 0);
    }

    /// <summary>A tank, and how its bot spends the time.</summary>
    public sealed class Driver(AIController bot, TankController tank)
    {
        /// <summary>
        /// Speed in metres per second below which a tank counts as standing.
        /// </summary>
        private const float Standing = 0.5f;

        /// <summary>
        /// Position one step ago, for the speed. It starts at the tank's place, or the first speed
        /// would be a leap from the origin.
        /// </summary>
        private Vector3 _before = tank.Object.Position;
        /// <summary>
        /// Place and turn at which the bot was last busy, not those of the previous step, so slow
        /// movement adds up.
        /// </summary>
        private Vector3 _place;
        private float _turn;
        private float _stand;
        private float _rest;

        public AIController Bot { get; } = bot;

        public TankController Tank { get; } = tank;

        public BattleStats Stats { get; } = tank.UserProfile!.Stats;

        /// <summary>Called in each step, for actions beside driving and firing.</summary>
        public Action? Acts { get; set; }

        /// <summary>Longest time in seconds that the tank stood still without cover.</summary>
        public float LongestInTheOpen { get; private set; }

        /// <summary>Longest time in seconds in which the bot neither moved, nor turned, nor had a target.</summary>
        public float LongestRest { get; private set; }

        public override string ToString() =>
            $"{Stats.Shots} shots, {Stats.Kills} kills, {Stats.Deaths} deaths, rest {LongestRest:F1} s, open {LongestInTheOpen:F1} s";

        internal void Look(bool isCovered)
        {
            var place = Tank.Object.Position;
            var speed = Vector3.Distance(place, _before) / Clock.PhysicsDelta;
            // Kept up to date for dead tanks too, so the speed covers one step only and not the
            // whole time until the respawn.
            _before = place;
            if (Tank.IsDead)
            {
                (_stand, _rest) = (0, 0);
                return;
            }
            Acts?.Invoke();
            // Moving or reaching cover ends the stretch, and the next one starts from zero.
            var stands = speed < Standing && !isCovered;
            _stand = stands ? _stand + Clock.PhysicsDelta : 0;
            LongestInTheOpen = MathF.Max(LongestInTheOpen, _stand);
            var turn = Tank.Object.Angles.Y;
            // A tank creeping at 0.1 m/s counts as standing, yet after 5 s it is more than 0.5 m
            // from the noted place and the rest starts anew. DeltaAngle takes the short way round:
            // from 359 to 1 degree is 2, not 358.
            var isBusy = Bot.Target != null || Vector3.Distance(place, _place) > 0.5f || MathF.Abs(Maths.DeltaAngle(turn, _turn)) > 15;
            (_place, _turn, _rest) = isBusy ? (place, turn, 0) : (_place, _turn, _rest + Clock.PhysicsDelta);
            LongestRest = MathF.Max(LongestRest, _rest);
        }
    }
}
