namespace Duskroll.Players.Records;

/// <summary>Result of creating a squad.</summary>
public struct CreateFriendlyBattle
{
    public bool successful;
    public Error? error;
}
