namespace Duskroll.Players.Records.Clans;

/// <summary>The clan that was founded.</summary>
public sealed class CreatedClan
{
    public UniqueId clanId;
}
