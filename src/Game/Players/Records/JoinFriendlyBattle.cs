namespace Duskroll.Players.Records;

/// <summary>The outcome of joining a party for a friendly battle.</summary>
public struct JoinFriendlyBattle
{
    public FriendlyBattleParty.Party? party;
    public Error? error;
}
