namespace Duskroll.Crates;

/// What happened to the piggy bank.
public enum PiggyEvent
{
    Upgrade,
    Battle,
    NewBank,
    Bought,
    Expired,

    /// It is known again what is in it.
    Sync,
    Filled,
}
