using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Data;

namespace Duskroll.Tests.Battle.Skills;

/// What the skills of the content do to a tank in battle.
public sealed class SkillTests : IDisposable
{
    private readonly OfflineMatch _match = new();
    private readonly TankController _enemy;

    public SkillTests()
    {
        _match.StopBots();
        _enemy = _match.Bots.First(bot => bot.Team != Player.Team);
        Player.Object.Position = new Vector3(0, 0, 30);
        _enemy.Object.Position = new Vector3(20, 0, 30);
        _match.Step(3);
    }

    private TankController Player => _match.Player;

    private TankData.Attributes Now => Player.CurrentAttributes;

    public void Dispose() => _match.Dispose();

    [Fact]
    public void ASkillIsThereOnceAndEveryRecordIsMadeOfSomething()
    {
        foreach (var skill in GameData.Current.Skills.Where(skill => skill.PowerUps.Count == 0))
        {
            var before = Player.CurrentSkills.Count;
            Player.AddSkill(skill);
            Player.AddSkill(skill);
            Assert.True(Player.CurrentSkills.Count == before + 1, skill.Name);
        }
    }

    [Fact]
    public void WhatIsAlwaysThereIsThereAtOnce()
    {
        var plain = Now;
        Add("Steady Aim");
        Assert.Equal((int)(plain.BaseDamage * 1.05f), Now.BaseDamage);
        Assert.Equal(plain.TurretSpeed * 1.15f, Now.TurretSpeed, 0.01f);
        Add("Long Hands");
        Assert.Equal(12.5f, 10f * Player.PowerUpTimeModifier.Current);
    }

    [Theory]
    [InlineData("Getaway", 0.4f, 0.41f)]
    [InlineData("Cornered", 0.35f, 0.36f)]
    [InlineData("First Strike", 0.9f, 0.89f)]
    public void SomeHelpOnlyWithSoMuchEnergy(string name, float with, float without)
    {
        var plain = Now;
        Add(name);
        Player.Energy = (int)(with * Player.MaxEnergy) + (with > without ? 1 : 0);
        _match.Step();
        Assert.NotEqual(plain, Now);
        Player.Energy = (int)(without * Player.MaxEnergy) + (with > without ? 0 : 1);
        _match.Step();
        Assert.Equal(plain, Now);
        Player.Energy = 0;
        _match.Step();
        Assert.Equal(plain, Now);
    }

    [Fact]
    public void StandingStillChargesTheGunUntilTheTankDrives()
    {
        var plain = Now;
        var skill = (ChargeBonusSkillController)Add("Slow Burn");
        var shots = 0;
        skill.Discharged += () => shots++;
        Player.MoveDirection(Vector2.UnitY);
        _match.Step(2);
        Player.MoveDirection(Vector2.Zero);
        _match.Step(85);
        Assert.Equal(plain, Now);
        _match.Step(10);
        Assert.Equal((int)(plain.BaseDamage * 1.2f), Now.BaseDamage);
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
        var skill = Add("Hot Streak");
        var (more, ends) = (0, 0);
        skill.Activated += () => more++;
        skill.Deactivated += () => ends++;
        for (var hits = 1; hits <= 5; hits++)
        {
            Hit(_enemy);
            Assert.InRange(Now.BaseDamage - (plain * (1 + (0.06f * Math.Min(hits, 4)))), -1, 0.01f);
        }
        _enemy.InflictDamage(1, Player, null);
        Assert.Equal((4, 0), (more, ends));
        Player.MissedHit();
        Player.MissedHit();
        Assert.Equal((plain, 1), (Now.BaseDamage, ends));
    }

    [Fact]
    public void AGrudgeIsAgainstOne()
    {
        var plain = Now.BaseDamage;
        Add("Grudge");
        var other = _match.Bots.First(bot => bot.Team != Player.Team && bot != _enemy);
        Hit(_enemy);
        Player.MissedHit();
        Hit(_enemy);
        Assert.Equal((int)(plain * 1.2f), Now.BaseDamage);
        Hit(other);
        Assert.Equal(plain, Now.BaseDamage);
        Hit(other);
        Assert.Equal((int)(plain * 1.1f), Now.BaseDamage);
    }

    [Theory]
    [InlineData("Quick Loader", 40, true)]
    [InlineData("Big Bore", 10, false)]
    public void OthersTradeRateForDamage(string name, int rate, bool holds)
    {
        var plain = Now;
        Add(name);
        Assert.Equal((rate, holds), (MathF.Round(Now.RoundsPerMinute), Player.AllowFireHold));
        Assert.Equal(1.05f, Now.RoundsPerMinute * Now.BaseDamage / (plain.RoundsPerMinute * plain.BaseDamage), 0.01f);
    }

    [Fact]
    public void RepairsBeginAfterAWhileWithoutDamageAndEndWithAllOfIt()
    {
        Add("Field Repairs");
        Player.InflictDamage(300, _enemy, null);
        var energy = Player.Energy;
        _match.Step(200);
        Assert.Equal(energy, Player.Energy);
        _match.Step(12);
        Assert.Equal(energy + (int)MathF.Ceiling(0.03f * Player.MaxEnergy), Player.Energy);
        // The next hit lets the wait begin anew.
        Player.InflictDamage(300, _enemy, null);
        energy = Player.Energy;
        _match.Step(200);
        Assert.Equal(energy, Player.Energy);
        _match.Step(1200);
        Assert.True(Player.FullEnergy);
    }

    [Fact]
    public void ADeadlyHitIsSurvivedOnceALife()
    {
        Add("Second Wind");
        Assert.Equal(Player.MaxEnergy - 1, Player.InflictDamage(9999, _enemy, null).Damage);
        Assert.Equal(0, Player.InflictDamage(9999, _enemy, null).Damage);
        _match.Step(62);
        Assert.Equal(1, Player.InflictDamage(9999, _enemy, null).Damage);
        Assert.True(Player.IsDead);
        _match.StepUntil(() => Player.IsAlive);
        Player.InflictDamage(9999, _enemy, null);
        Assert.Equal(1, Player.Energy);
    }

    [Fact]
    public void SomeShellsGiveUpOnAThickSkin()
    {
        var skill = Add("Thick Skin");
        var told = 0;
        skill.Activated += () => told++;
        var weaker = 0;
        for (var i = 0; i < 400; i++)
        {
            Player.FullRecover();
            var damage = Player.InflictDamage(100, _enemy, new ShotDamageSource(Player.StandardAmmo)).Damage;
            Assert.True(damage is 100 or (>= 49 and <= 70));
            weaker += damage < 100 ? 1 : 0;
        }
        Assert.Equal(told, weaker);
        Assert.InRange(weaker, 50, 110);
    }

    private SkillControllerBase Add(string name)
    {
        var skill = GameData.Current.Skills.First(skill => skill.Name == name);
        Player.AddSkill(skill);
        return Player.GetSkill(skill.UniqueId)!;
    }

    private void Hit(TankController target)
    {
        target.FullRecover();
        target.InflictDamage(10, Player, new ShotDamageSource(Player.StandardAmmo));
    }
}
