using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Core.Helpers;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;

namespace Duskroll.Benchmark;

/// <summary>A battle between eight bots of equal skill on a room server, each in a random tank of its tier, without cards, special ammo and
/// skills. Checks what must be true in every battle.</summary>
internal sealed class EqualBattle
{
    private const int Players = 8;

    /// <summary>Steps between two checks of the tanks' positions. A tank that fails more than <see cref="MaxLooksAstray"/> in a row has
    /// been in a wall or outside of the map for more than a second.</summary>
    private const int LookInterval = 10;
    private const int MaxLooksAstray = 3;

    private static readonly int _walls = Layers.Mask(Layers.Wall, Layers.ShortWall);

    private readonly string _name;
    private readonly Dictionary<short, Driver> _drivers = [];
    private readonly List<KillEvent> _kills = [];
    private readonly List<Collider> _near = [];
    private readonly List<int> _leads = [];
    private int _steps;

    private EqualBattle(ModeData mode, string name) => (Mode, _name) = (mode, name);

    public ModeData Mode { get; }

    /// <summary>The players in the report; none if the battle had no valid report.</summary>
    public IEnumerable<Driver> Drivers => _drivers.Values.Where(static driver => driver.Info != null);

    /// <summary>Descriptions of broken rules.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>The shooter's and the target's position for each hit.</summary>
    public List<(Vector3 From, Vector3 To)> Hits { get; } = [];

    /// <summary>Team A's result: 1 for a victory, 0.5 for a draw.</summary>
    public float WonByA { get; private set; }

    /// <summary>True when a team was ahead at half time and didn't win.</summary>
    public bool IsTurned => _leads[_leads.Count / 2] is not 0 and var lead && lead * (WonByA - 0.5f) <= 0;

    public override string ToString() => _name;

    public float Seconds => _steps * Clock.PhysicsDelta;

    /// <summary>Plays a battle in tanks of tier <paramref name="tierA"/> against <paramref name="tierB"/>, with a share of their
    /// <paramref name="upgrades"/>.</summary>
    public static EqualBattle Play(GameData data, PlayData play, int tierA, int tierB, float upgrades, int seed)
    {
        var (battle, random) = (new EqualBattle(play.Mode, $"{((DataRecord)play).Name}, tier {tierA}"), new Random(seed));
        // Seats without a squad alternate between the teams.
        var seats = Enumerable.Range(0, Players).Select(i =>
        {
            var tanks = data.Tanks.Where(tank => tank.Tier == (i % 2 == 0 ? tierA : tierB)).ToList();
            return new MatchSeat(UniqueId.Generate(), Equip(tanks[random.Next(tanks.Count)], upgrades));
        }).ToList();
        var difficulty = random.Next(2) == 0 ? AIController.DifficultyLevel.Hard : AIController.DifficultyLevel.Medium;
        try
        {
            var report = RoomBattle.Play(play, seats, [], (ulong)seed + 1, tank =>
            {
                var bot = BotFactory.AddBot(tank, play.Mode.GameMode, 1, NullBotChatHandler.Instance);
                (bot.Difficulty, bot.Enabled) = (difficulty, true);
                tank.EventShotReceived += (attacker, _) => battle.Hits.Add((attacker.Object.Position, tank.Object.Position));
            }, battle.Look, battle._kills.Add);
            battle.Check(play.Mode.GameMode, report);
        }
        catch (Exception e) when (e is TimeoutException or InvalidOperationException)
        {
            battle.Faults.Add(e.Message);
        }
        return battle;
    }

    private static UserProfile Equip(TankData tank, float upgrades)
    {
        var account = RoomBattle.Equip(tank, upgrades);
        // Experienced players get no help.
        (account.totalWins, account.totalLoses) = (500, 500);
        return account;
    }

