/*
 * Checks what the minimap draws by placing tanks and other objects in an offline battle, stepping
 * it and reading the images below the map's widget. Marks are recognised by colour, picture and
 * position, so a change of a colour in the overlay shows up here as a missing mark. A change to
 * the scene is followed by at least one step before the map is read. xUnit creates a new instance
 * of the class for every test case, so no marks carry over from one to the next.
 */
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Data.Modifiers;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Tests.Battle.Hud;

public sealed class MinimapTests : IDisposable
{
    private readonly SeenBattle _battle = new();

    /// <summary>
    /// Looked up on every use in the scenes of the shared battle, so it can't serve a test that
    /// makes a battle of its own.
    /// </summary>
    private MinimapController Map => _battle.Host.Scenes.Find<MinimapController>()!;

    public void Dispose() => _battle.Dispose();

    [Fact]
    public void TheMapTurnsWithTheCameraSoThatAheadIsUp()
    {
        // The friend stands 10 units north of the player and the camera looks north, so the mark
        // must lie above the map's centre, with Y growing upwards.
        _battle.Place(new(10, 0, 10), isPlayer: true);
        var friend = _battle.Place(new(10, 0, 20));
        _battle.Player.Step();
        var (ahead, middle) = (Center(Marks(Look.Ally).Single()), Center(Map));
        Assert.True(ahead.Y > middle.Y + 20 && MathF.Abs(ahead.X - middle.X) < 1);
        // After the camera has turned right, the tank is on the left.
        Camera.Main!.Object.Angles = new(0, 90, 0);
        _battle.Player.Step();
        ahead = Center(Marks(Look.Ally).Single());
        Assert.True(ahead.X < middle.X - 20 && MathF.Abs(ahead.Y - middle.Y) < 1);
        // Distant tanks are shown at the map's edge.
        friend.Object.Position = new(10, 0, 500);
        _battle.Player.Step();
        // At 490 units the friend is far beyond the map of 120 units, so the mark's distance from
        // the centre is half the map's width.
        Assert.Equal(Map.Placement.GetBounds().Width / 2, Vector2.Distance(Center(Marks(Look.Ally).Single()), middle), 1f);
    }

    [Fact]
    public void EnemiesAreMarkedWhileTheyAreSeenOrFire()
    {
        var player = _battle.Place(new(0, 0, -3), isPlayer: true);
        // The camera stands at the origin and looks north, so an enemy at z = -30 is behind it and
        // out of sight.
        var enemy = _battle.Place(new(0, 0, -30), GameTeam.B);
        var view = new StillVisual();
        enemy.SetVisual(view);
        _battle.Player.Step(2);
        var red = new Color(1, 0, 0);
        Assert.Empty(Map.GetAllBelow<Image>().FindAll(static i => i.Picture == Icons.Get("diamond")));
        (view.Shooting, view.ShootElapsed) = (true, 0.25f);
        _battle.Player.Step();
        // A quarter of a second after the shot the mark has lost a quarter of its opacity.
        Assert.Single(Marks(red.Fade(0.75f)));
        // North of the camera the enemy is in view, and the mark has its full colour.
        enemy.Object.Position = new(0, 0, 30);
        _battle.Player.Step(2);
        Assert.Single(Marks(red));
        enemy.Object.Position = new(0, 0, -30);
        _battle.Player.Step(2);
        // The enemy is out of sight again, 27 units from the player. With the radio signal scaled
        // to a hundredth, its fire no longer marks it.
        player.Effects.RadioSignalModifier.Put(UniqueId.Generate(), ScaleBias.Scaled(0.01f));
        _battle.Player.Step();
        Assert.Empty(Marks(red.Fade(0.75f)));
        player.Effects.UAV = 1;
        _battle.Player.Step();
        Assert.Single(Marks(red));
        // UAV stays at 1 from here on, so the mark's return after EMP is back at 0 shows that EMP
        // merely suppresses it.
        player.Effects.EMP = 1;
        _battle.Player.Step();
        Assert.Empty(Marks(red));
        player.Effects.EMP = 0;
        _battle.Player.Step();
        Assert.Single(Marks(red));
    }

    [Fact]
    public void PowerUpsAreMarkedUntilTheyAreGone()
    {
        _battle.Place(default, isPlayer: true);
        var drone = new SceneObject("Drone") { Position = new(5, 0, 5) };
        _battle.Host.Scenes.Current.Add(drone);
        _battle.Hud.CreatePowerUpIcon(drone, null, true);
        _battle.Player.Step(2);
        Assert.Single(Map.GetAllBelow<PowerUpMinimapIcon>());
        drone.Destroy();
        _battle.Player.Step(2);
        Assert.Empty(Map.GetAllBelow<PowerUpMinimapIcon>());
        // The overlay keeps its own list of icons, which must be emptied along with the widgets.
        Assert.Empty(_battle.Hud.MinimapIcons);
    }

    [Fact]
    public void AMarkedPowerUpTellsItsSideByColourAndShape()
    {
        _battle.Place(default, isPlayer: true);
        foreach (var isOwn in (bool[])[true, false])
        {
            var zone = new SceneObject("Zone") { Position = new(5, 0, 5) };
            _battle.Host.Scenes.Current.Add(zone);
            _battle.Hud.CreatePowerUpIcon(zone, Icons.Get("tick"), isOwn);
        }
        _battle.Player.Step(2);
        // The icons come in the order of their creation, the own one first.
        var (own, hostile) = (Plate(0), Plate(1));
        Assert.Equal((Look.Ally, Look.Enemy), (own.Color, hostile.Color));
        Assert.NotEqual(own.Picture, hostile.Picture);

        Image Plate(int icon) => Map.GetAllBelow<PowerUpMinimapIcon>()[icon].GetAllBelow<Image>()[0];
    }

    /// <summary>A distant area covers neither what lies beside the map nor the player, who isn't in it.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(27, true)]
    [InlineData(29, false)]
    [InlineData(100, false)]
    public void AConquestAreaIsMarkedWithinTheMapAndAroundWhoIsInIt(float away, bool isIn)
    {
        // The area must be in the scene before the overlay is built, so it is added in the prepare
        // step. The battle isn't assigned yet at that point, hence Host.Current.
        using var battle = new SeenBattle(GameMode.Conquest, prepare: static _ => Host.Current.Scenes.Current.Add(new Area()));
        battle.Place(new(away, 0, 0), isPlayer: true);
        battle.Player.Step(2);
        var map = battle.Host.Scenes.Find<MinimapController>()!;
        var area = map.GetAllBelow<Image>().Single(static image => image.Color == Look.Ink.Fade(0.35f)).Placement.GetBounds();
        // The map's centre stands for the player, so he is in the area when its centre is nearer
        // than its radius. The radius in the scene is 28, which is why 27 is in and 29 is out.
        var (distance, radius) = (Vector2.Distance(area.Centre, Center(map)), area.Width / 2);
        Assert.Equal(isIn, distance < radius);
        // The farthest point of the area may not pass the map's rim, with one unit of tolerance.
        Assert.InRange(distance + radius, 0, (map.Placement.GetBounds().Width / 2) + 1);
    }

    private static Vector2 Center(Widget widget) => widget.Placement.GetBounds().Centre;

    /// <summary>
    /// Compares the whole colour including its opacity, so a faded mark isn't found by the full
    /// colour.
    /// </summary>
    private List<Image> Marks(Color color) => Map.GetAllBelow<Image>().FindAll(i => i.Color == color);

    private sealed class Area : Component, IConquestController
    {
        public GameTeam ScoringTeam => GameTeam.None;
    }
}
