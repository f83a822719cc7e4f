/*
 * Builds the farm road on which the onboarding battle takes place and holds the objects its script
 * works with. Make fills the scene with the usual interface, stages both tanks as inactive
 * objects, and adds the battle and its overlay. The constructor connects the flow, the stuck
 * enemy, the camera flight, the birds and the scenery, and closes off the road with invisible
 * walls. Many positions depend on each other, such as the enemy's place, the turret's target and
 * the camera's path, so they have to be changed together.
 */
using Duskroll.Battle.Maps.Motion;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Staging;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using Duskroll.Players;

namespace Duskroll.Battle.View.Onboarding;

// Objects of the farm road. Positions are in metres, with x to the east and z to the north.
public sealed partial class FirstBattle
{
    private const int OverlayOrder = 40;
    private const float PondLevel = 0.03f;
    /// <summary>
    /// Yaw of the open gate in degrees; CloseGate turns it from here to 90, where the leaf lies
    /// across the road.
    /// </summary>
    private const float GateOpen = 178;

    private static readonly Vector3 _start = new(0, 0, -46);
    /// <summary>
    /// Place of the enemy tank. The explosion, the blast sound and the start of the turret's flight
    /// follow from it.
    /// </summary>
    private static readonly Vector3 _mud = new(0.2f, 0, 30.4f);
    /// <summary>
    /// Middle of the pond at water level. OnStart places the ducks' circles relative to it.
    /// </summary>
    private static readonly Vector3 _pond = new(12.5f, PondLevel, 33);
    private static readonly Vector3 _scarecrowPlace = new(-10.4f, 0, 1);

    /// <summary>Final position of the turret.</summary>
    private static readonly Vector3 _inThePond = new(12.4f, 0.02f, 31.4f);

    private readonly TankController _player;
    private readonly TankController _enemy;
    private readonly StuckTank _stuck;
    private readonly OnboardingFlow _flow;
    private readonly Cutscene _cutscene;
    /// <summary>
    /// The order matters: Begin picks a mark by its index, from 0 for driving to 3 for winning. The
    /// flow and the row of marks in the overlay share this array.
    /// </summary>
    private readonly StepMark[] _marks = [new("raise"), new("scope"), new("shell", 46), new("flag")];
    private readonly SpokenLine _wren = new() { Anchor = Anchor.Top, Position = new(0, -120), Active = false };
    private readonly TargetPointer _pointer = new();
    private readonly FirstReward _reward = new();
    private readonly Widget _steps;
    private readonly Canvas _overlay;
    private readonly LightStrip _light = new(7.2f) { Object = { Position = new(1, 0, -28) } };
    /// <summary>
    /// The initialisers of the scenery and the birds take their models from Host.Current, so a host
    /// with a ModelKit must exist before this object is created.
    /// </summary>
    private readonly SceneObject _gate = MakeGate();
    private readonly SceneObject _scarecrow = MakeScarecrow();
    private readonly FarmBird[] _crows = [new(Bird.Crow), new(Bird.Crow), new(Bird.Crow)];
    private readonly FarmBird _drake = new(Bird.Drake) { Object = { LocalScale = new(1.35f) } };
    private readonly FarmBird _otherDrake = new(Bird.Drake) { Object = { LocalScale = new(1.35f) } };
    private readonly FarmBird _whiteDuck = new(Bird.WhiteDuck) { Object = { LocalScale = new(1.35f) } };

    private FirstBattle(TankController player, TankController enemy)
    {
        (_player, _enemy) = (player, enemy);
        _flow = new OnboardingFlow { StepMarks = _marks, KillCamFrom = new SceneObject("Shot") { Position = new(-1.4f, 1.5f, 12) } };
        // Same place and yaw as the enemy tank gets in Make; change both together.
        _stuck = new StuckTank(enemy) { Object = { Position = _mud, Rotation = Maths.Euler(0, 150, 0) } };
        _cutscene = MakeFlight();
        _overlay = new Canvas
        {
            Order = OverlayOrder, TakesKeys = false, KeepsSides = true, Children =
            [
                _pointer,
                _steps = new HorizontalLayout
                {
                    Anchor = Anchor.Top, Position = new(0, -36), Spacing = 24, KeepsSides = false, Children = _marks,
                },
                _wren, _reward,
            ],
        };
        Children = [_flow, _cutscene, _stuck, _light, _drake, _otherDrake, _whiteDuck, .. _crows];
        // These are plain scene objects and not components, so they are attached here instead of
        // through Children.
        Object.AddChild(_flow.KillCamFrom);
        Object.AddChild(_gate);
        Object.AddChild(_scarecrow);
        // The first wall crosses the road at z = 23, from x = -15 to 15, in front of the mud at z
        // = 30.4. The second runs along x = 8 from z = -15 to 23, where it meets the first.
        MakeVerge(new(0, 23), new(30, 1));
        MakeVerge(new(8, 4), new(1, 38));
    }

