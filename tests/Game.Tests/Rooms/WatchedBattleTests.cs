using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Staging;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Physics;

namespace Duskroll.Tests.Rooms;

/// <summary>What a player sees and hears of the others in a battle that a room decides.</summary>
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
        ada.Do(() => ada.Host.Scenes.Current.Add(new MapEventTrigger
        {
            Events = [post], Object = { Position = seen.Object.Position + (10 * seen.Object.Forward) }, Components = { new BoxCollider { Size = Vector3.One }, post },
        }));
        Assert.False(Labours());
        Drive(60);
        Assert.Equal(bob.Tank.Velocity, seen.Velocity, 2f);
        Assert.True(Labours());
        Assert.InRange(post.Speed, 5, bob.Tank.MaxSpeed);

        // He lets go of the stick, and then of the whole game, at full speed.
        bob.Do(() => bob.Tank.MoveDirection(Vector2.Zero));
        match.Step(120);
        Assert.Equal(0, seen.Velocity, 0.5f);
        Assert.False(Labours());
        Drive(60);
        match.Forget(bob);
        match.Step(120);
        Assert.Equal(0, seen.Velocity, 0.5f);
        Assert.False(Labours());

        bool Labours() => exhaust.Bursts[^1].Time > 0;

        void Drive(int steps)
        {
            bob.Do(() => bob.Host.Scenes.Find<InputController>()!.Enabled = false);
            bob.Do(() => bob.Tank.MoveDirection(Vector2.UnitY));
            match.Step(steps);
        }
    }

    private static RoomPlayer Join(RoomMatch match, int seat)
    {
        var player = match.Join(seat);
        player.Do(static () => TankVisuals.Register(GameData.Current.Tanks, Host.Current.Get<Templates>()));
        return player;
    }

    private sealed class Post : MapEvent
    {
        public float Speed { get; private set; }

        protected override void RunMapEvent(SceneObject tank, float velocity) => Speed = velocity;
    }
}
