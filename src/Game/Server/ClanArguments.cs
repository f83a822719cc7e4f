namespace Duskroll.Server;

/// <summary>What a legion is made with, or changed to.</summary>
public sealed class ClanArguments
{
    public UniqueId clanId;
    public string name = "", description = "";
    public int clanType;
    public UniqueId pattern, background, minimumRank;
}
