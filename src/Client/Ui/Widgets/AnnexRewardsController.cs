using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;

namespace Duskroll.Ui.Widgets;

/// <summary>Shows bundles of rewards, a cell for each thing. It never changes what the player has.</summary>
public sealed partial class AnnexRewardsController(float size = 1)
    : RowList<CommonRewardItem>(
        static () => new CommonRewardItem(),
        new CardGrid { CellSize = new Vector2(180, 204) * size, Spacing = new(16) })
{
    /// <summary>Adds the cells of one more bundle: plain ones, or with what each thing is good for and how much of it the player
    /// has. Of what is still to come they say when there is no room for it.</summary>
    public List<CommonRewardItem> CreatItem(
        Email.Annex data, bool isreceived = false, bool showName = true, bool isWithDescription = false, bool isToCome = false)
    {
        var (isDraw, hasTokens) = (IsDrawing, App.IntegralShopManager is { IsUnlcokActive: true });
        var cells = new List<CommonRewardItem>();
        foreach (var item in (IEnumerable<BundleItem>)
            [
                .. BundleItem.GetMoney(data), .. BundleItem.GetThings(data), .. BundleItem.GetPoints(data), .. BundleItem.GetTanks(data),
                // The lucky draw tells of one of them: tokens while they buy something.
                .. isDraw && hasTokens ? [] : BundleItem.GetScore(data), .. isDraw && !hasTokens ? [] : BundleItem.GetTokens(data),
            ])
        {
            var cell = Add();
            cell.Reset();
            var (name, amount) = item.Duration.Length == 0 ? (item.GetName(isToCome), item.Amount)
                : showName ? ($"{item.Name} {item.Duration}", item.Amount) : (item.Name, $"{item.Duration} x {item.Amount}");
            if (isWithDescription)
                cell.SetUp(item.Picture, amount, name, item.Description ?? "", item.Owned, -1, item.IsLimited);
            else
                cell.SetUp(item.Picture, amount, isreceived, showName ? name : "");
            cell.ZoomUpIcon(item.Zoom);
            cells.Add(cell);
        }
        return cells;
    }

    /// <summary>Fills one cell with a bundle that holds a single thing; of several it shows the last.</summary>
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

    /// <summary>How many entries of a pattern, decal or free fuel the player keeps for later.</summary>
    [Unused]
    public static int GetItemNumber(UniqueId itemId) => BundleItem.CountConsumables(itemId);

    private static bool IsDrawing => App.ScreenManager is { } manager && manager.IsOpen("LuckyDrawPopUp");
}