    /// <summary>Scene of the first battle: the usual interface, both tanks and the script.</summary>
    public const string SceneName = "Battle/First Battle";

    public static void Make(Scene scene)
    {
        HudScene.Fill(scene);
        var data = GameData.Current;
        var player = Stage(
            new SceneTank(App.UserProfile?.EquippedTank?.Data ?? data.FirstTank, App.UserProfile?.Nickname ?? "") { Team = GameTeam.A },
            _start, 0);
        // Marks the tank as the local player's, as there is no server in this battle.
        player.OfflineLocalPlayer = true;
        var enemy = Stage(
            new SceneTank(data.OnboardingEnemy, "") { HideEnergybar = true, DontRespawn = true, Pattern = data.OnboardingEnemyPattern },
            _mud, 150);
        // ThrowTurret still animates the enemy's turret after its destruction, so the visual must
        // not be hidden.
        enemy.SkipKillFeedback = enemy.SkipHideTankVisual = true;
        var battle = new FirstBattle(player, enemy);
        scene.Add(battle);
        // The overlay is its own canvas beside the battle interface. The cutscene hides only
        // canvases below GameHud, so the marks and the reward stay visible.
        scene.Add(battle._overlay);

        TankController Stage(SceneTank staged, Vector3 place, float yaw)
        {
            var tank = staged.TankData.Prefab!.Make();
            // The tank is inactive while it gets its pose and its data. The script waits in Play
            // until the player's tank is active and visible.
            tank.Active = false;
            tank.SetPose(place, Maths.Euler(0, yaw, 0));
            tank.Add(staged);
            scene.Add(tank);
            return tank.Get<TankController>()!;
        }
    }

    /// <summary>Camera path from the explosion down to the pond.</summary>
    private static Cutscene MakeFlight()
    {
        var camera = new SceneObject("Pond camera");
        camera.Add(new Camera { FieldOfView = 46, Enabled = false });
        // The path doesn't move by itself; Cutscene.Play enables it. Cutscene finds the path and
        // the camera through Get, so all three have to be on this object.
        var path = camera.Add(new FlyPath { MoveOnStart = false, MoveAcceleration = 4, LookAcceleration = 4 });
        path.SetSpeed(13);
        // Each pair is a camera position and the point it looks at. The first is the view of the
        // explosion, so that the switch from the battle's camera keeps its place and direction.
        // The last looks across the pond at the turret.
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(_burstCamera.From, _burstCamera.To), (new(
            8.5f, 3.6f, 22), new(10, 0.8f, 32)), (new(19.2f, 2, 28.2f), new(10.8f, 0.35f, 32.4f))])
        {
            var node = new PathNode { PathManager = path };
            node.Object.SetPose(from, Maths.LookRotation(to - from));
            path.AddNodeLast(node);
        }
        return camera.Add(new Cutscene { DontRestoreCameraOnFinish = true });
    }

    /// <summary>Invisible walls along the road keep the player out of the mud and the meadow.</summary>
    private void MakeVerge(Vector2 middle, Vector2 size)
    {
        // The second coordinate of the vectors is z here. The box is 2 high with its middle at 1,
        // so it stands on the ground.
        var verge = new SceneObject("Verge") { Layer = Layers.ShortWall, Position = new(middle.X, 1, middle.Y) };
        verge.Add(new BoxCollider { Size = new(size.X, 2, size.Y) });
        Object.AddChild(verge);
    }

    /// <summary>The gate is open until the player has passed it.</summary>
    private static SceneObject MakeGate()
    {
        var gate = new SceneObject("Gate") { Position = new(-5.6f, 0, -33), Rotation = Maths.Euler(0, GateOpen, 0) };
        var leaf = Host.Current.Get<ModelKit>()
            .MakeScenery(new SceneryDesign { Type = SceneryDesign.Kind.Fence, Length = 10.6f, Paint = "#8A7358" });
        // Half the length of 10.6, so that the gate turns around one end of the leaf and not
        // around its middle.
        leaf.LocalPosition = new(0, 0, 5.3f);
        gate.AddChild(leaf);
        return gate;
    }

    /// <summary>On the tank layer, so that the sight aims at it like at a tank, from any distance.</summary>
    private static SceneObject MakeScarecrow()
    {
        var scarecrow = Host.Current.Get<ModelKit>().MakeScarecrow();
        // The crows' seats in OnStart are rotated by the same 134 degrees.
        scarecrow.SetPose(_scarecrowPlace, Maths.Euler(0, 134, 0));
        scarecrow.Layer = Layers.Tank;
        scarecrow.Add(new BoxCollider { Size = new(5, 4, 2.4f), Center = new(0, 2, 0) });
        return scarecrow;
    }
}
