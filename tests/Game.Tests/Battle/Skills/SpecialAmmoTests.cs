/*
 * Checks what special ammo does to the tanks it strikes and to the ground around them, and how
 * bots choose and suffer from it. Each test case has its own match with halted bots, an enemy in
 * an empty place and a player who has all the ammo. Strike registers a hit directly, after which
 * the test looks for the effect's controller in the scene or among the tank's skills. Step then
 * lets the effect run, at 30 steps a second, and most checks compare energy kept just after the
 * strike, so that only the lasting effect is measured.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Battle.View.Effects;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Models;

namespace Duskroll.Tests.Battle.Skills;

/// <summary>The effects of special ammo, in an offline battle.</summary>
public sealed class SpecialAmmoTests : IDisposable
{
    private readonly OfflineMatch _match = new();
    private readonly TankController _enemy;

    public SpecialAmmoTests()
    {
        _match.StopBots();
        foreach (var bot in _match.Bots)
            bot.MoveDirection(Vector2.Zero);
        _enemy = _match.Bots.First(bot => bot.Team != Player.Team);
        // A place without other tanks.
        _enemy.Object.Position = new Vector3(50, 0, 0);
        _match.Step(3);
        // The ammo has to be both in stock and equipped, and this is done before AddAmmoSkill is
        // called.
        foreach (var ammo in GameData.Current.Ammo.Where(ammo => !ammo.Standard))
        {
            Player.UserProfile!.AddAmmo(ammo, 5);
            Player.UserProfile.Profile.EquippedAmmoDatas!.Add(ammo.CreateItem());
        }
        Player.AddAmmoSkill();
    }

    private TankController Player => _match.Player;

    public void Dispose() => _match.Dispose();

    [Theory]
    [InlineData("Fire")]
    [InlineData("Electromagnetic")]
    public void ATankSuffersFromOneOfAKindAtATime(string name)
    {
        Strike(_enemy, name);
        Strike(_enemy, name);
        var ammo = _match.Host.Scenes.FindAll<TimedAmmoController>()[0];
        var before = _enemy.Energy;
        // The whole duration in steps, and five more so that the last damage has surely been
        // dealt.
        _match.Step((int)(ammo.Duration * 30) + 5);
        // One burn for each full interval, as the cast drops an unfinished one, and each rounded
        // up to whole energy. Two effects at once would take twice as much.
        Assert.Equal(
            before - ((int)(ammo.Duration / ammo.DamageInterval) * (int)MathF.Ceiling(ammo.DamageRatio * _enemy.MaxEnergy)), _enemy.Energy);
        Assert.Empty(_match.Host.Scenes.FindAll<SpecialAmmoController>());

        // A new effect starts with a full interval.
        Strike(_enemy, name);
        before = _enemy.Energy;
        // 25 steps are less than one interval, so a loss here would mean that time was carried
        // over from the effect before.
        _match.Step(25);
        Assert.Equal(before, _enemy.Energy);
    }

    [Fact]
    public void AFireKillsForWhoSetIt()
    {
        var kills = Player.UserProfile!.Stats.Kills;
        Strike(_enemy, "Fire");
        // With one point left, the next burn is deadly. It comes from the effect and not from the
        // strike, and must still count as the player's kill.
        _enemy.Energy = 1;
        _match.Step(40);
        Assert.True(_enemy.IsDead);
        Assert.Equal(kills + 1, Player.UserProfile.Stats.Kills);
        Assert.Empty(_match.Host.Scenes.FindAll<SpecialAmmoController>());
    }

    [Theory]
    [InlineData("Fire")]
    [InlineData("Electromagnetic")]
    public void WhatHarmsATankGoesWithIt(string name)
    {
        Strike(_enemy, name);
        Strike(_enemy, "High-Explosive");
        _match.Step(10);
        // Takes the tank away while both effects run. The one bound to the tank must go with it,
        // while the high-explosive fire belongs to the ground and burns on until its own time is
        // over.
        _match.Manager.Unspawn(_enemy.Object);
        _match.Step(2);
        Assert.IsType<HightBoomAmmoController>(Assert.Single(_match.Host.Scenes.FindAll<SpecialAmmoController>()));
        _match.Step(150);
        Assert.Empty(_match.Host.Scenes.FindAll<SpecialAmmoController>());
    }

    [Fact]
    public void BurningGroundHurtsEveryEnemyWhoStandsThere()
    {
        var near = _match.Bots.First(bot => bot.Team != Player.Team && bot != _enemy);
        var mate = _match.Bots.First(bot => bot.Team == Player.Team);
        var place = _enemy.Object.Position;
        // One enemy and one friend stand equally far from the strike, on opposite sides, so only
        // their team can explain a difference.
        near.Object.Position = place + new Vector3(0, 0, 7);
        mate.Object.Position = place - new Vector3(0, 0, 7);
        Strike(_enemy, "High-Explosive");
        var loss = (int)MathF.Ceiling(_match.Host.Scenes.Find<HightBoomAmmoController>()!.DamagePercent * _enemy.MaxEnergy);
        var (struck, other, friend) = (_enemy.Energy, near.Energy, mate.Energy);
        // Long enough for one burn and too short for a second.
        _match.Step(33);
        Assert.Equal((struck - loss, other - loss, friend), (_enemy.Energy, near.Energy, mate.Energy));
        // Leaving the fire ends its damage.
        _enemy.Object.Position = place + new Vector3(0, 0, 20);
        _match.Step(150);
        // The tank that left has lost nothing more. The one that stayed has burnt four times in
        // all, after which the fire is out.
        Assert.Equal((struck - loss, other - (4 * loss)), (_enemy.Energy, near.Energy));
    }

    [Fact]
    public void SmokeBlindsForAWhileAndAnewWithEachShell()
    {
        Strike(_enemy, "Smoke");
        var blind = Assert.IsType<BlindnessDebuffController>(_enemy.GetSkill(BlindnessDebuffController.SkillId));
        var ends = 0;
        blind.Finished += () => ends++;
        // 120 steps are not enough for the smoke to clear, but 240 would be without the second
        // shell. With it, the time runs anew: it still lasts after 120 steps and is over after
        // 152.
        _match.Step(120);
        Strike(_enemy, "Smoke");
        _match.Step(120);
        Assert.Equal(0, ends);
        _match.Step(32);
        Assert.Equal(1, ends);
        // The second shell renews the controller of the first, which stays among the skills even
        // when it has finished.
        Assert.Single(_enemy.CurrentSkills, skill => skill is BlindnessDebuffController);
        Assert.Empty(_match.Host.Scenes.FindAll<SpecialAmmoController>());
    }

    [Fact]
    public void ATankRespawnsWithoutTheSmokeOfItsLastLife()
    {
        // The smoke is shown on the body of the tank, so this enemy needs a real visual before it
        // is struck.
        TankVisuals.Register(GameData.Current.Tanks, _match.Host.Get<Templates>());
        _enemy.SetVisual(_match.Host.Scenes.Current.Add(TankVisuals.Make(new TankDesign())));
        Strike(_enemy, "Smoke");
        _match.Step();
        Assert.NotEmpty(_enemy.TankBody.GetAllBelow<BlindnessEffectClass>());
        // The player is the killer here. The tank dies while it is still blinded, so the effect
        // has to be removed by the death or the respawn and not by its own end.
        _match.Kill(Player, _enemy);
        _match.StepUntil(() => _enemy.IsAlive);
        _match.Step(5);
        Assert.True(_enemy.TankVisual.Visible);
        Assert.Empty(_enemy.TankBody.GetAllBelow<BlindnessEffectClass>());
    }

    [Fact]
    public void BurningTipsBurnWithEveryShellAndNotWithTheirOwnFire()
    {
        Player.AddSkill(GameData.Current.Skills.First(skill => skill.Name == "Burning Tips"));
        Strike(_enemy, "Standard");
        Assert.Single(_match.Host.Scenes.FindAll<FlameAmmoController>());
        // Within 40 steps the fire has burnt the tank at least once, as in the test where it
        // kills. That damage must not be taken for another shell that sets a fire.
        _match.Step(40);
        Assert.Single(_match.Host.Scenes.FindAll<FlameAmmoController>());
    }

    /// <summary>Bots choose the ammo with the most effect at this distance, as long as they have any.</summary>
    [Theory]
    [InlineData(45, "Long Range", "Short Range", "Long Range")]
    [InlineData(12, "Short Range", "Short Range", "Long Range")]
    [InlineData(12, "Fire", "Fire", "Long Range")]
    [InlineData(12, "Smoke", "Smoke")]
    [InlineData(12, "Standard", "Long Range")]
    public void ABotTakesWhatSuitsTheShot(float distance, string chosen, params string[] stock)
    {
        // The choice is asked for directly, so it doesn't matter that the bots are stopped. With
        // only Long Range in stock, a bot 12 units away falls back on Standard.
        var bot = _enemy.Get<AIController>()!;
        foreach (var name in stock)
            _enemy.UserProfile!.AddAmmo(Find(name), 1);
        _enemy.Object.Position = Player.Object.Position + new Vector3(distance, 0, 0);
        Assert.Equal(chosen, bot.GetBestAmmoForTarget(Player).Name);
    }

    [Fact]
    public void ABotLosesSightInSmoke()
    {
        // Leaves the player as the only target, or the bot could find one of his team mates
        // instead.
        foreach (var mate in _match.Bots.Where(bot => bot.Team == Player.Team))
            mate.Energy = 0;
        var bot = _enemy.Get<AIController>()!;
        (Player.Object.Position, _enemy.Object.Position) = (new Vector3(0, 0, 30), new Vector3(35, 0, 30));
        _match.Step();
        Strike(_enemy, "Smoke");
        Assert.Null(bot.FindBestTarget(allDirections: true));
        // Longer than the 152 steps after which the smoke is known to be over.
        _match.Step(160);
        Assert.Equal(Player, bot.FindBestTarget(allDirections: true));
    }

    /// <summary>
    /// Registers a hit on the side of the target as if the player had fired, so no shell has to fly
    /// or be aimed. The effect exists when this returns, without a step.
    /// </summary>
    private void Strike(TankController target, string ammo)
    {
        target.ServerRegisterUserShot(Player, Find(ammo), target.Object.Position, Vector3.UnitX, TankController.TankArea.Side);
    }

    /// <summary>
    /// Throws when the content has no ammo of that name, so a renamed one fails here and not in a
    /// later check.
    /// </summary>
    private static AmmoData Find(string name) => GameData.Current.Ammo.First(ammo => ammo.Name == name);
}
