/*
 * Checks the parts of a tank's model that react to its movement: wheel, axle, skid marks and
 * shadow. Wheel, axle and shadow hang below a bare "Tank" object, while the marks stand in the
 * scene and are fed directly. A test moves the tank or changes the ground, lets frames pass and
 * reads transforms or mesh data.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Tests;

namespace Duskroll.Tests.Battle.View;

public sealed class RunningGearTests : HostTest
{
    private readonly SceneObject _tank = new("Tank");

    public RunningGearTests() => Host.Scenes.Current.Add(_tank);

    [Fact]
    public void AWheelRollsAsFarAsItIsDriven()
    {
        var wheel = new TankVisualWheel { WheelRadius = 0.5f };
        _tank.AddChild(wheel.Object);
        Frame();
        // A quarter turn forwards; movement to the side or upwards doesn't turn the wheel.
        _tank.Position += new Vector3(3, 1, MathF.PI / 4);
        Frame();
        // The circumference is 2π * 0.5 = π, so a way of π / 4 is a quarter turn.
        Assert.Equal(90, wheel.Object.LocalAngles.X, 1);
        _tank.Position -= new Vector3(0, 0, MathF.PI / 4);
        Frame();
        // DeltaAngle lets an angle just below 360° count as near zero.
        Assert.Equal(0, Maths.DeltaAngle(0, wheel.Object.LocalAngles.X), 1);
    }

    [Fact]
    public void AnAxleClimbsWhatLiesInItsWayAndSinksBack()
    {
        var axle = new TankVisualSuspension { GroundDistance = 0.4f, MaxCompression = 0.3f };
        axle.Object.LocalPosition = new Vector3(0, 0.4f, 0);
        _tank.AddChild(axle.Object);
        // The plank's top is at 0.1 m, which lifts the axle from 0.4 to 0.5. It moves by 0.01 m a
        // frame in both directions, so it is halfway after five frames.
        var plank = new SceneObject("Plank") { Layer = Layers.Bump, Position = new Vector3(0, 0.05f, 0) };
        plank.Add(new BoxCollider { Size = new Vector3(1, 0.1f, 1) });
        Host.Scenes.Current.Add(plank);
        Frames(5);
        Assert.Equal(0.45f, axle.Object.Position.Y, 3);
        Frames(10);
        Assert.Equal(0.5f, axle.Object.Position.Y, 3);
        plank.Destroy();
        Frames(5);
        Assert.Equal(0.45f, axle.Object.Position.Y, 3);
        Frames(10);
        Assert.Equal(0.4f, axle.Object.Position.Y, 3);
    }

    [Fact]
    public void MarksJoinUntilTheTankJumps()
    {
        var marks = Host.Scenes.Current.Add(new Skidmarks { MaxMarksPerTrack = 4, MarkWidth = 1 });
        Frames(3);
        Mark(10);
        Host.Scenes.Current.Add(new MapInfo());
        Frames(12);
        var mesh = marks.Get<MeshRenderer>()!.Mesh!;
        // Four marks for each of two tracks make eight quads, with four vertices and six indices
        // each. They are still zero, as the mark set before the MapInfo existed leaves nothing
        // behind.
        Assert.Equal((32, 48), (mesh.Vertices.Length, mesh.Triangles.Length));
        Assert.DoesNotContain(mesh.Vertices, vertex => vertex != Vector3.Zero);

        // The first mark has nothing to join, and the second stretches from z = 20 to 20.5. With a
        // width of 1 around x = -2 its edges are at -2.5 and -1.5.
        Mark(20);
        Mark(20.5f);
        Assert.Equal([new(-2.5f, 0.05f, 20), new(-1.5f, 0.05f, 20), new(-2.5f, 0.05f, 20.5f), new(-1.5f, 0.05f, 20.5f)], Quad(1));
        Assert.Equal(1, mesh.Colors[4].A, 0.01f);

        // After a jump of more than a metre, both tracks start anew.
        Mark(22);
        Assert.Equal([22, 22, 22, 22], Quad(2).Select(v => v.Z));
        Assert.Equal([22, 22, 22, 22], Quad(6).Select(v => v.Z));

        // The ring buffer holds four marks; the oldest ones fade and are replaced.
        Frames(100);
        Mark(22.5f);
        // This fifth mark since the map was added wraps round to quad 0.
        Mark(23);
        Assert.Equal([22.5f, 22.5f, 23, 23], Quad(0).Select(v => v.Z));
        // Vertex 8 belongs to quad 2, which has aged by the frames above, and vertex 0 to the quad
        // just written.
        Assert.Equal(
            (2.95f / 3, 1), (mesh.Colors[8].A, mesh.Colors[0].A),
            (a, b) => MathF.Abs(a.Item1 - b.Item1) < 0.01f && MathF.Abs(a.Item2 - b.Item2) < 0.01f);

        void Mark(float z)
        {
            var way = Vector3.UnitZ;
            marks.AddSkidMark(new Vector3(-2, 0, z), new Vector3(2, 0, z), way, way, Vector3.UnitY);
            Frame();
        }

        // Quads 0 to 3 belong to the first track and 4 to 7 to the second, so 2 and 6 are the same
        // mark.
        Vector3[] Quad(int number) => mesh.Vertices[(number * 4)..((number * 4) + 4)];
    }

    [Fact]
    public void AShadowStaysOnTheGround()
    {
        var shadow = new TankFakeShadow();
        shadow.Object.LocalPosition = new Vector3(0, 0.03f, 1);
        _tank.AddChild(shadow.Object);
        Frame();
        _tank.SetPose(new Vector3(4, 2, 0), Maths.Euler(20, 90, 0));
        Frame();
        Assert.Equal(0.03f, shadow.Object.Position.Y, 4);
        // The shadow takes over the tank's yaw but not its pitch of 20°. The remainder turns a
        // rounded 360 into 0.
        Assert.Equal((0, 90), (MathF.Round(shadow.Object.Angles.X) % 360, MathF.Round(shadow.Object.Angles.Y)));
    }
}
