/*
 * Moves itself to the place of the explosion, starts the particles and shows a decal that OnFrame
 * fades and then switches off. OnCreated must run before Play, since it makes the decal.
 */
using Duskroll.Core.Assets;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Explosion of a tank with a scorch mark on the ground; outlives the wreck.</summary>
public sealed class TankBlast(ParticleEffect particles, float size) : Component
{
    private const float ScorchTime = 14;
    private const float FadingTime = 5;

    /// <summary>
    /// One material per blast, so that fading it leaves other scorch marks alone.
    /// </summary>
    private readonly Material _burnt = new(Shader.Overlay, "Scorch") { Color = new Color(0x1E1711) };
    private Decal _scorch = null!;
    private double _began;

    public void Play(Vector3 position)
    {
        Object.Position = position;
        _began = Clock.Time;
        _scorch.Enabled = true;
        particles.Play();
    }

    protected override void OnCreated()
    {
        _burnt.SetTexture("_MainTex", PaintTextures.Current.Of(new Picture("effects/scorch")));
        var item = new SceneObject("Scorch") { LocalPosition = new Vector3(0, 0.03f, 0) };
        Object.AddChild(item);
        _scorch = item.Add(new Decal { Size = new Vector3(9, 1, 9) * size, Material = _burnt, Enabled = false });
    }

    protected override void OnFrame()
    {
        if (!_scorch.Enabled)
            return;
        var left = ScorchTime - (float)(Clock.Time - _began);
        _scorch.Enabled = left > 0;
        // The factor stays at 0.5 for 9 seconds, then falls to 0 over the last 5; with 2.5 seconds
        // left it is 0.25.
        _burnt.Color = _burnt.Color.Fade(0.5f * Maths.Clamp01(left / FadingTime));
    }
}
