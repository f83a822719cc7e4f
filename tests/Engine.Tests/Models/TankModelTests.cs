/*
 * Builds tanks from designs through the host's ModelKit and checks their geometry, upgrades,
 * renderers and debris. Tests that need world positions or physics add the tank to the current
 * scene, and Step moves the manual clock before it runs a frame. CheckMeshes holds the rules for
 * whatever a tank lists as its renderers, and runs both before and after Fit applies upgrades.
 * Several tests put blocks at heights no other part reaches, so that a vertex or a bound tells
 * which block it belongs to.
 */
using System.Numerics;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Tests.Models;

public sealed class TankModelTests : IDisposable
{
    /// <summary>
    /// Kept beside the host because Step has to advance it. The host is made in the constructor,
    /// since a field initializer cannot read another instance field.
    /// </summary>
    private readonly ManualTime _time = new();
    private readonly Host _host;

    public TankModelTests() => _host = new Host(_time);

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// The defaults, a small tank, and a large one with all fittings. The nested initializers
    /// change parts the design already has, so measures left out keep their defaults.
    /// </summary>
    public static TheoryData<TankDesign> Extremes => new(
        new TankDesign(),
        new TankDesign
        {
            Hull = { Length = 3.4f, Width = 2.1f, Height = 1, Nose = 0.45f, NoseEdge = 0.35f },
            Tracks = { Width = 0.28f, Wheels = 4, Height = 0.6f },
            Turret = { Form = TankDesign.TurretForm.Round, Length = 1.2f, Width = 1, Height = 0.45f, Bustle = 0, Cupolas = 0 },
            Gun = { Length = 1.2f, Muzzle = TankDesign.MuzzleForm.Plain },
        },
        new TankDesign
        {
            Hull = { Length = 7.4f, Width = 4, Height = 2.1f, Nose = 0.12f, NoseEdge = 0.8f, Skirts = 1 },
            Tracks = { Width = 0.75f, Wheels = 8, WheelRadius = 0.6f, Height = 1.2f },
            Turret = { Form = TankDesign.TurretForm.Wedge, Length = 3.6f, Width = 2.9f, Height = 1.1f, Bustle = 0.45f, Cupolas = 2 },
            Gun = { Length = 4.6f, Barrels = 2, Muzzle = TankDesign.MuzzleForm.DoubleBrake, Sleeve = true },
            Fittings = [.. Enum.GetValues<TankDesign.Fitting>()],
        });

    [Theory]
    [MemberData(nameof(Extremes))]
    public void AnyMeasuresGiveASoundTank(TankDesign design)
    {
        var tank = _host.Scenes.Current.Add(_host.Get<ModelKit>().MakeTank(design));
        CheckMeshes(tank);
        // Fitting can replace meshes, so the fully upgraded tank goes through the same checks
        // again.
        _host.Get<ModelKit>().Fit(tank, new(1, 1, 1, 1, 1));
        CheckMeshes(tank);
        // Each side has two wheels beyond the design's count: 4 gives 12 in all, 8 gives 20.
        Assert.Equal(2 * (design.Tracks.Wheels + 2), tank.Wheels.Length);
        Assert.Equal(["Left track", "Right track"], tank.Tracks.Select(t => t.Name));
        Assert.True(tank.Muzzle.Position.Z > tank.Turret.Position.Z + design.Gun.Length);
    }

