using Duskroll.Battle.Sim;
using Duskroll.Core.Assets;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Burning ground where a tank was hit, with a scorch mark as large as the damage area.</summary>
public sealed class AreaFireController(ParticleEffect particles, float radius) : AmmoEffectController(particles)
{
    private readonly Material _burnt = new(Shader.Overlay, "Burning ground") { Color = new Color(0x14100C, 0.75f) };

    protected override void Place(TankController target)
    {
        // Stays at the position from the server, where the tank was hit.
        Object.SetParent(null);
        Object.Position = Object.Position with { Y = 0 };
        _burnt.SetTexture("_MainTex", PaintTextures.Current.Of(new Picture("effects/scorch")));
        var item = new SceneObject("Scorch") { LocalPosition = new Vector3(0, 0.03f, 0) };
        Object.AddChild(item);
        // Larger than the area, since the texture fades out towards its edge.
        item.Add(new Decal { Size = new Vector3(2.3f * radius, 1, 2.3f * radius), Material = _burnt });
    }
}
