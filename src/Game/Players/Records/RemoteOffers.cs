namespace Duskroll.Players.Records;

/// <summary>The offers that the server runs now, and the catalogue that holds their art.</summary>
public sealed class RemoteOffers
{
    public AssetsDataId? assetsDataId;
    public Dictionary<UniqueId, RemoteOffer>? offers;
}
