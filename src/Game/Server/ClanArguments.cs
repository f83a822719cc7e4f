namespace Duskroll.Server;

/// <summary>The editable settings of a clan, for creating or updating it.</summary>
public sealed class ClanArguments
{
    public UniqueId clanId;
    public string name = "", description = "";
    public int clanType;
    public UniqueId pattern, background, minimumRank;
}
