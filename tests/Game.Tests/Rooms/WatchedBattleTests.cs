/*
 * Runs a room and its clients in one process and compares what one client, mostly ada's, shows
 * with what the other client or the room holds. Tests join players, step until the tanks exist,
 * quiet the bots where these would interfere, then steer, step and measure. Three views of a tank
 * must be kept apart: Tank on the player's own client, TrueTank as the room has it, and the copy
 * that another client shows, called seen. Code that touches a scene runs inside its host, through
 * Do or Enter, because Host.Current and GameData.Current depend on that.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Battle.Sim.Staging;
using Duskroll.Battle.View;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Models;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Tests.Rooms;

/// <summary>What a client shows and plays of other players' tanks.</summary>
public sealed class WatchedBattleTests
{
    [Fact]
    public void AnothersTankIsAsFastAsItIsSeenToBe()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (Join(match, 0), Join(match, 1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        match.Step(30);
        var seen = ada.Manager.TankControllerFromId(bob.Tank!.UserId)!;
        var exhaust = ((TankBody)seen.TankVisual).Smokes![0];
        var post = new Post();
        // The trigger stands ten units ahead of the shown tank and exists in ada's scene only, so
        // the speed it reports is that of the copy, not of bob's own tank.
        ada.Do(() => ada.Host.Scenes.Current.Add(new MapEventTrigger
        {
            Events = [post], Object = { Position = seen.Object.Position + (10 * seen.Object.Forward) },
            Components = { new BoxCollider { Size = Vector3.One }, post },
        }));
        Assert.False(Labours());
        // Engine and dust begin with the movement.
        Drive(15);
        // The copy follows with a lag, so the tolerance is wider here, while the tank still
        // gathers speed, than after the next 45 steps.
        Assert.Equal(bob.TrueTank!.Velocity, seen.Velocity, 2.5f);
        Drive(45);
        Assert.Equal(bob.Tank.Velocity, seen.Velocity, 2f);
        Assert.True(Labours());
        // The speed is 0 until the trigger runs, so the lower bound also proves that the copy
        // reached it.
        Assert.InRange(post.Speed, 5, bob.Tank.MaxSpeed);

        // The player releases the stick, and later the client is killed at full speed.
        bob.Steer(tank => tank.MoveDirection(Vector2.Zero));
        match.Step(120);
        Assert.Equal(0, seen.Velocity, 0.5f);
        Assert.False(Labours());
        Drive(60, turn: 0.5f);
        // The stick is still forward here and no release will ever be sent: the copy has to come
        // to rest without one.
        match.Forget(bob);
        match.Step(60);
        Assert.Equal(0, seen.Velocity, 1f);
        Assert.False(Labours());

        bool Labours() => exhaust.Bursts[^1].Time > 0;

        // The stick stays where this puts it after the steps are done, so a test that wants the
        // tank to stop must release it. A turn of 0.5 drives a curve.
        void Drive(int steps, float turn = 0)
        {
            bob.Steer(tank => tank.MoveDirection(new(turn, 1)));
            match.Step(steps);
        }
    }

    /// <summary>A tank that is shown behind its true place would be in the way there.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(0, 0.5f)]
    public void TanksFollowAndPushOneAnotherSmoothly(float stickOfTheFirst, float allowed)
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.Match.MatchInfo!.Config!.BotsDisabled = true;
        match.Match.RemoveAllBots();
        match.Prolong();
        // Both stand on one line along Z, ada eight units behind bob, and a forward stick drives
        // towards greater Z: ada runs up to bob.
        ada.TrueTank!.ForceState(new() { Position = new(0, 0, -60) });
        bob.TrueTank!.ForceState(new() { Position = new(0, 0, -52) });
        // The forced states reach the clients during these steps. Listening for corrections starts
        // only afterwards, so that the jump to the new place isn't counted.
        match.Step(30);
        var corrections = new List<float>();
        ada.Tank!.Corrected += corrections.Add;
        // The parameter is bob's stick, as he is the one in front; ada's is always 1. With 1 both
        // drive and no correction is allowed; with 0 ada pushes a standing tank, and corrections
        // up to 0.5 pass.
        foreach (var (player, stick) in new[] { (ada, 1), (bob, stickOfTheFirst) })
        {
            player.Steer(tank => tank.MoveDirection(stick * Vector2.UnitY));
        }
        match.Step(150);
        // Max throws on an empty list of floats, so no correction at all counts as 0.
        Assert.InRange(corrections.DefaultIfEmpty().Max(), 0, allowed);
    }

    /// <summary>States and inputs arrive in batches, and the news of a collision arrives late.</summary>
    [Fact]
    public void AnothersTankDrivesEvenlyUpToAWall()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        bob.TrueTank!.ForceState(new() { Position = new(55, 0, -100) });
        match.Step(30);
        // Each client and the room has a scene of its own, so the wall must be built in all three.
        // Where it was missing, the tank would drive on.
        ada.Do(Build);
        bob.Do(Build);
        using (match.Room.Host.Enter())
            Build();
        bob.Steer(static tank => tank.MoveDirection(Vector2.UnitY));
        match.Step(120);
        var seen = ada.Manager.TankControllerFromId(bob.Tank!.UserId)!;
        for (var step = 0; step < 60; step++)
        {
            var before = seen.Object.Position;
            match.Step();
            // Speed is taken from the way of each single step, because an average over many would
            // hide a halt followed by a leap.
            Assert.Equal(bob.Tank.Velocity, Vector3.Distance(before, seen.Object.Position) / Clock.PhysicsDelta, 0.2f);
        }
        // The greatest Z counts, not the last: a copy that ran on to -2 and slid back to -3 would
        // end in the right place, yet fail here.
        var furthest = float.MinValue;
        for (var step = 0; step < 120; step++)
        {
            match.Step();
            furthest = MathF.Max(furthest, seen.Object.Position.Z);
        }
        Assert.Equal(bob.Tank.Object.Position.Z, furthest, 0.3f);

        static void Build()
        {
            var wall = new SceneObject("Wall") { Layer = Layers.Wall, Position = new(55, 0, 0) };
            wall.Add(new BoxCollider { Size = new(20, 4, 1) });
            Host.Current.Scenes.Current.Add(wall);
        }
    }

    /// <summary>A lost packet delays a player's inputs, but his tank is still driving, or rolling on without the stick.</summary>
    [Theory]
    [InlineData(0, 5)]
    [InlineData(10, 3)]
    public void ATankDoesNotStopWhileItsInputsAreLate(int stepsWithoutStick, float slowest)
    {
        using var match = new RoomMatch();
        PoorLine? line = null;
        // Only bob's connection runs through the poor line, and without delay at first, so that
        // joining and starting off are undisturbed.
        var (ada, bob) = (match.Join(0), match.Join(1, real => line = new PoorLine(real, match.Time) { Delay = TimeSpan.Zero }));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        bob.TrueTank!.ForceState(new() { Position = new(0, 0, -60) });
        match.Step(30);
        bob.Steer(tank => tank.MoveDirection(Vector2.UnitY));
        match.Step(60);
        // In the first row the stick stays forward. In the second the tank has been rolling for
        // ten steps when the delay begins, hence the lower speed that is allowed.
        if (stepsWithoutStick > 0)
            bob.Steer(static tank => tank.MoveDirection(Vector2.Zero));
        match.Step(stepsWithoutStick);
        line!.Delay = TimeSpan.FromSeconds(0.2f);
        var seen = ada.Manager.TankControllerFromId(bob.Tank!.UserId)!;
        for (var step = 0; step < 15; step++)
        {
            var before = seen.Object.Position;
            match.Step();
            Assert.InRange(Vector3.Distance(before, seen.Object.Position) / Clock.PhysicsDelta, slowest, 20);
        }

        // Without a line to the server it stops, rolls back to its last known place, and must not sound as if it drove on.
        match.Forget(ada);
        // The match no longer steps ada, so her clock and host are moved on by hand, one physics
        // step at a time.
        for (var step = 0; step < 60; step++)
        {
            var before = seen.Object.Position.Z;
            ada.Time.Advance(Clock.PhysicsDelta);
            ada.Host.Step();
            // The sign matters, unlike in the loop above: rolling back is allowed, but only
            // slowly, so a leap back within one step fails.
            Assert.InRange((seen.Object.Position.Z - before) / Clock.PhysicsDelta, -4.1f, 20);
        }
        Assert.Equal(0, seen.Velocity, 0.5f);
    }

    [Fact]
    public void AnothersGunStaysOnItsTargetWhileTheHullTurns()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        match.Step(30);
        var (tank, seen) = (bob.Tank!, ada.Manager.TankControllerFromId(bob.Tank!.UserId)!);
        var (hull, aim) = (tank.Object.Angles.Y, tank.TurretTransform.Angles.Y);
        for (var step = 0; step < 60; step++)
        {
            bob.Steer(tank =>
            {
                // The turret's angle is relative to the hull. With an aim of 30 degrees and a hull
                // turned to 50, the stick gets -20, and the gun keeps its direction in the world.
                tank.TurretAngle(aim - tank.Object.Angles.Y);
                tank.MoveDirection(Vector2.UnitX);
            });
            match.Step();
            Assert.Equal(0, Maths.DeltaAngle(aim, seen.TurretTransform.Angles.Y), 3f);
            // A hull that turns later than the tank's way would slide sideways through curves.
            Assert.Equal(0, Maths.DeltaAngle(bob.TrueTank!.Object.Angles.Y, seen.Object.Angles.Y), 12f);
        }
        // Had the hull hardly turned, the checks in the loop would have passed without proving
        // anything.
        Assert.True(MathF.Abs(Maths.DeltaAngle(hull, tank.Object.Angles.Y)) > 45);
    }

    [Fact]
    public void TheOwnTankLooksAsFarUpgradedAsItIs()
    {
        using var match = new RoomMatch(seats: 1, change: static account =>
        {
            // The account needs the id of a tank from the game data, which a short-lived host
            // provides just for this.
            using var host = new Host(new ManualTime());
            account.activeTankId = host.Get<GameData>().Tanks[0].UniqueId;
            account.duroz =
            [
                new()
                {
                    tankId = account.activeTankId, partsLevels = new() { muzzle = 5, turret = 5, chassis = 5, track = 5, engine = 5 },
                },
            ];
        });
        var ada = Join(match, 0);
        match.StepUntil(() => ada.Tank != null);
        ada.Do(() =>
        {
            var built = TankVisuals.Make(TankDesigns.Current.Of(ada.Tank!.Tank!.Data)).Get<TankModel>()!;
            built.ShowUpgrades(ada.Tank.Tank);
            // Compares references: the expected model is built in ada's host from the same design
            // and upgrades, and must end up with the very same mesh object.
            Assert.Same(built.HullRenderer.Mesh, ada.Tank.TankBody.Get<TankModel>()!.HullRenderer.Mesh);
        });
    }

    /// <summary>The other tanks and their active power-ups exist before the player's own tank does.</summary>
    [Fact]
    public void WhoJoinsOrComesBackSeesWhoIsOnHisSide()
    {
        using var match = new RoomMatch();
        var bob = Join(match, 0);
        match.StepUntil(() => bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        using (match.Room.Host.Enter())
        {
            var card = GameData.Current.Cards.First(static card => card.Name == "Repair Zone");
            // One zone for each team, so that ada finds one friendly and one hostile zone
            // whichever side she gets.
            foreach (var team in (ReadOnlySpan<GameTeam>)[GameTeam.A, GameTeam.B])
            {
                // One of them makes room for the joining player: the healthiest of the team.
                match.Match.UsePowerUp(card, match.Match.ValidBotControllers.First(bot => bot.Team == team));
            }
        }
        var ada = Join(match, 1);
        LookAround();
        // Ada joined last, so the last connection is taken to be hers. Reconnecting has to wait
        // until her client has noticed the loss.
        match.Match.Server!.Connections.Last().Disconnect();
        match.StepUntil(() => ada.Manager.ClientState.Status == ClientState.StatusType.Disconnected);
        ada.Do(ada.Manager.Reconnect);
        LookAround();

        void LookAround()
        {
            match.StepUntil(() => ada.Tank != null);
            match.Step(10);
            var hud = ada.Host.Scenes.Find<GameHud>()!;
            var zones = ada.Host.Scenes.FindAll<AreaPowerUpController>();
            Assert.Equal(2, zones.Count);
            Assert.All(zones, zone => Assert.Equal(zone.Team == ada.Tank!.Team, zone.IsFriendly));
            // False sorts before true, so the order in which the two icons were added doesn't
            // matter.
            Assert.Equal([false, true], hud.MinimapIcons.TakeLast(2).Select(static icon => icon.Team).Order());
            var lines = hud.GetAllBelow<TextFeed>().SelectMany(static feed => feed.Lines).Where(static line => line.InUse).ToList();
            var told = ada.Manager.SpawnedOnClient
                .Select(tank => (tank.Team, Line: lines.Find(line => line.Text.Contains(tank.UserProfile!.Nickname))?.Text))
                .Where(static tank => tank.Line != null).ToList();
            // Tanks without a line in the feed were dropped above, and Assert.All passes on an
            // empty list, so this makes sure that something is left to check.
            Assert.NotEmpty(told);
            Assert.All(told, tank => Assert.Contains(tank.Team == ada.Tank!.Team ? TeamsColor.AlliesHex : TeamsColor.EnemysHex, tank.Line));
        }
    }

    /// <summary>Bots make room for players while their cards are active.</summary>
    [Fact]
    public void AJammerWorksOnWhoJoinsAfterItsCasterHasLeft()
    {
        using var match = new RoomMatch();
        var bob = Join(match, 0);
        match.StepUntil(() => bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        using (match.Room.Host.Enter())
        {
            var card = GameData.Current.Cards.First(static card => card.Name == "Radio Jammer");
            foreach (var team in (ReadOnlySpan<GameTeam>)[GameTeam.A, GameTeam.B])
            {
                var caster = match.Match.ValidBotControllers.First(bot => bot.Team == team);
                match.Match.UsePowerUp(card, caster);
                // The caster goes right after the use and before ada joins, so the effect can't
                // depend on its tank still being there.
                match.Match.RemoveBot(match.Match.SpawnedOnServer[caster.UserId]);
            }
        }
        var ada = Join(match, 1);
        match.StepUntil(() => ada.Tank != null);
        match.Step(10);
        // Both teams have cast a jammer, but only one may work on ada: the count is 1, not 2, on
        // her client as well as in the room.
        Assert.Equal((1, 1), (ada.Tank!.Effects.EMP, ada.TrueTank!.Effects.EMP));
    }

    /// <summary>The result appears over the battlefield as it was.</summary>
    [Fact]
    public void TheModelsStayAfterTheMatch()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (Join(match, 0), Join(match, 1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.Step(30);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => ada.Manager.Result != null);
        match.Step(30);
        Assert.Null(ada.Tank);
        // The player's tank is gone by now, but the bodies of all eight must still stand in the
        // scene.
        Assert.Equal(8, ada.Host.Scenes.FindAll<TankBody>().Count);
    }

    /// <summary>
    /// Joins a player and registers the tank visuals in the player's own host before any further
    /// step. Tests that look at bodies, models or exhaust need this; those that only measure
    /// movement call match.Join directly.
    /// </summary>
    private static RoomPlayer Join(RoomMatch match, int seat)
    {
        var player = match.Join(seat);
        player.Do(static () => TankVisuals.Register(GameData.Current.Tanks, Host.Current.Get<Templates>()));
        return player;
    }

    /// <summary>
    /// Keeps the speed that the trigger passed on last.
    /// </summary>
    private sealed class Post : MapEvent
    {
        public float Speed { get; private set; }

        protected override void RunMapEvent(SceneObject tank, float velocity) => Speed = velocity;
    }
}
