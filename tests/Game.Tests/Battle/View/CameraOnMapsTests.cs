/*
 * Moves a bare turret object along the navigation paths of a map and checks in every frame that
 * the orbiting camera neither leaps, nor sits inside something, nor loses sight of the tank. The
 * test drives and turns the turret, and Check compares the camera's distance with the one kept
 * from the frame before. Check also counts jolts, which are judged once at the end. The counters
 * start at zero for each map, since xUnit creates a new instance for each case.
 */
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.View.Cameras;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Navigation;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Tests;
using Duskroll.Shell;
using Duskroll.Tests.Battle.Maps;

namespace Duskroll.Tests.Battle.View;

public sealed class CameraOnMapsTests : HostTest
{
    /// <summary>In metres: the largest jump towards the tank in a frame while the view turns by 3°, and the change that counts as a
    /// jolt.</summary>
    private const float Leap = 1.6f;
    private const float Jolt = 0.2f;

    private readonly SceneObject _turret = new("Turret");
    private readonly List<Collider> _found = [];
    private float _distance;
    private int _jolts;
    private int _frames;
    private int _lastJolt;
    /// <summary>
    /// The step of the last recorded jolt, not of the last frame: smaller steps and further ones in
    /// the same direction leave it as it is.
    /// </summary>
    private float _lastStep;

    /// <summary>Drives from one spawn point to the next, through everything between them.</summary>
    [Theory]
    [MemberData(nameof(MapTests.Files), MemberType = typeof(MapTests))]
    public void ItFollowsThroughNarrowPlacesWithoutShaking(string file)
    {
        InstalledContent.Open(Host);
        Host.Get<AssetStore>().Register(MapDesign.Kind);
        Host.Scenes.Current.Add(new BattleMap(Host.Get<AssetStore>().Find<MapDesign>(file)!));
        Host.Scenes.Current.Add(_turret);
        var camera = Host.Scenes.Current.Add(new GameCamera
        {
            MinDistance = 8.2f, MaxDistance = 12.4f, YMinLimit = 13, YMaxLimit = 38, PosOffset = new(0, 1.3f, 0),
            Components = { new Camera() },
        });
        camera.SetTarget(_turret);
        // Without this reading the first step would be measured from zero.
        _distance = camera.Distance;
        var (navigation, path, yaw) = (Host.Get<NavigationMap>(), new NavigationPath(), 0f);
        var points = Host.Scenes.FindAll<TankSpawnPoint>().Select(point => point.Object.Position).ToList();
        var at = points[0];
        // SelectMany is lazy and the lambda captures the variable, so each path starts where the
        // turret has arrived by then. The corners are copied because the path object is reused.
        // Points without a path are skipped.
        foreach (var corner in points.Skip(1).SelectMany(point => navigation.FindPath(at, point, path) ? path.Corners.ToArray() : []))
        {
            while ((corner - at) is var way && way.Length() > 0.3f)
            {
                var turn = Maths.DeltaAngle(yaw, Steering.YawOf(way));
                yaw += Math.Clamp(turn, -3, 3);
                // The turret turns by at most 3° a frame and waits while more than 20° are
                // missing. At a right angle it stands for 24 frames, as the missing turn falls
                // from 90° to 18° in the 25th.
                if (MathF.Abs(turn) < 20)
                    at += Vector3.Normalize(way) * 0.15f;
                _turret.Position = at with { Y = 1.6f };
                camera.InstantRotation(yaw, 13);
                Frame(1 / 60.0);
                Check(camera, $"at {at}, looking to {yaw:F0}°");
            }
        }
        Assert.True(_jolts < 4, $"it shook {_jolts} times");
    }

    private void Check(GameCamera camera, string place)
    {
        var step = camera.Distance - _distance;
        // A negative step brings the camera closer. Moves outwards aren't limited here but can
        // count as jolts.
        Assert.True(step > -Leap, $"it leapt by {-step} m {place}");
        Host.Get<PhysicsWorld>().OverlapSphere(camera.Object.Position, 0.15f, _found, Orbitable.IgnoreMask);
        _found.RemoveAll(thing => thing.Bounds.Size is var size && MathF.Max(size.X, size.Z) < Orbitable.Slimmest);
        Assert.True(_found.Count == 0, $"it was inside something {place}");
        Assert.True(camera.Object.Position.Y - _turret.Position.Y > 1.8f, $"it sat right behind the turret {place}");
        var seen = camera.Get<Camera>()!.WorldToViewport(_turret.Position);
        Assert.True(MathF.Abs(seen.X - 0.5f) < 0.1f && MathF.Abs(seen.Y - 0.5f) < 0.4f, $"the tank was at {seen} of the picture {place}");
        _frames++;
        // Just a change of direction within 20 frames counts as shaking: -0.5 m in frame 100 and
        // 0.3 m in frame 110 give one jolt, while 0.3 m in frame 130 is merely recorded.
        if (MathF.Abs(step) > Jolt && MathF.Sign(step) != MathF.Sign(_lastStep))
        {
            if (_frames - _lastJolt < 20)
                _jolts++;
            (_lastJolt, _lastStep) = (_frames, step);
        }
        _distance = camera.Distance;
    }
}
