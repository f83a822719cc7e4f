/*
 * Checks how tanks fight: reloading, aiming, damage, armour, kills, respawns, assists, combos,
 * radio range and boosts. xUnit creates the class anew for each test case, so a case gets its own
 * _field, which Dispose releases. A test places tanks, gives them orders such as FireButtonState
 * or calls a hit or kill method directly, and lets time pass through Step and StepSeconds. It then
 * reads the outcome from the tanks, their statistics or the lines gathered in _field.Hud.Told.
 * Many expected numbers rest on a tank that starts with 400 energy and three shells.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Data;
using Duskroll.Engine.Physics;

namespace Duskroll.Tests.Battle;

public sealed class TankCombatTests : IDisposable
{
    private readonly Battlefield _field = new();

    private AmmoData Standard => _field.Manager.StandardAmmo;

    public void Dispose() => _field.Dispose();

    [Fact]
    public void AMagazineEmptiesAndFillsInItsTime()
    {
        // 20 rounds a minute: 3 s for each shell.
        var tank = _field.Place(Vector3.Zero);
        var shots = 0;
        tank.EventFired += (_, _) => shots++;
        // The button goes down for a single step, so one of the three shells leaves and the other
        // two stay.
        tank.FireButtonState(true);
        _field.Step();
        tank.FireButtonState(false);
        Assert.Equal((1, 2, 0f), (shots, tank.Shells, tank.ReloadPercent));

        // With shells left, loading the next one takes 5 s more.
        _field.StepSeconds(7.9f);
        // 7.9 s is just short of the 3 + 5 = 8 s that this shell needs, and the next check at 8.1
        // s is just past it.
        Assert.Equal(2, tank.Shells);
        _field.StepSeconds(0.2f);
        Assert.Equal((3, false), (tank.Shells, tank.Reloading));

        // A held trigger fires every 0.75 s.
        for (var i = 0; i < 49; i++)
        {
            tank.FireButtonState(true);
            _field.Step();
        }
        // The gun is loaded, so the first of these three shots leaves at once; the other two need
        // 2 × 0.75 = 1.5 s, which the 49 steps have to cover.
        Assert.Equal((4, 0), (shots, tank.Shells));

        // The first shell into an empty magazine takes 3 s, the next ones 4 s each.
        tank.FireButtonState(false);
        // The button has to be up by now, or a shell would be fired as soon as it is loaded and
        // the count could not grow. The checks lie on both sides of 3 s and of 3 + 4 = 7 s, and
        // the last one comes at 11.1 s, just after the magazine is full at 11 s.
        _field.StepSeconds(2.9f);
        Assert.Equal(0, tank.Shells);
        _field.StepSeconds(0.2f);
        Assert.Equal(1, tank.Shells);
        _field.StepSeconds(3.8f);
        Assert.Equal(1, tank.Shells);
        _field.StepSeconds(0.2f);
        Assert.Equal((2, true), (tank.Shells, tank.Reloading));
        _field.StepSeconds(4);
        Assert.Equal((3, false), (tank.Shells, tank.Reloading));
    }

    [Fact]
    public void AnEmptyGunRefusesEachPullOnce()
    {
        // The first pull fires. The second comes three steps later, with two shells left but
        // before the 0.75 s between shots are over, so it is refused. Both pulls are held for two
        // steps, yet the refusal is told once, since it belongs to the press and not to the step.
        var tank = _field.Place(Vector3.Zero, isPlayer: true);
        foreach (var pulled in (bool[])[true, true, false, true, true, false])
        {
            tank.FireButtonState(pulled);
            _field.Step();
        }
        Assert.Equal(["shot", "not loaded"], _field.Hud.Told.Where(line => line is "shot" or "not loaded"));
    }

    [Fact]
    public void AShotFindsTheNearestThatStopsIt()
    {
        var tank = _field.Place(Vector3.Zero);
        // With nobody ahead the result is the default value, and a ClientFired with a default
        // position and normal must not raise ShotLanded, which would fail the test through the
        // handler.
        Assert.Equal(default, tank.Fire());
        tank.ShotLanded += (_, _, _) => Assert.Fail("A shot into the open landed");
        tank.ClientFired(_field.Manager.StandardAmmo, default, default, true);

        var enemy = _field.Place(new Vector3(0, 0, 40), yaw: 180, GameTeam.B);
        Assert.Equal((enemy, TankController.TankArea.Front), (tank.Fire().Target, tank.Fire().HitArea));
        // This tank looks along +Z, so a direction along X meets its side. It stands at x = -40,
        // out of the line of fire along the Z axis that the rest of the test uses.
        Assert.Equal(TankController.TankArea.Side, _field.Place(new Vector3(-40, 0, 40), yaw: 0).CalculateHitArea(-Vector3.UnitX));
        Assert.True(tank.FireHitsTank(Vector3.UnitZ));

        // The top of this wall is at 1 m and it stands on the ShortWall layer. The shot still
        // reaches the enemy behind it, although that layer stops a tank that drives.
        _field.Wall(new Vector3(0, 0.5f, 30), new Vector3(9, 1, 1), Layers.ShortWall);
        Assert.Equal(enemy, tank.Fire().Target);

        // The number is the key of the cloak, so the same one has to be given to lift it. The
        // enemy must be visible again before the next wall goes up, or the miss there would prove
        // nothing about the wall.
        enemy.Effects.RegistCloak(5);
        Assert.True(tank.Fire().Missed);
        Assert.False(tank.FireHitsTank(Vector3.UnitZ));
        enemy.Effects.UnregisterCloak(5);

        _field.Wall(new Vector3(0, 1, 20), new Vector3(9, 2, 1));
        var shot = tank.Fire();
        Assert.True(shot.Missed);
        // The wall is 1 m thick around z = 20, so its near face is at 19.5, and the normal points
        // back at the shooter.
        Assert.Equal((19.5f, -1f), (MathF.Round(shot.HitPosition.Z, 3), MathF.Round(shot.HitNormal.Z, 3)));
    }

    // 100 base damage, multiplied by each factor in turn and rounded up each time.
    [Theory]
    [InlineData(TankController.TankArea.Front, 1f, 400, 1f, 0, 75)]
    [InlineData(TankController.TankArea.Front, 1f, 400, 1.25f, 0, 94)]
    [InlineData(TankController.TankArea.Front, 1f, 400, 1.25f, 120, 141)]
    [InlineData(TankController.TankArea.Back, 1f, 300, 1.25f, 0, 125)]
    [InlineData(TankController.TankArea.Side, 1.2f, 300, 1f, 0, 121)]
    [InlineData(TankController.TankArea.Side, 1.1f, 300, 1f, 0, 110)]
    [InlineData(TankController.TankArea.Side, 1f, 200, 1f, 0, 100)]
    [InlineData(TankController.TankArea.Side, 1f, 199, 1f, 0, 150)]
    [InlineData(TankController.TankArea.Side, 1f, 300, 1f, 50, 100)]
    [InlineData(TankController.TankArea.Side, 1f, 300, 1f, 49, 80)]
    [InlineData(TankController.TankArea.None, 1f, 300, 1f, 0, 100)]
    public void DamageFollowsAreaEnergyAndDistance(
        TankController.TankArea area, float side, int energy, float full, int distance, int damage)
    {
        // Example for the front at full energy and 120 m: 100 × 0.75 = 75, × 1.25 = 93.75, up to
        // 94, and × 1.5 = 141. Distance 49 is below the base of 50 and gets the minimum of 0.8. A
        // side factor of 1.2 gives 121 because 100 × 1.2f lies just above 120 in float and is
        // rounded up, while 100 × 1.1f comes out as exactly 110.
        var attack = new TankData.Attributes(
            5400, 900, 3, 3, 20, 90, 400, baseDamage: 100, frontDamageMultiplier: 1, backDamageMultiplier: 1, sideDamageMultiplier: side,
            lowEnergyDamageMultiplier: 1.5f, fullEnergyDamageMultiplier: full, 1, 1, 1, 0, 1,
            baseLongShotDistance: distance == 0 ? 1 : 50, incrementalLongShotDistance: 0.25f, minLongShotDamageMultiplier: 0.8f,
            maxLongShotDamageMultiplier: 1.5f);
        var attacker = _field.Place(Vector3.Zero, attributes: attack);
        var target = _field.Place(new Vector3(0, 0, 40), team: GameTeam.B);
        // The target's energy picks the factor: at 400 it is full, and below half, 200, it is low.
        // Hence 200 leaves the damage at 100 and 199 makes it 150, and at 300 the full factor of
        // 1.25 has no effect.
        target.Energy = energy;
        Assert.Equal(damage, target.CalculateDamage(attacker, Standard, area, distance));
    }

    [Fact]
    public void ArmourAbsorbsWhatThePenetrationLeavesOfIt()
    {
        var attacker = _field.Place(Vector3.Zero);
        var target = _field.Place(new Vector3(0, 0, 40), team: GameTeam.B);
        target.Effects.ArmorModifier.Put(1, 0.5f);
        target.Effects.ArmorModifier.Put(2, 0.3f);
        // Half of 141 is 70.5, and 70 arrives. Taking off the whole 0.5 + 0.3 would leave about
        // 28.
        Assert.Equal(70, target.InflictDamage(141, attacker, null).Damage);
        // Flames pass the armour, so the full 141 arrives with the same modifiers in place.
        Assert.Equal(141, target.InflictDamage(141, attacker, new FlameDamageSource(null)).Damage);
        target.Effects.ArmorModifier.Put(3, 1);
        Assert.Equal(0, target.InflictDamage(141, attacker, null).Damage);
        // The hit that was absorbed completely costs no energy, so just the first two count.
        Assert.Equal(400 - 70 - 141, target.Energy);
    }

    [Fact]
    public void AHitIsNotedByBothAndFeltByThePlayer()
    {
        var attacker = _field.Place(new Vector3(30, 0, 0), yaw: -90, GameTeam.B);
        var player = _field.Place(Vector3.Zero, isPlayer: true);
        var shot = attacker.Fire();
        Assert.Equal((player, TankController.TankArea.Side), (shot.Target, shot.HitArea));
        // The player looks along +Z and the attacker along -X, hence the side. The test hands the
        // result of Fire on to the player itself, and the two calls together must count as one hit
        // of 100.
        player.ServerRegisterUserShot(attacker, Standard, shot.HitPosition, shot.HitNormal, shot.HitArea);

        Assert.Equal(300, player.Energy);
        // The distance noted is 26, less than the 30 between the centres of the two tanks.
        Assert.Equal((1, TankController.TankArea.Side, 26), (player.TimesHit, player.LastHitArea, player.LastHitDistance));
        var stats = attacker.UserProfile!.Stats;
        Assert.Equal((1, 1, 100, 26f), (stats.Hits, stats.SideHits, stats.DamageInflicted, stats.ConsumedAmmo[Standard.UniqueId].Distance));
        Assert.Contains("hit from -90", _field.Hud.Told);

        // Damage beyond the remaining energy isn't counted.
        Assert.Equal(300, player.InflictDamage(1000, attacker, null).Damage);
        Assert.True(player.IsDead);
    }

    [Fact]
    public void ADestroyedTankComesBackAtASpawnPointAfterTenSeconds()
    {
        // The point lies away from the place of death and is turned by 90 degrees, so that
        // position and angle both show that the tank was moved there.
        var point = new TankSpawnPoint(GameTeam.A);
        point.Object.SetPose(new Vector3(50, 0, 0), Maths.Euler(0, 90, 0));
        _field.Manager.SpawnPoints.Add(_field.Host.Scenes.Current.Add(point));
        var player = _field.Place(Vector3.Zero, isPlayer: true);
        var killer = _field.Place(new Vector3(0, 0, 40), team: GameTeam.B);
        var respawned = 0;
        player.EventRespawn += () => respawned++;

        player.InflictDamage(1000, killer, null);
        // The three calls take the player through its death in order: the energy goes, the kill is
        // registered with its killer, and ClientKilled brings the state that the client sees.
        player.ServerRegisterUserKilled(killer);
        player.ClientKilled(killer, false);
        Assert.Equal((killer.UserId, 1, 0), (player.WhoKilledMe, killer.ComboMultiplier, player.Shells));
        Assert.Null(player.Assisted);
        player.MoveDirection(Vector2.UnitY);
        _field.StepSeconds(1);
        Assert.Contains("respawn window 10", _field.Hud.Told);
        // The stick is pushed forward, but a dead tank stays where it fell, at its resting height
        // of 0.0025. Nor does it stop a shot.
        Assert.Equal(Vector3.Zero with { Y = 0.0025f }, player.Object.Position);
        Assert.Null(killer.Fire().Target);

        // This makes 9.9 s since the death, and the next step of time 10.1 s, so the respawn has
        // to fall between them.
        _field.StepSeconds(8.9f);
        Assert.True(player.IsDead);
        _field.StepSeconds(0.2f);
        Assert.Equal((true, 400, 3, 1), (player.IsAlive, player.Energy, player.Shells, respawned));
        Assert.Equal(90, player.Object.Angles.Y, 1);
        Assert.InRange(player.Object.Position.X, 49, 52);
        Assert.Contains("respawn window gone", _field.Hud.Told);
        _field.Step(5);
        Assert.True(killer.FireInDirection(player.Object.Position - killer.Object.Position));
    }

    [Fact]
    public void ATankWhoseKillerHasLeftComesBackToo()
    {
        _field.Manager.SpawnPoints.Add(_field.Host.Scenes.Current.Add(new TankSpawnPoint(GameTeam.None)));
        var tank = _field.Place(Vector3.Zero);
        tank.ComboMultiplier = 3;
        tank.FireButtonState(true);
        tank.Energy = 0;
        tank.ServerRegisterUserKilled(null);
        // Cuts the wait short, so three steps are enough for the tank to come back.
        tank.InstantRespawnTime();
        // Had the trigger stayed pulled, a shell would be gone and the count below would be 2.
        _field.Step(3);
        // After the respawn, combo and trigger are reset.
        Assert.Equal((true, 0, 3), (tank.IsAlive, tank.ComboMultiplier, tank.Shells));
    }

    [Fact]
    public void OneLifeIsAllThatSomeModesGive()
    {
        // The mode is set when a battlefield is created, so this test needs one of its own besides
        // _field.
        using var field = new Battlefield(GameMode.LastManStanding);
        field.Manager.SpawnPoints.Add(field.Host.Scenes.Current.Add(new TankSpawnPoint(GameTeam.None)));
        var player = field.Place(Vector3.Zero, team: GameTeam.None, isPlayer: true);
        var killer = field.Place(new Vector3(0, 0, 40), team: GameTeam.None);
        player.ClientKilled(killer, false);
        player.InstantRespawnTime();
        // Even 12 s, longer than the usual wait, and a call for an instant respawn don't bring the
        // player back in this mode.
        field.StepSeconds(12);
        Assert.Equal((true, true), (player.IsDead, player.Spectating));
        Assert.Contains("spectate window", field.Hud.Told);
    }

    [Theory]
    [InlineData(200, true)]
    [InlineData(199, false)]
    public void WhoTookHalfTheEnergyHelped(int taken, bool helped)
    {
        var victim = _field.Place(Vector3.Zero);
        var helper = _field.Place(new Vector3(0, 0, 40), team: GameTeam.B);
        var killer = _field.Place(new Vector3(0, 0, -40), team: GameTeam.B);
        victim.InflictDamage(taken, helper, null);
        victim.InflictDamage(100, killer, null);
        victim.HandleAssist(killer);
        // Half of 400 is 200, which is just enough to count as help; 199 is not.
        Assert.Equal(helped ? helper : null, victim.Assisted);
        // Now the helper is the killer, who can't assist itself, and the 100 taken by the other
        // tank are too few. An earlier result must be cleared as well.
        victim.HandleAssist(helper);
        Assert.Null(victim.Assisted);
    }

    [Fact]
    public void CombosEndAtTenAndWithTheTank()
    {
        var tank = _field.Place(Vector3.Zero);
        var victim = _field.Place(new Vector3(0, 0, 40), team: GameTeam.B);
        // The same victim is reported twelve times, two more than the limit, so the combo has to
        // stop at 10. The tank's own death then resets the combo but keeps the best one in the
        // statistics.
        for (var i = 0; i < 12; i++)
            victim.ClientKilled(tank, false);
        Assert.Equal((10, 10), (tank.ComboMultiplier, tank.UserProfile!.Stats.MaxComboMultiplier));
        tank.ClientKilled(victim, false);
        Assert.Equal((0, 10), (tank.ComboMultiplier, tank.UserProfile.Stats.MaxComboMultiplier));
    }

    [Fact]
    public void TheRadioReachesAsFarAsItsChangesSay()
    {
        var tank = _field.Place(Vector3.Zero);
        var other = _field.Place(new Vector3(0, 0, 900));
        // The plain range is 1000, and that distance itself is already out of reach.
        Assert.True(tank.HasSignalToReach(999.9f, 0));
        Assert.False(tank.HasSignalToReach(1000, 0));
        Assert.True(tank.HasSignalToReach(other));
        // The other tank is 900 away, within the plain range. Jamming by 1.2 is enough to lose it,
        // since 1000 / 1.2 is about 833.
        other.Effects.RadioJammingModifier.Put(UniqueId.Generate(), new(1.2f, 0));
        Assert.False(tank.HasSignalToReach(other));
        tank.Effects.RadioSignalModifier.Put(UniqueId.Generate(), new(1.2f, 0));
        tank.Effects.RadioSignalModifier.Put(UniqueId.Generate(), new(1.1f, 5));
        // The factors are multiplied and the addition follows: 1000 × 1.2 × 1.1 + 5 = 1325, which
        // lies between the two distances.
        Assert.True(tank.HasSignalToReach(1324, 0));
        Assert.False(tank.HasSignalToReach(1326, 0));
    }

    [Fact]
    public void DrivingAndTurningIsASignOfThePlayer()
    {
        var player = _field.Place(Vector3.Zero, isPlayer: true);
        player.MoveDirection(Vector2.UnitY);
        _field.Hud.LimitTime = 30;
        // Driving straight ahead isn't enough, so the limit stays at 30; it goes to 0 once the
        // tank drives and turns together.
        _field.StepSeconds(4);
        player.MoveDirection(Vector2.One);
        Assert.Equal(30, _field.Hud.LimitTime);
        _field.StepSeconds(4);
        Assert.Equal(0, _field.Hud.LimitTime);
    }

    [Fact]
    public void ABoostChangesTheTankWhileItLasts()
    {
        var tank = _field.Place(Vector3.Zero);
        tank.Effects.SkillAttributeModifiers.Put(UniqueId.Generate(), TankData.AttributesChange.One with { BaseDamage = new(1.1f, 10) });
        tank.Effects.PowerUpDropAttributeModifiers.Put(
            UniqueId.Generate(), TankData.AttributesChange.One with { BaseDamage = new(1.5f, 0) });
        // Unlike the radio's factors, the gains of these are added up: 100 × (1 + 0.1 + 0.5) + 10
        // = 170. Resetting the power-ups leaves the skill's share, 100 × 1.1 + 10 = 120.
        Assert.Equal(170, tank.CurrentAttributes.BaseDamage);
        tank.Effects.PowerUpDropAttributeModifiers.Reset();
        Assert.Equal(120, tank.CurrentAttributes.BaseDamage);
    }
}
