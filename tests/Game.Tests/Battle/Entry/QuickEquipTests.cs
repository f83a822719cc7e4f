using Duskroll.Battle.Entry.Windows;
using Duskroll.Crates.Shops.Windows;
using Duskroll.Data;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Battle.Entry;

/// <summary>Equipping items in the window for choosing a battle: a press puts the item into the selected slot, and selects the next empty
/// one.</summary>
public sealed class QuickEquipTests : WindowTest
{
    [Fact]
    public void CardsFillTheDeckOneAfterTheOther()
    {
        ProfileReporter.Subscribe(Profile);
        for (var slot = 0; slot < 3; slot++)
            Profile.SetPowerUpCardSlot(null, slot, notifyServer: true);
        var window = Open<QuickEquipPowerUpCards>();
        window.SetUp(1);
        Press("Drone");
        Assert.Equal(("Drone", 0), (Profile.BattleDeck![1]!.Name, window.Slot));
        Press("Nitro");
        window.SetUp(1);
        Press("Drone");
        Assert.Equal((null, 1), (Profile.BattleDeck![1], window.Slot));
        Press("Shield");
        Assert.True(window.Active);
        Press("Recovery");
        Frames(30, 0.05);
        Assert.False(window.Active);
        Assert.Equal(["Nitro", "Shield", "Recovery"], Profile.BattleDeck!.Select(card => card!.Name));
        Assert.Equal([.. Profile.BattleDeck!.Select(card => (UniqueId?)card!.UniqueId)], Kept().battleDeck!);
    }

    [Fact]
    public void MoreCardsOpensTheStoreAtTheCards()
    {
        Open<QuickEquipPowerUpCards>().SetUp(0);
        Press("More cards");
        Assert.True(Manager.Take<StoreWindow>().GetBelow<PowerupShopStore>() is { ActiveInScene: true });
    }

    /// <summary>Ammo that is in another slot changes places with the one in the selected slot. If it is in the selected slot already, a
    /// press takes it out.</summary>
    [Fact]
    public void ShellsChangePlaces()
    {
        Host.Put<IProfileServer>(new ProfileServer());
        var (first, second) = (Profile.EquippedAmmoDatas![0]!.Data, Profile.EquippedAmmoDatas[1]!.Data);
        var window = Open<QuickEquipAmmoDatas>();
        window.SetUp(0);
        Tile(second).Click();
        Settle();
        Assert.Equal([second, first], Profile.EquippedAmmoDatas.Take(2).Select(item => item!.Data));
        Tile(second).Click();
        Settle();
        Assert.Null(Profile.EquippedAmmoDatas[0]);
        Assert.Equal([UniqueId.Empty, first.UniqueId], Kept().equippedAmmos!.Take(2));
        window.SetUp(1);
        Tile(first).Click();
        Assert.Equal((null, 1), (Profile.EquippedAmmoDatas[1], window.Slot));

        LoadoutTile Tile(AmmoData ammo) => window.GetAllBelow<LoadoutTile>()
            .Single(tile => tile.GetAllBelow<Engine.Interface.Label>().Exists(label => label.Text == ammo.Title));
    }
}
