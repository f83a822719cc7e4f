namespace Duskroll.Players.Records;

/// The answer to opening a battle pack.
public sealed class BattlePackRewards
{
    public UserProfile? user;
    public BattlePack? battlePack;
    public ChestRewards? chestRewards;
}
