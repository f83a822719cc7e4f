using Duskroll.Engine.Assets;
using Duskroll.Engine.Models;

namespace Duskroll.Data;

/// What the tanks of the content look like.
public sealed class TankDesigns(Host host)
{
    private readonly AssetStore _assets = host.Get<AssetStore>();

    public static TankDesigns Current => Host.Current.Get<TankDesigns>();

    /// A tank that nobody has drawn yet gets the plainest design.
    public TankDesign Of(TankData tank) =>
        _assets.Find<TankDesign>(tank.Name.ToLowerInvariant().Replace(' ', '-')) ?? new TankDesign { Name = tank.Name };
}
