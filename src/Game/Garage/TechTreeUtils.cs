using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>Research state of a tank's tech tree.</summary>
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

    /// <summary>Repeated types on a path are numbered.</summary>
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

    /// <summary>The research order of a node, or null.</summary>
    public static Store.Order? GetOrder(TankData.TechTree.Node node) => Find(upgrade => upgrade.Node == node);

    /// <summary>The research order of a tank, or null; there is one at a time.</summary>
    public static Store.Order? GetCurrentOrderForTank(TankData.Item tank) => Find(upgrade => upgrade.Tank == tank);

    private static Store.Order? Find(Func<TankData.Item.BuyableTechTreeUpgrade, bool> match) =>
        App.UserProfile?.Orders.FirstOrDefault(order => order.Buyable.Claimables.OfType<TankData.Item.BuyableTechTreeUpgrade>().Any(match));
}
