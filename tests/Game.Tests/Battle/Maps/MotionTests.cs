/*
 * Tests what moves on a map: flights along nodes, passing planes, animated meshes and splashing
 * water. Events are written down with Note and compared through Taken, which returns only what
 * came since its last call, so the order of the checks within a test matters. Time advances by
 * Frames, whose counts are chosen to end between two expected events.
 */
using Duskroll.Battle.Maps.Motion;
using Duskroll.Battle.Unused;
using Duskroll.Core.Helpers;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Tests;
using Plane = Duskroll.Battle.Maps.Motion.Plane;

namespace Duskroll.Tests.Battle.Maps;

public sealed class MotionTests : HostTest
{
    [Fact]
    public void ACurveGoesThroughAllItsPoints()
    {
        Vector3[] points = [Vector3.Zero, new(0, 0, 4), new(4, 0, 4)];
        var curve = Interpolate.NewCatmullRom(points, 3, false).ToList();
        // Three points between neighbours make 4 steps a leg: two legs and the end are 9 points,
        // and the given ones sit at 0, 4 and 8. A closed curve has a third leg and is back at its
        // start at 12. A single point has no leg, hence no curve.
        Assert.Equal((9, points[0], points[1], points[2]), (curve.Count, curve[0], curve[4], curve[8]));
        Assert.Equal(points[0], Interpolate.NewCatmullRom(points, 3, true).ElementAt(12));
        Assert.Empty(Interpolate.NewCatmullRom([Vector3.One], 3, true));
    }

    [Fact]
    public void AFlightArrivesAtEachNodeAndRestsThere()
    {
        var path = MakePath(new(0, 0, 0), new(0, 0, 6), new(0, 0, 12));
        (path.GetNode(0)!.WaitTime, path.GetNode(1)!.WaitTime) = (0.5f, 2);
        Host.Scenes.Current.Add(path);
        // Long enough to reach node 1, but not to sit out its wait of 2, so "end" isn't noted yet.
        Frames(370);
        Assert.Equal(["node 1"], Taken());
        // The flight has ended, and continues only after <c>Enable</c>.
        Frames(300);
        Assert.Equal(["end"], Taken());
        Assert.Equal(6, path.Object.Position.Z, 0.05f);
        path.Enable();
        Frames(700);
        Assert.Equal(["node 2", "end"], Taken());
        Assert.Equal(12, path.Object.Position.Z, 0.05f);

        (path.GetNode(1)!.WaitTime, path.IsSteered) = (0, true);
        // Node 1 no longer has a wait and doesn't stop the flight on its way back, so "end" comes
        // once, after node 0.
        path.PlayReverse(false);
        Frames(1100);
        Assert.Equal(["node 1", "node 0", "end"], Taken());
    }

    [Fact]
    public void TwoNodesAtOnePlaceDontHoldAFlightUp()
    {
        var path = MakePath(new(0, 0, 0), new(0, 0, 3), new(0, 0, 3), new(0, 0, 6));
        Host.Scenes.Current.Add(path);
        Frames(700);
        Assert.Equal(["node 1", "node 2", "node 3", "end"], Taken());
        // A leg of length 0 could bring a division by zero into the position, and the result would
        // no longer be finite.
        Assert.True(path.Object.Position.IsFinite());
    }

    [Fact]
    public void NodesAreAddedWhereThePathLeads()
    {
        var path = new FlyPath { MoveOnStart = false, Object = { Position = new(1, 0, 0) } };
        Host.Scenes.Current.Add(path);
        Frame();
        // A leg adds 8 points to the first one: 9 for the two nodes at the start, 17 after a
        // third. The path goes on by 5 each time, and a node put between 0 and 5 lands near 2.5.
        Assert.Equal((17 - 8, new(1, 0, 5)), (path.Points.Count, path.Points[^1]));
        Assert.Equal(new(1, 0, 10), path.AddLast().Object.Position);
        path.GeneratePath();
        Assert.Equal(17, path.Points.Count);
        Assert.Equal(2.5f, path.AddAfterNode(path.GetNode(0)!).Object.Position.Z, 0.4f);
    }

