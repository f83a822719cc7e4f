/*
 * Makes a tank look bogged down by posing the parts of its visual. Build adds the mud and two
 * sprays, but the tank's body may appear later, so OnAfterFrame looks for it each frame. Once it
 * is there, Animate notes where the parts rest and starts the sprays; from then on the pose is
 * written anew every frame. GiveUp ends the spray and the swing only.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Animates a tank that is stuck: it leans, its tracks spray mud, and its gun swings.</summary>
public sealed class StuckTank(TankController tank) : Component
{
    private const float Sunk = 0.26f;

    private static readonly Quaternion _lean = Maths.Euler(9, 0, -9);

    /// <summary>
    /// Parts with their positions before leaning. The pose is always computed from these, so lean
    /// and sinking do not add up over the frames.
    /// </summary>
    private readonly List<(SceneObject Part, Vector3 Place)> _parts = [];
    private readonly ParticleEffect[] _spray = [MakeSpray(), MakeSpray()];
    private SceneObject? _body;
    private bool _isOver;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Cameras;

    /// <summary>Stops spray and gun after the tank's destruction; the hull stays tilted.</summary>
    public void GiveUp()
    {
        _isOver = true;
        foreach (var spray in _spray)
            spray.Stop();
    }

    protected override void Build()
    {
        Object.AddChild(Host.Current.Get<ModelKit>().MakeMud(3.4f, 6));
        // Pairs each spray with a side, which puts one at x = -1.1 and the other at 1.1.
        foreach (var (spray, side) in _spray.Zip([-1, 1]))
        {
            Object.AddChild(spray.Object);
            spray.Object.SetPose(new(side * 1.1f, 0.3f, -2.3f), Maths.Euler(-130, 0, 0));
        }
    }

    protected override void OnAfterFrame()
    {
        if (_body == null && tank.TankVisual.Body is { } body)
            Animate(body);
        // The position is turned along with the part, so the parts lean as one piece about the
        // body's origin. A part resting at the origin only tilts and drops by 0.26.
        foreach (var (part, place) in _parts)
            (part.LocalPosition, part.LocalRotation) = (_lean.Rotate(place) - new Vector3(0, Sunk, 0), _lean);
        // Swings 34 degrees to either side, once in about 2.6 s (a full turn of 6.28 / 2.4). After
        // GiveUp the turret is left at its last angle.
        if (!_isOver && tank.TankVisual.Turret is { } turret)
            turret.LocalRotation = Maths.Euler(0, 34 * (float)Math.Sin(Clock.Time * 2.4), 0);
    }

    private void Animate(SceneObject body)
    {
        _body = body;
        foreach (var part in body.Children)
        {
            // Matched by name: a renamed part would stay upright without any error.
            if (part.Name is "Tank" or "Running gear")
                _parts.Add((part, part.LocalPosition));
        }
        foreach (var spray in _spray)
            spray.Play();
    }

    private static ParticleEffect MakeSpray()
    {
        var mud = new Material(Shader.Clear, "Mud");
        mud.SetTexture("_MainTex", Textures.Spot);
        return new()
        {
            Name = "Mud",
            Loops = true,
            Rate = 46,
            Shape = ParticleShape.Cone(20, 0.3f),
            Speed = new(3.5f, 7.5f),
            Gravity = 9.81f,
            Lifetime = new(0.5f, 1.2f),
            Size = new(0.1f, 0.28f),
            Colors = [new(0x4A3524), new(0x5C4632), new(0x5C4632, 0)],
            Material = mud,
        };
    }
}
