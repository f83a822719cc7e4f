/*
 * Builds the map, aims the main camera at a tank in the ford and starts the water effects by hand.
 */
using Duskroll.Battle.Maps;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Gallery.Battle;

namespace Duskroll.Gallery.Maps;

/// <summary>The ford of Harvest Ridge, with the splashes of a fast tank.</summary>
internal sealed class FordPage : GalleryPage
{
    public override string Name => "maps/ford";

    public override float ShotAfter => 1.5f;

    public override void Make(Scene scene)
    {
        var assets = scene.Host.Get<AssetStore>();
        // The store must know the kind before it loads a design.
        assets.Register(MapDesign.Kind);
        var map = scene.Add(new BattleMap(assets.Load<MapDesign>("harvest-ridge")));
        scene.Add(new Camera { FieldOfView = 50, Order = 1, Object = { Tag = Camera.MainTag, Position = new(18, 5, 22) } }).Object
            .LookAt(new(8, 0.5f, 33));
        TankDummy.Place(scene, "thistle", new(8, 0, 33), 0);
        // The tank stands still, so each effect named Ford gets a speed of 7 and loops, both set
        // before it plays.
        foreach (var ford in map.GetAllBelow<ParticleEffect>().Where(effect => effect.Name == "Ford"))
        {
            (ford.Speed, ford.Loops) = (7, true);
            ford.Play();
        }
    }
}
