namespace Duskroll.Players.Records;

/// <summary>Result of joining a squad.</summary>
public struct JoinFriendlyBattle
{
    public FriendlyBattleParty.Party? party;
    public Error? error;
}
