using Duskroll.Crates;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Tracking;

namespace Duskroll.Shop;

/// Crates that the server has opened in passing: what a payment brought, or a new VIP level.
public static class OpenedCrates
{
    /// The player sees what was in them. His profile holds it already when it was fetched since the owner's.
    public static void Show(List<ChestRewards>? opened, LocalProfile owner)
    {
        if (opened is not { Count: > 0 })
            return;
        foreach (var rewards in opened)
        {
            if (owner == App.UserProfile)
                owner.Reward(rewards, isDoubleChestReward: false);
            Analytics.OpenChest(App.Chests.Get(rewards.chestId), 0, rewards);
            Analytics.ChestTokens(rewards);
        }
        Host.Current.Find<Store.IClerk>()?.ShowContents(opened);
        // Paints and free fuel wait there.
        App.GetInventory();
    }
}
