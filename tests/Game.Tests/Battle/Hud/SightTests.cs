/*
 * Checks the gun sight, its fixed mark and the scope's texts in a battle that is drawn and stepped
 * by the test. A SeenBattle hosts the scene: tanks are placed first, widgets are fetched by name,
 * and input is forced or posted before time runs on. Pass moves the battle on by seconds, while
 * Player.Step gives exact frames, which the tests of smooth movement need. Those tests measure the
 * sight's way frame by frame and compare it with the frame before.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Tests.Battle.Hud;

public sealed class SightTests
{
    /// <summary>
    /// A bonus of 0.35 gives the same red as 9, so the blend stops at its end colour. Without
    /// canFire only the alpha changes, from FF to 80, about half.
    /// </summary>
    [Theory]
    [InlineData(0, true, "#EAF0F2FF")]
    [InlineData(0, false, "#EAF0F280")]
    [InlineData(0.35, true, "#E5484DFF")]
    [InlineData(9, true, "#E5484DFF")]
    [InlineData(-0.35, true, "#93A4AEFF")]
    public void TheSightsColourTellsWhatAShotWouldDo(float bonus, bool canFire, string color) =>
        Assert.Equal(color, SightAim.InterpolateSightColor(bonus, canFire).ToString());

    // The test's camera always looks north.
    [Fact]
    public void AMarkStaysWhereTheTurningGunWillStop()
    {
        using var battle = new SeenBattle();
        battle.Place(new(0, 0, -3), isPlayer: true);
        var (mark, input) = (battle.Get<FixedSight>("SightAimFixed"), battle.Host.Scenes.Find<InputController>()!);
        battle.Pass(1);
        // The mark is invisible while the gun is at rest, and again once the aim is back at 0. It
        // shows only during the turn between.
        Assert.Equal(0, mark.Alpha);
        input.ForceInput(20, false);
        battle.Pass(2);
        Assert.True(mark.Alpha > 0.5f);
        Assert.Equal(Camera.Main!.WorldToScreen(new(0, 2, 100)).X, mark.Object.Position.X, 1f);
        input.ForceInput(0, false);
        battle.Pass(2);
        Assert.Equal(0, mark.Alpha);
    }

    [Fact]
    public void TheSightMovesInEachFrameOfAFastScreen()
    {
        using var battle = new SeenBattle();
        battle.Place(new(0, 0, -3), isPlayer: true);
        var sight = battle.Get<SightAim>("SightAim");
        battle.Pass(1);
        battle.Host.Scenes.Find<InputController>()!.ForceInput(20, false);
        // A short wait gets the turn under way, but is too short to finish it. A finished turn
        // would leave the sight still and fail the loop.
        battle.Pass(0.06f);
        // At 144 frames a second some frames hold no physics step. A sight that followed only the
        // steps would stand still in those, so eight frames in a row must each move it.
        for (var i = 0; i < 8; i++)
        {
            var before = sight.Object.Position.X;
            battle.Player.Step(1, 1 / 144.0);
            Assert.NotEqual(before, sight.Object.Position.X);
        }
    }

    /// <summary>Another tank's respawn doesn't matter.</summary>
    [Fact]
    public void TheSightMovesAsFarInEachFrame()
    {
        using var battle = new SeenBattle();
        battle.Place(new(0, 0, -3), isPlayer: true);
        // The killed tank needs a spawn point of its team to come back to while the sight is being
        // measured.
        battle.Manager.SpawnPoints.Add(battle.Host.Scenes.Current.Add(new TankSpawnPoint(GameTeam.A)));
        var other = battle.Place(new(0, 0, -50));
        other.ServerRegisterUserKilled(null);
        var sight = battle.Get<SightAim>("SightAim");
        battle.Pass(1);
        battle.Host.Scenes.Find<InputController>()!.ForceInput(90, false);
        battle.Pass(0.3f);
        var (place, last) = (sight.Object.Position.X, 0f);
        for (var i = 0; i < 16; i++)
        {
            if (i == 8)
                other.InstantRespawnTime();
            battle.Player.Step(1, 1 / 60.0);
            var way = sight.Object.Position.X - place;
            // The first frame has nothing to be compared with, as last is still 0. After that, two
            // neighbouring frames may differ by 3 pixels at most, also around frame 8, when the
            // other tank respawns.
            if (i > 0)
                Assert.Equal(last, way, 3f);
            (place, last) = (sight.Object.Position.X, way);
        }
        // Without this the test could pass although no respawn took place in the measured frames.
        Assert.True(other.IsAlive);
    }

    /// <summary>With Nitro, fast tanks drive more than a metre in each physics step.</summary>
    [Fact]
    public void TheSightKeepsUpWithABoostedTank()
    {
        using var battle = new SeenBattle();
        var player = battle.Place(new(0, 0, -3), isPlayer: true);
        player.Effects.MovementModifier.Put(0, 3);
        battle.Host.Get<Devices>().Post(InputEvent.KeyDown(Key.W));
        battle.Pass(2);
        var sight = player.Object.Find("aim")!;
        var (place, last) = (sight.Position.Z, 0f);
        for (var i = 0; i < 8; i++)
        {
            battle.Player.Step(1, 1 / 60.0);
            var way = sight.Position.Z - place;
            if (i > 0)
                Assert.Equal(last, way, 0.1f);
            (place, last) = (sight.Position.Z, way);
        }
        // Between 0.5 and 1 m a frame at 60 frames a second is 30 to 60 m/s. This proves that the
        // boost was at work, since a slow or standing tank would also pass the loop.
        Assert.InRange(last, 0.5f, 1);
    }

    [Fact]
    public void FriendsAndDistancesAreTold()
    {
        using var battle = new SeenBattle();
        var player = battle.Place(new(0, 0, -3), isPlayer: true);
        var other = battle.Place(new(0, 0, 41), GameTeam.B);
        var sight = battle.Get<SightAim>("SightAim");
        battle.Player.Step(2);
        Assert.Same(other, battle.Hud.AimingAt()!.GetAbove<TankController>());
        // An enemy under the sight has no distance text until the scope is on.
        Assert.Equal((false, null), (sight.IsOnFriend, sight.DistanceText));
        var input = battle.Host.Scenes.Find<InputController>()!;
        input.ScopePress();
        battle.Player.Step();
        Assert.Equal("40m", sight.DistanceText);
        Assert.Equal("1x", battle.Get<Label>("ScopeText").Text);
        Assert.Equal("Right mouse button: closer, then back. Esc: back", battle.Get<Label>("ScopeOut").Text);
        // At the highest level another right click can't go closer, so the hint must drop that
        // half of its text.
        input.SetScope(player.MaxScopeLevel);
        Assert.Equal("Right mouse button or Esc: back", battle.Get<Label>("ScopeOut").Text);
        // The enemy goes behind the player and a tank of the player's own side takes its place.
        // The scope is still on, so the missing distance is due to the friend.
        other.Object.Position = new(0, 0, -100);
        battle.Place(new(0, 0, 30));
        battle.Player.Step(2);
        Assert.Equal((true, null), (sight.IsOnFriend, sight.DistanceText));
        player.Object.Angles = default;
    }

    /// <summary>The first battle tells of the scope after twenty seconds.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoHasFoundTheScopeNeedsNoHint(bool hasFound)
    {
        using var battle = new SeenBattle(battles: 0);
        battle.Place(default, isPlayer: true);
        var input = battle.Host.Scenes.Find<InputController>()!;
        if (hasFound)
            input.ScopePress();
        battle.Pass(1);
        // Both cases wait without the scope, so only having used it before can make the
        // difference. The wait comes to 21 s, just past the twenty.
        input.DeactivateScope();
        battle.Pass(20);
        Assert.Equal(!hasFound, battle.Get<Widget>("ScopeTutorial").Active);
    }
}
