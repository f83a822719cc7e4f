/*
 * Builds a figure in code from lathed outlines, boxes and rods, as three meshes: body, head and
 * one arm. Head and arm hang on scene objects of their own, with origins at neck and shoulder, so
 * they can turn apart from the body; both are null until Build has run. Each Make method passes
 * one MeshBuilder through helpers that set its Place and add a shape. Its colour stays until the
 * next Paint, so the order of calls decides how a shape is coloured. OnFace finds points on the
 * surface that AddFace lathes, which keeps eyes, brows and lips attached to it.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Ui;

/// <summary>3D model of Wren, the workshop's head, who guides the player. She faces along the z axis.</summary>
public sealed class Wren : Component
{
    private const int Sides = 14;

    /// <summary>Position and size of the face relative to the neck: height of its centre, half its height, and depth.</summary>
    private const float FaceMiddle = 0.152f;
    /// <summary>
    /// AddFace and OnFace share these values, so the depth of eyes, brows and lips follows a change
    /// of the face. Their x and y, the nose and the hair are fixed numbers and need adjusting by
    /// hand.
    /// </summary>
    private const float FaceHalf = 0.142f;
    private const float FaceDepth = 0.012f;

    private static readonly Color _cloth = new(0x4C6F8A);
    private static readonly Color _seam = new(0x3B5468);
    private static readonly Color _leather = new(0x6E4526);
    private static readonly Color _glove = new(0x5A3A29);
    private static readonly Color _amber = new(0xF2A33A);
    private static readonly Color _skin = new(0xF2B98F);
    private static readonly Color _hair = new(0x98391A);
    private static readonly Color _brow = new(0x55240F);
    private static readonly Color _iris = new(0x3D8A62);
    private static readonly Color _lips = new(0xA8433A);
    private static readonly Color _dark = new(0x1D2126);

    /// <summary>Locks of the fringe: start below the cap, and end on the forehead.</summary>
    private static readonly (float From, Vector2 To)[] _fringe =
    [
        (-0.045f, new(-0.092f, 0.2f)), (-0.02f, new(-0.066f, 0.217f)), (0.005f, new(-0.034f, 0.228f)), (0.03f, new(0, 0.237f)),
        (0.04f, new(0.046f, 0.231f)), (0.045f, new(0.082f, 0.214f)),
    ];

    /// <summary>
    /// One material serves all three parts, as the colours come from Paint; changing it changes the
    /// whole figure.
    /// </summary>
    private readonly Material _surface = new(Shader.Solid, "Wren");

    /// <summary>The head, for animations.</summary>
    public SceneObject Head { get; private set; } = null!;

    /// <summary>The right arm, stretched out to the side; its origin is the shoulder.</summary>
    public SceneObject Arm { get; private set; } = null!;

    protected override void Build()
    {
        _surface.SetFloat("_RimIntensity", 0.25f);
        Show(Object, MakeBody(), "Body");
        // The neck reaches 0.05 below this origin, to 1.39, while the body ends at 1.41. The
        // overlap, inside the scarf, hides the joint when the head turns.
        Object.AddChild(Head = new SceneObject("Head") { LocalPosition = new(0, 1.44f, 0) });
        Show(Head, MakeHead(), "Head");
        Object.AddChild(Arm = new SceneObject("Arm") { LocalPosition = new(0.165f, 1.32f, 0), LocalRotation = Maths.Euler(0, 0, -12) });
        Show(Arm, MakeArm(), "Arm");
    }

    private void Show(SceneObject part, MeshBuilder mesh, string name) => part.Add(new MeshRenderer(mesh.ToMesh(name), _surface));

    private static MeshBuilder MakeBody()
    {
        var body = new MeshBuilder { Bevel = 0.006f };
        Upright(body, 0, 0, 0.72f).Paint(_cloth).Lathe([new(0.2f, 0), new(0.205f, 0.5f), new(0.185f, 0.8f), new(0.16f, 0.94f)], Sides);
        // Without a Paint of its own, this shape keeps the cloth colour of the one before.
        Upright(body, 0, 0, 0.72f).Lathe(
            [
                new(0.15f, 0.96f), new(0.158f, 1.06f), new(0.168f, 1.2f), new(0.165f, 1.28f), new(0.145f, 1.34f), new(0.09f, 1.39f),
                new(0.05f, 1.41f),
            ],
            Sides);
        // The belt spans 0.93 to 0.99 and so covers the gap between the lower shape, which ends at
        // 0.94, and the upper one, which starts at 0.96.
        Upright(body, 0, 0, 0.74f).Paint(_leather).Lathe(
            [new(0.15f, 0.93f), new(0.166f, 0.935f), new(0.166f, 0.985f), new(0.15f, 0.99f)], Sides);
        // The belt's front lies at 0.166 * 0.74, about 0.123, so a buckle centred at 0.125 stands
        // out from it.
        body.At(0, 0.96f, 0.125f).Paint(_amber).Box(0.055f, 0.042f, 0.014f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.At(0.082f * side, 1.15f, 0.118f).Paint(_seam).Box(0.078f, 0.082f, 0.014f);
            body.At(0.082f * side, 1.187f, 0.126f).Box(0.084f, 0.02f, 0.01f);
        }
        body.At(-0.082f, 1.2f, 0.13f).Paint(_amber).Box(0.05f, 0.012f, 0.008f);
        body.At(0.094f, 1.21f, 0.128f).Paint(Color.White).Box(0.008f, 0.07f, 0.008f).At(0.078f, 1.205f, 0.128f).Box(0.008f, 0.06f, 0.008f);
        body.At(0, 0.45f, 0.148f).Paint(_seam).Box(0.008f, 0.8f, 0.01f);
        // The scarf with its two ends, and the left arm, which rests on the hip.
        Upright(body, 0, 0, 0.85f).Paint(_amber).Lathe(
            [new(0.06f, 1.375f), new(0.092f, 1.38f), new(0.096f, 1.405f), new(0.07f, 1.435f), new(0.045f, 1.435f)], 10);
        body.At(new(0.022f, 1.345f, 0.128f), new(12, 0, 10)).Box(0.042f, 0.12f, 0.014f);
        body.At(new(-0.028f, 1.355f, 0.126f), new(12, 0, -14)).Box(0.038f, 0.1f, 0.014f);
        // This arm is part of the body mesh and can't be moved separately, unlike Arm.
        Limb(body.Paint(_cloth), new(-0.155f, 1.32f, 0), new(-0.31f, 1.14f, -0.03f), 0.058f, 0.05f);
        Limb(body.Paint(_skin), new(-0.305f, 1.15f, -0.03f), new(-0.235f, 1.0f, 0.05f), 0.042f, 0.034f);
        Limb(body.Paint(_glove), new(-0.245f, 1.02f, 0.04f), new(-0.18f, 0.96f, 0.075f), 0.04f, 0.036f);
        return body;
    }

    private static MeshBuilder MakeHead()
    {
        var head = new MeshBuilder { Bevel = 0.004f };
        Upright(head, 0, 0, 1).Paint(_skin).Lathe([new(0.04f, -0.05f), new(0.038f, 0.08f)], 10);
        AddFace(head);
        // Still in skin colour, so it has to come before the hair is painted. Its centre lies
        // roughly on the face's surface, so about half of it shows.
        Ball(head, new(0, 0.142f, 0.124f), new(0.011f, 0.011f, 0.013f), 8);
        AddHair(head.Paint(_hair));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            AddEye(head, side);
            head.At(new(0.142f * side, 0.16f, 0), new(0, 90, 0)).Paint(_dark).Rod(0.04f, 0.03f, 12);
            head.At(new(0.16f * side, 0.16f, 0), new(0, 90, 0)).Paint(_amber).Rod(0.02f, 0.008f, 10);
        }
        Draw(
            head.Paint(_lips), 0.0035f, 0.001f, new(-0.042f, 0.098f), new(-0.025f, 0.087f), new(0, 0.083f), new(0.026f, 0.088f),
            new(0.046f, 0.104f));
        // Only on the side of negative x: a thin rod runs from the disc at the ear to a small ball
        // beside the mouth.
        Limb(head.Paint(_dark), new(-0.15f, 0.13f, 0.02f), new(-0.06f, 0.07f, 0.13f), 0.006f, 0.006f);
        Ball(head, new(-0.055f, 0.068f, 0.135f), new(0.016f, 0.013f, 0.013f), 8);
        // The cap is tilted.
        var cap = Maths.Euler(0, 0, -9);
        // Stands the lathe upright, tilts it and only then lifts it, so the cap tilts about its
        // own base and not about the neck. Both lathes below use this place.
        head.Place =
            Matrix4x4.CreateRotationX(-MathF.PI / 2) * Matrix4x4.CreateFromQuaternion(cap) * Matrix4x4.CreateTranslation(0, 0.29f, -0.005f);
        head.Paint(_dark).Lathe([new(0.124f, -0.02f), new(0.128f, 0.012f)], Sides);
        head.Paint(_seam).Lathe(
            [
                new(0.126f, 0.01f), new(0.158f, 0.035f), new(0.16f, 0.058f), new(0.13f, 0.085f), new(0.07f, 0.1f), new(0, 0.104f),
            ],
            Sides);
        // At replaces the cap's place, so the angle of -9 repeats the cap's tilt; change both
        // together.
        head.At(new(-0.05f, 0.322f, 0.138f), new(-8, -16, -9)).Paint(_amber).Box(0.034f, 0.03f, 0.01f);
        return head;
    }

    private static void AddFace(MeshBuilder head)
    {
        Span<Vector2> outline = stackalloc Vector2[15];
        for (var i = 0; i < outline.Length; i++)
        {
            // The cosine runs from -1 to 1 and sets the points closer together at chin and crown,
            // where the outline curves most. GetFaceRadius narrows the lower half: 0.093 at height
            // -0.5, but 0.098 at 0.5.
            var height = -MathF.Cos(MathF.PI * i / (outline.Length - 1));
            outline[i] = new(GetFaceRadius(height), FaceMiddle + (FaceHalf * height));
        }
        Upright(head, 0, FaceDepth, 1).Lathe(outline, 20);
    }

    /// <summary>Chin-length hair with a side-parted fringe.</summary>
    private static void AddHair(MeshBuilder head)
    {
        // The hair is wider than the face, 0.14 against 0.113, but set back: its front reaches
        // only z = 0.08, while the face reaches 0.125 and stays uncovered.
        Upright(head, 0, -0.04f, 0.86f).Lathe(
            [new(0, 0.035f), new(0.118f, 0.03f), new(0.14f, 0.08f), new(0.138f, 0.18f), new(0.12f, 0.27f), new(0, 0.31f)], Sides);
        Ball(head, new(0, 0.264f, 0.002f), new(0.122f, 0.05f, 0.118f), Sides);
        // The locks end 0.014 under the skin with a radius of 0.022, so their tips lie against the
        // forehead and still show.
        foreach (var (from, to) in _fringe)
            Limb(head, new(from, 0.275f, 0.07f), OnFace(to, -0.014f), 0.034f, 0.022f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            Limb(head, new(0.108f * side, 0.235f, 0.024f), new(0.112f * side, 0.05f, 0.014f), 0.026f, 0.032f);
    }

    /// <summary>An eye with lashes and brow; the left brow is slightly raised.</summary>
    private static void AddEye(MeshBuilder head, float side)
    {
        // Turns the eye outwards by 0.3 radians, about 17 degrees, and then moves it to the face.
        // All parts of the eye are placed in this frame.
        var eye = Matrix4x4.CreateRotationY(0.3f * side) * Matrix4x4.CreateTranslation(OnFace(new(0.045f * side, 0.168f), -0.001f));
        Put(Color.White, default, new(0.0255f, 0.0235f, 0.006f));
        // Each layer must reach further forward than the last to be seen: the white to 0.006, the
        // iris to 0.0085, the pupil to 0.0105 and the highlight to 0.0115.
        Put(_iris, new(-0.002f * side, 0.001f, 0.0035f), new(0.0165f, 0.019f, 0.005f));
        Put(_dark, new(-0.002f * side, 0.001f, 0.0065f), new(0.009f, 0.0105f, 0.004f));
        // The x offset isn't multiplied by side, so both eyes have their highlight on the same
        // side, as from one light.
        Put(Color.White, new(0.004f, 0.008f, 0.0095f), new(0.0042f, 0.0042f, 0.002f));
        // The lashes follow the upper edge of the eye and extend beyond its outer corner.
        head.Paint(_brow);
        var last = Vector3.Transform(new(0.031f * side, 0.0105f, 0.001f), eye);
        for (var i = 1; i <= 6; i++)
        {
            // Angles from 34 to 154 degrees lead from the outer corner over the top to the inner
            // one. Multiplying x by side mirrors this for the other eye.
            var (sin, cos) = MathF.SinCos((10 + (i * 24)) * Maths.ToRadians);
            var next = Vector3.Transform(new(0.0255f * cos * side, 0.0235f * sin, 0.0035f), eye);
            Limb(head, last, next, 0.0028f, 0.0028f);
            last = next;
        }
        // Only the brow at positive x is raised, its inner end by half as much, which also slants
        // it.
        var raised = side > 0 ? 0.006f : 0;
        Draw(
            head, 0.004f, 0.003f, new(0.02f * side, 0.207f + (raised * 0.5f)), new(0.046f * side, 0.212f + raised),
            new(0.075f * side, 0.203f + raised));

        void Put(Color color, Vector3 place, Vector3 radii) => Ball(head.Paint(color), place, radii, 16, eye);
    }

    private static MeshBuilder MakeArm()
    {
        var arm = new MeshBuilder { Bevel = 0.006f };
        // Starts behind the shoulder's origin, inside the torso, so that no gap opens when the arm
        // turns.
        Limb(arm.Paint(_cloth), new(-0.02f, 0, 0), new(0.19f, -0.13f, 0.05f), 0.06f, 0.05f);
        Limb(arm.Paint(_seam), new(0.175f, -0.122f, 0.046f), new(0.215f, -0.135f, 0.06f), 0.056f, 0.054f);
        Limb(arm.Paint(_skin), new(0.2f, -0.13f, 0.055f), new(0.36f, 0.0f, 0.12f), 0.042f, 0.032f);
        Limb(arm.Paint(_glove), new(0.34f, -0.015f, 0.112f), new(0.405f, 0.035f, 0.135f), 0.038f, 0.042f);
        Ball(arm, new(0.41f, 0.04f, 0.137f), new(0.042f, 0.036f, 0.032f), 10);
        Limb(arm, new(0.42f, 0.055f, 0.14f), new(0.52f, 0.075f, 0.16f), 0.0135f, 0.011f);
        // Three curled fingers below the stretched one, each 0.02 lower than the last.
        for (var finger = 0; finger < 3; finger++)
            Ball(arm, new(0.442f - (0.004f * finger), 0.032f - (0.02f * finger), 0.15f), new(0.018f, 0.012f, 0.02f), 8);
        return arm;
    }

    /// <summary>Prepares a vertical lathe shape that is flattened from front to back.</summary>
    private static MeshBuilder Upright(MeshBuilder mesh, float x, float z, float depth)
    {
        // A lathe's outline holds radius and position along z. The rotation turns z up to y; the
        // scale has to follow it, so that it flattens the depth and not the height.
        mesh.Place = Matrix4x4.CreateRotationX(-MathF.PI / 2) * Matrix4x4.CreateScale(1, 1, depth) * Matrix4x4.CreateTranslation(x, 0, z);
        return mesh;
    }

    /// <summary>
    /// The centre and radii are in the frame given by the last argument, or in that of the mesh
    /// without one.
    /// </summary>
    private static void Ball(MeshBuilder mesh, Vector3 centre, Vector3 radii, int sides, Matrix4x4? on = null)
    {
        Span<Vector2> outline = stackalloc Vector2[9];
        for (var i = 0; i < outline.Length; i++)
        {
            // A half circle from (0, -1) over (1, 0) to (0, 1), which the lathe turns into a unit
            // sphere for the scale to stretch.
            var (sin, cos) = MathF.SinCos(MathF.PI * i / (outline.Length - 1));
            outline[i] = new(sin, -cos);
        }
        mesh.Place = Matrix4x4.CreateScale(radii) * Matrix4x4.CreateTranslation(centre) * (on ?? Matrix4x4.Identity);
        mesh.Lathe(outline, sides);
    }

    /// <summary>Half the width of the face at a height from -1 (chin) to 1.</summary>
    private static float GetFaceRadius(float height) =>
        0.113f * MathF.Sqrt(MathF.Max(0, 1 - (height * height))) * (height < 0 ? 1 - (0.2f * height * height) : 1);

    private static Vector3 OnFace(Vector2 place, float above)
    {
        var radius = GetFaceRadius((place.Y - FaceMiddle) / FaceHalf);
        // Solves x² + z² = radius² for the front side. An eye at (0.045, 0.168) has a radius of
        // 0.112 there and, with -0.001 above, gets z = 0.114. Beyond the outline the root becomes
        // 0 instead of NaN.
        return new(place, FaceDepth + above + MathF.Sqrt(MathF.Max(0, (radius * radius) - (place.X * place.X))));
    }

    /// <summary>Draws a line on the surface of the face.</summary>
    private static void Draw(MeshBuilder head, float thick, float above, params ReadOnlySpan<Vector2> line)
    {
        // Five points give four limbs. Their rounded ends overlap at the shared points, which
        // closes the corners.
        for (var i = 1; i < line.Length; i++)
            Limb(head, OnFace(line[i - 1], above), OnFace(line[i], above), thick, thick);
    }

    /// <summary>A tapered limb between two joints, rounded at both ends.</summary>
    private static void Limb(MeshBuilder mesh, Vector3 from, Vector3 to, float thick, float thin)
    {
        // The two joints must differ, since the direction is divided by its length.
        var way = to - from;
        var length = way.Length();
        mesh.Place = Matrix4x4.CreateFromQuaternion(Maths.LookRotation(way / length)) * Matrix4x4.CreateTranslation(from);
        // The ends reach beyond the joints by 0.8 of their radius: with 0.06 and 0.05, by 0.048
        // and 0.04. Limbs that meet at a joint thus overlap.
        mesh.Lathe(
            [
                new(0, -thick * 0.8f), new(thick * 0.7f, -thick * 0.55f), new(thick, 0), new(thin, length),
                new(thin * 0.7f, length + (thin * 0.55f)), new(0, length + (thin * 0.8f)),
            ],
            10);
    }
}
