/*
 * Puts a glowing curtain across the road that reacts when something drives into it. Build creates
 * the curtain mesh, looping sparks, a waiting burst and a trigger box. The trigger calls Cross,
 * which swaps the sparks for the burst, starts the fade and tells the listener; OnFrame then dims
 * the curtain. Cross and OnFrame share only _fade.
 */
using Duskroll.Battle.Sim.Staging;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>A glowing checkpoint across the road.</summary>
public sealed class LightStrip(float width) : Component
{
    private const float Height = 2.3f;
    private const float FadeTime = 0.5f;

    private static readonly Color _light = new(0xFFB347);

    private readonly Material _curtain = new(Shader.Glow, "Curtain");
    private ParticleEffect _sparks = null!;
    private ParticleEffect _burst = null!;
    /// <summary>
    /// 0 before the crossing, set to 1 by Cross and run down by OnFrame. While it is not 0, Cross
    /// ignores further entries.
    /// </summary>
    private float _fade;

    /// <summary>Called when the first tank drives through.</summary>
    public Action? Crossed { get; set; }

    protected override void Build()
    {
        var half = width / 2;
        var mesh = new MeshBuilder { Bevel = 0 };
        Wall(0, Height, 0.55f);
        // Brighter near the ground.
        Wall(0, 0.3f, 1);
        Object.Add(new MeshRenderer(mesh.ToMesh("Curtain"), _curtain) { CastsShadow = false });
        _curtain.Color = _light;
        var glow = new Material(Shader.Glow, "Spark");
        glow.SetTexture("_MainTex", Textures.Spot);
        _sparks = new ParticleEffect
        {
            Name = "Sparks", Loops = true, PlaysWhenEnabled = true, Rate = 34, Shape = ParticleShape.Box(new(width, 0.1f, 0.2f)),
            Speed = new(0.6f, 1.8f), Lifetime = new(0.8f, 1.7f),
            Size = new(0.05f, 0.13f), Colors = [_light, new(0xFFE2A8), _light.Fade(0)], Material = glow,
            Object = { LocalRotation = Maths.Euler(-90, 0, 0) },
        };
        // Unlike the sparks, this effect does not play when enabled; it waits for Play in Cross.
        _burst = new ParticleEffect
        {
            Name = "Scattered", Duration = 0.1f, Bursts = { new(0, 130) }, Shape = ParticleShape.Box(new(width, 1.6f, 0.4f)),
            Speed = new(3, 11), Drag = 1.6f, Gravity = 5,
            Lifetime = new(0.6f, 1.5f), Size = new(0.06f, 0.16f), Stretch = 0.03f, Colors = [new(0xFFE9C0), _light, _light.Fade(0)],
            Material = glow, Object = { LocalPosition = new(0, 1, 0) },
        };
        Object.AddChild(_sparks.Object);
        Object.AddChild(_burst.Object);
        // Reaches 2 beyond the curtain on both sides, so a tank passing just beside it still
        // counts: a width of 8 gives a box from -6 to 6. It stands on the ground and is 3 high.
        Object.Add(new BoxCollider { Size = new(width + 4, 3, 1.5f), Center = new(0, 1.5f, 0) });
        Object.Add(new EnterTriggerEvent { Entered = Cross });

        // Adds an upright quad. Paint is called with alpha before the lower pair of corners and
        // with 0 before the upper pair, so the light runs out towards the top.
        void Wall(float from, float to, float alpha)
        {
            int[] corners =
            [
                mesh.Paint(Color.White.Fade(alpha)).AddVertex(new(-half, from, 0), -Vector3.UnitZ),
                mesh.AddVertex(new(half, from, 0), -Vector3.UnitZ),
                mesh.Paint(Color.White.Fade(0)).AddVertex(new(half, to, 0), -Vector3.UnitZ),
                mesh.AddVertex(new(-half, to, 0), -Vector3.UnitZ),
            ];
            // The same corners are used for both facings, so that the curtain shows from either
            // direction. Each facing takes two triangles that share the diagonal from corner 0 to
            // 2.
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            {
                mesh.AddTriangle(corners[0], corners[1], corners[2], new(0, 0, side));
                mesh.AddTriangle(corners[0], corners[2], corners[3], new(0, 0, side));
            }
        }
    }

    protected override void OnFrame()
    {
        if (_fade <= 0)
            return;
        _fade -= Clock.Delta / FadeTime;
        // Clamped because the last step usually takes _fade below 0.
        _curtain.Color = _light.Fade(Maths.Clamp01(_fade));
    }

    private void Cross()
    {
        // Without a listener the entry is ignored and the strip stays lit, so Crossed has to be
        // set before a tank arrives.
        if (Crossed == null || _fade != 0)
            return;
        _fade = 1;
        _sparks.Stop();
        _burst.Play();
        Crossed();
    }
}
