/*
 * Checks skills on the server's copy of a player's tank. The constructor joins one client, waits
 * for eight tanks, stops the bots, picks an enemy and waits until no power-up is left, so a
 * power-up seen later comes from the skill. A test then calls Learn, hits tanks through Shoot or
 * Destroy, and steps the match to let effects start or run out.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;

namespace Duskroll.Tests.Rooms;

/// <summary>Skills that trigger power-ups do so on the room server.</summary>
public sealed class RoomSkillTests : IDisposable
{
    private readonly RoomMatch _match = new(seats: 1);
    private readonly RoomPlayer _ada;
    private readonly TankController _enemy;

    public RoomSkillTests()
    {
        _ada = _match.Join(0);
        _match.StepUntil(() => _ada.TrueTank != null && _match.Match.Count == 8);
        _match.StopBots();
        _enemy = _match.Match.ValidBotControllers.First(bot => bot.Team != Tank.Team);
        // Spawn protection has ended.
        _match.StepUntil(() => _match.Room.Host.Scenes.FindAll<PowerUpControllerBase>().Count == 0);
    }

    /// <summary>
    /// Looked up anew at each use, by way of the client's tank. It is null until the constructor's
    /// first wait is over.
    /// </summary>
    private TankController Tank => _ada.TrueTank!;

    public void Dispose() => _match.Dispose();

    [Fact]
    public void ATankWithAHeadStartEntersFastAndOnlyOnce()
    {
        Learn("Head Start");
        _match.Step(5);
        Assert.True(Tank.Effects.MovementModifier.Current > 0);
        // The client predicts the same speed.
        Assert.Equal(Tank.Effects.MovementModifier.Current, _ada.Tank!.Effects.MovementModifier.Current);
        // The skill belongs to the first entry, so the tank has to die and respawn without getting
        // the speed again.
        Destroy(Tank, _enemy);
        _match.StepUntil(() => Tank.IsAlive);
        _match.Step(5);
        Assert.Equal(0, Tank.Effects.MovementModifier.Current);
    }

    [Fact]
    public void AHitTankVanishesForAMomentAndAgainWithALaterHit()
    {
        Learn("Reflex");
        // The second shot of a round hits a cloaked tank and must not add a second cloak.
        // Recovering keeps the tank alive, and 90 steps outlast the effect.
        for (var times = 0; times < 2; times++)
        {
            Shoot(Tank, _enemy);
            Tank.FullRecover();
            Shoot(Tank, _enemy);
            Tank.FullRecover();
            Assert.True(Tank.Effects.IsCloaked);
            Assert.Single(_match.Room.Host.Scenes.FindAll<CloakPowerUpController>());
            _match.Step(90);
            Assert.False(Tank.Effects.IsCloaked);
        }
    }

    [Fact]
    public void ADestroyedEnemyIsWorthEnergy()
    {
        Learn("Trophy Hunter");
        Tank.Energy = 100;
        Destroy(_enemy, Tank);
        Assert.True(Tank.Energy > 100);
    }

    private void Learn(string name)
    {
        using var _ = _match.Room.Host.Enter();
        Tank.AddSkill(GameData.Current.Skills.First(skill => skill.Name == name));
    }

    private void Shoot(TankController target, TankController by)
    {
        using var _ = _match.Room.Host.Enter();
        // Registers the hit directly at the target's position, so neither aim nor flight time
        // matters.
        target.ServerRegisterUserShot(by, by.StandardAmmo, target.Object.Position, Vector3.UnitX, TankController.TankArea.Side);
    }

    private void Destroy(TankController target, TankController by)
    {
        target.Energy = 1;
        Shoot(target, by);
    }
}
