using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Models;

/// Makes things to look at from their descriptions. What it built once it shares between all that look the same. At the
/// lowest quality it builds with half the triangles.
public sealed class ModelKit(Host host)
{
    private readonly Dictionary<(TankDesign, bool Coarse), TankParts> _tanks = [];
    private readonly Dictionary<(string, bool Coarse), (Mesh Mesh, SceneryKit Kit)> _scenery = [];
    private readonly Material _surface = new(Shader.Solid, "Scenery");

    private bool IsCoarse => host.Get<Graphics>().Level == 0;

    /// A tank that belongs to no scene yet; its <see cref="TankModel"/> tells its parts.
    public TankModel MakeTank(TankDesign design)
    {
        if (!_tanks.TryGetValue((design, IsCoarse), out var parts))
            _tanks[(design, IsCoarse)] = parts = new TankParts(new TankKit(design, IsCoarse));
        return new TankAssembly(design, parts).Model;
    }

    /// A house, wall, tree or the like with its colliders, on the layer that tells what they stop. It belongs to no scene yet.
    public SceneObject MakeScenery(SceneryDesign design)
    {
        var key = (Json.Text(design), IsCoarse);
        if (!_scenery.TryGetValue(key, out var made))
        {
            var isCoarse = IsCoarse;
            _scenery[key] = made = (
                new Mesh(design.Type.ToString(), mesh => new SceneryKit(design, isCoarse).Mesh.Fill(mesh)),
                new SceneryKit(design, blank: true));
        }
        var item = new SceneObject(design.Type.ToString()) { Layer = made.Kit.Layer };
        item.Add(new MeshRenderer(made.Mesh, _surface) { Veil = made.Kit.Veil });
        foreach (var block in made.Kit.Solids)
            item.Add(new BoxCollider { Center = block.Center, Size = block.Size });
        return item;
    }
}
