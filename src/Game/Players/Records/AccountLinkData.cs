namespace Duskroll.Players.Records;

/// The account that a social sign-in belongs to.
public sealed class AccountLinkData
{
    public UniqueId userId, publicId;
}
