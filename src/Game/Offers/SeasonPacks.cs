using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Offers;

/// <summary>Packs that are sold during events, by their names in the content.</summary>
public static class SeasonPacks
{
    public const string Technology = "Technology Pack";
    public const string Christmas = "Christmas Pack";
    public const string DailyCrate = "Daily Crate";

    private const int BattlesBeforeTechnology = 2;
    private const int BattlesBeforeChristmas = 5;

    /// <summary>Packs of running events that the player can buy when he has the gold.</summary>
    public static IEnumerable<PackItemData> FindOffered(LocalProfile profile)
    {
        var (activity, battles) = (App.ActivityData, profile.Stats.Battles);
        if (activity.IsTechPointsPackActivity && battles >= BattlesBeforeTechnology && Find(Technology) is { } technology
            && technology.CreatePackItem() is var item && profile.isPackAvailable(item, false) && profile.CanBuy(item, out _))
            yield return technology;
        if (activity.IsChristmasActivity && battles >= BattlesBeforeChristmas && Find(Christmas) is { } christmas
            && profile.CanBuy(christmas.CreatePackItem(), out _))
            yield return christmas;
    }

    public static PackItemData? Find(string name) => App.Packs.FirstOrDefault(pack => pack.Name == name);
}
