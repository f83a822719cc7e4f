using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Crates.Shops.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Garage;

public sealed class LoadoutTests : WindowTest
{
    /// <summary>The three ammo slots before and after pressing the button for one kind; "-" is an empty slot.</summary>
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

    /// <summary>Shells that were taken out go back to the same slot with the next press, although another slot is empty.</summary>
    [Fact]
    public void WhatWasTakenOutGoesBackToItsPlace()
    {
        var shells = GameData.Current.Ammo.Where(static ammo => !ammo.Standard).Take(2).ToList();
        Profile.SetAmmoDataSlot([null, .. shells]);
        var window = Open(Manager.Inventory);
        Press("Ammo");
        Press(window.GetAllBelow<LoadoutTile>().First(tile => Says(tile, shells[0].Title)));
        Press("Remove");
        Assert.Null(Profile.EquippedAmmoDatas![1]);
        Press("Equip");
        Assert.Equal([null, .. shells], Profile.EquippedAmmoDatas.Select(static item => item?.Data));
    }

    /// <summary>With all slots filled, the player selects one, and then the shells that replace its content.</summary>
    [Fact]
    public void ShellsGoIntoTheSelectedSlot()
    {
        var shells = GameData.Current.Ammo.Where(static ammo => !ammo.Standard).Take(4).ToList();
        Change(player => shells.ForEach(ammo => player.Ammo[ammo.UniqueId] = 5));
        Fetch();
        Profile.SetAmmoDataSlot(shells[..3]);
        var window = Open(Manager.Inventory);
        Press(window.Places.GetAllBelow<Label>().First(label => label.Text == shells[2].Title).GetAbove<Button>()!);
        Press(window.GetAllBelow<LoadoutTile>().First(tile => Says(tile, shells[3].Title)));
        Press("Equip");
        Assert.Equal([shells[0], shells[1], shells[3]], Profile.EquippedAmmoDatas!.Select(static item => item?.Data));
    }

    /// <summary>The loadout leads to the store for a card that the player doesn't have. When he comes back with it, he can equip
    /// it.</summary>
    [Fact]
    public void ACardFromTheStoreCanBeEquippedAtOnce()
    {
        var card = GameData.Current.Cards.First(static card => card.Tier == 1);
        Profile.Inventory.RemoveAllWhere(item => item is PowerUpCardData.Item held && held.Data == card);
        Profile.BattleDeck = [null, null, null];
        var window = Open(Manager.Inventory);
        Press(window.GetAllBelow<LoadoutTile>().First(tile => Says(tile, card.Title)));
        Press("Go to the store");
        Profile.Inventory.Add(card.CreateItem(), 1, true);
        Manager.Back();
        Frames(30, 0.02);
        Press("Equip");
        Assert.Equal([card, null, null], Profile.BattleDeck);
    }

    /// <summary>After a card the next one is selected, which whoever clicks twice hasn't read yet. Whoever goes on pressing equips
    /// it.</summary>
    [Fact]
    public void ADoubleClickEquipsASingleCard()
    {
        var cards = GameData.Current.Cards.Where(static card => card.Tier == 1).Take(2).ToList();
        Change(player =>
        {
            player.Cards.Clear();
            cards.ForEach(card => player.Cards[card.UniqueId] = 1);
            player.User.battleDeck = [null, null, null];
        });
        Fetch();
        var button = Open(Manager.Inventory).GetBelow<MainButton>()!;
        Frames(60, 0.02);
        PressInHaste(button);
        Frames(6, 0.02);
        PressInHaste(button);
        Frames(20, 0.02);
        Assert.Single(Profile.BattleDeck!, static card => card != null);
        PressInHaste(button);
        Assert.Equal([.. cards, null], Profile.BattleDeck);
    }

