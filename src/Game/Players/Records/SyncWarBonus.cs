using Duskroll.Social.Legions;

namespace Duskroll.Players.Records;

/// What the common battles that a clan won add to its score in the war.
internal static class SyncWarBonus
{
    public static float Of(long wins) => 1 + (wins * App.ClanWarData.SyncBattleWinBonusPercentage / 100f);

    public static long Apply(long score, float bonus) => (long)MathF.Round(score * bonus);
}
