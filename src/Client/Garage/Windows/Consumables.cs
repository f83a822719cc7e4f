using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Uses what was won and waits for its moment.</summary>
public static class Consumables
{
    /// <summary>What is worn would be lost: that is asked first.</summary>
    public static void Use(LocalProfile profile, UserProfile.InventoryItem item)
    {
        var worn = item.type switch
        {
            UserProfile.InventoryItem.ConsumableType.Pattern => profile.EquippedPattern?.Title,
            UserProfile.InventoryItem.ConsumableType.Decal => profile.EquippedDecal?.Title,
            _ => null,
        };
        if (worn == null)
            Consume(profile, item);
        else
            PopUp.Build().WithChoice(
                Texts.UseTitle, Texts.UseMessage.GetLocalized(worn), Texts.Keep, Texts.Use, () => Consume(profile, item)).WithProfile().Show();
    }

    /// <summary>It is gone only when the server has agreed. When the line broke meanwhile nobody knows, and the profile that is fetched
    /// next tells it.</summary>
    private static void Consume(LocalProfile profile, UserProfile.InventoryItem item) =>
        App.ConsumeInventoryItem(item.id).OnFinished((Task used) =>
        {
            if (used.Valid)
                profile.ConsumableInventory.Remove(item);
            else if (used.Exception is not TimeoutException)
                App.ShowWarningMessage(Texts.NotUsed);
        });
}
