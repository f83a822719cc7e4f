/*
 * Cards that are played at a place, such as gun turrets, airstrikes and zones, are tried in an
 * offline match with stopped bots. Arrange puts the tanks at known spots: the player at (0, 30),
 * teammates to one side, enemies to the other, and the first enemy far away from them all. Play
 * uses a card for the player at a given place, and the tests step the match, 30 steps to a second,
 * to see who is hurt or helped. Tests that look at visible parts register the effect templates
 * themselves before they play a card.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;

namespace Duskroll.Tests.Battle.Cards;

/// <summary>Cards that call support, such as drones and airstrikes.</summary>
public sealed class SupportCardTests : IDisposable
{
    private readonly OfflineMatch _match = new();
    private readonly List<TankController> _enemies;
    private readonly List<TankController> _mates;

    public SupportCardTests()
    {
        _match.StopBots();
        (_enemies, _mates) =
            ([.. _match.Bots.Where(bot => bot.Team != Player.Team)], [.. _match.Bots.Where(bot => bot.Team == Player.Team)]);
        // The tanks are in place before the first step, so no test sees them at their spawn
        // points.
        Arrange();
        _match.Step(3);
    }

    private TankController Player => _match.Player;

    public void Dispose() => _match.Dispose();

    /// <summary>Minimum number of enemies out of four that are hit while the card lasts; teammates never are.</summary>
    [Theory]
    [InlineData("Drone", 1)]
    [InlineData("Gun Turret", 1)]
    [InlineData("Helicopter", 1)]
    [InlineData("Airstrike", 3)]
    [InlineData("Seeker", 2)]
    [InlineData("Extermination", 4)]
    public void HelpHurtsEnemiesAloneAndEnds(string name, int least)
    {
        var powerUp = Play(name, new(12, 0, 28));
        var (hits, seconds) = (0, 0);
        ((AttackPowerUpController)powerUp.Controller!).Struck += _ => hits++;
        // Runs second by second until the card ends. Without the check on the seconds, a card that
        // never ends would hang the test.
        while (!powerUp.Controller.Destroyed)
        {
            // Puts the tanks back, since they would roll away.
            Arrange();
            _match.Step(30);
            Assert.True(++seconds < 60, "It never ends");
        }
        // Deaths count as well as missing energy, so that an enemy who was destroyed and is back
        // with full energy isn't overlooked.
        Assert.True(_enemies.Count(enemy => enemy.Energy < enemy.MaxEnergy || enemy.UserProfile!.Stats.Deaths > 0) >= least);
        Assert.True(hits >= least);
        Assert.All(_mates.Append(Player), friend => Assert.True(friend.FullEnergy));
        // The first enemy stands at (-50, -50), far from the place of the card. Only Extermination
        // may reach it.
        Assert.Equal(name == "Extermination", _enemies[0].Energy < _enemies[0].MaxEnergy);
    }

    /// <summary>Only enemies need to leave an airstrike's circle, and a repair zone helps only its own side. Players who can't tell red
    /// from green know it by the circle's shape.</summary>
    [Theory]
    [InlineData("Airstrike")]
    [InlineData("Repair Zone")]
    public void ACirclesColourAndShapeTellWhoseItIs(string name)
    {
        BattleEffects.Register(_match.Host.Get<Templates>());
        // The player is on the side of the first caster and against the second, so the same card
        // must look different to the same viewer.
        var (own, hostile) = (FindCircle(_mates[0]), FindCircle(_enemies[0]));
        Assert.Equal(Look.Enemy, hostile.Color);
        Assert.NotEqual(hostile.Color, own.Color);
        Assert.NotEqual(hostile.GetTexture("_MainTex"), own.GetTexture("_MainTex"));

        // The search stays below the object of the card just played, so the two circles can't be
        // mixed up although both are in the scene.
        Material FindCircle(TankController caster)
        {
            var card = GameData.Current.Cards.First(card => card.Name == name);
            var played = _match.Manager.UsePowerUp(card, caster, new(12, 0, 28))!.Controller!;
            _match.Step(3);
            return played.Object.GetAllBelow<Decal>().Single(static decal => decal.Object.Name == "Rim").Material!;
        }
    }

    /// <summary>A card's time advances 30 times a second, and there are more pictures than that.</summary>
    [Fact]
    public void ABomberFliesAsFarInEachFrame()
    {
        BattleEffects.Register(_match.Host.Get<Templates>());
        var strike = Play("Airstrike", new(12, 0, 28)).Controller!;
        // After a second the bomber is under way.
        _match.Step(30);
        var bomber = strike.Object.Find("Bomber")!;
        for (var i = 0; i < 60; i++)
        {
            var before = bomber.Position;
            _match.Frame(1 / 60.0);
            // The bomber flies 62 m/s, which is about 1.03 m in each of 60 frames a second. If it
            // moved only with the steps, it would stand still in one frame and jump about 2.07 m
            // in the next.
            Assert.Equal(62 / 60f, Vector3.Distance(before, bomber.Position), 0.05f);
        }
    }

    [Fact]
    public void ASeekerStopsWhereItHasLostItsLastTarget()
    {
        BattleEffects.Register(_match.Host.Get<Templates>());
        var seeker = (SeekerPowerUpController)Play("Seeker", default).Controller!;
        _match.Step(15);
        // All targets die while the seeker is on its way, so it has nothing left to fly to.
        foreach (var enemy in _enemies)
            _match.Kill(Player, enemy);
        _match.Step(30);
        // The visible seeker must have stopped where the controller says it is, instead of flying
        // on.
        Assert.Equal(0, Vector3.Distance(seeker.Position, seeker.Object.Find("Seeker")!.Position), 0.1f);
    }

    [Fact]
    public void WhoLeavesTheCircleInTimeIsSpared()
    {
        // The circle is centred on the second enemy, who leaves it after 80 steps. The third
        // stands 5 m beside it and stays, and its damage proves that the strike did come down.
        Play("Airstrike", _enemies[1].Object.Position);
        _match.Step(80);
        Put(_enemies[1], -40, -40);
        _match.Step(60);
        Assert.True(_enemies[1].FullEnergy);
        Assert.False(_enemies[2].FullEnergy);
    }

    [Fact]
    public void GunnersDontSeeWhoIsCloaked()
    {
        _match.Manager.UsePowerUp(GameData.Current.Cards.First(card => card.Name == "Cloak"), _enemies[1]);
        // The turret lands 4 m from the cloaked tank, so distance can't be what saves it in these
        // seven seconds.
        Play("Gun Turret", _enemies[1].Object.Position + new Vector3(0, 0, 4));
        _match.Step(7 * 30);
        Assert.True(_enemies[1].FullEnergy);
    }

    /// <summary>Players may choose a place inside a house, where nobody would see the turret.</summary>
    [Fact]
    public void ATurretDoesntFireThroughTheWallInWhichItWasPlaced()
    {
        // All enemies go to a far corner, so that the turret has only the one that IsHitAt puts
        // before it.
        foreach (var enemy in _enemies)
            Put(enemy, 50, -50);
        Play("Gun Turret", new(-30, 0, 12));
        _match.Step(100);
        // The two places are 8 m from the turret on opposite sides of the wall. Exactly one may be
        // hit: both would mean shots through the wall, none that the turret is stuck in it.
        Assert.True(IsHitAt(20) != IsHitAt(4));

        bool IsHitAt(float z)
        {
            Put(_enemies[1], -30, z);
            // A shot at its last place may still follow.
            _match.Step(40);
            // The energy is refilled after the wait, so only shots at the new place count.
            _enemies[1].Energy = _enemies[1].MaxEnergy;
            _match.Step(60);
            return !_enemies[1].FullEnergy;
        }
    }

    [Fact]
    public void ATurretInTheMiddleOfARockLandsBesideItsPlayer()
    {
        // The rock covers x and z from -45 to -15. Its middle is 15 m from the nearest edge, too
        // far to move the turret out, so it goes to the player's position.
        _match.Host.Scenes.Current.Add(new SceneObject { Position = new(-30, 2, -30), Layer = Layers.Wall })
            .Add(new BoxCollider { Size = new(30, 4, 30) });
        var turret = (TurretPowerUpController)Play("Gun Turret", new(-30, 0, -30)).Controller!;
        Assert.Equal(Player.Object.Position, turret.Object.Position);
    }

    [Theory]
    [InlineData("Drone", false)]
    [InlineData("Gun Turret", true)]
    [InlineData("Helicopter", true)]
    public void OnlyTheDroneTurnsFromTheFallenAtOnce(string name, bool holds)
    {
        var gunner = (GunnerPowerUpController)Play(name, new(12, 0, 28)).Controller!;
        // Waits up to 20 s for a first target and puts the tanks back before each step, so that
        // none rolls out of reach.
        for (var step = 0; step < 600 && gunner.Target == null; step++)
        {
            Arrange();
            _match.Step(1);
        }
        var target = gunner.Target!;
        target.InflictDamage(100_000, Player, null);
        Assert.False(target.IsAlive);
        // Two steps after the death, the turret and the helicopter still hold the fallen tank as
        // their target, while the drone has let go of it.
        _match.Step(2);
        Assert.Equal(holds, gunner.Target == target);
    }

    [Theory]
    [InlineData("Damage Zone")]
    [InlineData("Fire Rate Zone")]
    [InlineData("Repair Zone")]
    public void ZonesHelpWhoeverOfTheOwnSideIsInside(string name)
    {
        var (plain, mate) = (Player.CurrentAttributes, _mates[0]);
        Player.Energy = mate.Energy = _enemies[1].Energy = 100;
        // This enemy is less than 3 m from the player and so inside the zone, which shows that
        // side matters and not only distance.
        Put(_enemies[1], 2, 32);
        var powerUp = Play(name, Player.Object.Position);
        // 35 steps are just over a second, enough for a repair zone, which heals once a second.
        _match.Step(35);
        Assert.True(Better(Player) && Better(mate) && !Better(_enemies[1]));
        Put(mate, -40, 20);
        // Better compares with 100 in a repair zone, so the energy has to be set back after the
        // healing so far.
        mate.Energy = 100;
        _match.Step(35);
        Assert.False(Better(mate));
        // 70 steps have already passed, so another full duration surely goes beyond the end of the
        // zone.
        _match.Step((int)(powerUp.Time * 30));
        Assert.Equal(plain, Player.CurrentAttributes);

        bool Better(TankController tank) => name switch
        {
            "Damage Zone" => tank.Effects.PowerUpAttributeModifiers.Current.BaseDamage.Scale > 1,
            "Fire Rate Zone" => tank.Effects.PowerUpAttributeModifiers.Current.RoundsPerMinute.Scale > 1,
            _ => tank.Energy > 100,
        };
    }

    [Fact]
    public void RepairZonesHealInTheirLastSecond()
    {
        var zone = Play("Repair Zone", Player.Object.Position);
        var heals = 0;
        while (!zone.Controller!.Destroyed)
        {
            // With the energy back at 100 before each step, each step that heals can be counted by
            // itself. A zone of 10 s must give 10 heals, the last one included.
            Player.Energy = 100;
            _match.Step(1);
            heals += Player.Energy > 100 ? 1 : 0;
        }
        Assert.Equal((int)zone.Time, heals);
    }

    [Fact]
    public void BotsKnowWhatARepairZoneIsFor()
    {
        var (hurt, whole) = (_mates[0], _mates[1]);
        hurt.Energy = 100;
        // With all enemies cloaked, the bot has no target to distract it from the zone.
        foreach (var enemy in _enemies)
            enemy.Effects.RegistCloak(1);
        // The zone is 25 m from the hurt tank, which therefore has to drive there. Only its bot is
        // switched on again.
        var zone = (AreaPowerUpController)Play("Repair Zone", hurt.Object.Position + new Vector3(0, 0, -25)).Controller!;
        hurt.Object.Get<AIControllerClient>()!.Enabled = true;
        for (var i = 0; i < 300 && !IsInside(hurt); i++)
            _match.Step();
        Assert.True(IsInside(hurt) && !IsInside(whole));
        // Two seconds later it must still be inside and have gained energy, so it stays to be
        // repaired and doesn't just drive through.
        _match.Step(60);
        Assert.True(IsInside(hurt) && hurt.Energy > 100);

        bool IsInside(TankController tank) => Vector3.Distance(tank.Object.Position, zone.Object.Position) <= zone.Radius;
    }

    /// <summary>Places all tanks in the open: teammates close to the player, enemies 12 m away, and one of them far.</summary>
    private void Arrange()
    {
        // Teammates are at x = -8, -13 and so on with z = 34. The enemies from the second on are
        // at x = 13, 18, 23 with z = 26, near the place (12, 28) where many cards are played.
        Put(Player, 0, 30);
        for (var i = 0; i < _mates.Count; i++)
            Put(_mates[i], -8 - (5 * i), 34);
        for (var i = 0; i < _enemies.Count; i++)
            Put(_enemies[i], i == 0 ? -50 : 8 + (5 * i), i == 0 ? -50 : 26);
    }

    /// <summary>
    /// Changes only the position, on the ground at y = 0. A tank that is moving goes on rolling, so
    /// tests that run long call Arrange again and again.
    /// </summary>
    private static void Put(TankController tank, float x, float z) => tank.Object.Position = new(x, 0, z);

    /// <summary>
    /// The player is the one who plays the card, so "enemies" and "teammates" are meant from its
    /// side.
    /// </summary>
    private PowerUp Play(string name, Vector3 place) =>
        _match.Manager.UsePowerUp(GameData.Current.Cards.First(card => card.Name == name), Player, place)!;
}
