namespace Duskroll.Players.Records;

/// <summary>The account that an external sign-in is linked to.</summary>
public sealed class AccountLinkData
{
    public UniqueId userId, publicId;
}
