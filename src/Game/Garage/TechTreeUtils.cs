using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>How far the research of a tank's nodes is.</summary>
public static class TechTreeUtils
{
    public enum NodeState
    {
        Done,
        Equipped,
        ReadyToClaim,
        Blocked,
        InProgress,
        Available,
    }

    /// <summary>The second step of a kind on one way has a number.</summary>
    public static string GetTitle(TankData.TechTree.Node node)
    {
        var title = node.Type?.Title ?? "";
        return node.Path.Count(step => step.Type == node.Type) switch { < 2 => title, 2 => $"{title} II", _ => $"{title} III" };
    }

    public static NodeState GetState(TankData.Item tank, TankData.TechTree.Node node)
    {
        var tree = tank.TechTreeState;
        if (App.UserProfile?.Inventory.Contains(tank) != true)
            return NodeState.Blocked;
        if (tree.IsUpgraded(node))
            return tree.TechSkillNode == node ? NodeState.Equipped : NodeState.Done;
        if (!tree.CanUpgrade(node))
            return NodeState.Blocked;
        return GetOrder(node) switch
        {
            null => NodeState.Available,
            { State: Store.OrderState.Delivered } => NodeState.ReadyToClaim,
            _ => NodeState.InProgress,
        };
    }

    /// <summary>What researches the node.</summary>
    public static Store.Order? GetOrder(TankData.TechTree.Node node) => Find(upgrade => upgrade.Node == node);

    /// <summary>What keeps the tank busy: only one of its nodes is researched at a time.</summary>
    public static Store.Order? GetCurrentOrderForTank(TankData.Item tank) => Find(upgrade => upgrade.Tank == tank);

    private static Store.Order? Find(Func<TankData.Item.BuyableTechTreeUpgrade, bool> match) =>
        App.UserProfile?.Orders.FirstOrDefault(order => order.Buyable.Claimables.OfType<TankData.Item.BuyableTechTreeUpgrade>().Any(match));
}
