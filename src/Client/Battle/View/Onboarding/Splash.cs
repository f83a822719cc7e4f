/*
 * Shows a splash as a short burst of spray and three rings that widen and fade on the water. Build
 * prepares everything idle, and Play starts the spray and sets the clock to 0. OnFrame works out
 * each ring from that clock alone, so calling Play again restarts them all.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Water splash: spray, and rings that spread on the surface.</summary>
public sealed class Splash : Component
{
    private const int Rings = 3;
    /// <summary>
    /// Seconds between the starts of neighbouring rings.
    /// </summary>
    private const float Apart = 0.7f;
    private const float RingTime = 3.6f;
    private const float MaxRingSize = 9;

    private readonly Decal[] _rings = new Decal[Rings];
    private ParticleEffect _spray = null!;
    /// <summary>
    /// Infinite until Play is called: adding frame times leaves it so, and the finite check in
    /// OnFrame keeps the rings hidden.
    /// </summary>
    private float _passed = float.PositiveInfinity;

    public void Play()
    {
        _passed = 0;
        _spray.Play();
    }

    protected override void Build()
    {
        var water = new Material(Shader.Clear, "Spray");
        water.SetTexture("_MainTex", Textures.Smoke);
        _spray = new ParticleEffect
        {
            Name = "Spray", Duration = 0.12f, Bursts = { new(0, 46), new(0.06f, 30) }, Shape = ParticleShape.Cone(34, 0.9f),
            Speed = new(3, 9.5f), Gravity = 9.81f, Lifetime = new(0.6f, 1.5f),
            Size = new(0.25f, 0.75f), Growth = [0.6f, 1.5f], Colors = [new Color(0xE8E4DC).Fade(0.85f), new Color(0xB9C2CC).Fade(0)],
            Material = water, Object = { LocalRotation = Maths.Euler(-90, 0, 0) },
        };
        Object.AddChild(_spray.Object);
        for (var i = 0; i < Rings; i++)
        {
            // Each ring needs its own material, since their alphas differ at any moment.
            var ring = new Material(Shader.Overlay, "Ring") { Color = new Color(0xE8DCC8).Fade(0) };
            ring.SetTexture("_MainTex", Textures.Ring);
            _rings[i] = new Decal { Material = ring, Size = new(1, 0.4f, 1), Enabled = false };
            Object.AddChild(_rings[i].Object);
        }
    }

    protected override void OnFrame()
    {
        _passed += Clock.Delta;
        for (var i = 0; i < Rings; i++)
        {
            // The rings repeat until the effect is removed.
            var age = _passed - (i * Apart);
            _rings[i].Enabled = age >= 0 && float.IsFinite(age);
            if (!_rings[i].Enabled)
                continue;
            // A cycle is 3.6 s of growth and a pause of 1.4 s. At an age of 1.8 s, part is 0.5,
            // the size 6 and the alpha 0.25; in the pause part exceeds 1 and the clamp below keeps
            // the ring invisible.
            var part = age % (RingTime + 1.4f) / RingTime;
            _rings[i].Size = new(1.5f + (MaxRingSize * part), 0.4f, 1.5f + (MaxRingSize * part));
            _rings[i].Material!.Color = new Color(0xE8DCC8).Fade(0.5f * Maths.Clamp01(1 - part));
        }
    }
}
