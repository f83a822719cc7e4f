using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Career;

public static class LevelGifts
{
    /// <summary>Ordered by level.</summary>
    public static IReadOnlyList<Metagame.AccRechargeActivityContent> All => App.ActivityData.newPlayerScoreActivity?.contents ?? [];

    public static Metagame.AccRechargeActivityContent? Of(PlayerLevelData level) => All.FirstOrDefault(gift => gift.Level == level.Level);

    /// <summary>Replaces tanks that the player owns by their price in gold.</summary>
    public static Email.Annex ForWhoHas(this Email.Annex gift, Predicate<UniqueId> owns, UniquelyIdentifiedList<TankData> tanks)
    {
        if (!gift.duroz.Exists(owns))
            return gift;
        var settled = Json.Read<Email.Annex>(Json.Write(gift))!;
        settled.hardCurrency += settled.duroz.FindAll(owns).Select(tanks.Get).OfType<TankData>()
            .Sum(static tank => (tank.BaseStoreInfo with { TankTier = tank.Tier }).HardCurrency.OriginalValue);
        settled.duroz.RemoveAll(owns);
        return settled;
    }

    /// <summary>Replaces tanks that the local player owns by their price in gold.</summary>
    public static Email.Annex ForWhoHas(this Email.Annex gift, LocalProfile profile) =>
        gift.ForWhoHas(id => GameData.Current.Tanks.Get(id) is { } tank && profile.HasTank(tank), GameData.Current.Tanks);
}
