/*
 * Renders small scenes with the real game loop and compares single pixels of the captured picture.
 * `Draw` builds a fresh host and loop on the window's thread, lets a callback fill the scene, and
 * runs one frame, plus one for each later change. The objects are mostly flat squares from
 * `MakeSquare`. In the occlusion tests a green one stands far behind, so that green at a pixel
 * means that nothing before it was drawn there.
 */
using System.Numerics;
using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Tests;

/// <summary>Renders small scenes and checks the resulting colours.</summary>
[Collection(WindowCollection.Name)]
public sealed class DrawingTests(WindowThread thread)
{
    /// <summary>
    /// Channels of exactly 0 and 1 survive the way through bytes (255 / 255f is 1), so colours can
    /// be compared without a tolerance.
    /// </summary>
    private static readonly Color _green = new(0, 1, 0);

    /// <summary>
    /// Moves only when a test advances it, so fades depend on the seconds given and not on the
    /// machine's speed.
    /// </summary>
    private readonly ManualTime _time = new();

    [WindowTheory]
    [InlineData(0)]
    [InlineData(1)]
    public void WhatHidesTheSubjectVanishesWholly(int level)
    {
        var picture = Draw(level, scene =>
        {
            scene.Add(new Camera { Subject = new(0, 0, 20) });
            scene.Add(MakeSquare(30, new Material(Shader.Clear) { Color = _green }));
            var hedge = MakeSquare(8, new Material(Shader.Solid) { Color = Color.Black });
            hedge.OcclusionFade = OcclusionFade.Between;
            scene.Add(hedge);
        });
        // The hedge is 60 wide at z = 8 and covers the line to the subject at z = 20. It is cut
        // out around the subject without blending: 80 neighbouring pixels are pure green, while it
        // still shows at x = 300.
        for (var x = 600; x < 680; x++)
            Assert.Equal(_green, ColorAt(picture, x, 360));
        Assert.NotEqual(_green, ColorAt(picture, 300, 360));
    }

    [WindowFact]
    public void ASmallThingBeforeTheSubjectIsLeftOutWhole()
    {
        Assert.Equal(_green, DrawAt(8));
        Assert.Equal(Color.Black, DrawAt(22));

        // Next to the centre, where only a part would remain visible.
        Color DrawAt(float distance) => ColorAt(Draw(1, scene =>
        {
            scene.Add(new Camera { Subject = new(0, 0, 20) });
            scene.Add(MakeSquare(30, new Material(Shader.Clear) { Color = _green }));
            var fence = MakeSquare(distance, new Material(Shader.Solid) { Color = Color.Black });
            fence.OcclusionFade = OcclusionFade.Between;
            fence.Object.LocalScale = new(0.1f);
            scene.Add(fence);
        }), distance < 20 ? 430 : 640, 360);
    }

    /// <summary>Otherwise trucks and trees would vanish from one picture to the next.</summary>
    [WindowTheory]
    [InlineData(0)]
    [InlineData(1)]
    public void WhatComesBeforeTheSubjectDissolves(int level)
    {
        Assert.InRange(GetGoneShare(0.07f), 0.1f, 0.9f);
        Assert.Equal(1, GetGoneShare(0.2f));

        float GetGoneShare(float seconds)
        {
            var truck = MakeSquare(8, new Material(Shader.Solid) { Color = Color.Black });
            truck.OcclusionFade = OcclusionFade.Between;
            (truck.Object.LocalScale, truck.Object.Position) = (new(0.1f), new(4, 0, 8));
            // The first frame shows the truck aside at x = 4, the second has it before the
            // subject. The first is needed: what is in the way in its very first frame vanishes at
            // once, as the tests above show, and would not dissolve.
            var picture = Draw(
                level,
                scene =>
                {
                    scene.Add(new Camera { Subject = new(0, 0, 20) });
                    scene.Add(MakeSquare(30, new Material(Shader.Clear) { Color = _green }));
                    scene.Add(truck);
                },
                () =>
                {
                    truck.Object.Position = new(0, 0, 8);
                    _time.Advance(TimeSpan.FromSeconds(seconds));
                });
            return Enumerable.Range(600, 80).Average(x => ColorAt(picture, x, 360) == _green ? 1f : 0);
        }
    }

