using Duskroll.Engine.Models;

namespace Duskroll.Data;

/// What the tanks of the content look like. A tank that nobody has drawn yet gets the plainest design.
public sealed class TankDesigns
{
    private readonly Dictionary<string, TankDesign> _byName = [];

    public static TankDesigns Current => Host.Current.Get<TankDesigns>();

    public TankDesign Of(TankData tank)
    {
        if (_byName.TryGetValue(tank.Name, out var design))
            return design;
        var file = Path.Combine(ContentFolder.Find("data/models") ?? "", $"{tank.Name.ToLowerInvariant().Replace(' ', '-')}.json");
        design = File.Exists(file) ? Json.Read<TankDesign>(File.ReadAllText(file)) : null;
        return _byName[tank.Name] = design ?? new TankDesign { Name = tank.Name };
    }
}
