namespace Duskroll.Players.Records;

/// The outcome of opening a party for a friendly battle.
public struct CreateFriendlyBattle
{
    public bool successful;
    public Error? error;
}
