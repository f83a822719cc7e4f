using System.Globalization;

namespace Duskroll.Players.Records;

/// <summary>VIP points received for a login.</summary>
public sealed class VipLoginPoints
{
    public int oldVipPoints, newVipPoints;
    public DateTime lastLoginDate, lastVipLoginDate;

    /// <summary>Opened crates of the VIP levels that the points have led to.</summary>
    public List<ChestRewards>? rewards;

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture,
        $"[VipLoginPoints] OldVipPoints: {oldVipPoints}, NewVipPoints: {newVipPoints}, LastLoginDate: {lastLoginDate}, "
        + $"LastVipLoginDate: {lastVipLoginDate}");
}
