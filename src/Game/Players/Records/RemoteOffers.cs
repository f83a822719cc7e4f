namespace Duskroll.Players.Records;

/// The offers that the server runs now, and the catalogue that holds their art.
public sealed class RemoteOffers
{
    public AssetsDataId? assetsDataId;
    public Dictionary<UniqueId, RemoteOffer>? offers;
}
