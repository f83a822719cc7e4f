using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;
using Duskroll.Tests.Battle;

namespace Duskroll.Tests.Rooms;

/// <summary>A player with 150 ms of latency, 30 ms of jitter and 2 % packet loss, on a real map.</summary>
public sealed class PoorLineTests : IDisposable
{
    private readonly RoomMatch _match = new(seats: 1, isPlain: false);
    private RoomPlayer _ada = null!;
    private PoorLine _line = null!;
    private int _stepsInSight;

    private TankController Tank => _ada.Tank!;

    public void Dispose() => _match.Dispose();

    /// <summary>Alone, because clients see other tanks a little late: where two collide, no prediction can be right.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void TheOwnTankObeysAtOnceAndIsWhereItWillBe(ulong seed)
    {
        Join(seed);
        _match.Match.MatchInfo!.Config!.BotsDisabled = true;
        _match.Match.RemoveAllBots();
        var corrections = new List<float>();
        Tank.Corrected += corrections.Add;
        var start = Tank.Object.Position;
        Drive(Vector2.UnitY, steps: 2);
        Assert.True(Tank.Object.Position != start);

        // A push that the client can't know of is corrected once.
        Drive(Vector2.UnitY, steps: 10);
        _ada.TrueTank!.Object.Position += new Vector3(0, 0, 0.5f);
        Drive(Vector2.UnitY, steps: 20);
        Assert.Equal(0.5f, Assert.Single(corrections), 2);

        corrections.Clear();
        var random = new Random(7);
        for (var turn = 0; turn < 80; turn++)
            Drive(new((random.NextSingle() * 2) - 1, 1), steps: 45, aim: (random.NextSingle() * 240) - 120);
        Assert.Empty(corrections);
    }

    /// <summary>A push that the client can't know of, just before the tank reaches a wall and slides along it.</summary>
    [Theory]
    [InlineData(12, 0.5f, 0)]
    [InlineData(12, 0, -0.5f)]
    [InlineData(15, 0.5f, 0)]
    [InlineData(15, 0, 0.5f)]
    public void BesideAWallOneCorrectionIsEnough(int steps, float aside, float ahead)
    {
        Join();
        _match.Match.MatchInfo!.Config!.BotsDisabled = true;
        _match.Match.RemoveAllBots();
        var (place, turn) = (Tank.Object.Position, Tank.Object.Rotation);
        _ada.Do(Build);
        using (_match.Room.Host.Enter())
            Build();
        var corrections = new List<float>();
        Tank.Corrected += corrections.Add;
        Drive(Vector2.UnitY, steps);
        _ada.TrueTank!.Object.Position += turn.Rotate(new(aside, 0, ahead));
        Drive(Vector2.UnitY, steps: 60 - steps);
        Assert.Single(corrections);

        void Build()
        {
            var wall = new SceneObject("Wall") { Layer = Layers.Wall };
            wall.Add(new BoxCollider { Size = new(20, 4, 1) });
            wall.SetPose(place + turn.Rotate(new(0, 0, 7)), turn * Maths.Euler(0, 50, 0));
            Host.Current.Scenes.Current.Add(wall);
        }
    }

    /// <summary>Inputs that the connection delays are still driven on the server, only later.</summary>
    [Fact]
    public void AGapInTheLineTakesNobodysWay()
    {
        Join();
        (_line.Loss, _line.Jitter) = (0, default);
        _match.StopBots();
        var corrections = new List<float>();
        Tank.Corrected += corrections.Add;
        for (var step = 0; step < 300; step++)
        {
            // Datagrams of this tenth of a second are delayed, and all later ones wait for them.
            _line.Delay = TimeSpan.FromMilliseconds(step % 100 is >= 30 and < 33 ? step < 100 ? 950 : 1800 : 75);
            var stick = new Vector2(step % 100 < 50 ? 0.5f : -0.5f, step % 200 < 100 ? 1 : -1);
            _ada.Steer(tank => tank.MoveDirection(stick));
            _match.Step();
        }
        Assert.Empty(corrections);

        // After the longest gap that a connection survives, all delayed datagrams arrive at once.
        _line.Delay = TimeSpan.FromSeconds(4.8);
        _match.Step(3);
        _line.Delay = TimeSpan.FromMilliseconds(75);
        _match.Step(200);
        Assert.Equal(ClientState.StatusType.Connected, _ada.Manager.ClientState.Status);
        Assert.Empty(corrections);
    }

