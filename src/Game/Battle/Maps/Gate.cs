/*
 * Raises a striped boom while at least one tank is inside a trigger area around it. Build creates
 * the post, the boom and that area; the trigger callbacks count tanks, and OnFrame turns the boom
 * towards the angle that the count demands. The boom hangs on Stand and falls with it, whereas the
 * area belongs to the gate's own object and stays.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Maps;

/// <summary>A barrier that opens while a tank is near. Its post can be knocked over.</summary>
internal sealed class Gate(float length) : Component, ITouchListener
{
    private const float Reach = 11;
    private const float Open = 76;
    private const float DegreesInSecond = 95;

    private readonly SceneObject _boom = new("Boom") { LocalPosition = new(0, 1.15f, 0) };
    private float _angle;
    /// <summary>
    /// Number of tank chassis in the area. A plain flag would close the gate on a second tank as
    /// soon as the first one left.
    /// </summary>
    private int _near;

    /// <summary>The part that can be knocked over.</summary>
    public SceneObject Stand { get; } = new("Gate");

    protected override void Build()
    {
        var surface = new Material(Shader.Solid, "Gate");
        var post = new MeshBuilder().Paint(new(0x4B4744)).At(0, 0.7f, -0.3f).Box(0.5f, 1.4f, 0.5f);
        Stand.Add(new MeshRenderer(post.ToMesh("Post"), surface) { OcclusionFade = OcclusionFade.Close });
        Stand.Add(new BoxCollider { Center = new(0, 0.7f, -0.3f), Size = new(0.5f, 1.4f, 0.5f) });
        var boom = new MeshBuilder { Bevel = 0.02f };
        const float Stripe = 0.9f;
        for (var at = 0f; at < length; at += Stripe)
        {
            // The last stripe is cut to fit: a length of 4 gives four stripes of 0.9 metres and
            // one of 0.4.
            var piece = MathF.Min(Stripe, length - at);
            boom.Paint((int)(at / Stripe) % 2 == 0 ? new(0xC8402E) : new(0xE8E2D2)).At(0, 0, at + (piece / 2)).Box(0.14f, 0.2f, piece);
        }
        boom.Paint(new(0x4B4744)).At(0, 0, -0.7f).Box(0.4f, 0.5f, 0.7f);
        _boom.Add(new MeshRenderer(boom.ToMesh("Boom"), surface) { OcclusionFade = OcclusionFade.Close });
        Stand.AddChild(_boom);
        Object.AddChild(Stand);
        // Reaches 11 metres to either side of the boom and 2 metres past both of its ends.
        Object.Add(new BoxCollider { IsTrigger = true, Center = new(0, 1, length / 2), Size = new(2 * Reach, 2, length + 4) });
    }

    public void TriggerEntered(Collider own, Collider other) => _near += IsTank(other) ? 1 : 0;

    /// <summary>
    /// Has to apply the same test as TriggerEntered, or the count would drift and the gate stay
    /// open or shut.
    /// </summary>
    public void TriggerLeft(Collider own, Collider other) => _near -= IsTank(other) ? 1 : 0;

    protected override void OnFrame()
    {
        var wanted = _near > 0 ? Open : 0;
        if (_angle == wanted)
            return;
        // Never overshoots, so the comparison above becomes exact and ends the movement, after 76
        // / 95 = 0.8 seconds for a full swing.
        _angle = Maths.MoveTowards(_angle, wanted, DegreesInSecond * Clock.Delta);
        _boom.LocalRotation = Maths.Euler(-_angle, 0, 0);
    }

    private static bool IsTank(Collider other) => other.Object.Tag == TankController.ChassisTag;
}
