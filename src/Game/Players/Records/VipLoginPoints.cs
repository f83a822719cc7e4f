namespace Duskroll.Players.Records;

/// The VIP points that a login gave.
public sealed class VipLoginPoints
{
    public int oldVipPoints, newVipPoints;
    public DateTime lastLoginDate, lastVipLoginDate;
}
