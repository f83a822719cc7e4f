namespace Duskroll.Players.Records.Clans;

/// <summary>The new clan.</summary>
public sealed class CreatedClan
{
    public UniqueId clanId;
}
