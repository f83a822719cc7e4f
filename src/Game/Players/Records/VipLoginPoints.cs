using System.Globalization;

namespace Duskroll.Players.Records;

/// <summary>The VIP points that a login gave.</summary>
public sealed class VipLoginPoints
{
    public int oldVipPoints, newVipPoints;
    public DateTime lastLoginDate, lastVipLoginDate;

    /// <summary>The crates of the VIP levels that the points led to, opened by the server.</summary>
    public List<ChestRewards>? rewards;

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture,
        $"[VipLoginPoints] OldVipPoints: {oldVipPoints}, NewVipPoints: {newVipPoints}, LastLoginDate: {lastLoginDate}, "
        + $"LastVipLoginDate: {lastVipLoginDate}");
}
