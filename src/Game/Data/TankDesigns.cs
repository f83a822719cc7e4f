using Duskroll.Engine.Assets;
using Duskroll.Engine.Models;

namespace Duskroll.Data;

/// <summary>Finds the 3D designs of tanks.</summary>
public sealed class TankDesigns(Host host)
{
    private readonly AssetStore _assets = host.Get<AssetStore>();

    public static TankDesigns Current => Host.Current.Get<TankDesigns>();

    /// <summary>Returns a default design when the tank has none.</summary>
    public TankDesign Of(TankData tank) =>
        _assets.Find<TankDesign>(tank.Name.ToLowerInvariant().Replace(' ', '-')) ?? new TankDesign { Name = tank.Name };
}
