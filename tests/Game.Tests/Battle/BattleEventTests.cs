/*
 * Feeds network events to the manager of a simulated battlefield and checks what they do to the
 * tanks and what the display is told. The constructor places the player as Tank 0 and an enemy 40
 * units away as Tank 1, then clears the messages that placing them caused, so a test sees only
 * those of its own events.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Tests.Battle;

public sealed class BattleEventTests : IDisposable
{
    private readonly Battlefield _field = new();
    private readonly TankController _player;
    private readonly TankController _enemy;

    public BattleEventTests()
    {
        _player = _field.Place(Vector3.Zero, isPlayer: true);
        _enemy = _field.Place(new Vector3(0, 0, 40), team: GameTeam.B);
        _field.Hud.Told.Clear();
    }

    private TankNetworkManager Manager => _field.Manager;

    public void Dispose() => _field.Dispose();

    [Theory]
    [InlineData(0, "Score")]
    [InlineData(1, "DoubleKill Score")]
    [InlineData(3, "QuadKill Score")]
    [InlineData(5, "MultiKill Score")]
    public void AKillOfThePlayerIsPraised(int combo, string praise)
    {
        Manager.OnKilled(new KillEvent(_player.UserId, _enemy.UserId) { ComboMultiplier = combo, Score = 30 });
        // Messages about bars are left out. The others must come in this order, with the praise
        // before the report of the kill.
        Assert.Equal([.. praise.Split(' '), "Tank 0 killed Tank 1"], _field.Hud.Told.Where(t => !t.Contains("bar")));
        Assert.True(_enemy.IsDead);
        Assert.Equal(1, _player.ComboMultiplier);
    }

    /// <summary>
    /// The first kill pays and sets WhoKilledMe back to -1, so the second finds nobody to take
    /// revenge on.
    /// </summary>
    [Fact]
    public void RevengeIsPaidOnce()
    {
        _player.WhoKilledMe = _enemy.UserId;
        Manager.OnKilled(new KillEvent(_player.UserId, _enemy.UserId));
        Manager.OnKilled(new KillEvent(_player.UserId, _enemy.UserId));
        Assert.Single(_field.Hud.Told, "Revenge");
        Assert.Equal(-1, _player.WhoKilledMe);
    }

    [Fact]
    public void AShotIsShownOnceAndToTheOthersToo()
    {
        // In this list, the shot at the player isn't counted, the one at the enemy is, and the one
        // at the unknown tank 99 is passed over. The player's hit counts when OnShotReceived gets
        // it.
        var shots = new NetworkMessageList<WorldEvent>
        {
            new WorldEvent { Kind = WorldEvent.Type.TankShot, WhoId = _enemy.UserId, TargetId = _player.UserId, HitDamage = 10 },
            new WorldEvent { Kind = WorldEvent.Type.TankShot, WhoId = _player.UserId, TargetId = _enemy.UserId, HitDamage = 10 },
            new WorldEvent { Kind = WorldEvent.Type.TankShot, WhoId = _player.UserId, TargetId = 99 },
        };
        Manager.OnWorldEvents(shots);
        Assert.Equal((0, 1), (_player.TimesHit, _enemy.TimesHit));
        Manager.OnShotReceived(shots[0]);
        Assert.Equal((1, 400), (_player.TimesHit, _player.Energy));
    }

    [Fact]
    public void WhoLeftIsFoundNoMore()
    {
        Manager.Unspawn(_enemy.Object);
        Assert.Null(Manager.TankControllerFromId(_enemy.UserId));
        // A late kill event can name a tank that has left. It must cause no message and no error.
        Manager.OnKilled(new KillEvent(_player.UserId, _enemy.UserId));
        Assert.Equal(["Tank 1 left"], _field.Hud.Told);
    }

    [Fact]
    public void ThePlayersSideIsAlwaysA()
    {
        // A field of its own is needed, as the player of the shared one isn't on team B. Here the
        // teams are swapped for display, so the player's B is shown as A.
        using var field = new Battlefield();
        field.Place(Vector3.Zero, team: GameTeam.A);
        field.Place(new Vector3(0, 0, 20), team: GameTeam.B, isPlayer: true);
        field.Place(new Vector3(0, 0, 40), team: GameTeam.B);
        Assert.Equal([GameTeam.B, GameTeam.A, GameTeam.A], [field.Hud.Sides[0], field.Hud.Sides[1], field.Hud.Sides[2]]);
        Assert.True(field.Manager.ClientState.Started);
    }
}