    /// <summary>Without hysteresis, objects would flicker while the player drives along them.</summary>
    [WindowFact]
    public void WhatWasLeftOutComesBackOnceItIsWellAside()
    {
        // The fence reaches 3 to each side, so at 3.7 its edge is 0.7 off the line to the subject.
        // There it is seen if it was never hidden, but stays hidden when it comes from 0. Moving
        // out to 5 in between brings it back, though not if each step lasts a mere 0.05 s.
        Assert.Equal(
            [true, false, true, false],
            [IsSeenAt(1, 3.7f), IsSeenAt(1, 0, 3.7f), IsSeenAt(1, 0, 5, 3.7f), IsSeenAt(0.05f, 0, 5, 3.7f)]);

        bool IsSeenAt(float pause, params float[] places)
        {
            var fence = MakeSquare(8, new Material(Shader.Solid) { Color = Color.Black });
            fence.OcclusionFade = OcclusionFade.Between;
            (fence.Object.LocalScale, fence.Object.Position) = (new(0.1f), new(places[0], 0, 8));
            return ColorAt(
                Draw(
                    1,
                    scene =>
                    {
                        scene.Add(new Camera { Subject = new(0, 0, 20) });
                        scene.Add(MakeSquare(30, new Material(Shader.Clear) { Color = _green }));
                        scene.Add(fence);
                    },
                    [.. places[1..].Select<float, Action>(x => () =>
                    {
                        fence.Object.Position = new(x, 0, 8);
                        _time.Advance(TimeSpan.FromSeconds(pause));
                    })]),
                720, 360) != _green;
        }
    }

    /// <summary>Next to the line to the subject, a treetop is either completely visible or hidden; a bush below the camera stays
    /// visible.</summary>
    [WindowFact]
    public void ACrownCloseToTheEyeIsLeftOutWhole()
    {
        // At x = 5.5 the crown is hidden at z = 5 and seen at z = 8, so its distance decides.
        // Lowered by 5, it is seen at z = 5 too.
        Assert.Equal(
            [false, true, true],
            [IsSeenAt(new(5.5f, 0, 5), 1076, 360), IsSeenAt(new(5.5f, 0, 8), 930, 360), IsSeenAt(new(5.5f, -5, 5), 1076, 680)]);

        bool IsSeenAt(Vector3 place, int x, int y) => ColorAt(Draw(1, scene =>
        {
            scene.Add(new Camera { Subject = new(0, 0, 20) });
            scene.Add(MakeSquare(30, new Material(Shader.Clear) { Color = _green }));
            var crown = MakeSquare(0, new Material(Shader.Solid) { Color = Color.Black });
            crown.OcclusionFade = OcclusionFade.Close;
            (crown.Object.LocalScale, crown.Object.Position) = (new(0.1f), place);
            scene.Add(crown);
        }), x, y) != _green;
    }

    /// <summary>An angled wall would cut off the glow of a hit in a straight line.</summary>
    [WindowFact]
    public void LightLiesOverTheWallThatItShinesOn()
    {
        // The light is behind the black wall at z = 10: by 0.6 its glow still shows, by 1.2 the
        // wall hides it.
        Assert.NotEqual(Color.Black, DrawBehind(0.6f));
        Assert.Equal(Color.Black, DrawBehind(1.2f));

        Color DrawBehind(float wall) => ColorAt(Draw(2, scene =>
        {
            scene.Add(new Camera());
            scene.Add(MakeSquare(10, new Material(Shader.Solid) { Color = Color.Black }));
            var light = new ParticleEffect
            {
                Speed = 0, Lifetime = 9, Size = 4, Material = new Material(Shader.Glow), Object = { Position = new(0, 0, 10 + wall) },
            };
            scene.Add(light);
            light.Emit(1);
        }), 640, 360);
    }

    [WindowFact]
    public void FromAfarASimplerMeshDoes()
    {
        Assert.Equal(Color.Black, DrawAt(10));
        Assert.Equal(_green, DrawAt(200));

        Color DrawAt(float distance) => ColorAt(Draw(1, scene =>
        {
            scene.Add(new Camera { Ground = Camera.Background.Color, BackgroundColor = _green });
            var thing = scene.Add(MakeSquare(distance, new Material(Shader.Clear) { Color = Color.Black }));
            // The simpler mesh is a triangle without area and draws nothing, so the green
            // background proves that it was chosen.
            thing.Mesh!.Lod = new Mesh { Vertices = [default, default, default], Triangles = [0, 1, 2], LodError = 0.1f };
        }), 640, 360);
    }

