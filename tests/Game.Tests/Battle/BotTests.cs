/*
 * Bots are tested here on a bare Battlefield whose floor reaches 60 m from the middle in x and z,
 * with one spawn point at z = -40. Drive puts an AIControllerClient on a placed tank, hands it the
 * tank and runs one step. A test then either calls the bot's decisions directly, such as
 * FindBestTarget, ReactToTarget or MoveToRandomTarget, or steps the field and watches where the
 * tank goes and when it fires. The two tests that switch OfflineMode off cover online battles, one
 * of them with a real server object and AIController in place of the client class.
 */
using System.Reflection;
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;
using Duskroll.Data.Modifiers;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Tests.Multiplayer;
using static Duskroll.Battle.Sim.Bots.AIController;

namespace Duskroll.Tests.Battle;

public sealed class BotTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new BotTests for each test case, so each case gets its own field from the
    /// constructor and gives it up in Dispose. Tanks and walls never carry over.
    /// </summary>
    private readonly Battlefield _field = new();

    public BotTests()
    {
        _field.Wall(new Vector3(0, -1, 0), new Vector3(120, 2, 120), Layers.Default);
        // Bots roam between spawn points; this is the only one, where they already are.
        Point(new Vector3(0, 0, -40));
    }

    public void Dispose() => _field.Dispose();

    [Theory]
    [InlineData(DifficultyLevel.Dummy, 40, 10, 1.7f, 2, true)]
    [InlineData(DifficultyLevel.Easy, 40, 10, 1.7f, 2, false)]
    [InlineData(DifficultyLevel.Medium, 50, 10, 1.2f, 1.5f, false)]
    [InlineData(DifficultyLevel.Hard, 60, 20, 1.1f, 1.3f, false)]
    public void EachDifficultyPlaysItsOwnWay(
        DifficultyLevel difficulty, float sight, float tolerance, float soonest, float latest, bool spares)
    {
        var played = GetParamsForDifficulty(difficulty);
        Assert.Equal((sight, tolerance, spares), (played.VisibilityDistance, played.KeepMovingTolerance, played.DontKill));
        Assert.Equal(new FloatRange(soonest, latest), played.FireRateDelay);
        // Two calls for the same level must differ here, so the delay is drawn anew on each call
        // and can't be kept in a shared table.
        Assert.NotEqual(played.DelayToUseSecondPowerUp, GetParamsForDifficulty(difficulty).DelayToUseSecondPowerUp);
        // The four levels have the values 0 to 3, so 4 is the first one outside the enum and must
        // be refused by parameter name.
        Assert.Equal("difficulty", Assert.Throws<ArgumentOutOfRangeException>(() => GetParamsForDifficulty((DifficultyLevel)4)).ParamName);
    }

    [Fact]
    public void TheNearestEnemyInFrontThatAShotReachesIsTheTarget()
    {
        // The bot looks along +Z from the origin. The candidates are about 30.6 m and 20.9 m away.
        // The other three tanks must be passed over: a teammate, an enemy behind the bot, and one
        // at 42.4 m, beyond the 40 m that a Dummy sees.
        var bot = Drive(_field.Place(Vector3.Zero));
        var far = _field.Place(new Vector3(6, 0, 30), team: GameTeam.B);
        var near = _field.Place(new Vector3(-6, 0, 20), team: GameTeam.B);
        _field.Place(new Vector3(10, 0, 12), team: GameTeam.A);
        _field.Place(new Vector3(0, 0, -12), team: GameTeam.B);
        _field.Place(new Vector3(30, 0, 30), team: GameTeam.B);
        Assert.Same(near, bot.FindBestTarget(false));

        // A bot keeps its target while that is the weaker one, but not behind a wall.
        far.Energy -= 100;
        // This wall stands halfway to the near tank at (-6, 20) and makes the bot switch to the
        // far one. When it is gone, the far tank stays the target because it has 100 energy less.
        var wall = _field.Wall(new Vector3(-3, 1.5f, 10), new Vector3(3, 3, 1));
        Assert.Same(far, bot.FindBestTarget(false));
        wall.Object.Destroy();
        Assert.Same(far, bot.FindBestTarget(false));
        // Now the wall is halfway to the far tank at (6, 30). The bot goes back to the near one
        // and, since the far tank's energy is refilled below, has no reason to leave it again.
        wall = _field.Wall(new Vector3(3, 1.5f, 15), new Vector3(3, 3, 1));
        Assert.Same(near, bot.FindBestTarget(false));
        wall.Object.Destroy();
        far.Energy = far.MaxEnergy;
        Assert.Same(near, bot.FindBestTarget(false));

        // A cloaked tank can't become the target, but stays the target if it is one already.
        near.Effects.RegistCloak(1);
        Assert.Same(far, bot.FindBestTarget(false));
        far.Effects.RegistCloak(1);
        Assert.Null(bot.FindBestTarget(false));
        // Both tanks are cloaked now. With false the search passes them over and gives null, while
        // with true it still returns a tank.
        Assert.NotNull(bot.FindBestTarget(true));
    }

    /// <summary>
    /// The differences between turret and aim are 10, 20, 2, 11 and 21 degrees. The limit therefore
    /// lies between 11 and 20, and the angles must be compared around the circle: 359 and 1 are 2
    /// apart, not 358.
    /// </summary>
    [Theory]
    [InlineData(90, 100, true)]
    [InlineData(90, 110, false)]
    [InlineData(359, 1, true)]
    [InlineData(1, 350, true)]
    [InlineData(1, 340, false)]
    public void ABotFiresWhenItsTurretIsNearItsAim(float turret, float aim, bool fires)
    {
        var enemy = _field.Place(Maths.Euler(0, aim, 0).Rotate(Vector3.UnitZ) * 20, team: GameTeam.B);
        var tank = _field.Place(Vector3.Zero, yaw: turret);
        var bot = Drive(tank);
        // Drive has already run a step in which the turret could turn, so the state is set back to
        // the start angle before the bot reacts.
        tank.ForceState(new UserState { Rotation = turret, TurretRotation = turret });
        bot.ReactToTarget(enemy);
        // The bot's TurretRotation is the angle it asks for, so it equals the aim at once, while
        // the tank's own turret is still at its old angle.
        Assert.Equal(aim, bot.TurretRotation, 2);
        Assert.Equal(fires, bot.FireState);
    }

    [Fact]
    public void ABeginnerIsNotFinishedOff()
    {
        // Both tanks face +X and the bot is at the origin, so it has the player's back in front of
        // it. With 126 energy the player survives a hit of 125 by one point, and the bot may fire.
        var player = _field.Place(new Vector3(20, 0, 0), yaw: 90, team: GameTeam.B, isPlayer: true);
        player.Energy = 126;
        var bot = Drive(_field.Place(Vector3.Zero, yaw: 90));
        bot.ReactToTarget(player);
        Assert.True(bot.FireState);
        // A shot from behind does 125 damage.
        player.Energy = 125;
        bot.ReactToTarget(player);
        Assert.False(bot.FireState);
        // Easy has DontKill off, so the same player with the same 125 energy is fired at. The new
        // level counts from the next ReactToTarget on.
        bot.Difficulty = DifficultyLevel.Easy;
        bot.ReactToTarget(player);
        Assert.True(bot.FireState);
    }

    [Fact]
    public void ShotsAreAsFarApartAsAPersonsHoweverManyFramesThereAre()
    {
        _field.Place(new Vector3(20, 0, 0), team: GameTeam.B);
        // 30 shells are more than the 19 shots allowed below, so a lack of ammunition can't cause
        // a longer gap.
        var tank = _field.Place(Vector3.Zero, yaw: 90, attributes: Battlefield.Attributes with { Shells = 30 });
        Drive(tank, DifficultyLevel.Hard);
        var shots = new List<double>();
        tank.EventFired += (_, _) => shots.Add(_field.Host.Clock.PhysicsTime);
        for (var i = 0; i < 60 * 144; i++)
            _field.StepFrame(1 / 144f);
        // Reloading takes 3 s.
        Assert.InRange(shots.Count, 15, 19);
        // Hard multiplies the reload time by 1.1 to 1.3, which gives gaps of 3.3 to 3.9 s. A
        // minute holds about 15 to 18 of them. Each shot's time is paired with the next one's, so
        // a single early shot fails the test.
        Assert.All(shots.Zip(shots.Skip(1), (a, b) => b - a), gap => Assert.InRange(gap, 3.3, 4));
    }

    [Fact]
    public void ABotDrivesAroundWalls()
    {
        // The wall covers x from -20 to 20 and lies across the straight way to the enemy. A path
        // needs its start, its end and two corners around one end of the wall, hence at least
        // four.
        _field.Wall(new Vector3(0, 1.5f, 15), new Vector3(40, 3, 2));
        var tank = _field.Place(Vector3.Zero);
        var bot = Drive(tank);
        var enemy = _field.Place(new Vector3(0, 0, 30), team: GameTeam.B);
        bot.MoveToTarget(enemy.Object.Position);
        Assert.InRange(bot.Path.Corners.Count, 4, 6);
        for (var i = 0; i < 600 && bot.FindBestTarget(true) != enemy; i++)
            _field.Step();
        // The tank must have reached one end of the wall, on either side, before it sees the
        // enemy. If the loop runs out after 600 steps, these two checks show how far it came.
        Assert.InRange(MathF.Abs(tank.Object.Position.X), 20, 40);
        Assert.True(tank.Object.Position.Z > 8);

        // Without a path to the destination, the bot keeps its old path.
        bot.MoveToTarget(new Vector3(500, 0, 500));
        Assert.NotEmpty(bot.Path.Corners);
    }

    // Otherwise the gun would swing away and back for each tree between them.
    [Fact]
    public void TheGunStaysWhereTheTargetWasLastSeen()
    {
        _field.Place(new Vector3(15, 0, 15), team: GameTeam.B);
        var tank = _field.Place(Vector3.Zero);
        var bot = Drive(tank);
        _field.StepSeconds(1);
        // The block covers x and z from 6 to 14, right on the line to the enemy at (15, 15). The
        // target is lost, yet a second later the gun must still point at 45 degrees. After 1.5 s
        // more, the bot asks for the direction of the hull again.
        _field.Wall(new Vector3(10, 1.5f, 10), new Vector3(8, 3, 8));
        _field.StepSeconds(1);
        Assert.Null(bot.Target);
        Assert.Equal(45, tank.TurretTransform.Angles.Y, 1f);
        _field.StepSeconds(1.5f);
        Assert.Equal(tank.Object.Angles.Y, bot.TurretRotation, 1f);
    }

    // A shell that ends at a teammate does nothing, and nobody sees it.
    [Fact]
    public void BehindATeammateABotHoldsItsFireUntilItHasFoundABetterPlace()
    {
        var enemy = _field.Place(new Vector3(0, 0, 30), team: GameTeam.B);
        _field.Place(new Vector3(0, 0, 12));
        var tank = _field.Place(Vector3.Zero);
        Drive(tank, DifficultyLevel.Hard);
        var struck = new List<TankController?>();
        // At the moment of each shot, Fire tells which tank it strikes, or null for none.
        tank.EventFired += (_, _) => struck.Add(tank.Fire().Target);
        _field.StepSeconds(8);
        // Assert.All passes on an empty list, so a bot that never fires has to be caught first.
        Assert.NotEmpty(struck);
        Assert.All(struck, target => Assert.Same(enemy, target));
    }

    /// <summary>The way around a tank that the bot only grazes on the right would lead back.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-3)]
    public void ABotPassesATankInItsWay(float side)
    {
        var parked = _field.Place(new Vector3(side, 0, -10));
        // With a yaw of 180 the tank drives towards the spawn point at z = -40, and the parked one
        // is 20 m ahead. At x = 0 it blocks the way fully, at x = -3 only on the right side.
        var tank = _field.Place(new Vector3(0, 0, 10), yaw: 180);
        Drive(tank);
        _field.StepSeconds(15);
        Assert.True(tank.Object.Position.Z < -30, $"it is at {tank.Object.Position}, the other at {parked.Object.Position}");
    }

    // A bot that is hit doesn't stay to shoot, though it sees the enemy: it drives behind the wall and stops only there.
    [Fact]
    public void WhoIsHitTakesCover()
    {
        // Seen from the enemy at z = 26, this wall hides a strip of about x = 16 to 38 at z = 0.
        // The tank starts at x = 0, so it has to drive to be covered.
        _field.Wall(new Vector3(14, 1.5f, 12), new Vector3(10, 3, 2));
        var tank = _field.Place(Vector3.Zero);
        Drive(tank, DifficultyLevel.Hard);
        var enemy = _field.Place(new Vector3(0, 0, 26), team: GameTeam.B);
        _field.StepSeconds(1);
        // The bot must be standing still before it is hit. Otherwise its later drive would prove
        // nothing about the hit.
        Assert.Equal(0, tank.Velocity, 0.5f);
        tank.Energy = tank.MaxEnergy / 5;
        tank.ClientReceiveShot(enemy, _field.Manager.StandardAmmo, 10, default, default, TankController.TankArea.Front);
        for (var i = 0; i < 300 && enemy.FireHitsTank(tank.Object.Position - enemy.Object.Position); i++)
            _field.Step();
        Assert.False(enemy.FireHitsTank(tank.Object.Position - enemy.Object.Position), $"it stands at {tank.Object.Position}");
    }

    // Without a target in sight, a bot searches where its radio detects an enemy, and without a radio at random.
    [Fact]
    public void ABotHuntsWhomItsRadioFinds()
    {
        foreach (var z in new[] { -36, 36 })
            _field.Wall(new Vector3(0, 1.5f, z), new Vector3(10, 3, 2));
        var tank = _field.Place(Vector3.Zero);
        var bot = Drive(tank);
        var enemy = _field.Place(new Vector3(0, 0, 50), team: GameTeam.B);
        // The choice is partly random, so 20 draws are counted: at least 15 must lead to the enemy
        // with a working radio, and at most 5 without one.
        Assert.InRange(CountHunts(), 15, 20);
        tank.Effects.EMP++;
        Assert.InRange(CountHunts(), 0, 5);
        tank.Effects.EMP--;
        enemy.Effects.RadioJammingModifier.Put(UniqueId.Generate(), new ScaleBias(2, -25));
        Assert.InRange(CountHunts(), 0, 5);
        // The enemy is still jammed here, as its modifier is never removed. UAV overrides that,
        // and then each draw must lead to the enemy.
        tank.Effects.UAV++;
        Assert.Equal(20, CountHunts());
        tank.Effects.UAV--;

        // In modes with one life, the last tanks would otherwise avoid each other until the time is up.
        var lives = _field.Manager.StatsController = _field.Host.Scenes.Current.Add(new PlayerStatsController());
        lives.Init();
        Assert.InRange(CountHunts(), 0, 5);
        // The enemy dies MaxCount / 2 times. Although it is still jammed, the bot now heads for it
        // again in most draws.
        for (var deaths = 0; deaths < _field.Manager.MaxCount / 2; deaths++)
            lives.PlayerDied(new(enemy.UserProfile!, UniqueId.Empty, UniqueId.Empty, enemy, true));
        Assert.InRange(CountHunts(), 15, 20);

        // The only spawn point has a negative z and the enemy a positive one, so the sign of the
        // path's last corner tells which of them the bot chose. The field isn't stepped in
        // between, so all draws start from the same place.
        int CountHunts() => Enumerable.Range(0, 20).Count(_ =>
        {
            bot.MoveToRandomTarget();
            return bot.Path.Corners[^1].Z > 0;
        });
    }

    [Fact]
    public void BotsGetBetterWithThePlayersKillsAndMilderWithTheDeaths()
    {
        var bot = Drive(_field.Place(Vector3.Zero));
        var player = _field.Place(new Vector3(0, 0, 50), team: GameTeam.B, isPlayer: true);
        _field.Manager.SpawnedOnServer[player.UserId] = new(player.UserProfile!, UniqueId.Empty, UniqueId.Empty, player, false);
        var log = new List<string>();
        _field.Host.Logged += (_, text) => log.Add(text);
        _field.Step();
        Assert.Equal(DifficultyLevel.Dummy, bot.Difficulty);
        player.UserProfile!.Stats.Kills++;
        _field.Step();
        Assert.Equal(DifficultyLevel.Easy, bot.Difficulty);
        // Two kills and one death give Dummy, while one kill without a death gave Easy. A death
        // therefore weighs more than a kill.
        player.UserProfile.Stats.Kills++;
        player.UserProfile.Stats.Deaths++;
        _field.Step(2);
        Assert.Equal(DifficultyLevel.Dummy, bot.Difficulty);
        // Only changes are logged: neither the first Dummy nor the extra step after the last
        // change may add a line.
        Assert.Equal(["Auto updated bot difficulty to Easy", "Auto updated bot difficulty to Dummy"], log);
    }

    [Fact]
    public void CardsArePlayedOnce()
    {
        var tank = _field.Place(Vector3.Zero);
        var bot = Drive(tank);
        var played = new List<string>();
        var (rescue, support) = (Note(new DefenseCardData { Name = "Rescue" }), Note(new SupportCardData { Name = "Support" }));
        // Makes the card useful to a bot that has no target in sight.
        Set(support, "_showAllEnemiesOnRadar", true);
        // The empty third slot checks that a deck needn't be full.
        tank.UserProfile!.Profile.BattleDeck = [rescue, support, null];
        _field.Host.Scenes.Current.Add(new InGamePowerUpCardController { Object = { Tag = nameof(InGamePowerUpCardController) } });
        // Hard bots play a useful card so often that the random draw doesn't matter here.
        bot.Difficulty = DifficultyLevel.Hard;
        _field.StepSeconds(10);
        Assert.Empty(played);
        tank.Energy = tank.MaxEnergy / 10;
        _field.StepSeconds(170);
        // The list holds one entry for each time an effect is made, so this checks the order as
        // well as that no card is played twice, even in the long time after the first use.
        Assert.Equal(["Rescue", "Support"], played);

        PowerUpCardData Note(PowerUpCardData card)
        {
            var effect = new Template(card.Name, () =>
            {
                played.Add(card.Name);
                return new SceneObject();
            });
            Set(card, "_toSpawn", effect);
            return card;
        }

        static void Set(PowerUpCardData card, string field, object value)
        {
            // GetField doesn't return the private fields of base classes, so each type up the
            // chain is asked. The names are plain strings and must be changed along with the
            // fields.
            for (var type = card.GetType(); type != null; type = type.BaseType)
                type.GetField(field, BindingFlags.Instance | BindingFlags.NonPublic)?.SetValue(card, value);
        }
    }

    [Fact]
    public void OnARoomServerABotSendsItsTankInputsLikeAPlayersClient()
    {
        _field.Manager.OfflineMode = false;
        var room = _field.Host.Scenes.Lasting.Add(new NetworkManager { Transport = new MemoryNetwork().Open, Port = 1 });
        room.StartServer();
        var tank = Seat(_field.Place(Vector3.Zero));
        var enemy = Seat(_field.Place(new Vector3(0, 0, 20), team: GameTeam.B));
        // Drive isn't used, since it would add the client class. On the server, an AIController
        // has to play the tank.
        var bot = new AIController();
        tank.Object.Add(bot);
        bot.RegisterControlable(tank);
        var shots = 0;
        tank.EventFired += (_, _) => shots++;
        _field.StepSeconds(3);
        Assert.Equal(1, shots);
        enemy.Object.Destroy();
        // Without its enemy, the bot must drive the 40 m to the spawn point, which shows that its
        // movement inputs arrive as well as its shots.
        _field.StepSeconds(8);
        Assert.True(Vector3.Distance(tank.Object.Position, new Vector3(0, 0, -40)) < 6, tank.Object.Position.ToString());

        // Enters a tank both at the server and in the manager's list of spawned players.
        // StartServer has to come first, because room.Server is used here.
        TankController Seat(TankController seated)
        {
            room.Server!.Spawn(seated.Network);
            _field.Manager.SpawnedOnServer[seated.UserId] = new(seated.UserProfile!, UniqueId.Empty, UniqueId.Empty, seated, true);
            return seated;
        }
    }

    // Otherwise the team that joins last would know better where to drive.
    [Fact]
    public void OnlineTheFirstBotAlsoHuntsEnemiesThatJoinAfterIt()
    {
        _field.Manager.OfflineMode = false;
        foreach (var z in new[] { -36, 36 })
            _field.Wall(new Vector3(0, 1.5f, z), new Vector3(10, 3, 2));
        var hunts = Enumerable.Range(0, 20).Count(_ =>
        {
            // The bot has already had a step before the enemy exists, so it must still turn to the
            // newcomer within the second that follows. Both tanks are destroyed after each round
            // so that the next one starts with an empty field.
            var tank = _field.Place(Vector3.Zero);
            var bot = Drive(tank);
            var enemy = _field.Place(new Vector3(0, 0, 50), team: GameTeam.B);
            _field.StepSeconds(1);
            tank.Object.Destroy();
            enemy.Object.Destroy();
            return bot.Path.Corners[^1].Z > 0;
        });
        Assert.InRange(hunts, 15, 20);
    }

    /// <summary>
    /// Makes a bot drive the tank and runs one step, so it may already have chosen a way on return.
    /// Tanks placed later are unknown to it in that step. The level is set first so that it holds
    /// from the start.
    /// </summary>
    private AIControllerClient Drive(TankController tank, DifficultyLevel difficulty = DifficultyLevel.Dummy)
    {
        var bot = new AIControllerClient { Difficulty = difficulty };
        tank.Object.Add(bot);
        bot.RegisterControlable(tank);
        _field.Step();
        return bot;
    }

    /// <summary>
    /// The point must be in the manager's list as well as in the scene.
    /// </summary>
    private void Point(Vector3 position)
    {
        var point = _field.Host.Scenes.Current.Add(new TankSpawnPoint(GameTeam.None));
        point.Object.Position = position;
        _field.Manager.SpawnPoints.Add(point);
    }
}
