using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;

namespace Duskroll.Tests.Battle;

/// Battles on the game's own map: whatever chance brings, they have to be fights.
public sealed class ManyBattlesTests
{
    private const int Battles = 50;
    private const float LongestRest = 5;

    [Fact]
    public void EveryBattleIsAFight()
    {
        var battles = Enumerable.Range(1, Battles).AsParallel().Select(seed => new Fight((ulong)seed)).ToList();
        Assert.All(battles, battle => Assert.True(battle.Destroyed >= 4, $"{battle} destroys too little"));
        Assert.All(battles, battle => Assert.True(battle.Shots.Min() > 0, $"{battle} has an idle bot"));
        Assert.All(battles, battle => Assert.True(battle.LongestRest < LongestRest, $"{battle} has a bot that stands about"));
        Assert.Contains(battles, battle => battle.Result.TeamA > battle.Result.TeamB);
        Assert.Contains(battles, battle => battle.Result.TeamB > battle.Result.TeamA);
    }

    private sealed class Fight
    {
        private static readonly string[] _tanks = ["Thistle", "Briar", "Bulwark"];

        private readonly ulong _seed;

        public Fight(ulong seed)
        {
            _seed = seed;
            using var match = new OfflineMatch(seed, tank: _tanks[seed % 3], isPlain: false);
            var bots = match.Host.Scenes.FindAll<AIController>().Select(bot => new Watched(bot)).ToList();
            while (!match.Battle.IsOver)
            {
                match.Fight();
                foreach (var bot in bots)
                    bot.Look();
            }
            Result = match.Battle.Result!;
            Shots = [.. bots.Select(bot => bot.Stats.Shots)];
            LongestRest = bots.Max(bot => bot.LongestRest);
        }

        public MatchResult Result { get; }

        public List<int> Shots { get; }

        public float LongestRest { get; }

        public int Destroyed => Result.FinalScores.Sum(score => score.Deaths);

        public override string ToString() =>
            $"Battle {_seed} ({Result.TeamA}:{Result.TeamB}, {Destroyed} destroyed, shots {string.Join(" ", Shots)}, rest {LongestRest:F1} s)";
    }

    /// Notes how long a bot neither drives nor has a target.
    private sealed class Watched(AIController bot)
    {
        private readonly TankController _tank = bot.MyTankController;
        private Vector3 _place;
        private float _rest;

        public BattleStats Stats { get; } = bot.MyTankController.UserProfile!.Stats;

        public float LongestRest { get; private set; }

        public void Look()
        {
            // Without a target the turret looks ahead.
            var hasTarget = bot.FireState || MathF.Abs(Maths.DeltaAngle(bot.TurretRotation, _tank.Object.Angles.Y)) > 0.1f;
            var isBusy = _tank.IsDead || hasTarget || Vector3.Distance(_tank.Object.Position, _place) > 0.5f;
            (_place, _rest) = isBusy ? (_tank.Object.Position, 0) : (_place, _rest + Clock.PhysicsDelta);
            LongestRest = MathF.Max(LongestRest, _rest);
        }
    }
}
