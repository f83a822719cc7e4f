namespace Duskroll.Players.Records;

/// <summary>Current special offers, and the catalogue with their assets.</summary>
public sealed class RemoteOffers
{
    public AssetsDataId? assetsDataId;
    public Dictionary<UniqueId, RemoteOffer>? offers;
}
