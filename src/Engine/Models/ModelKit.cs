using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// Makes things to look at from their descriptions. What it built once it shares between all that look the same.
public sealed partial class ModelKit
{
    private readonly Dictionary<TankDesign, TankParts> _tanks = [];

    /// A tank that belongs to no scene yet; its <see cref="TankModel"/> tells its parts.
    public TankModel MakeTank(TankDesign design)
    {
        if (!_tanks.TryGetValue(design, out var parts))
            _tanks[design] = parts = new TankParts(new TankKit(design));
        return new TankAssembly(design, parts).Model;
    }
}
