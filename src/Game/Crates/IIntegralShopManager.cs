namespace Duskroll.Crates;

public interface IIntegralShopManager
{
    /// Whether the token shop runs now and the player has reached its level.
    bool IsUnlcokActive { get; }
}
