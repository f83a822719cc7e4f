using Duskroll.Crates;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Shop;

/// <summary>Shows crates that the server opened together with a payment or a new VIP level.</summary>
public static class OpenedCrates
{
    /// <summary>Shows opened crates. Their contents are added unless the profile has been reloaded since <paramref name="owner"/>, which
    /// then includes them already.</summary>
    public static void Show(List<ChestRewards>? opened, LocalProfile owner) => Show(opened, owner == App.UserProfile ? 0 : int.MaxValue);

    /// <summary>Requests and shows paid crates, including those that an earlier run couldn't show. The server's answer says which contents
    /// the profile already includes.</summary>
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

        // Other crates have been shown already, or are about to be.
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
        // Patterns, decals and free fuel are in the inventory.
        App.GetInventory();
    }
}
