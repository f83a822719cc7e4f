using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;

namespace Duskroll.Ui.Widgets;

/// <summary>Shows the content of reward bundles in a grid. Display only: it grants nothing.</summary>
public sealed partial class AnnexRewardsController(float size = 1)
    : RowList<CommonRewardItem>(
        static () => new CommonRewardItem(),
        new CardGrid { CellSize = new Vector2(180, 204) * size, Spacing = new(16) })
{
    /// <summary>Adds the cells of a bundle, optionally with descriptions and the player's amounts. With <paramref name="isToCome"/> cells
    /// also tell when the player has no room for them.</summary>
    public List<CommonRewardItem> CreatItem(
        Email.Annex data, bool isreceived = false, bool showName = true, bool isWithDescription = false, bool isToCome = false)
    {
        var (isDraw, hasTokens) = (IsDrawing, App.IntegralShopManager is { IsUnlcokActive: true });
        IEnumerable<BundleItem> items =
        [
            .. BundleItem.GetMoney(data), .. BundleItem.GetThings(data), .. BundleItem.GetPoints(data), .. BundleItem.GetTanks(data),
            // The lucky draw shows either score or tokens: tokens while the player can spend them.
            .. isDraw && hasTokens ? [] : BundleItem.GetScore(data), .. isDraw && !hasTokens ? [] : BundleItem.GetTokens(data),
        ];
        return [.. items.Select(item => Add(item, isreceived, showName, isWithDescription, isToCome))];
    }

    /// <summary>Adds a cell for an item, with its description and the player's amount.</summary>
    public void Add(BundleItem item) => Add(item, isReceived: false, showName: true, isWithDescription: true, isToCome: false);

    private CommonRewardItem Add(BundleItem item, bool isReceived, bool showName, bool isWithDescription, bool isToCome)
    {
        var cell = Add();
        cell.Reset();
        var (name, amount) = item.Duration.Length == 0 ? (item.GetName(isToCome), item.Amount)
            : showName ? ($"{item.Name} {item.Duration}", item.Amount) : (item.Name, $"{item.Duration} x {item.Amount}");
        if (isWithDescription)
            cell.SetUp(item.Picture, amount, name, item.Description ?? "", item.Owned, -1, item.IsLimited);
        else
            cell.SetUp(item.Picture, amount, isReceived, showName ? name : "");
        cell.ZoomUpIcon(item.Zoom);
        return cell;
    }

    /// <summary>Shows a bundle with a single item in a cell; of several items the last one.</summary>
    [Unused]
    public static void SetUpItem(CommonRewardItem item, Email.Annex reward, bool isWithDescription, int rarity)
    {
        var things = (IEnumerable<BundleItem>)
        [
            .. BundleItem.GetTanks(reward), .. BundleItem.GetTokens(reward),
            .. BundleItem.GetMoney(reward), .. BundleItem.GetThings(reward), .. BundleItem.GetScore(reward),
            .. BundleItem.GetPoints(reward),
        ];
        if (things.LastOrDefault() is not { } thing)
            return;
        var amount = thing.Duration.Length > 0 ? $"{thing.Duration} x {thing.Amount}"
            : thing.Amount == thing.Name ? thing.Name
            : $"x{thing.Amount}";
        item.SetUp(
            thing.Picture, amount, thing.Name, isWithDescription ? thing.Description ?? "" : "", thing.Owned, rarity, thing.IsLimited);
        item.ZoomUpIcon(thing.Zoom);
    }

    /// <summary>Number of patterns, decals or free fuel items that the player has in reserve.</summary>
    [Unused]
    public static int GetItemNumber(UniqueId itemId) => BundleItem.CountConsumables(itemId);

    private static bool IsDrawing => App.ScreenManager is { } manager && manager.IsOpen("LuckyDrawPopUp");
}
