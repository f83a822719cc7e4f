using System.Globalization;

namespace Duskroll.Players.Records;

/// The VIP points that a login gave.
public sealed class VipLoginPoints
{
    public int oldVipPoints, newVipPoints;
    public DateTime lastLoginDate, lastVipLoginDate;

    /// The crates of the VIP levels that the points led to, opened by the server.
    public List<ChestRewards>? rewards;

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture,
        $"[VipLoginPoints] OldVipPoints: {oldVipPoints}, NewVipPoints: {newVipPoints}, LastLoginDate: {lastLoginDate}, LastVipLoginDate: {lastVipLoginDate}");
}