    /// <summary>The card shop sells some cards each day, and crates bring all of them.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheStoreOpensWhereTheMissingCardIs(bool isSoldToday)
    {
        App.PowerupShopManager.Sync();
        Await(static () => App.PowerupShopManager.HasLoaded);
        var card = GameData.Current.Cards.First(
            card => card.Tier <= Profile.MaxTankTier && App.PowerupShopManager.Sells(card.CreateItem()) == isSoldToday);
        Profile.Inventory.RemoveAllWhere(item => item is PowerUpCardData.Item held && held.Data == card);
        Profile.BattleDeck = [null, null, null];
        var window = Open(Manager.Inventory);
        // It may lie below the list's edge.
        window.GetAllBelow<LoadoutTile>().First(tile => Says(tile, card.Title)).Click();
        Frames(30, 0.02);
        Press("Go to the store");
        Assert.Equal(isSoldToday, Manager.Take<StoreWindow>().GetBelow<PowerupShopStore>() is { ActiveInScene: true });
    }

    /// <summary>A card can be equipped as often as the player owns it. The next free slot is suggested while copies are left.</summary>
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
        ProfileReporter.Subscribe(Profile);
        Open(Manager.Inventory);
        Press("Nitro");
        Press("Equip");
        Assert.Contains(GameData.Current.Cards.First(card => card.Title == "Nitro").UniqueId, Kept().battleDeck!.Select(id => id!.Value));
    }

    /// <summary>With a single card and free slots, repeated presses move it or take it out, but never duplicate it. The server refuses
    /// nothing.</summary>
    [Fact]
    public void TheLastCardGoesAlongOnce()
    {
        var card = GameData.Current.Cards.First(card => card.Title == "Nitro");
        Change(player => (player.Cards[card.UniqueId], player.User.battleDeck) = (1, [null, null, null]));
        Fetch();
        ProfileReporter.Subscribe(Profile);
        var window = Open(Manager.Inventory);
        var button = window.GetBelow<MainButton>()!;
        Press("Nitro");
        for (var i = 0; i < 4; i++)
        {
            Press(button);
            Assert.True(Profile.BattleDeck!.Count(other => other == card) <= 1);
            Assert.Equal(Profile.BattleDeck!.Select(static other => other?.UniqueId), Kept().battleDeck!);
        }
        Profile.BattleDeck = [card, null, null];
        Profile.EquipCard(card, 2);
        Assert.Equal([null, null, card], Profile.BattleDeck);
        Settle();
        Assert.Equal(0, Resyncs);
    }

    /// <summary>Each press equips another card, without choosing slots.</summary>
    [Fact]
    public void EachPressTakesAnotherCardAlong()
    {
        var cards = GameData.Current.Cards.Where(static card => card.Tier == 1).Take(3).ToList();
        Change(player =>
        {
            player.Cards.Clear();
            cards.ForEach(card => player.Cards[card.UniqueId] = 1);
            player.User.battleDeck = [null, null, null];
        });
        Fetch();
        ProfileReporter.Subscribe(Profile);
        var button = Open(Manager.Inventory).GetBelow<MainButton>()!;
        for (var i = 0; i < 3; i++)
            Press(button);
        Assert.Equivalent(cards, Profile.BattleDeck, strict: true);
    }

    /// <summary>Paint that waits in the inventory isn't sold; its button leads to the loadout, which shows how long it will last.</summary>
    [Fact]
    public void PaintThatWasWonIsUsedNotBought()
    {
        var pattern = GameData.Current.Patterns.First(
            pattern => pattern.BaseStoreInfo.SoftCurrency.HasValue && !Profile.Inventory.OfData(pattern).Any());
        Change(
            player =>
                player.Inventory.Add(new() { id = UniqueId.Generate(), itemId = pattern.UniqueId, expiresAt = player.Now.AddDays(29.9) }));
        Fetch();
        Manager.OpenCustoms();
        Frames(30, 0.02);
        Manager.CustomsList.ShowCustom(pattern);
        Frames(3);
        Press("Use yours");
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Inventory));
        Assert.Contains(
            Manager.Inventory.GetAllBelow<Label>(), static label => label is { ActiveInScene: true, Text: "Use it within 29d 21h" });
        var days = Profile.GetExpirableDuration(pattern.CreateItem());
        Assert.Contains(
            Manager.Inventory.GetAllBelow<Label>(),
            label => label.ActiveInScene && label.Text == Utils.FormatTimeSpanInText(days));
        Assert.Equal("Use", Manager.Inventory.GetBelow<MainButton>()!.Verb);
    }

    /// <summary>Home leads to the unused items. After one was used, the button says so, and another press doesn't use the next
    /// one.</summary>
    [Fact]
    public void WhatWasUsedIsToldBeforeTheNextThing()
    {
        var decals = GameData.Current.Decals.Take(2).ToList();
        Change(player =>
        {
            player.Inventory.Clear();
            decals.ForEach(decal =>
                player.Inventory.Add(new() { id = UniqueId.Generate(), itemId = decal.UniqueId, expiresAt = player.Now.AddDays(9) }));
        });
        Fetch();
        Profile.EquippedDecal = null;
        Manager.OpenLoadout();
        Manager.Inventory.ShowWhatWaits();
        Frames(30, 0.02);
        var button = Manager.Inventory.GetBelow<MainButton>()!;
        Assert.Equal("Use", button.Verb);
        Press(button);
        Assert.Equal("In use", button.Verb);
        Press(button);
        Assert.Single(Kept().inventoryItems!);
        Press(Manager.Inventory.GetBelow<LoadoutTile>()!);
        Assert.Equal("Use", button.Verb);
    }

    /// <summary>Home counts empty slots for cards and items to use, but not what the player has seen and kept. The loadout opens at
    /// something new, and its tabs show where the rest is.</summary>
    [Fact]
    public void TheNumberAtHomeIsFoundInTheLoadout()
    {
        var (fuel, paint) = (Data.UnlimitedEnergyPacks.First().UniqueId, Data.Decals.Take(2).Select(static decal => decal.UniqueId));
        Change(player =>
        {
            player.Inventory.Clear();
            foreach (var thing in paint.Append(fuel))
                player.Keep(thing);
            player.User.battleDeck = [null, null, null];
        });
        Fetch();
        Manager.ShowScreen((UIScreen)Manager.Take("GarageHome")!);
        Frames(30, 0.02);
        var button = Host.Scenes.Find<LoadoutButton>()!;
        Assert.Equal(6, button.News);
        Press(button);
        Assert.Equal(("Fuel", "Cards 3, Paint 2"), Look());
        Press("Paint");
        Assert.Equal(("Paint", "Cards 3"), Look());
        Manager.Back();
        Frames(60, 0.02);

        // Only the cards are new now.
        Profile.BattleDeck![0] = Data.Cards[0];
        Profile.Touch();
        Frames(5);
        Profile.BattleDeck[0] = null;
        Profile.Touch();
        Frames(5);
        Assert.Equal(3, button.News);
        Press(button);
        Assert.Equal(("Cards", ""), Look());

        (string Open, string Marked) Look()
        {
            var tabs = Manager.Inventory.GetAllBelow<Tab>();
            return (tabs.Find(static tab => tab.IsOpen)!.Text, string.Join(
                ", ", tabs.Where(static tab => tab.Badge.IsOn).Select(static tab => $"{tab.Text} {tab.Badge.Count}")));
        }
    }

    /// <summary>Other paint keeps its time while the tank wears something else. The same paint starts anew, worn or not.</summary>
    [Theory]
    [InlineData("Hedgerow", true, "Your tank is wearing Tarmac. You can put it back on while it has time left.")]
    [InlineData("Tarmac", true, "You still have Tarmac. Any time it has left will be lost.")]
    [InlineData("Tarmac", false, "You still have Tarmac. Any time it has left will be lost.")]
    public void WhatBecomesOfFormerPaintIsToldBefore(string won, bool isWorn, string question)
    {
        var former = Data.Patterns.First(static pattern => pattern.Name == "Tarmac");
        var gift = Data.Patterns.First(pattern => pattern.Name == won);
        Change(player =>
        {
            player.Patterns.Clear();
            player.Rent(former);
            player.Patterns[0].expiresAt = player.Now.AddDays(1);
            player.User.activePatternId = isWorn ? former.UniqueId : default;
            player.Keep(gift.UniqueId);
        });
        Fetch();
        var end = Kept().patterns![0].expiresAt;
        Consumables.Use(Profile, Profile.ConsumableInventory.First(item => item.itemId == gift.UniqueId));
        Frames(30, 0.02);
        Assert.Contains(Manager.Object.GetAllBelow<Label>(), label => label.ActiveInScene && label.Text == question);
        Press("Use");
        Assert.Equal(won != "Tarmac", Kept().patterns!.Exists(pattern => pattern.expiresAt == end));
    }

    /// <summary>The equipped pattern and decal are listed even if the inventory is empty.</summary>
    [Fact]
    public void WhatTheTankWearsIsThereToo()
    {
        Change(static player => player.Inventory.Clear());
        Fetch();
        var window = Open(Manager.Inventory);
        Press("Paint");
        Assert.False(Says(window, "Nothing here yet. Crates and the store bring more."));
        Assert.True(Says(window, Profile.EquippedPattern!.Title) && Says(window, Profile.EquippedDecal!.Title));
        Assert.False(window.Places.ActiveInScene);
        Press(Profile.EquippedPattern!.Title);
        Assert.Equal((false, "In use"), (window.GetBelow<MainButton>()!.Interactable, window.GetBelow<MainButton>()!.Verb));
    }

    /// <summary>Paint is unlocked at a certain level. Until then, paint in the inventory is hidden and not announced.</summary>
    [Fact]
    public void PaintWaitsForItsLevel()
    {
        var level = App.UserProfileData.CustomUnlockLevel!;
        var paint = GameData.Current.Patterns.First();
        Change(player =>
        {
            player.Inventory.Clear();
            player.Inventory.Add(new() { id = UniqueId.Generate(), itemId = paint.UniqueId, expiresAt = player.Now.AddDays(9) });
            (player.User.levelId, player.User.totalBattles) =
                (App.PlayerLevels[App.PlayerLevels.IndexOf(level) - 1].UniqueId, level.BattlesNeeded - 1);
        });
        Fetch();
        Manager.OpenLoadout();
        Manager.Inventory.ShowWhatWaits();
        Frames(30, 0.02);
        Press("Paint");
        Assert.True(Manager.Inventory.Places.ActiveInScene);
        Assert.DoesNotContain(Manager.Inventory.GetAllBelow<LoadoutTile>(), tile => tile.ActiveInScene && Says(tile, paint.Title));
        Change(player => (player.User.levelId, player.User.totalBattles) = (level.UniqueId, level.BattlesNeeded));
        Fetch();
        Frames(3);
        Press("Paint");
        Assert.Contains(Manager.Inventory.GetAllBelow<LoadoutTile>(), tile => tile.ActiveInScene && Says(tile, paint.Title));
    }

    /// <summary>The count on the tile excludes equipped cards, but a 0 would look as if the player had none.</summary>
    [Fact]
    public void TheLastCardThatGoesAlongIsNotCalledNone()
    {
        var card = GameData.Current.Cards.First(static card => card.Title == "Nitro");
        Change(player => (player.Cards[card.UniqueId], player.User.battleDeck) = (1, [card.UniqueId, null, null]));
        Fetch();
        var window = Open(Manager.Inventory);
        var tile = window.GetAllBelow<LoadoutTile>().First(tile => Says(tile, "Nitro"));
        Assert.False(Says(tile, "0"));
        Press(tile);
        Assert.True(Says(window, "1"));
    }

    private static bool Says(Widget part, string text) =>
        part.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == text);

    /// <summary>The discount is shown only while the sale lasts.</summary>
    [Fact]
    public void ReducedShellsSaySo()
    {
        Open(Manager.Inventory);
        Press("Ammo");
        Assert.Empty(Tags());
        Assert.Equal("", TagInBattle());
        App.ActivityData.discountActivity =
        [
            new()
            {
                category = "Ammo", enable = true, discount = 0.8f,
                startDate = "2000-01-01 00:00:00", endDate = $"{App.ServerTime.AddMinutes(5):yyyy-MM-dd HH:mm:ss}",
            },
        ];
        Profile.ActivityLogs =
            new() { activityLogs = new() { ["ammoDiscount"] = [new() { startAt = "2000-01-01 00:00:00", enableByPayer = true }] } };
        Frames(3);
        Assert.NotEmpty(Tags());
        Assert.All(Tags().Append(TagInBattle()), static tag => Assert.Equal("−20%", tag));
        Time.Offset += TimeSpan.FromMinutes(6);
        Frames(3);
        Assert.Empty(Tags());

        IEnumerable<string> Tags() =>
            Manager.Inventory.GetAllBelow<Ribbon>().Where(static tag => tag.ActiveInScene).Select(static tag => tag.Text);

        // The discount on the same shells in the shop between two lives.
        static string TagInBattle()
        {
            var card = new AmmoCardItem();
            card.SetUp(GameData.Current.Ammo.First(static ammo => !ammo.Standard), 3);
            return card.GetBelow<Ribbon>(inactive: true)!.Text;
        }
    }

    /// <summary>They are listed at 0, with an explanation of their use.</summary>
    [Fact]
    public void TokensAndTicketsAreListedAlsoWhenThereAreNone()
    {
        (Profile.MilitaryToken, Profile.luckyTicket) = (0, 0);
        Assert.Equal(
            [("Military tokens", 0), ("Lucky tickets", 0)],
            LoadoutItem.OfAmmo(Profile).Where(static item => item.Way != null).Take(2).Select(static item => (item.Title, item.Count)));
    }

    [Fact]
    public void TokensLeadToTheTankThatCostsThem()
    {
        Manager.OpenTanks();
        Open(Manager.Inventory);
        Press("Ammo");
        Press("Military tokens");
        Press("See the tanks");
        Assert.True(Manager.IsOnTop(Manager.TankList));
        Assert.True(Manager.TankList.SelectedTank!.Data.RequiresMilitaryToken);
    }

    [Fact]
    public void WhoHasNoFuelInStoreLearnsWhatBringsIt()
    {
        Change(static player => player.Inventory.Clear());
        Fetch();
        var window = Open(Manager.Inventory);
        Press("Fuel");
        Assert.True(Says(window, "Free fuel") && Says(window, "0"));
        Press(window.GetBelow<MainButton>()!);
        Assert.True(Manager.IsOnTop(Manager.Take<StoreWindow>()));
    }

    /// <summary>The tile shows how many cards are left to equip, and the panel shows all.</summary>
    [Fact]
    public void TheCardsThatGoAlongAreTheRest()
    {
        var card = GameData.Current.Cards.First(static card => card.Title == "Nitro");
        Change(player => (player.Cards[card.UniqueId], player.User.battleDeck) = (3, [card.UniqueId, null, null]));
        Fetch();
        var window = Open(Manager.Inventory);
        var tile = window.GetAllBelow<LoadoutTile>().First(tile => Says(tile, "Nitro"));
        Press(tile);
        Assert.True(Says(tile, "2") && window.GetAllBelow<Label>().Exists(static label => label.ShownText == "3 (1 in use)"));
    }

    /// <summary>Dropping a card on the slot that already holds it changes nothing.</summary>
    [Fact]
    public void ACardIsDraggedToItsPlace()
    {
        var window = Open(Manager.Inventory);
        var card = GameData.Current.Cards.First(card => card.Title == "Nitro");
        Profile.BattleDeck = [null, null, null];
        Press("Nitro");
        var tile = window.GetAllBelow<Label>().First(label => label.Text == "Nitro" && label.GetAbove<LoadoutTile>() != null)
            .GetAbove<LoadoutTile>()!;
        var place = window.GetAllBelow<CardTile>().Where(place => place.GetAbove<LoadoutTile>() == null).ElementAt(2);
        for (var i = 0; i < 2; i++)
        {
            Drag(tile, place);
            Assert.Equal([null, null, card], Profile.BattleDeck);
        }
    }

    /// <summary>The server takes a moment, and the player presses again.</summary>
    [Fact]
    public void ASecondPressUsesNothingAgain()
    {
        var window = Open(Manager.Inventory);
        Press("Fuel");
        var count = Profile.ConsumableInventory.Count;
        var answer = HoldAnswers();
        for (var i = 0; i < 2; i++)
        {
            PressInHaste(window.GetBelow<MainButton>()!);
            Frames(10, 0.02);
        }
        answer.Set();
        Settle();
        Frames(30, 0.02);
        Assert.Equal(count - 1, Profile.ConsumableInventory.Count);
        Assert.DoesNotContain(Host.Scenes.FindAll<Label>(), static label => label.Text == "That didn’t work. You still have it.");
    }

    /// <summary>An item that the server refuses to use stays in the list.</summary>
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
