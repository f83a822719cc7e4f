using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Events;

/// The gifts of the higher levels.
public static class LevelGifts
{
    /// What a gift is for one player: a tank that he has already comes as its price in gold.
    public static Email.Annex ForWhoHas(this Email.Annex gift, Predicate<UniqueId> owns, UniquelyIdentifiedList<TankData> tanks)
    {
        if (!gift.duroz.Exists(owns))
            return gift;
        var settled = Json.Read<Email.Annex>(Json.Write(gift))!;
        settled.hardCurrency += settled.duroz.FindAll(owns).Sum(tank => tanks.Get(tank)?.BaseStoreInfo.HardCurrency.OriginalValue ?? 0);
        settled.duroz.RemoveAll(owns);
        return settled;
    }
}
