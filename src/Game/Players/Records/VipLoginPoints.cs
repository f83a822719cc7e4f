using System.Globalization;

namespace Duskroll.Players.Records;

/// The VIP points that a login gave.
public sealed class VipLoginPoints
{
    public int oldVipPoints, newVipPoints;
    public DateTime lastLoginDate, lastVipLoginDate;

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture,
        $"[VipLoginPoints] OldVipPoints: {oldVipPoints}, NewVipPoints: {newVipPoints}, LastLoginDate: {lastLoginDate}, LastVipLoginDate: {lastVipLoginDate}");
}
