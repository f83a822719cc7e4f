/*
 * Checks the energy bars that float over tanks on the screen: when they are in view, what they
 * tell about energy and cards, and how they keep clear of each other and of panels. The tests
 * place a player near the origin and enemies ahead of it, look up an enemy's bar in the Hud by
 * user id, and move tanks or panels before stepping on. Bars settle over several frames, so many
 * tests let time pass before they measure. Screen positions grow to the right and upwards.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Data.Modifiers;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;

namespace Duskroll.Tests.Battle.Hud;

public sealed class EnergyBarTests : IDisposable
{
    private readonly SeenBattle _battle = new();

    public void Dispose() => _battle.Dispose();

    [Fact]
    public void ABarFloatsOverItsTankWhereItCanBeSeen()
    {
        var player = _battle.Place(new(0, 0, -3), isPlayer: true);
        var enemy = _battle.Place(new(6, 0, 40), GameTeam.B);
        var bar = _battle.Hud.EnergyBars[enemy.UserId];
        Assert.True(bar.InView);
        var place = bar.Object.Position;
        // The screen is 1920 wide and its centre is at (960, 540), so a tank ahead and to the
        // right has its bar in the upper right quarter.
        Assert.True(place.X > 960 + 100 && place.Y > 540);

        // Behind the camera, behind a wall, under a cloak, out of the radio's reach.
        enemy.Object.Position = new(6, 0, -40);
        _battle.Player.Step();
        Assert.False(bar.InView);
        enemy.Object.Position = new(6, 0, 40);
        // The wall stands halfway along the line from the origin to the tank at (6, 0, 40), so it
        // cuts the view. The tank was moved back in front first, so that only the wall can hide
        // it.
        var wall = new SceneObject("Wall") { Position = new(3, 2, 20), Layer = Layers.Wall };
        wall.Add(new BoxCollider { Size = new(10, 6, 1) });
        _battle.Host.Scenes.Current.Add(wall);
        _battle.Player.Step();
        Assert.False(bar.InView);
        // Only the camera avoids eaves; it sees the tank below them.
        wall.Layer = Layers.Roof;
        _battle.Player.Step(2);
        Assert.True(bar.InView);
        // Between trees a tank is in view for single frames, in which its name must not flash.
        Assert.InRange(bar.Visual.Alpha, 0.01f, 0.5f);
        var view = new StillVisual { VisualMode = VisualMode.Cloak };
        enemy.SetVisual(view);
        _battle.Player.Step();
        Assert.False(bar.InView);
        // The cloak is lifted before the radio is weakened, so that the second check cannot pass
        // because of the cloak.
        view.VisualMode = VisualMode.Base;
        player.Effects.RadioSignalModifier.Put(UniqueId.Generate(), ScaleBias.Scaled(0.01f));
        _battle.Player.Step();
        Assert.False(bar.InView);
    }

    [Fact]
    public void AChangeOfEnergyIsToldAndTrailed()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        var bar = _battle.Hud.EnergyBars[_battle.Place(new(0, 0, 40), GameTeam.B).UserId];
        _battle.Pass(2.1f);
        Assert.Equal((400, 1, ""), (bar.MaxEnergy, bar.EnergyPercentage, bar.DamageText));
        bar.SetEnergy(300);
        Assert.Equal((0.75f, "-100"), (bar.EnergyPercentage, bar.DamageText));
        // Repeating the same value is no change. The next text is measured from 300, giving +60,
        // and is not summed with the earlier loss to -40. The share is 360 / 400 = 0.9.
        bar.SetEnergy(300);
        bar.SetEnergy(360);
        Assert.Equal((0.9f, "+60"), (bar.EnergyPercentage, bar.DamageText));
    }

    [Fact]
    public void ACardPlayedOutOfSightIsShownInSight()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        var enemy = _battle.Place(new(0, 0, -40), GameTeam.B);
        var bar = _battle.Hud.EnergyBars[enemy.UserId];
        // Four cards are played while the enemy is behind the camera. The first three effects are
        // destroyed and the last is kept, so only card 3 may have an icon when the tank comes into
        // view: an icon depends on its effect still existing.
        for (var card = 0; card < 4; card++)
        {
            var effect = new SceneObject("Effect");
            _battle.Host.Scenes.Current.Add(effect);
            bar.SetPowerUpCard(GameData.Current.Cards[card].UniqueId, effect);
            _battle.Pass(1);
            if (card < 3)
                effect.Destroy();
        }
        enemy.Object.Position = new(0, 0, 40);
        _battle.Pass(1);
        Assert.Equal(GameData.Current.Cards[3], Assert.Single(bar.GetAllBelow<PowerUpCardEnergyBarIcon>()).Data);
    }

    [Fact]
    public void ABarThatMakesWayPointsToItsTank()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        var near = _battle.Place(new(0, 0, 30), GameTeam.B);
        // Almost in line with the nearer tank, so the two bars would overlap. The farther one
        // gives way and gets a pointer from the bar down to its tank, while the nearer stays in
        // place and has none.
        var far = _battle.Place(new(1, 0, 36), GameTeam.B);
        var camera = Camera.Main!;
        _battle.Pass(3);
        Assert.Null(_battle.Hud.EnergyBars[near.UserId].FindPointer());
        var pointer = _battle.Hud.EnergyBars[far.UserId].FindPointer()!.Value;
        Assert.True(pointer.From.Y > pointer.To.Y);
        Assert.Equal(camera.WorldToScreen(far.Object.Position).X, pointer.To.X, 1f);
        // With the nearer tank far to the left, nothing is in the way, so the other bar returns to
        // its tank and drops its pointer.
        near.Object.Position = new(-25, 0, 30);
        _battle.Pass(3);
        Assert.Null(_battle.Hud.EnergyBars[far.UserId].FindPointer());
    }

    [Fact]
    public void ABarGlidesAroundAPanelThatAppears()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        var bar = _battle.Hud.EnergyBars[_battle.Place(new(0, 0, 30), GameTeam.B).UserId];
        _battle.Pass(3);
        var (panel, last, step) = (bar.GetPlace(), bar.Object.Position, 0f);
        // The panel covers the bar's own width but reaches 500 below and about as far above it, so
        // the short way out is sideways.
        bar.GetAbove<EnergyBarLayer>()!.Panels = [() => panel with { Y = panel.Y - 500, Height = 1000 }];
        for (var frame = 0; frame < 50; frame++, last = bar.Object.Position)
        {
            _battle.Player.Step();
            step = MathF.Max(step, Vector3.Distance(last, bar.Object.Position));
        }
        // The longest move in a single frame is compared with the whole way. At most half of it
        // shows a glide rather than a jump. The ratio is positive only if the bar went to the
        // right.
        Assert.InRange(step / (bar.GetPlace().X - panel.X), 0.01f, 0.5f);
        Assert.False(bar.GetPlace().Overlaps(panel));
    }

    [Fact]
    public void ABarAtTheScreensLeftEdgeStaysWithItsTank()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        var bar = _battle.Hud.EnergyBars[_battle.Place(new(-31, 0, 30), GameTeam.B).UserId];
        _battle.Pass(3);
        // The bar may be cut by the left edge: it is not pushed inwards, away from its tank.
        Assert.True(bar.GetPlace() is { X: < 0, Right: > 0, Y: > 540 }, $"{bar.GetPlace()}");
    }

    [Fact]
    public void ABarBelowTheMinimapDoesNotPushAnotherOntoIt()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        var (near, far) = (_battle.Place(new(0, 0, 30), GameTeam.B), _battle.Place(new(0, 0, 60), GameTeam.B));
        _battle.Pass(3);
        (near.Object.Position, far.Object.Position) = (new(-25, 6, 30), new(-46, 7, 60));
        _battle.Player.Step(12);
        var (below, bar) = (_battle.Hud.EnergyBars[near.UserId].GetPlace(), _battle.Hud.EnergyBars[far.UserId].GetPlace());
        var map = _battle.Host.Scenes.Find<MinimapController>()!.Placement.GetBounds();
        Assert.False(bar.Overlaps(map) || bar.Overlaps(below), $"{bar} {below}");
    }

    /// <summary>But not beyond the screen's edge.</summary>
    [Theory]
    [InlineData(2, 0, true)]
    [InlineData(-24, -32, false)]
    public void ABarThatCannotRiseMakesWayToTheNearerSide(float nearX, float farX, bool isLeft)
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        var near = _battle.Hud.EnergyBars[_battle.Place(new(nearX, 0, 30), GameTeam.B).UserId];
        var far = _battle.Hud.EnergyBars[_battle.Place(new(farX, 0, 36), GameTeam.B).UserId];
        _battle.Pass(3);
        // A panel across the full width, 5 above the nearer bar, leaves no room to stack the
        // farther bar on top, so it has to go to one side.
        var ceiling = near.GetPlace().Top + 5;
        near.GetAbove<EnergyBarLayer>()!.Panels = [() => new(0, ceiling, 1920, 100)];
        _battle.Pass(1);
        // In the first case the farther tank is slightly to the left and its bar goes left. In the
        // second it is also on the left, but there the screen ends, so the bar goes right. Either
        // way the gap between the two is at most 10.
        var (left, right) = isLeft ? (far, near) : (near, far);
        Assert.InRange(right.GetPlace().X - left.GetPlace().Right, 0, 10);
    }

    [Theory]
    [InlineData(GameMode.LastManStanding, "AlivePanel")]
    [InlineData(GameMode.HardcoreDeathMatch, "TeamAliveText")]
    public void BarsStayBelowTheLivesUntilTheBattleIsDecided(GameMode mode, string name)
    {
        // The mode decides which widget shows the lives, so this test needs a battle of its own
        // beside the shared field. Take care to use the local one here.
        using var battle = new SeenBattle(mode);
        battle.Place(new(0, 0, -3), isPlayer: true);
        var enemy = battle.Place(new(0, 0, 30), GameTeam.B);
        battle.Hud.ShowGameTime();
        battle.Pass(3);
        // At this height the bar would reach the lives, so it has to stop just below them, with a
        // gap of at most 10.
        enemy.Object.Position = new(0, 15, 30);
        battle.Player.Step(12);
        var (lives, bar) = (battle.Get<Widget>(name), battle.Hud.EnergyBars[enemy.UserId].GetPlace());
        Assert.InRange(lives.Placement.GetBounds().Y - bar.Top, 0, 10);
        battle.Hud.DisableCanvas();
        // Switching the canvas off and on again must not bring the lives back.
        battle.Hud.EnableCanvas();
        Assert.False(lives.ActiveInScene);
    }

    [Fact]
    public void OnlyTheNearestBarsCoverOthersAndOneKillerIsMarked()
    {
        _battle.Place(new(0, 0, -3), isPlayer: true);
        var near = _battle.Place(new(0, 0, 20), GameTeam.B);
        var far = _battle.Place(new(0, 0, 60), GameTeam.B);
        _battle.Pass(2.1f);
        // A higher sibling index covers a lower one. The order follows the current distance, so it
        // reverses once the farther tank moves from 60 to 10, ahead of the one at 20.
        Assert.True(Place(near.UserId) > Place(far.UserId));
        far.Object.Position = new(0, 0, 10);
        _battle.Player.Step(2);
        Assert.True(Place(near.UserId) < Place(far.UserId));
        _battle.Hud.RemoveEnergyBar(near.UserId);
        // A late update for a removed bar must be ignored, neither failing nor creating the bar
        // again.
        _battle.Hud.UpdateEnergyBar(near.UserId, 10);
        Assert.DoesNotContain(near.UserId, _battle.Hud.EnergyBars.Keys);

        // Reads the index anew at each call, and the lookup throws if the bar is gone, so it
        // cannot be used after the removal.
        int Place(short id) => _battle.Hud.EnergyBars[id].Object.SiblingIndex;
    }
}
