using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Career;

/// <summary>The gifts of the higher levels.</summary>
public static class LevelGifts
{
    /// <summary>In the levels' order.</summary>
    public static IReadOnlyList<Metagame.AccRechargeActivityContent> All => App.ActivityData.newPlayerScoreActivity?.contents ?? [];

    public static Metagame.AccRechargeActivityContent? Of(PlayerLevelData level) => All.FirstOrDefault(gift => gift.Level == level.Level);

    /// <summary>What a gift is for one player: a tank that he has already comes as its price in gold.</summary>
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

    /// <summary>The same for the player of this game.</summary>
    public static Email.Annex ForWhoHas(this Email.Annex gift, LocalProfile profile) =>
        gift.ForWhoHas(id => GameData.Current.Tanks.Get(id) is { } tank && profile.HasTank(tank), GameData.Current.Tanks);
}
