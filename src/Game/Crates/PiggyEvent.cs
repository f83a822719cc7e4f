namespace Duskroll.Crates;

public enum PiggyEvent
{
    Upgrade,
    Battle,
    NewBank,
    Bought,
    Expired,

    /// <summary>The state was loaded from the server.</summary>
    Sync,
    Filled,
}
