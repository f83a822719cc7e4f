using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Models;

/// Makes things to look at from their descriptions. What it built once it shares between all that look the same.
public sealed class ModelKit
{
    private readonly Dictionary<TankDesign, TankParts> _tanks = [];
    private readonly Dictionary<string, (Mesh Mesh, SceneryKit Kit)> _scenery = [];
    private readonly Material _surface = new(Shader.Solid, "Scenery");

    /// A tank that belongs to no scene yet; its <see cref="TankModel"/> tells its parts.
    public TankModel MakeTank(TankDesign design)
    {
        if (!_tanks.TryGetValue(design, out var parts))
            _tanks[design] = parts = new TankParts(new TankKit(design));
        return new TankAssembly(design, parts).Model;
    }

    /// A house, wall, tree or the like with its colliders, on the layer that tells what they stop. It belongs to no scene yet.
    public SceneObject MakeScenery(SceneryDesign design)
    {
        var key = Json.Text(design);
        if (!_scenery.TryGetValue(key, out var made))
        {
            var kit = new SceneryKit(design);
            _scenery[key] = made = (kit.Mesh.ToMesh(design.Type.ToString()), kit);
        }
        var item = new SceneObject(design.Type.ToString()) { Layer = made.Kit.Layer };
        item.Add(new MeshRenderer(made.Mesh, _surface));
        foreach (var block in made.Kit.Solids)
            item.Add(new BoxCollider { Center = block.Center, Size = block.Size });
        return item;
    }
}
