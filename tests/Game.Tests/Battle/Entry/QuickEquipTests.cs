using Duskroll.Battle.Entry.Windows;
using Duskroll.Data;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Battle.Entry;

/// <summary>Packing from the battle window: a press puts a thing into the chosen place and goes on to the next empty one.</summary>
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
        Press("Airstrike");
        Frames(30, 0.05);
        Assert.False(window.Active);
        Assert.Equal(["Nitro", "Shield", "Airstrike"], Profile.BattleDeck!.Select(card => card!.Name));
        Assert.Equal([.. Profile.BattleDeck!.Select(card => (UniqueId?)card!.UniqueId)], Kept().battleDeck!);
    }

    /// <summary>Shells that lie in another place change places with what is here; pressed here, they are taken out.</summary>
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

        LoadoutTile Tile(AmmoData ammo) => window.GetAllBelow<LoadoutTile>()
            .Single(tile => tile.GetAllBelow<Engine.Interface.Label>().Exists(label => label.Text == ammo.Title));
    }
}
