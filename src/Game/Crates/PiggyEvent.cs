namespace Duskroll.Crates;

/// <summary>What happened to the piggy bank.</summary>
public enum PiggyEvent
{
    Upgrade,
    Battle,
    NewBank,
    Bought,
    Expired,

    /// <summary>It is known again what is in it.</summary>
    Sync,
    Filled,
}
