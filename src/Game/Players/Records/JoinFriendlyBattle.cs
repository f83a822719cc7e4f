namespace Duskroll.Players.Records;

/// The outcome of joining a party for a friendly battle.
public struct JoinFriendlyBattle
{
    public FriendlyBattleParty.Party? party;
    public Error? error;
}
