using Duskroll.Data;

namespace Duskroll.Players.Records;

/// <summary>Bonus on a clan's war score for joint battles that it has won.</summary>
internal static class SyncWarBonus
{
    public static float Of(long wins) => 1 + (wins * GameData.Current.ClanWars.SyncBattleWinBonusPercentage / 100f);

    public static long Apply(long score, float bonus) => (long)MathF.Round(score * bonus);
}
