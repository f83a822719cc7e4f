using Duskroll.Crates;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Shop;

/// <summary>Crates that the server has opened in passing: what a payment brought, or a new VIP level.</summary>
public static class OpenedCrates
{
    /// <summary>The player sees what was in them. His profile holds it already when it was fetched since the owner's.</summary>
    public static void Show(List<ChestRewards>? opened, LocalProfile owner) => Show(opened, owner == App.UserProfile ? 0 : int.MaxValue);

    /// <summary>Asks for those that were paid for, or that a former run of the game didn't get to show, and shows them. The server knows
    /// which of them the profile holds, since it has told it.</summary>
    public static void ShowPaid()
    {
        var receipts = Host.Current.Get<CrateReceipts>();
        receipts.Send();
        App.UserProfile?.HasUnseenCrates = false;
        App.GetMetagameHandlerClient().GetAccumulativeActivity(true).Then(user =>
        {
            var opened = user?.paidCrates ?? [];
            var held = opened.Take(user?.heldCrates ?? 0).Where(IsNew).ToList();
            Show([.. held, .. opened.Skip(user?.heldCrates ?? 0).Where(IsNew)], held.Count);
        });

        // The others have been shown, or wait for the player in some window.
        bool IsNew(ChestRewards crate) => receipts.TryAdd(crate.id);
    }

    private static void Show(List<ChestRewards>? opened, int held)
    {
        if (opened is not { Count: > 0 })
            return;
        for (var i = 0; i < opened.Count; i++)
        {
            if (i >= held)
                App.UserProfile?.Reward(opened[i], isDoubleChestReward: false);
            Analytics.OpenChest(App.Chests.Get(opened[i].chestId), 0, opened[i]);
            Analytics.ChestTokens(opened[i]);
        }
        Host.Current.Find<Store.IClerk>()?.ShowContents(opened);
        // Paints and free fuel wait there.
        App.GetInventory();
    }
}
