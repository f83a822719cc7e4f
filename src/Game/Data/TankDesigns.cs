using Duskroll.Engine.Assets;
using Duskroll.Engine.Models;

namespace Duskroll.Data;

/// <summary>What the tanks of the content look like.</summary>
public sealed class TankDesigns(Host host)
{
    private readonly AssetStore _assets = host.Get<AssetStore>();

    public static TankDesigns Current => Host.Current.Get<TankDesigns>();

    /// <summary>A tank that nobody has drawn yet gets the plainest design.</summary>
    public TankDesign Of(TankData tank) =>
        _assets.Find<TankDesign>(tank.Name.ToLowerInvariant().Replace(' ', '-')) ?? new TankDesign { Name = tank.Name };
}
