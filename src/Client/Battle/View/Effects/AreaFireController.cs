using Duskroll.Battle.Sim;
using Duskroll.Core.Assets;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Ground that burns where the struck tank was, black for as far as it hurts.</summary>
public sealed class AreaFireController(ParticleEffect particles, float radius) : AmmoEffectController(particles)
{
    private readonly Material _burnt = new(Shader.Overlay, "Burning ground") { Color = new Color(0x14100C, 0.75f) };

    protected override void Place(TankController target)
    {
        // The ammo stands where the authority saw the tank.
        Object.SetParent(null);
        Object.Position = Object.Position with { Y = 0 };
        _burnt.SetTexture("_MainTex", PaintTextures.Current.Of(new Picture("effects/scorch")));
        var item = new SceneObject("Scorch") { LocalPosition = new Vector3(0, 0.03f, 0) };
        Object.AddChild(item);
        // The picture fades towards its edge.
        item.Add(new Decal { Size = new Vector3(2.3f * radius, 1, 2.3f * radius), Material = _burnt });
    }
}