    /// <summary>On a slow line, a lost datagram is only there after more than a second. The tank waits only in a longer gap, where its gun
    /// refuses to fire, and the server then takes all its inputs.</summary>
    [Fact]
    public void ASlowLineNeitherStopsATankNorThrowsItBack()
    {
        using var match = new RoomMatch(seats: 1);
        PoorLine? line = null;
        var ada = match.Join(0, real => line = new PoorLine(real, match.Time) { Delay = TimeSpan.FromSeconds(0.25) });
        var hud = ada.Host.Scenes.Lasting.Add(new Battlefield.RecordingHud());
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        ada.TrueTank!.ForceState(new() { Position = new(55, 0, -100), Shells = 1 });
        match.Step(60);
        ada.Steer(static tank => tank.MoveDirection(Vector2.UnitY));
        match.Step(30);
        var corrections = new List<float>();
        ada.Tank!.Corrected += corrections.Add;
        line!.Delay = TimeSpan.FromSeconds(1.5);
        for (var step = 0; step < 90; step++)
        {
            if (step == 3)
                line.Delay = TimeSpan.FromSeconds(0.25);
            var before = ada.Tank.Object.Position;
            match.Step();
            Assert.NotEqual(before, ada.Tank.Object.Position);
        }

        line.Delay = TimeSpan.FromSeconds(5.5);
        match.Step(3);
        line.Delay = TimeSpan.FromSeconds(0.25);
        match.Step(120);
        var waiting = ada.Tank.Object.Position;
        match.Step();
        Assert.Equal(waiting, ada.Tank.Object.Position);
        ada.Steer(static tank => tank.FireButtonState(true));
        Assert.Contains("not loaded", hud.Told);
        match.Step(120);
        Assert.NotEqual(waiting, ada.Tank.Object.Position);
        Assert.Empty(corrections);
    }

    /// <summary>The server hangs during the countdown, while the player's clock runs on. It drops what he does before the match
    /// begins.</summary>
    [Fact]
    public void WhoStartsBeforeTheServerCanSoonDrive()
    {
        using var match = new RoomMatch("Clan Clash at Harvest Ridge", seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.Tank != null
            && match.Room.Host.Scenes.Find<GameStatus>()!.GameTime == match.Match.GameRules!.TimeSeconds + 1);
        ada.Steer(static tank => tank.MoveDirection(Vector2.UnitY));
        for (var step = 0; step < 120; step++)
        {
            ada.Time.Advance(Clock.PhysicsDelta);
            ada.Host.Step();
        }
        match.Step(120);
        Assert.True(ada.TrueTank!.Velocity > 0);
    }

    /// <summary>The tank has two shells.</summary>
    [Fact]
    public void ShotsCountAlsoWhenTheyArriveTogether()
    {
        using var match = new RoomMatch(seats: 1, change: static account =>
        {
            using var host = new Host(new ManualTime());
            account.activeTankId = host.Get<GameData>().Tanks.First(static tank => tank.Name == "Briar").UniqueId;
            account.duroz = [new() { tankId = account.activeTankId, partsLevels = new() { muzzle = 2 } }];
        });
        PoorLine? line = null;
        var ada = match.Join(0, real => line = new PoorLine(real, match.Time));
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        match.Step(30);
        // All later datagrams wait for those of this tenth of a second.
        line!.Delay = TimeSpan.FromSeconds(1.5);
        match.Step(4);
        line.Delay = TimeSpan.Zero;
        for (var shot = 0; shot < 2; shot++)
        {
            ada.Do(() => ada.Tank!.FireButtonState(true));
            match.Step();
            ada.Do(() => ada.Tank!.FireButtonState(false));
            match.Step(23);
        }
        match.Step(30);
        Assert.Equal(2, ada.TrueTank!.UserProfile!.Stats.Shots);
    }

    [Fact]
    public void AShotAtATankInTheSightHitsIt()
    {
        Join();
        var stats = _ada.TrueTank!.UserProfile!.Stats;
        for (var left = 30 * 1200; stats.Shots < 100; left--)
        {
            Assert.True(left > 0, $"Only {stats.Shots} shots");
            _match.Prolong();
            var enemies = _ada.Manager.SpawnedOnClient.Where(tank => tank.Team != Tank.Team && tank.IsAlive);
            if (enemies.MinBy(tank => Vector3.Distance(tank.Object.Position, Tank.Object.Position)) is { } target)
                _ada.Steer(_ => Aim(target));
            _match.Step();
        }
        // Sometimes the target has gone behind a corner, or a teammate has come between.
        Assert.InRange(stats.Hits, 90, 100);
    }

