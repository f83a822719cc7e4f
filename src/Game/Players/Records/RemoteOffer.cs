namespace Duskroll.Players.Records;

/// A special pack that the server defines while the game runs.
public sealed class RemoteOffer
{
    public string? name;
    public DateTime startDate, endDate;
    public int priority, maxUses, totalQuantity;
    public Dictionary<string, string>? title;
    public Metagame.Pack? pack;
    public Assets? assetsIds;
    public string? displayName;
    public bool autoShow;
    public int views;

    public sealed class Assets
    {
        public AssetId? button, popUp;
    }
}
