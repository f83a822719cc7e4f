/*
 * Checks materials, textures, meshes and renderers through what they report after a change, with
 * nothing drawn to a screen. The tests of materials and textures work on bare objects. Those of
 * bounds, trails and canvases add components to the current scene of the host that HostTest makes,
 * since these results depend on where the object is, on passing frames or on the object's parents.
 */
using System.Numerics;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Tests.Drawing;

public sealed class SurfaceTests : HostTest
{
    [Fact]
    public void ACopyOfAMaterialChangesAlone()
    {
        // The body never gets an offset, so it must still read zero after the copy has been given
        // one.
        var body = new Material(Shader.Solid);
        body.SetFloat("_PatternLerp", 0.5f);
        body.SetTexture("_PatternMap", Textures.Spot);
        body.SetScale("_PatternMap", new(3, 2));
        var copy = body.Copy();
        copy.SetFloat("_PatternLerp", 1);
        copy.SetTexture("_PatternMap", null);
        copy.SetOffset("_PatternMap", new(0.25f, 0));
        Assert.Equal(
            (0.5f, Textures.Spot, Vector2.Zero),
            (body.GetFloat("_PatternLerp"), body.GetTexture("_PatternMap"), body.GetOffset("_PatternMap")));
        // Neither the new offset nor the removed texture touches the scale that came with the
        // copy.
        Assert.Equal((new Vector2(0.25f, 0), new Vector2(3, 2)), (copy.GetOffset("_PatternMap"), copy.GetScale("_PatternMap")));
    }

    [Fact]
    public void AnotherShaderKeepsTheValuesAndTellsWhatItReads()
    {
        var material = new Material(Shader.Solid) { Color = new(1, 0, 0) };
        Assert.True(material.Has("_PatternMap"));
        Assert.False(material.Has("_Charge"));
        // No value is ever set for _Charge, so the 1 read below is what an unset value gives under
        // this shader.
        material.Shader = Shader.Cloak;
        Assert.Equal(
            (true, true, new Color(1, 0, 0), 1f),
            (material.Has("_PatternMap"), material.Has("_Charge"), material.Color, material.GetFloat("_Charge")));
    }

    /// <summary>A map's ground takes 16 MB, of which the renderer has a copy.</summary>
    [Fact]
    public void APaintedTextureIsOnlyKeptUntilItsUpload()
    {
        var painted = 0;
        // The painter counts its runs in the alpha byte: two reads share run 1, and the read after
        // the upload needs run 2.
        var texture = new Texture(1, 1, () => [0, 0, 0, (byte)++painted]);
        Assert.Equal((1, 1), (texture.Pixels[3], texture.Pixels[3]));
        texture.MarkUploaded();
        Assert.Equal(2, texture.Pixels[3]);
    }

    [Fact]
    public void ARenderersOwnMaterialIsCopiedOnce()
    {
        var shared = new Material(Shader.Solid);
        var (one, other) = (new MeshRenderer { Material = shared }, new MeshRenderer { Material = shared });
        var own = one.OwnMaterial();
        Assert.NotSame(shared, own);
        Assert.Same(own, one.OwnMaterial());
        Assert.Same(shared, other.Material);
    }

    [Fact]
    public void TheFrontOfATriangleIsWhereItRunsClockwise()
    {
        // Z cross X is +Y, so these corners run clockwise when seen from above, and the normals
        // point up.
        var ground = new Mesh { Vertices = [new(0, 0, 0), new(0, 0, 1), new(1, 0, 0)], Triangles = [0, 1, 2] };
        ground.ComputeNormals();
        Assert.Equal([Vector3.UnitY, Vector3.UnitY, Vector3.UnitY], ground.Normals);
    }

    [Fact]
    public void BoundsFollowTheMeshAndItsObject()
    {
        var mesh = new Mesh { Vertices = [new(-1, 0, -2), new(1, 1, 2)] };
        // The quarter turn swaps the extents: X reaches 2 to either side of 10 and Z reaches 1,
        // which puts the lowest corner at (8, 0, -1).
        var renderer = Host.Scenes.Current.Add(
            new MeshRenderer { Mesh = mesh, Object = { Position = new(10, 0, 0), Rotation = Maths.Euler(0, 90, 0) } });
        Assert.True(Vector3.Distance(new(8, 0, -1), renderer.Bounds.Min) < 0.001f);
        // Only the mesh is told of the new vertices; the renderer must still answer with new
        // bounds.
        mesh.Vertices = [new(0, 0, 0), new(0, 5, 0)];
        Assert.True(Vector3.Distance(new(10, 5, 0), renderer.Bounds.Max) < 0.001f);
    }

    [Fact]
    public void ATrailFollowsItsObjectAndFades()
    {
        var ribbon = Host.Scenes.Current.Add(new RibbonRenderer { Spacing = 1, Lifetime = 1 });
        for (var i = 0; i < 8; i++)
        {
            ribbon.Object.Position = new(i * 0.5f, 0, 0);
            Frame(0.1);
        }
        // The newest point stays with the object even between two spacings: 3.5 is only half a
        // unit past 3.
        Assert.Equal(new Vector3(3.5f, 0, 0), ribbon[ribbon.Count - 1]);
        Assert.Equal(default, ribbon[0]);
        Assert.InRange(ribbon.Count, 4, 6);
        // These 1.1 seconds exceed the lifetime of 1, so the older points are gone and the first
        // one is where the object stands.
        Frames(11, 0.1);
        Assert.Equal(new Vector3(3.5f, 0, 0), ribbon[0]);
    }

    [Fact]
    public void WhatLiesOnACanvasIsLeftToIt()
    {
        var (free, guest) = (new MeshRenderer(), new MeshRenderer());
        var widget = new Widget();
        // The guest isn't a widget itself; being below one in the tree of objects is enough.
        widget.Object.AddChild(guest.Object);
        Host.Scenes.Current.Add(new Canvas { Children = [widget] });
        Host.Scenes.Current.Add(free);
        Assert.Equal((false, true), (free.IsOnCanvas, guest.IsOnCanvas));
    }
}