    /// <summary>Cast blocks are lit from outside, also the mirrored one of a pair, whose outline runs the other way.</summary>
    [Fact]
    public void CastBlocksFaceOutwards()
    {
        var middle = new Vector3(3, 9.5f, 0);
        float[][]?[] outlines = [null, [[-0.5f, -0.5f], [0.5f, -0.5f], [0.3f, 0.5f], [-0.4f, 0.5f]]];
        foreach (var outline in outlines)
        {
            // At height 9 the block stands clear of the hull, so the filter on Y below picks out
            // its vertices alone. With a height of 1, its middle is at 9.5.
            var block = new TankDesign.Block
            {
                IsCast = true, IsPair = true, Outline = outline, Roof = [0.5f, 0.5f, 0], Size = [2, 1, 3], Place = [3, 9, 0],
            };
            var mesh = _host.Get<ModelKit>().MakeTank(new TankDesign { Blocks = { block } }).HullRenderer.Mesh!;
            var corners = mesh.Vertices.Zip(mesh.Normals).Where(static corner => corner.First.Y > 8.9f).ToList();
            // Vertices on both sides of X = 0 prove that the mirrored block was built too; without
            // this, the next check could pass on one block.
            Assert.Equal(2, corners.Select(static corner => MathF.Sign(corner.First.X)).Distinct().Count());
            // Seen from the middle of its own block, a vertex lies outwards, so its normal must
            // point the same way. For negative X the middle is mirrored to (-3, 9.5, 0).
            Assert.All(corners, corner => Assert.True(
                Vector3.Dot(corner.Second, corner.First - (middle with { X = MathF.Sign(corner.First.X) * middle.X })) > 0));
        }
    }

    /// <summary>A new tank shows what its design has at level 0; upgrades add blocks and fittings, and replace others.</summary>
    [Fact]
    public void BlocksComeAndGoWithTheirLevels()
    {
        var kit = _host.Get<ModelKit>();
        // Each block has its own height, so the top of the turret's mesh names the highest block
        // present: 6.5 stands for the one placed at 6, 7.5 for the one at 7.
        var tank = kit.MakeTank(new TankDesign
        {
            Levels = 4,
            Blocks =
            {
                new() { Turns = true, Place = [0, 5, 0] },
                new() { Turns = true, Place = [0, 6, 0], Part = TankDesign.Part.Turret, Level = 0, LastLevel = 1 },
                new() { Turns = true, Place = [0, 7, 0], Part = TankDesign.Part.Turret, Level = 2, LastLevel = 3 },
                new() { Turns = true, Place = [0, 8, 0], Part = TankDesign.Part.Turret, Level = 4 },
                new() { Turns = true, Place = [0, 9, 0], Part = TankDesign.Part.Engine },
            },
        });
        Assert.Equal(6.5f, Top(), 0.01f);
        Assert.Equal([6.5f, 6.5f, 7.5f, 7.5f, 8.5f], Enumerable.Range(0, 5).Select(level =>
        {
            // Fit takes shares from 0 to 1, so of 4 levels, level 2 is 0.5. There the block at 6,
            // whose last level is 1, gives way to the one at 7. The engine's share stays 0, and
            // its block at 9 never raises the top.
            kit.Fit(tank, new(0, level / 4f, 0, 0, 0));
            return MathF.Round(Top(), 2);
        }));

        // Looks up the mesh on each call, because Fit may have given the renderer another one.
        float Top() => tank.Turret.Get<MeshRenderer>()!.Mesh!.Bounds.Max.Y;
    }

    /// <summary>The scope and the cloak hide what a tank lists as its renderers.</summary>
    [Fact]
    public void LampsAndFansAreAmongTheRenderers()
    {
        var tank = _host.Get<ModelKit>().MakeTank(new TankDesign
        {
            Blocks = { new() { IsLit = true }, new() { IsLit = true, Turns = true }, new() { Spins = true } },
        });
        Assert.All([tank.HullLamps, tank.TurretLamps, tank.Fan], part => Assert.Contains(part, tank.Renderers));
    }

    [Fact]
    public void FlamesTurnWithTheTurretAndRise()
    {
        var tank = _host.Scenes.Current.Add(_host.Get<ModelKit>().MakeTank(
            new TankDesign { Exhausts = [[1, 0.5f, -2]], ExhaustsTurn = true, HasFlames = true }));
        // Half a turn about Y takes the exhaust's offset (1, 0.5, -2) to (-1, 0.5, 2), measured
        // from the turret.
        tank.Turret.LocalAngles = new(0, 180, 0);
        var exhaust = Assert.Single(tank.Exhausts).Object;
        Assert.Equal(0, Vector3.Distance(new(-1, 0.5f, 2), exhaust.Position - tank.Turret.Position), 0.001f);
        // The flame is the exhaust's single child; a forward Y of 1 means that it points straight
        // up.
        Assert.Equal(1, Assert.Single(exhaust.Children).Forward.Y, 0.001f);
    }

