namespace Duskroll.Players.Records;

/// <summary>The outcome of opening a party for a friendly battle.</summary>
public struct CreateFriendlyBattle
{
    public bool successful;
    public Error? error;
}
