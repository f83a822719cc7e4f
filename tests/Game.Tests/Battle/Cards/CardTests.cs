/*
 * Power-up cards are played in a whole offline match whose bots are stopped, so that only the
 * tests move, shoot or heal. Play finds a card by name and uses it through the match manager, for
 * the player unless another tank is given. Shoot deals damage through the same calls as a hit and
 * returns what the effects leave of it. Tests then step the match, 30 steps to a second, and
 * compare the tanks' effects, attributes and energy with those from before the card.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Tests.Battle.Cards;

/// <summary>The effects of power-up cards, in an offline battle.</summary>
public sealed class CardTests : IDisposable
{
    private readonly OfflineMatch _match = new();
    private readonly TankController _enemy;
    private readonly TankController _mate;

    public CardTests()
    {
        // The templates of the visual effects are registered before any card is played, as some
        // tests look for the parts that they add to a tank.
        BattleEffects.Register(_match.Host.Get<Templates>());
        _match.StopBots();
        (_enemy, _mate) = (_match.Bots.First(bot => bot.Team != Player.Team), _match.Bots.First(bot => bot.Team == Player.Team));
        Player.Object.Position = new Vector3(0, 0, 30);
        _enemy.Object.Position = new Vector3(20, 0, 30);
        // A few steps let the tanks settle at their new places.
        _match.Step(3);
    }

    private TankController Player => _match.Player;

    public void Dispose() => _match.Dispose();

    /// <summary>Each card has an effect, names its duration if it lasts, and leaves nothing behind.</summary>
    [Fact]
    public void EveryCardEnds()
    {
        var effects = Player.Effects;
        // The state before any card. It is compared after each one, so a leftover is blamed on the
        // card that caused it.
        var plain =
            (Player.CurrentAttributes, effects.ArmorModifier.Current, effects.MovementModifier.Current, effects.EMP, effects.UAV);
        var parts = Player.TankBody.Children.Count;
        foreach (var card in GameData.Current.Cards.Where(card => card.ToSpawn!.Make().Get<PowerUpControllerBase>() != null))
        {
            // The clock is set back for each card, so that the time of this long loop doesn't add
            // up.
            _match.Host.Scenes.Find<GameStatus>()!.GameTime = 100;
            var ended = 0;
            var powerUp = Play(card.Name);
            // The end must be reported exactly once: 0 means that the card stayed, 2 that it ended
            // twice.
            powerUp.Controller!.EventDestroyed += () => ended++;
            // The frozen shell has no time limit, so a miss ends it.
            if (powerUp.Controller is FrozenAmmoPowerUpController)
                Player.MissedHit();
            // The loadout and the card's button would show a time that means nothing.
            var isInstant =
                powerUp.Controller is MomentaryPowerUpController or AirstrikePowerUpController or ExterminationPowerUpController;
            // The name is on both sides only to appear in the message when the check fails.
            Assert.Equal((card.Name, isInstant), (card.Name, powerUp.Time == 0));
            // The smoke of an airstrike needs eight seconds.
            _match.Step((int)(MathF.Max(powerUp.Time + 4, 9) * 30));
            Assert.True(ended == 1, card.Name);
            // Supplies may have been picked up, and their boost lasts for twenty seconds.
            if (card.Name == "Supply Drop")
                _match.Step(21 * 30);
            Assert.Equal(
                (card.Name, plain),
                (card.Name,
                    (Player.CurrentAttributes, effects.ArmorModifier.Current, effects.MovementModifier.Current, effects.EMP, effects.UAV)));
            Assert.False(Player.Effects.IsCloaked);
            // Effects on the tank may need a moment to fade, so their parts get up to five seconds
            // to disappear.
            _match.StepUntil(() => Player.TankBody.Children.Count == parts, seconds: 5);
        }
    }

    [Fact]
    public void AShieldHalvesDamageAndEndsTheSoonerForIt()
    {
        var shield = Play("Shield").Controller!;
        Assert.Equal(50, Shoot(_enemy, Player, 100));
        // No step has run since the card was played, so the hit alone has moved the timer on by a
        // second.
        Assert.Equal(1, shield.Timer, 0.001f);
        // Each shield has its own duration.
        Play("Respawn Shield");
        Assert.Equal(0, Shoot(_enemy, Player, 100));
        // 95 steps are a little over three seconds. The Respawn Shield is over by then, and the
        // older Shield still halves the damage.
        _match.Step(95);
        Assert.Equal(50, Shoot(_enemy, Player, 100));
        _match.Step(8 * 30);
        Assert.True(shield.Destroyed);
        Assert.Equal(100, Shoot(_enemy, Player, 100));
    }

    [Fact]
    public void NitroIsFasterAndPenetrationHitsHarder()
    {
        var damage = Player.CurrentAttributes.BaseDamage;
        var (nitro, penetration) = (Play("Nitro").As<SupportCardData>(), Play("Penetration").As<SupportCardData>());
        Assert.Equal(nitro.MovementIncrease, Player.Effects.MovementModifier.Current);
        // The cast cuts off the fraction, just as the attribute is expected to.
        Assert.Equal((int)(damage * (1 + penetration.DamageIncrease)), Player.CurrentAttributes.BaseDamage);
        // The tank's destruction ends its cards.
        _match.Kill(_enemy, Player);
        _match.Step(2);
        Assert.Equal((0, damage), (Player.Effects.MovementModifier.Current, Player.CurrentAttributes.BaseDamage));
    }

    /// <summary>Nitro may start before the tank's model has loaded.</summary>
    [Fact]
    public void ACardIsSeenOnAModelThatComesLater()
    {
        Play("Nitro");
        _match.Step(3);
        // The order is the point here: the model arrives when Nitro is already running, and the
        // effect must still be attached to it.
        Player.SetVisual(_match.Host.Scenes.Current.Add(TankVisuals.Make(new TankDesign())));
        _match.Step(3);
        Assert.Contains(Player.TankBody.GetAllBelow<ParticleEffect>(), effect => effect.Name == "Slipstream");
    }

    [Fact]
    public void TheNextHitFreezesUntilItsTimeIsOverOrItIsThawed()
    {
        // The damage without the card, to compare with before and after the frozen shell.
        var damage = NextShot();
        var (played, steps) =
            (Play("Frozen Ammo"), 30 * (int)((SupportCardData)GameData.Current.Cards.First(data => data.Name == "Frozen Ammo")).Duration);
        var card = played.Controller!;
        // The loadout shows the card's time.
        Assert.Equal(steps, 30 * played.Time);
        // 20 seconds without a shot don't use up the bonus, since the card's time starts with the
        // hit.
        _match.Step(600);
        Assert.Equal((int)(damage * (1 + played.As<SupportCardData>().DamageIncrease)), NextShot());
        Shoot(Player, _enemy, 10);
        Assert.Equal((true, damage), (_enemy.Effects.IsFrozen, NextShot()));
        // Five steps before the end the enemy is still frozen, and ten steps later, five past the
        // end, it is free and the card is gone.
        _match.Step(steps - 5);
        Assert.True(_enemy.Effects.IsFrozen);
        // The card's button counts down from the hit on.
        Assert.Equal((steps - 5) / 30f, card.Timer, 0.05f);
        _match.Step(10);
        Assert.True(!_enemy.Effects.IsFrozen && card.Destroyed);

        Play("Frozen Ammo");
        Shoot(Player, _enemy, 10);
        Assert.NotNull(_enemy.TankBody.Find("Ice"));
        // The frozen tank plays Recovery itself, which thaws it and removes the ice from its
        // model.
        Play("Recovery", _enemy);
        _match.Step(2);
        Assert.False(_enemy.Effects.IsFrozen);
        Assert.Null(_enemy.TankBody.Find("Ice"));
        // A miss uses up the effect.
        card = Play("Frozen Ammo").Controller!;
        Player.MissedHit();
        _match.Step();
        Assert.True(card.Destroyed);
        Shoot(Player, _enemy, 10);
        Assert.False(_enemy.Effects.IsFrozen);

        // Only calculates the damage. It can be called at any time without using up the frozen
        // shell, as the hit that follows line by line above still freezes.
        int NextShot() => _enemy.CalculateDamage(Player, _match.Manager.StandardAmmo, default, 10);
    }

    /// <summary>Its bonus lasts until the player shoots: drones and airstrikes would have it all the time.</summary>
    [Fact]
    public void AFrozenShellIsNoHelpToOtherCards()
    {
        var plain = Hit();
        Play("Frozen Ammo");
        Assert.Equal(plain, Hit());

        int Hit()
        {
            // Both hits start from full energy, so the energy that is missing afterwards is the
            // damage.
            _enemy.FullRecover();
            _match.Manager.PowerUpHit(Player, _enemy, 0.5f, id: 1);
            return _enemy.MaxEnergy - _enemy.Energy;
        }
    }

    [Fact]
    public void AFreezeEndsWithWhoLeaves()
    {
        var card = Play("Frozen Ammo").Controller!;
        Shoot(Player, _enemy, 10);
        _match.Step(5);
        // The frozen tank leaves the match altogether, so nobody is left to thaw, and the card
        // must still end.
        _match.Manager.Unspawn(_enemy.Object);
        _match.Step(2);
        Assert.True(card.Destroyed);
    }

    [Fact]
    public void RecoveryHelpsTheLivingAlone()
    {
        Player.Energy = Player.MaxEnergy / 2;
        var repaired = Play("Recovery").As<DefenseCardData>().HealthRecoverFraction;
        // The repaired part is rounded up, and half of the energy leaves room for it. Below, one
        // point under the maximum shows that healing stops at full energy.
        Assert.Equal((Player.MaxEnergy / 2) + (int)MathF.Ceiling(repaired * Player.MaxEnergy), Player.Energy);
        Player.Energy = Player.MaxEnergy - 1;
        // With only 10 energy, the teammate can take the whole healing without reaching its limit.
        _mate.Energy = 10;
        var dead = _match.Bots.First(bot => bot.Team == Player.Team && bot != _mate);
        _match.Kill(_enemy, dead);
        var healed = Play("Full Recovery").As<DefenseCardData>().HealthRecoverFraction;
        Assert.Equal(10 + (int)MathF.Ceiling(healed * _mate.MaxEnergy), _mate.Energy);
        // Without a team, the legendary card is no worse than the common one.
        Assert.True(healed >= repaired);
        Assert.True(Player.FullEnergy && dead is { IsDead: true, Energy: <= 0 });
    }

    [Fact]
    public void JammersAndScoutsActOnTheMinimapsThatTheyConcern()
    {
        Play("Radio Jammer");
        Play("Reconnaissance", _enemy);
        _match.Step(2);
        Assert.Equal((0, 0), (Player.Effects.EMP, Player.Effects.UAV));
        // The player's jammer raises EMP on the enemy, and the enemy's scout raises its own UAV.
        // The teammate's count stays 0.
        Assert.Equal((1, 1, 0), (_enemy.Effects.EMP, _enemy.Effects.UAV, _mate.Effects.EMP));
        Play("Radio Jammer", _enemy);
        Play("Radio Jammer", _enemy);
        Play("Reconnaissance");
        _match.Step(2);
        // EMP and UAV are counters, not switches. Two jammers give 2, so the end of one wouldn't
        // clear the other.
        Assert.Equal((2, 1), (Player.Effects.EMP, Player.Effects.UAV));
        // The effect outlasts the tank that played the card.
        _match.Kill(Player, _enemy);
        _match.Step(8 * 30);
        Assert.Equal(2, Player.Effects.EMP);
    }

    [Fact]
    public void ACloakedTankIsSeenAgainWithTheLastCloak()
    {
        Play("Cloak");
        _match.Step(60);
        var time = Play("Cloak").Time;
        // The second cloak starts 2 s after the first. With a duration of T, this step ends five
        // steps after T for the first and almost 2 s before it for the second. The next 60 steps
        // take the second past its end too.
        _match.Step((int)((time - 2) * 30) + 5);
        Assert.True(Player.Effects.IsCloaked);
        _match.Step(60);
        Assert.False(Player.Effects.IsCloaked);
    }

    [Fact]
    public void SomethingFallsFromTheSky()
    {
        Play("Supply Drop");
        _match.Step(2);
        var item = Assert.Single(_match.Host.Scenes.FindAll<Item>());
        // The height is left out because the item is still falling.
        Assert.Equal((Player.Object.Position.X, Player.Object.Position.Z), (item.Object.Position.X, item.Object.Position.Z));
        // Bots can collect the supplies, and they are removed at the match's end.
        Assert.Contains(item, _match.Manager.GetAllSpawnedItems());
        Utils.FindTypeTag<LootSpawner>()!.ClearAll();
        _match.Step();
        Assert.False(item.Exists());
    }

    /// <summary>
    /// Uses the card for the given tank or the player. The name must match a card in the game data,
    /// or First throws.
    /// </summary>
    private PowerUp Play(string name, TankController? tank = null) =>
        _match.Manager.UsePowerUp(GameData.Current.Cards.First(card => card.Name == name), tank ?? Player)!;

    /// <summary>Damage that remains after all effects.</summary>
    private int Shoot(TankController from, TankController to, int damage)
    {
        // Refills the energy first, so a row of shots can't destroy the target. InflictDamage then
        // tells what the effects leave, for example 50 of 100 behind a Shield, and
        // ClientReceiveShot passes this on as a received shot.
        to.FullRecover();
        var left = to.InflictDamage(damage, from, new ShotDamageSource(_match.Manager.StandardAmmo)).Damage;
        to.ClientReceiveShot(from, _match.Manager.StandardAmmo, left, to.Object.Position, Vector3.UnitY, default);
        return left;
    }
}
