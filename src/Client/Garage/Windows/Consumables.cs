using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Uses rewards from the inventory.</summary>
public static class Consumables
{
    /// <summary>The same paint, if the player still has it: another one restarts its time.</summary>
    public static TankCustomsData.Item? FindHeld(LocalProfile profile, UserProfile.InventoryItem item) =>
        profile.Inventory.OfType<TankCustomsData.Item>().FirstOrDefault(custom => custom.Data.UniqueId == item.itemId);

    /// <summary>Uses an item. Asks first if it would replace worn paint, or restart the time of paint that the player still has.</summary>
    public static void Use(LocalProfile profile, UserProfile.InventoryItem item)
    {
        var held = FindHeld(profile, item)?.Title;
        var worn = item.type switch
        {
            UserProfile.InventoryItem.ConsumableType.Pattern => profile.EquippedPattern?.Title,
            UserProfile.InventoryItem.ConsumableType.Decal => profile.EquippedDecal?.Title,
            _ => null,
        };
        if ((held ?? worn) is not { } title)
            Consume(profile, item);
        else
            PopUp.Build().WithChoice(
                Texts.UseTitle, (held != null ? Texts.RenewMessage : Texts.UseMessage).GetLocalized(title), Texts.Keep, Texts.Use,
                () => Consume(profile, item)).WithProfile().Show();
    }

    /// <summary>Removes the item when the server has confirmed. After a timeout the result is unknown, and follows with the next
    /// profile.</summary>
    private static void Consume(LocalProfile profile, UserProfile.InventoryItem item)
    {
        var used = Host.Current.Get<UsedItems>();
        if (!used.Add(item.id))
            return;
        App.ConsumeInventoryItem(item.id).OnFinished((Task request) =>
        {
            if (request.Valid)
            {
                profile.ConsumableInventory.Remove(item);
                return;
            }
            used.Remove(item.id);
            if (request.Exception is not TimeoutException)
                App.ShowWarningMessage(Texts.NotUsed);
        });
    }

    /// <summary>Items that are used up, or will be when the server answers: a second press does nothing.</summary>
    private sealed class UsedItems : HashSet<UniqueId>, IPlayerState;
}