    /// <summary>The server's news of a death or a respawn overtakes older states, which must neither revive the tank nor empty its
    /// gun.</summary>
    [Fact]
    public void StatesFromAnEarlierLifeChangeNothing()
    {
        Join();
        // Longer than the shield after a respawn, and no multiple of the steps between two states.
        const int Life = 131;
        const int Deaths = 15;
        _match.StopBots();
        var killer = _match.Match.SpawnedOnServer.Values.First(client => client.TankController != _ada.TrueTank).TankController!;
        var isDue = false;
        // As by a shot: after the tank's step, before the network sends its state.
        _match.Room.Host.Hook(FramePhase.Animation, () =>
        {
            if (isDue)
                _ada.TrueTank!.InflictDamage(int.MaxValue, killer, null);
        });
        var seen = new List<(bool IsAlive, int Shells)> { (true, Tank.Shells) };
        for (var step = 0; step < Life * Deaths; step++)
        {
            isDue = step % Life == 0;
            if (step % Life == 20)
                _ada.TrueTank!.InstantRespawnTime();
            _match.Step();
            if (seen[^1] != (Tank.IsAlive, Tank.Shells))
                seen.Add((Tank.IsAlive, Tank.Shells));
        }
        Assert.Equal(Enumerable.Range(0, (2 * Deaths) + 1).Select(i => i % 2 == 0 ? seen[0] : (false, 0)), seen);
    }

    /// <summary>The player holds the stick while the tank is dead.</summary>
    [Fact]
    public void ATankBeginsItsNextLifeWhereThePlayerSeesIt()
    {
        Join();
        _match.StopBots();
        var corrections = new List<float>();
        Tank.Corrected += corrections.Add;
        for (var life = 0; life < 3; life++)
        {
            _ada.TrueTank!.InflictDamage(int.MaxValue, _match.Match.ValidBotControllers.First(), null);
            DriveOn(60);
            corrections.Clear();
            _ada.TrueTank!.InstantRespawnTime();
            DriveOn(90);
            Assert.True(Tank.Velocity > 0);
            Assert.Empty(corrections);
        }

        void DriveOn(int steps)
        {
            for (; steps > 0; steps--)
            {
                _ada.Steer(tank => tank.MoveDirection(Vector2.UnitY));
                _match.Step();
            }
        }
    }

    /// <summary>The mouse fixes the aim in world space, but only until the tank's death.</summary>
    [Fact]
    public void ATankBeginsItsNextLifeWithItsGunAhead()
    {
        Join();
        _match.StopBots();
        _ada.Do(static () => Host.Current.Get<Devices>().IsMouseCaught = true);
        _match.Step(30);
        for (var life = 0; life < 5; life++)
        {
            _ada.TrueTank!.InflictDamage(int.MaxValue, _match.Match.ValidBotControllers.First(), null);
            _match.Step(60);
            _ada.TrueTank!.InstantRespawnTime();
            _match.StepUntil(() => Tank.IsAlive);
            for (var step = 0; step < 30; step++)
            {
                Assert.Equal(0, Maths.DeltaAngle(Tank.Object.Angles.Y, Tank.TurretTransform.Angles.Y), 0.1f);
                _match.Step();
            }
        }
    }

    private void Join(ulong seed = 1)
    {
        _ada = _match.Join(0, line => _line = new PoorLine(line, Host.Current.Clock.Source, seed)
        {
            Delay = TimeSpan.FromMilliseconds(75),
            Jitter = TimeSpan.FromMilliseconds(15),
            Loss = 0.02f,
        });
        _match.StepUntil(() => _ada.TrueTank != null && _match.Match.Count == 8);
        _match.Step(30);
    }

    private void Drive(Vector2 stick, int steps, float aim = 0)
    {
        for (; steps > 0; steps--)
        {
            _match.Prolong();
            _ada.Steer(tank =>
            {
                tank.MoveDirection(stick);
                tank.TurretAngle(aim);
            });
            _match.Step();
        }
    }

    private void Aim(TankController target)
    {
        var way = target.Object.Position - Tank.Object.Position;
        Tank.TurretAngle((MathF.Atan2(way.X, way.Z) * Maths.ToDegrees) - Tank.Object.Angles.Y);
        Tank.MoveDirection(way.Length() > 15 ? Vector2.UnitY : Vector2.Zero);
        // Fires only after some steps on target: at the target's edge, client and server may differ.
        var isSeen = Tank.FireInDirection(Tank.FireDirection, out var hit) && hit.Object.GetAbove<TankController>() == target;
        _stepsInSight = isSeen ? _stepsInSight + 1 : 0;
        Tank.FireButtonState(_stepsInSight > 3);
    }
}
