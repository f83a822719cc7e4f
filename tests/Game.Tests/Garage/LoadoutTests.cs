using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Server;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Garage;

public sealed class LoadoutTests : WindowTest
{
    /// Two places A, B and an empty one: what pressing an ammo's button leaves there.
    [Theory]
    [InlineData("AB-", 'A', 0, "-B-")]
    [InlineData("AB-", 'B', 0, "BA-")]
    [InlineData("B--", 'B', 2, "--B")]
    [InlineData("AB-", 'C', 2, "ABC")]
    [InlineData("ABC", 'D', 0, "DBC")]
    public void ShellsChangePlaces(string before, char ammo, int slot, string after)
    {
        Profile.SetAmmoDataSlot([.. before.Select(Find)]);
        Profile.EquipAmmo(Find(ammo)!, slot);
        Assert.Equal(after.Select(Find), Profile.EquippedAmmoDatas!.Select(item => item?.Data));

        static AmmoData? Find(char name) => name == '-' ? null : GameData.Current.Ammo.Where(ammo => !ammo.Standard).ElementAt(name - 'A');
    }

    /// A card goes along as often as it is held; the next empty place is offered, but not the one that isn't left to fill.
    [Fact]
    public void CardsGoAlongAsOftenAsTheyAreHeld()
    {
        var card = GameData.Current.Cards.First(card => card.Tier == 1);
        Profile.Inventory.RemoveAllWhere(item => item is PowerUpCardData.Item held && held.Data == card);
        Profile.BattleDeck = [null, null, null];
        Assert.Equal(-1, Profile.CountFree(card) - 1);
        Profile.Inventory.Add(card.CreateItem(), 2, true);
        Assert.Equal(0, Profile.SuggestSlot(card, 0));
        Profile.EquipCard(card, 0);
        Assert.Equal((1, 1), (Profile.CountFree(card), Profile.SuggestSlot(card, 0)));
        Profile.EquipCard(card, 1);
        Assert.Equal((0, 0), (Profile.CountFree(card), Profile.SuggestSlot(card, 1)));
        Profile.EquipCard(card, 0);
        Assert.Equal([null, card, null], Profile.BattleDeck);
    }

    [Fact]
    public void WhatIsPackedIsKept()
    {
        ProfileReporter.Follow(Profile);
        Open(Manager.Inventory);
        Press("Nitro");
        Press("Equip");
        Assert.Contains(GameData.Current.Cards.First(card => card.Title == "Nitro").UniqueId, Kept().battleDeck!.Select(id => id!.Value));
    }

    /// A card that is dropped on the place where it lies already stays there.
    [Fact]
    public void ACardIsDraggedToItsPlace()
    {
        var window = Open(Manager.Inventory);
        var card = GameData.Current.Cards.First(card => card.Title == "Nitro");
        Profile.BattleDeck = [null, null, null];
        Press("Nitro");
        var tile = window.GetAllBelow<Label>().First(label => label.Text == "Nitro" && label.GetAbove<LoadoutTile>() != null).GetAbove<LoadoutTile>()!;
        var place = window.GetAllBelow<CardTile>().Where(place => place.GetAbove<LoadoutTile>() == null).ElementAt(2);
        for (var i = 0; i < 2; i++)
        {
            Drag(tile, place);
            Assert.Equal([null, null, card], Profile.BattleDeck);
        }
    }

    /// A refusal takes nothing away.
    [Fact]
    public void WhatTheServerRefusesIsStillThere()
    {
        Open(Manager.Inventory);
        Press("Fuel");
        var count = Profile.ConsumableInventory.Count;
        Change(player => player.Inventory.Clear());
        Press("Use");
        Assert.Equal(count, Profile.ConsumableInventory.Count);
    }
}
