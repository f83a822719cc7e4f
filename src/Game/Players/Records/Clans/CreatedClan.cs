namespace Duskroll.Players.Records.Clans;

/// The clan that was founded.
public sealed class CreatedClan
{
    public UniqueId clanId;
}