    private void Look(TankNetworkManager match, GameStatus status)
    {
        if (_steps++ % LookInterval != 0)
            return;
        _leads.Add(match.TeamScores.GetValueOrDefault(GameTeam.A) - match.TeamScores.GetValueOrDefault(GameTeam.B));
        var size = Utils.FindTypeTag<MapInfo>()!.MapSize / 2;
        foreach (var client in match.SpawnedOnServer.Values)
        {
            if (client is not { IsValid: true, TankController: { } tank })
                continue;
            if (!_drivers.TryGetValue(client.PlayerId, out var driver))
                _drivers[client.PlayerId] = driver = new(client, tank);
            var at = tank.Object.Position;
            var isAstray = MathF.Abs(at.X) > size.X || MathF.Abs(at.Z) > size.Y || IsInWall(tank);
            driver.LooksAstray = isAstray && tank.IsAlive ? driver.LooksAstray + 1 : 0;
            if (driver.LooksAstray == MaxLooksAstray + 1)
                Faults.Add($"{driver.Tank.Name} is in a wall or outside of the map at {at.X:F1}, {at.Z:F1}");
        }
    }

    private bool IsInWall(TankController tank)
    {
        tank.Host.Get<PhysicsWorld>().OverlapSphere(tank.Object.Position with { Y = 0.6f }, 0.05f, _near, _walls);
        return _near.Count > 0;
    }

    private void Check(GameMode mode, MatchReport report)
    {
        var isTeams = report.Players.Any(static player => player.Info.Team != GameTeam.None);
        WonByA = (1 + Math.Sign(report.TeamA - report.TeamB)) / 2f;
        foreach (var player in report.Players)
        {
            if (_drivers.Values.FirstOrDefault(driver => driver.UserId == player.Info.UserId) is not { } driver)
            {
                Faults.Add("A player never had a tank");
                continue;
            }
            driver.Info = (MatchEndUserInfo)player.Info;
            driver.Stats = player.Stats;
            driver.Won = !isTeams ? (driver.Info.BattlefieldRank == 1 ? 1 : 0) : driver.Team == GameTeam.A ? WonByA : 1 - WonByA;
            if (driver.Info.Victory != (driver.Won == 1))
                Faults.Add($"Place {driver.Info.BattlefieldRank} of team {driver.Team} at {report.TeamA}:{report.TeamB}: "
                    + $"victory {driver.Info.Victory}");
        }
        if (!report.Players.Select(static player => player.Info.BattlefieldRank).Order().SequenceEqual(Enumerable.Range(1, Players)))
            Faults.Add($"Places {string.Join(' ', report.Players.Select(static player => player.Info.BattlefieldRank).Order())}");
        if (mode != GameMode.DeathMatch)
            return;
        // The room goes on after the end, until the accounts have the report.
        var kills = _kills.Where(static kill => kill.WhoId >= 0).Take(report.Players.Sum(static player => player.Info.Kills)).ToList();
        foreach (var (team, score) in new[] { (GameTeam.A, report.TeamA), (GameTeam.B, report.TeamB) })
        {
            var own = _drivers.Values.Where(driver => driver.Team == team).ToDictionary(static driver => driver.Id);
            var sum = kills.Where(kill => own.ContainsKey(kill.WhoId)).Sum(static kill => kill.Score)
                + kills.Where(kill => own.ContainsKey(kill.AssistId)).Sum(static kill => kill.AssistScore)
                + own.Values.Sum(static driver => (driver.Info?.ScorePacks ?? 0) * driver.PackScore);
            if (sum != score)
                Faults.Add($"Team {team} has {score} points, but earned {sum}");
        }
    }

    /// <summary>A participant, from the start to the result.</summary>
    internal sealed class Driver(TankNetworkManager.Client client, TankController tank)
    {
        public short Id { get; } = client.PlayerId;

        public UniqueId UserId { get; } = client.UserId;

        public TankData Tank { get; } = tank.Tank!.Data;

        public int PackScore { get; } = client.UserProfile.Profile.League.RewardDropScore;

        public GameTeam Team { get; } = tank.Team;

        /// <summary>Position at the battle's start.</summary>
        public Vector3 Start { get; } = tank.Object.Position;

        public int LooksAstray { get; set; }

        public MatchEndUserInfo? Info { get; set; }

        public BattleStats? Stats { get; set; }

        /// <summary>1 after a victory, 0.5 after a draw.</summary>
        public float Won { get; set; }
    }
}
