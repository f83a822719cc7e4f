namespace Duskroll.Players.Records;

/// <summary>The answer to opening a battle pack.</summary>
public sealed class BattlePackRewards
{
    public UserProfile? user;
    public BattlePack? battlePack;
    public ChestRewards? chestRewards;
}
