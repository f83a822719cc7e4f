/*
 * Checks what skills do to a tank in an offline battle. xUnit makes a new instance for each test
 * case, so each one starts with its own match, in which the player's tank and one enemy stand 20
 * units apart, and disposes of it at the end. Tests of the game's content pick a skill by its
 * name, while tests of the rules build one from JSON with Add and so know its numbers. They then
 * cause hits, wounds or movement, let time pass with Step, 30 steps to a second, and compare the
 * tank with its state before.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;

namespace Duskroll.Tests.Battle.Skills;

/// <summary>The effects of skills in battle. The values in the game's content may change without breaking these tests.</summary>
public sealed class SkillTests : IDisposable
{
    private readonly OfflineMatch _match = new();
    private readonly TankController _enemy;

    public SkillTests()
    {
        // Bots that drive or fire would change the distances, the energy and the hits that the
        // tests count.
        _match.StopBots();
        _enemy = _match.Bots.First(bot => bot.Team != Player.Team);
        Player.Object.Position = new Vector3(0, 0, 30);
        _enemy.Object.Position = new Vector3(20, 0, 30);
        _match.Step(3);
    }

    private TankController Player => _match.Player;

    /// <summary>
    /// Read anew with each use, so a test has to keep its plain values before it adds the skill.
    /// </summary>
    private TankData.Attributes Now => Player.CurrentAttributes;

    public void Dispose() => _match.Dispose();

    [Fact]
    public void ASkillOfTheContentIsMadeOfSomethingAndIsThereOnce()
    {
        foreach (var skill in GameData.Current.Skills)
        {
            // The skills pile up on one tank during the loop, so each is compared with the count
            // just before it. It may add several controllers, but must add at least one, and none
            // when it is given again.
            var before = Player.CurrentSkills.Count;
            Player.AddSkill(skill);
            var made = Player.CurrentSkills.Count;
            Player.AddSkill(skill);
            Assert.True(made > before && made == Player.CurrentSkills.Count, skill.Name);
        }
    }

    [Fact]
    public void ItsDriverSeesForHowLongASkillActsAndHowOften()
    {
        BattleEffects.Register(_match.Host.Get<Templates>());
        var hud = new SkillHud();
        App.NetworkManager.GameHud = hud;

        Give("Getaway");
        // The energy falls twice and is then full again. Four changes but only two reports mean
        // that the HUD is told of a start and an end, and of nothing in between.
        foreach (var share in (ReadOnlySpan<float>)[1, 0.3f, 0.2f, 1])
        {
            Player.Energy = (int)(Player.MaxEnergy * share);
            _match.Step(3);
        }
        Assert.Equal([1, 0], hud.Told["Getaway"]);

        Give("Hot Streak");
        // The number told is the length of the streak: 1 and 2 for the hits, 0 for the miss, and 1
        // again for the hit after it.
        Hit(_enemy);
        Hit(_enemy);
        Player.MissedHit();
        Hit(_enemy);
        Assert.Equal([1, 2, 0, 1], hud.Told["Hot Streak"]);

        Give("Dug In");
        _match.Step(60);
        Player.MoveDirection(Vector2.UnitY);
        _match.Step(10);
        Assert.Equal([1, 0], hud.Told["Dug In"]);

        void Give(string skill) => Player.AddSkill(GameData.Current.Skills.First(s => s.Name == skill));
    }

    /// <summary>The scope hides the effects on the player's own tank. When he puts it away, only those that still run are shown
    /// again.</summary>
    [Fact]
    public void AnEffectThatHasEndedDoesNotPlayAgain()
    {
        BattleEffects.Register(_match.Host.Get<Templates>());
        Player.AddSkill(GameData.Current.Skills.First(static skill => skill.Name == "Second Wind"));
        // The first tank is the killer, the second the victim. Second Wind has to turn this death
        // away, or the effect would have no reason to play.
        _match.Kill(_enemy, Player);
        _match.Step();
        Assert.True(Player.IsAlive);
        var lights = Player.Object.GetAllBelow<ParticleEffect>().Single(static effect => effect.Name == "Second wind");
        Assert.True(lights.IsPlaying);
        // Two seconds are enough for the effect to run out. Only then does the scope go on and
        // off, so lights that play at the end were started again by the scope.
        _match.Step(60);
        Assert.False(lights.IsPlaying);
        Player.ScopeButtonState(1);
        _match.Step(2);
        Player.ScopeButtonState(0);
        _match.Step(2);
        Assert.False(lights.IsPlaying);
    }

    [Fact]
    public void WhatIsAlwaysThereIsThereAtOnce()
    {
        var plain = Now;
        // No step runs between this and the check, so the modifiers must hold as soon as the skill
        // is added. They multiply: a power-up of 10 seconds would last 10 * 1.25 = 12.5.
        Add("SpawnBonus", """ "modifiers": { "attributes": { "turretSpeed": 1.5 }, "powerUpTime": 1.25 }""");
        Assert.Equal((plain.TurretSpeed * 1.5f, 12.5f), (Now.TurretSpeed, 10f * Player.Effects.PowerUpTimeModifier.Current));
    }

    [Fact]
    public void ASilentTankIsFoundFromNearbyAndByGoodEarsFromFurther()
    {
        var ears = GameData.Current.Skills.First(skill => skill.Name == "Far Ears");
        _enemy.AddSkill(GameData.Current.Skills.First(skill => skill.Name == "Radio Silence"));
        // The pairs enclose the limit from both sides: it lies between 24 and 26 for a plain tank,
        // and between 74 and 76 with Far Ears.
        Assert.Equal((true, false), (Hears(24), Hears(26)));
        Player.AddSkill(ears);
        Assert.Equal((true, false), (Hears(74), Hears(76)));

        bool Hears(float distance)
        {
            _enemy.Object.Position = Player.Object.Position + new Vector3(distance, 0, 0);
            return Player.HasSignalToReach(_enemy);
        }
    }

    [Fact]
    public void SomeHelpOnlyWithSoMuchEnergy()
    {
        var plain = Now;
        Add("EnergyBonus", """ "energyRange": { "min": 0.2, "max": 0.5 }, "modifiers": { "attributes": { "baseDamage": 2 } }""");
        // The range is a share of the full energy of 1000, and both its ends belong to it: 200 and
        // 500 help, 199 and 501 don't.
        foreach (var (energy, helps) in new[] { (501, false), (500, true), (200, true), (199, false), (0, false) })
        {
            Player.Energy = energy;
            _match.Step();
            Assert.Equal(helps ? 2 * plain.BaseDamage : plain.BaseDamage, Now.BaseDamage);
        }
    }

    [Fact]
    public void StandingStillChargesTheGunUntilTheTankDrives()
    {
        var plain = Now;
        var skill = (ChargeBonusSkillController)Add(
            "ChargeBonus", """ "charge": { "type": "IdleTime", "time": 3 }, "modifiers": { "attributes": { "baseDamage": 2 } }""");
        var shots = 0;
        skill.Discharged += () => shots++;
        // Driving for two steps first makes the waiting time begin at a known moment.
        Player.MoveDirection(Vector2.UnitY);
        _match.Step(2);
        Player.MoveDirection(Vector2.Zero);
        // Three seconds are 90 steps: 85 are too few, and the 10 that follow make 95.
        _match.Step(85);
        Assert.Equal(plain, Now);
        _match.Step(10);
        Assert.Equal(2 * plain.BaseDamage, Now.BaseDamage);
        Player.FireButtonState(true);
        _match.Step();
        Assert.Equal(1, shots);
        Player.FireButtonState(false);
        Player.MoveDirection(Vector2.UnitY);
        _match.Step(2);
        Assert.Equal(plain, Now);
    }

    [Fact]
    public void AStreakGrowsWithEachHitAndEndsWithAMiss()
    {
        var plain = Now.BaseDamage;
        var skill = Add(
            "HitBonus", """ "hit": { "resetOnMiss": true }, "modifiers": { "attributes": { "baseDamage": 1.5 }, "maxAccumulated": 2 }""");
        var (more, ends) = (0, 0);
        skill.Activated += () => more++;
        skill.Deactivated += () => ends++;
        // Each hit adds 0.5 to the factor: 1.5, then 2. The third would make 2.5 but is held at
        // maxAccumulated, so Activated is raised only twice for three hits.
        foreach (var damage in new[] { 1.5f, 2, 2 })
        {
            Hit(_enemy);
            Assert.Equal(damage * plain, Now.BaseDamage);
        }
        // Only damage from shells counts.
        _enemy.InflictDamage(1, Player, null);
        Assert.Equal((2, 0), (more, ends));
        Player.MissedHit();
        // The streak is already over here, so a second miss must not raise Deactivated again.
        Player.MissedHit();
        Assert.Equal((plain, 1), (Now.BaseDamage, ends));
    }

    [Fact]
    public void AGrudgeIsAgainstOne()
    {
        var plain = Now.BaseDamage;
        Add(
            "HitBonus",
            """ "hit": { "resetOnTargetChange": true }, "modifiers": { "attributes": { "baseDamage": 1.5 }, "maxAccumulated": 3 }""");
        var other = _match.Bots.First(bot => bot.Team != Player.Team && bot != _enemy);
        Hit(_enemy);
        // Without resetOnMiss a miss changes nothing, so the two hits around it add up to 1 + 0.5
        // + 0.5 = 2.
        Player.MissedHit();
        Hit(_enemy);
        Assert.Equal(2 * plain, Now.BaseDamage);
        // The hit that changes the target only clears the old bonus. The next one on the same tank
        // is the first to count, and gives 1.5.
        Hit(other);
        Assert.Equal(plain, Now.BaseDamage);
        Hit(other);
        Assert.Equal(1.5f * plain, Now.BaseDamage);
    }

    [Theory]
    [InlineData("""{ "desiredRPM": 40, "DPSBonus": 0.25, "allowFireHold": true }""", 40, 175, true)]
    [InlineData("""{ "desiredDamage": 600, "DPSBonus": 0.25 }""", 9, 750, false)]
    [InlineData("{}", 19, 300, false)]
    public void OthersTradeRateForDamage(string balance, int rate, int damage, bool holds)
    {
        // The rows fit a plain tank with 300 damage and about 18.67 rounds a minute, 5600 damage
        // in all. At 40 rounds that leaves 140 a shot, and the bonus of 0.25 makes it 175. At 600
        // damage it leaves 9.33 rounds, rounded to 9, and the bonus makes 750.
        Add("DpsBalance", $"\"DPSBalance\": {balance}");
        Assert.Equal((rate, damage, holds), ((int)MathF.Round(Now.RoundsPerMinute), Now.BaseDamage, Player.AllowFireHold));
    }

    [Fact]
    public void RepairsBeginAfterAWhileWithoutDamageAndEndWithAllOfIt()
    {
        Add("Regeneration", """ "regeneration": { "trigger": { "type": "TimeWithoutDamage", "time": 6 }, "interval": 1, "ratio": 0.03 }""");
        Player.InflictDamage(300, _enemy, null);
        // The wait of 6 seconds and the first interval of 1 end at step 210. At 200 nothing is
        // repaired yet, and at 212 the tank has gained 0.03 * 1000 = 30 once.
        _match.Step(200);
        Assert.Equal(700, Player.Energy);
        _match.Step(12);
        Assert.Equal(730, Player.Energy);
        // A hit restarts the waiting time.
        Player.InflictDamage(10, _enemy, null);
        _match.Step(200);
        Assert.Equal(720, Player.Energy);
        // Missing are 280, which take ten repairs of 30. With the wait that is about 480 steps,
        // well within the 800 since the hit.
        _match.Step(600);
        Assert.True(Player.FullEnergy);
    }

    [Fact]
    public void ADeadlyHitIsSurvivedOnceALife()
    {
        Add("LifeSaving", """ "lifeSaving": { "count": 1, "time": 2 }""");
        // The damage returned is what the tank really lost: 999 of 1000, as the saved tank keeps
        // 1. For the next 2 seconds it loses nothing.
        Assert.Equal(999, Player.InflictDamage(1000, _enemy, null).Damage);
        Assert.Equal(0, Player.InflictDamage(1000, _enemy, null).Damage);
        // 62 steps outlast the 60 of the protection. The last point of energy can then be lost, as
        // the only life is used up until the tank respawns.
        _match.Step(62);
        Assert.Equal(1, Player.InflictDamage(1000, _enemy, null).Damage);
        Assert.True(Player.IsDead);
        _match.StepUntil(() => Player.IsAlive);
        Player.InflictDamage(1000, _enemy, null);
        Assert.Equal(1, Player.Energy);
    }

    /// <summary>A tank whose player leaves is destroyed without a hit, so it still has a life to save. A fire that burns on it would
    /// destroy it a second time.</summary>
    [Fact]
    public void AWreckIsNotSaved()
    {
        Add("LifeSaving", """ "lifeSaving": { "count": 1, "time": 2 }""");
        // Destroys the tank without InflictDamage, so the life saver isn't used up when the damage
        // below arrives.
        Player.ServerRegisterUserKilled(_enemy);
        Player.InflictDamage(10, _enemy, null);
        Assert.True(Player.IsDead);
    }

    [Fact]
    public void SomeShellsGiveUpOnAThickSkin()
    {
        var skill = Add("Protection", """ "protection": { "chance": 0.2, "armor": { "min": 0.3, "max": 0.5 } }""");
        var (told, weaker) = (0, 0);
        skill.Activated += () => told++;
        for (var i = 0; i < 400; i++)
        {
            // Damage is limited to the energy left, so a tank worn down by earlier rounds would
            // return less than 100 without any protection.
            Player.FullRecover();
            var damage = Player.InflictDamage(100, _enemy, new ShotDamageSource(Player.StandardAmmo)).Damage;
            // Armour of 0.3 to 0.5 leaves 70 to 50 of the 100; 49 leaves room for rounding.
            Assert.True(damage is 100 or (>= 49 and <= 70));
            weaker += damage < 100 ? 1 : 0;
        }
        Assert.Equal(told, weaker);
        // A chance of 0.2 gives about 80 in 400 rounds, with a standard deviation of 8, so these
        // bounds lie almost four deviations away.
        Assert.InRange(weaker, 50, 110);
    }

    /// <summary>
    /// Makes a skill from JSON, gives it to the player and returns its controller. The template
    /// names the prefab under Skills, and the members are put into the record as they are, so they
    /// come without outer braces. A new id for each call lets GetSkill find this very skill.
    /// </summary>
    private SkillControllerBase Add(string template, string members)
    {
        var records = new Records();
        records.Load(
            [("skills.json", $$"""{ "One": { "uniqueId": "{{UniqueId.Generate()}}", "prefabs": ["Skills/{{template}}"], {{members}} } }""")]);
        var skill = records.All<SkillData>().Single();
        Player.AddSkill(skill);
        return Player.GetSkill(skill.UniqueId)!;
    }

    /// <summary>
    /// Lands a shell of the player's without firing one. The target is repaired first, so that a
    /// row of hits never destroys it, and the ShotDamageSource is what makes the damage count as a
    /// hit.
    /// </summary>
    private void Hit(TankController target)
    {
        target.FullRecover();
        target.InflictDamage(10, Player, new ShotDamageSource(Player.StandardAmmo));
    }

    private sealed class SkillHud : NullGameHud
    {
        public Dictionary<string, List<int>> Told { get; } = [];

        public override void ShowSkill(SkillData skill, int times)
        {
            // Keeps the list that is already there, so the reports of a skill stay in their order.
            // A skill never reported has no entry, and looking it up fails the test.
            Told.TryAdd(skill.Name, []);
            Told[skill.Name].Add(times);
        }
    }
}