    [Fact]
    public void PlanesComeOneAfterTheOther()
    {
        Plane[] planes = [new(new SceneObject(), 1), new(new SceneObject(), 2)];
        Host.Scenes.Current.Add(new ScenarioPlanes(planes) { TimeRange = 2 });
        // The steps last 0.1, so the checks happen after 1.9, 2.3, 5.3, 15.3 and 18.3 seconds.
        Frames(19, 0.1);
        Assert.Equal(0, planes.Count(plane => plane.ActiveInScene));
        Frames(4, 0.1);
        Assert.Equal(1, planes.Count(plane => plane.ActiveInScene));
        Frames(30, 0.1);
        Assert.Equal(2, planes.Count(plane => plane.Alive));
        Frames(100, 0.1);
        Assert.Equal(2, planes.Count(plane => plane.Alive));
        Frames(30, 0.1);
        // One plane is gone, and will start again.
        Assert.All(planes, plane => Assert.Equal(plane.Alive, plane.Active));
    }

    /// <summary>
    /// Five meshes a second and frames of 0.1 s move on by half a mesh each time. Once stays at the
    /// last mesh, Loop blends from 2 straight back to 0 and so passes 1, and PingPong shows the
    /// last one twice before it turns back.
    /// </summary>
    [Theory]
    [InlineData(MeshAnimation.Mode.Once, 0f, 0.5f, 1f, 1.5f, 2f, 2f, 2f)]
    [InlineData(MeshAnimation.Mode.Loop, 0f, 0.5f, 1f, 1.5f, 2f, 1f, 0f)]
    [InlineData(MeshAnimation.Mode.PingPong, 0f, 0.5f, 1f, 1.5f, 2f, 2f, 1.5f)]
    public void AMeshTurnsIntoTheNextOne(MeshAnimation.Mode mode, params float[] heights)
    {
        var frames = Enumerable.Range(0, 3).Select(i => new Mesh { Vertices = [new(0, i, 0)], Normals = [Vector3.UnitY] }).ToArray();
        var shown = Host.Scenes.Current.Add(
            new MeshRenderer { Components = { new MeshAnimation(frames) { FramesPerSecond = 5, Repeats = mode } } });
        foreach (var height in heights)
        {
            Frame(0.1);
            Assert.Equal(height, shown.Mesh!.Vertices[0].Y, 0.01f);
        }
    }

    [Fact]
    public void WaterSplashesHigherTheFasterATankComes()
    {
        using var field = new Battlefield();
        var splash = new ParticleEffect
        {
            Components = { new WaterParticlesController { DefaultSpeed = 4 }, new BoxCollider { IsTrigger = true, Size = new(12, 2, 4) } },
            Object = { Position = new(0, 1, 14) },
        };
        field.Host.Scenes.Current.Add(splash);
        var tank = field.Place(default);
        tank.MoveDirection(Vector2.UnitY);
        // The box reaches from Z = 12 to 16 and the tank comes from 0. The counter ends the loop
        // if it never sets off the splash.
        for (var left = 200; !splash.IsPlaying && left > 0; left--)
            field.Step();
        Assert.True(splash.IsPlaying);
        // The default speed of 4 belongs to a tank at 20, so one that arrives at 10 gets 2.
        Assert.Equal(4 * tank.Velocity / 20, splash.Speed.Max, 0.3f);
    }

    private FlyPath MakePath(params Vector3[] places)
    {
        var path = new FlyPath();
        foreach (var (number, place) in places.Index())
        {
            var node = path.CreateNode();
            node.Object.Position = place;
            // The loop variable is new in each round, so each handler keeps the number of its own
            // node.
            node.EventOnArrive += () => Note($"node {number}");
            path.AddNodeLast(node);
        }
        path.EventFinishedPath += () => Note("end");
        return path;
    }
}
