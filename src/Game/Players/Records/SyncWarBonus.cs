using Duskroll.Data;

namespace Duskroll.Players.Records;

/// <summary>What the common battles that a clan won add to its score in the war.</summary>
internal static class SyncWarBonus
{
    public static float Of(long wins) => 1 + (wins * GameData.Current.ClanWars.SyncBattleWinBonusPercentage / 100f);

    public static long Apply(long score, float bonus) => (long)MathF.Round(score * bonus);
}
