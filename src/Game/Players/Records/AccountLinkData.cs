namespace Duskroll.Players.Records;

/// <summary>The account that a social sign-in belongs to.</summary>
public sealed class AccountLinkData
{
    public UniqueId userId, publicId;
}