    /// <summary>With multisampling on a graphics card, with post-processing in software rendering.</summary>
    [WindowFact]
    public void EdgesAreSmoothFromHighOn()
    {
        // Counts are capped at 600, so that the upper two levels compare equal however many mixed
        // pixels they have.
        Assert.Equal([0, 0, 600, 600], Enumerable.Range(0, Graphics.Levels).Select(level => Math.Min(600, CountMixed(level))));

        int CountMixed(int level)
        {
            var picture = Draw(level, scene =>
            {
                scene.Add(new Camera { Ground = Camera.Background.Color });
                var square = scene.Add(MakeSquare(10, new Material(Shader.Clear) { Color = _green }));
                square.Object.LocalScale = new(0.2f);
                // Turned by 10 degrees, the edges cut through pixels, which upright ones might not
                // do.
                square.Object.LocalRotation = Maths.Euler(0, 0, 10);
            });
            return Enumerable.Range(0, picture.Width * picture.Height).Count(i => picture.Pixels[(i * 4) + 1] is > 20 and < 235);
        }
    }

    /// <summary>A roof between the sun and the ground, also with its faces reversed.</summary>
    [WindowTheory]
    [InlineData(1)]
    [InlineData(-1)]
    public void ThingsCastShadows(float side)
    {
        var picture = Draw(1, scene =>
        {
            scene.Add(new Light { Object = { Rotation = Maths.Euler(90, 0, 0) } });
            scene.Add(new Camera { Object = { Position = new(0, 3, -12), Rotation = Maths.Euler(15, 0, 0) } });
            scene.Add(MakeSquare(0, new Material(Shader.Solid))).Object.LocalRotation = Maths.Euler(90, 0, 0);
            var roof = scene.Add(MakeSquare(0, new Material(Shader.Solid)));
            roof.Object.SetPose(new(0, 9, 0), Maths.Euler(90, 0, 0));
            // A negative scale mirrors the roof, which reverses the winding of its triangles.
            roof.Object.LocalScale = new(0.1f * side, 0.1f, 0.1f);
        });
        // The camera is 3 above the ground and looks 15 degrees down, so the centre shows the
        // ground at z = -12 + 3 / tan 15° = -0.8, under the roof, which reaches 3 to each side.
        // The ground at x = 200 is open.
        Assert.True(ColorAt(picture, 640, 360).G < ColorAt(picture, 200, 360).G * 0.8f);
    }

    /// <summary>A square that faces against z.</summary>
    private static MeshRenderer MakeSquare(float distance, Material material)
    {
        var mesh = new Mesh
        {
            Vertices = [new(-30, -30, 0), new(-30, 30, 0), new(30, 30, 0), new(30, -30, 0)],
            Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        return new MeshRenderer(mesh, material) { Object = { Position = new(0, 0, distance) } };
    }

    /// <summary>
    /// Four bytes for each pixel, rows from the top: (640, 360) in a picture 1280 wide starts at
    /// byte 1,845,760. Alpha is ignored.
    /// </summary>
    private static Color ColorAt(Texture picture, int x, int y)
    {
        var at = ((y * picture.Width) + x) * 4;
        return new(picture.Pixels[at] / 255f, picture.Pixels[at + 1] / 255f, picture.Pixels[at + 2] / 255f);
    }

    /// <summary>
    /// Returns the picture after the last change. Scene code runs within `host.Enter()`, frames
    /// outside of it, and the level is set before the scene is made. `picture` is read right after
    /// `thread.Do`, which therefore has to wait for its work to finish.
    /// </summary>
    private Texture Draw(int level, Action<Scene> make, params Action[] changes)
    {
        Texture? picture = null;
        thread.Do(window =>
        {
            using var host = new Host(_time);
            using var loop = new GameLoop(host, window);
            host.Get<Graphics>().Level = level;
            using (host.Enter())
                make(host.Scenes.Current);
            loop.RunFrame();
            foreach (var change in changes)
            {
                using (host.Enter())
                    change();
                loop.RunFrame();
            }
            picture = loop.Capture();
        });
        return picture!;
    }
}