    private static void CheckMeshes(TankModel tank)
    {
        // The cast throws on a renderer of another type, so a tank may list only mesh renderers.
        foreach (var renderer in tank.Renderers.Cast<MeshRenderer>())
        {
            var mesh = renderer.Mesh!;
            Assert.All(mesh.Vertices, v => Assert.True(v.IsFinite()));
            Assert.All(mesh.Normals, n => Assert.Equal(1, n.Length(), 0.01f));
            // Bounds are compared with the ground at 0, with a centimetre to spare if units are
            // metres.
            Assert.True(renderer.Bounds.Min.Y > -0.01f, $"{renderer} {renderer.Bounds}");
            // Triangles face in the direction of their vertex normals.
            for (var i = 0; i < mesh.Triangles.Length; i += 3)
            {
                var (a, b, c) = (mesh.Triangles[i], mesh.Triangles[i + 1], mesh.Triangles[i + 2]);
                var front = Vector3.Cross(mesh.Vertices[b] - mesh.Vertices[a], mesh.Vertices[c] - mesh.Vertices[a]);
                // The small negative limit lets triangles without area pass, whose cross product
                // is zero but for rounding.
                Assert.True(Vector3.Dot(front, mesh.Normals[a] + mesh.Normals[b] + mesh.Normals[c]) > -1e-6f, $"{mesh} {i}");
            }
        }
        Assert.InRange(tank.Renderers.Cast<MeshRenderer>().Sum(r => r.Mesh!.Triangles.Length / 3), 2000, 14000);
    }

    [Fact]
    public void TanksOfOneDesignShareMeshesButNoMaterials()
    {
        var design = new TankDesign();
        var (a, b) = (_host.Get<ModelKit>().MakeTank(design), _host.Get<ModelKit>().MakeTank(design));
        Assert.Same(a.HullRenderer.Mesh, b.HullRenderer.Mesh);
        // With a material of its own, a tank can be recoloured without changing others that share
        // its mesh.
        Assert.NotSame(a.BodyMaterial, b.BodyMaterial);
    }

    [Fact]
    public void WhatIsThrownOffIsSeenOnlyThen()
    {
        var tank = _host.Scenes.Current.Add(_host.Get<ModelKit>().MakeTank(new TankDesign()));
        var turret = tank.Object.Find("Turret debris")!;
        // Turning the turret before the step shows that the hidden debris follows it, and so would
        // start from the right pose.
        tank.Turret.LocalAngles = new(0, 70, 0);
        Step();
        Assert.False(turret.Get<MeshRenderer>()!.Enabled);
        Assert.Equal(70, turret.Angles.Y, 0.01f);

        // The children with a rigid body are the debris. Kinematic goes off before the explosion
        // is added, since a kinematic body does not yield to forces.
        foreach (var part in tank.Object.Children.Where(c => c.Get<RigidBody>() != null))
        {
            part.Layer = Layers.ExplodingTank;
            part.Get<BoxCollider>()!.Enabled = true;
            part.Get<RigidBody>()!.Kinematic = false;
            part.Get<RigidBody>()!.AddExplosion(45, tank.Object.Position + new Vector3(0, 0, 0.5f), 0, lift: 2);
        }
        // Ten frames are a third of a second. Nothing here enables the renderer: the model must do
        // so itself once the debris is loose.
        for (var i = 0; i < 10; i++)
            Step();
        Assert.True(turret.Get<MeshRenderer>()!.Enabled);
        Assert.True(turret.Position.Y > tank.Turret.Position.Y + 1);
    }

    private void Step()
    {
        // The clock stands still unless advanced, so this comes first to give the frame its
        // thirtieth of a second.
        _time.Advance(1.0 / 30);
        _host.Step();
    }
}
