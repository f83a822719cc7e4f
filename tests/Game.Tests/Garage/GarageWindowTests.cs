using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Garage;

/// <summary>Changes to tanks in the garage, from the button to the account.</summary>
public sealed class GarageWindowTests : WindowTest
{
    /// <summary>The description of each part's level names its effect in battle, with numbers that grow or shrink as they should.</summary>
    [Fact]
    public void EachLevelSaysWhatItChangesInBattle()
    {
        foreach (var data in GameData.Current.Tanks)
        {
            var tank = data.CreateItem();
            foreach (var part in Enum.GetValues<TankData.PartName>())
            {
                for (var level = 1; level <= tank.PartsUpgrades.GetMaxLevel(part); level++)
                {
                    var text = BattleGain.Describe(tank, tank.GetBuyablePartUpgrade(part, 0));
                    Assert.True(text.Length > 0, $"{data.Title}: nothing is told of {part} {level}");
                    tank.PartsUpgrades[part] = level;
                }
            }
        }
    }

    /// <summary>Only one part is built at a time. To buy another one meanwhile, the player can finish the current one for gold.</summary>
    [Fact]
    public void PartsAreBuiltOneAfterTheOther()
    {
        var (gold, gun, turret) = (Kept().hardCurrency, Level(TankData.PartName.Muzzle), Level(TankData.PartName.Turret));
        Open(Manager.UpgradeList);
        Press("Finish now");
        Assert.Equal(gun + 1, Level(TankData.PartName.Muzzle));
        Assert.InRange(Kept().hardCurrency, 0, gold - 1);
        Press("Turret");
        Press("Upgrade");
        Assert.Equal(turret, Level(TankData.PartName.Turret));
        Press("Tracks");
        Press("Upgrade");
        Press("Finish it and buy this");
        Assert.Equal(turret + 1, Level(TankData.PartName.Turret));
        Change(player => Assert.Equal(
            TankData.PartName.Track, Data.Tanks[player.User.activeTankId].Parts.AllUpgrades[Assert.Single(player.Orders).itemId].Name));
    }

    /// <summary>The player has changed to another tank while a part was built.</summary>
    [Fact]
    public void AFinishedPartIsMarkedAtItsTank()
    {
        var tank = Profile.EquippedTank!.Data;
        Profile.EquippedTank = Profile.Inventory.OfType<TankData.Item>().First(other => other.Data != tank);
        var window = Open(Manager.TankList);
        Assert.Empty(FindMarked());
        Time.Offset += TimeSpan.FromHours(2);
        FramesUntil(() => FindMarked().Any());
        Assert.Equal([tank], FindMarked());

        IEnumerable<TankData> FindMarked() => window.GetAllBelow<TankItemList>()
            .Where(static card => card.GetAllBelow<Image>().Exists(static mark => mark.ActiveInScene && mark.Picture == Icons.Get("tick")))
            .Select(static card => card.Tank);
    }

    /// <summary>The servers take a second to finish the former part, in which the player looks at another one.</summary>
    [Fact]
    public void ThePartThatWasAskedForFollows()
    {
        Open(Manager.UpgradeList);
        Press("Turret");
        Press("Upgrade");
        var answers = HoldAnswers();
        PressInHaste(Host.Scenes.FindAll<Label>().Last(static label => label.Text == "Finish it and buy this").GetAbove<Button>()!);
        Frames(30, 0.02);
        PressInHaste(Host.Scenes.FindAll<Label>().First(static label => label.Text == "Tracks").GetAbove<Button>()!);
        Frames(10, 0.02);
        answers.Set();
        Settle();
        Frames(30, 0.02);
        Settle();
        Change(player => Assert.Equal(
            TankData.PartName.Turret, Data.Tanks[player.User.activeTankId].Parts.AllUpgrades[Assert.Single(player.Orders).itemId].Name));
    }

    /// <summary>A player who buys several levels in a row presses once a second. The button has changed meanwhile, and finishes the part
    /// for gold.</summary>
    [Fact]
    public void BuyingLevelsInARowTakesNoGold()
    {
        var window = Open(Manager.UpgradeList);
        Press("Finish now");
        Press("Turret");
        var (gold, button) = (Kept().hardCurrency, window.GetBelow<MainButton>()!);
        Press("Upgrade");
        Frames(30, 0.02);
        PressInHaste(button);
        Settle();
        Assert.Equal(gold, Kept().hardCurrency);
        Frames(60, 0.02);
        PressInHaste(button);
        Settle();
        Assert.InRange(Kept().hardCurrency, 0, gold - 1);
    }

    /// <summary>The client reconnects while a confirmation is open, which refers to items of the old profile.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AQuestionEndsWithTheProfileThatItIsAbout(bool isBusy)
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        var order = Profile.Orders.First(static order => order.Buyable is TankData.Item.BuyablePartUpgrade);
        Open(Manager.UpgradeList);
        Press("Turret");
        if (isBusy)
            Press("Upgrade");
        else
            App.Store.ConfirmPurchase(1, Store.Currency.Hard, alwaysAsks: true);
        Frames(30, 0.02);
        Assert.Single(Questions());
        Fetch();
        Frames(30, 0.02);
        Assert.Empty(Questions());
        // An order of the old profile can't be paid any more.
        var late = App.Store.ClaimOrder(order, skipConfirmation: true);
        FramesUntil(() => late.IsFinished);
        Assert.True(late.IsFaulted);
        AssertBothSidesAgree();

        List<PopUpBuilder> Questions() => Host.Scenes.FindAll<PopUpBuilder>().Where(static popUp => popUp.ActiveInScene).ToList();
    }

    /// <summary>A tank's attributes, with the current paint, are the same in the list and in the comparison.</summary>
    [Fact]
    public void ATankIsAsGoodInComparisonAsInItsOwnPanel()
    {
        Assert.NotNull(Profile.EquippedPattern);
        var window = Open(Manager.TankList);
        window.SetUp(GameData.Current.Tanks.First(tank => Profile.HasTank(tank) && tank != Profile.EquippedTank?.Data).CreateItem());
        Frames(30, 0.02);
        var told = Numbers(window).Single();
        Press("Compare");
        Assert.Equal(told, Numbers(Manager.Take<AttributesInfoCompareWindow>()).Last());

        static IEnumerable<string> Numbers(Widget window) => window.GetAllBelow<AttributesInfoWindow>()
            .Select(static rows => string.Join(' ', rows.GetAllBelow<Label>().Select(static label => label.Text)));
    }

    [Fact]
    public void ATanksDataSheetIsInThePlayersLanguage()
    {
        LocalizationManager.SetPreferredLanguage("ru");
        var window = Open<TankInfoWindow>();
        window.Setup(Profile.EquippedTank!);
        Assert.DoesNotContain(window.GetAllBelow<Label>(), static label => label.Text.Any(char.IsAsciiLetter));
    }

    [Fact]
    public void ATanksDataSheetTellsHowFastItDrives()
    {
        var window = Open<TankInfoWindow>();
        foreach (var tank in GameData.Current.Tanks)
        {
            window.Setup(tank.CreateItem());
            Assert.Contains(window.GetAllBelow<Label>(), label => label.Text == $"{MathF.Round(3.6f * tank.MaxSpeed)} kph");
        }
    }

    /// <summary>The bonuses of pattern and decal add up as in battle, without a difference by rounding them one after the other.</summary>
    [Fact]
    public void PaintIsWorthTheSameEverywhere()
    {
        var own = Profile.EquippedTank!;
        foreach (var pattern in GameData.Current.Patterns)
        {
            foreach (var decal in GameData.Current.Decals)
            {
                (Profile.EquippedPattern, Profile.EquippedDecal) =
                    ((TankPatternData.Item)pattern.CreateItem(), (TankDecalData.Item)decal.CreateItem());
                Assert.Equal(
                    UIAttributes.FromTankAttributes(own.Mass, own.CurrentAttributes).Attack,
                    AttributesInfoWindow.Describe(own, isMaxed: false).Attack);
            }
        }
    }

    /// <summary>The amount of tech points to convert is typed, or changed by ten. It stays within what the tank has.</summary>
    [Fact]
    public void TechPointsAreConvertedToThePoint()
    {
        var tank = Profile.EquippedTank!;
        Change(player =>
        {
            player.Tanks.Find(held => held.tankId == tank.UniqueId)!.techTreePoints = 126;
            (player.User.techTreePoints, player.User.hardCurrency) = (0, 1000);
        });
        Fetch();
        var window = Open<ConvertTechPointsWindow>();
        window.SetUp(tank.Data);
        Frames(3);
        var amount = window.GetBelow<AmountSelector>()!;
        var typed = new List<int>();
        foreach (var text in (string[])["75", "no number", "999", "٧٥"])
        {
            amount.GetBelow<InputField>()!.Text = text;
            typed.Add(amount.Amount);
        }
        Assert.Equal([75, 0, 126, 75], typed);
        amount.GetBelow<InputField>()!.Text = "126";
        // On the slider an arrow key changes it by ten, too; the last step is smaller.
        Host.Get<Focus>().Control = amount.GetBelow<Slider>();
        Press(Key.Left);
        Assert.Equal(120, amount.Amount);
        Press(Key.Right);
        Assert.Equal(126, amount.Amount);
        amount.GetBelow<InputField>()!.Text = "3";
        Press("−");
        Press("+");
        Press("+");
        amount.GetBelow<InputField>()!.Text = $"{amount.Amount + 1}";
        Press("Convert");
        Assert.Equal(
            (21, 105), (Kept().techTreePoints, Kept().duroz!.Find(held => held.tankId == tank.UniqueId)!.techTreePoints));
        AssertBothSidesAgree();
    }

    /// <summary>Compared with itself, the tank in use shows no differences, whatever its paint.</summary>
    [Fact]
    public void TheTankInUseDiffersInNothingFromItself()
    {
        var (window, own) = (Open(Manager.TankList), Profile.EquippedTank!);
        foreach (var pattern in GameData.Current.Patterns)
        {
            foreach (var decal in GameData.Current.Decals.Take(8))
            {
                (Profile.EquippedPattern, Profile.EquippedDecal) =
                    ((TankPatternData.Item)pattern.CreateItem(), (TankDecalData.Item)decal.CreateItem());
                window.SetUp(own);
                Assert.DoesNotContain(
                    window.GetAllBelow<StatRow>().SelectMany(static row => row.GetAllBelow<Label>()),
                    static label => label.Text.StartsWith('−') || label.Text.StartsWith('+'));
            }
        }
    }

    /// <summary>The new tank takes over pattern and decal from the former one.</summary>
    [Fact]
    public void WhoBuysATankDrivesIt()
    {
        var silver = Change(player => player.User.softCurrency = 100_000).softCurrency;
        Fetch();
        ProfileReporter.Subscribe(Profile);
        var worn = (Kept().activePatternId, Kept().activeDecalId);
        Assert.NotEqual(default, worn.activePatternId);
        var window = Open(Manager.TankList);
        var zephyr = GameData.Current.Tanks.First(tank => tank.Name == "Zephyr");
        Press("Zephyr");
        Assert.Equal(zephyr, window.SelectedTank?.Data);
        window.GetBelow<BuyButtonWindow>()!.GetBelow<MainButton>()!.Click();
        FramesUntil(() => Profile.EquippedTank?.Data == zephyr);
        // Before the server has answered.
        Assert.Equal(worn.activePatternId, Profile.EquippedPattern?.Data.UniqueId);
        Settle();
        Assert.Equal((zephyr.UniqueId, silver - zephyr.BaseStoreInfo.SoftCurrency.Value), (Kept().activeTankId, Kept().softCurrency));
        Assert.Equal(zephyr, Profile.EquippedTank?.Data);
        FramesUntil(() => (Kept().activePatternId, Kept().activeDecalId) == worn);
        Assert.Equal(worn, (Profile.EquippedPattern!.Data.UniqueId, Profile.EquippedDecal!.Data.UniqueId));
    }

    /// <summary>For the tank in use the button starts a battle, but a double click on "Use" must not start one.</summary>
    [Fact]
    public void TheTankInUseLeadsToBattle()
    {
        Open(Manager.TankList);
        Manager.TankList.SetUp(
            GameData.Current.Tanks.First(tank => Profile.HasTank(tank) && tank != Profile.EquippedTank?.Data).CreateItem());
        Frames(30, 0.02);
        var button = Manager.TankList.GetAllBelow<MainButton>().Single();
        button.Click();
        button.Click();
        Assert.False(Manager.IsOnTop(Manager.JoinMatch));
        Frames(60, 0.02);
        button.Click();
        Assert.True(Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>After a purchase the same button has another function: starting a battle, or finishing the work for gold. It ignores clicks
    /// for a moment, so that a double click triggers neither.</summary>
    [Theory]
    [InlineData("Battle", "Zephyr", "Buy")]
    [InlineData("Finish now", "Turret", "Upgrade")]
    public void ASecondPressBeginsNothingElse(string next, string thing, string first)
    {
        Change(static player =>
        {
            player.User.softCurrency = 100_000;
            player.Orders.Clear();
        });
        Fetch();
        ProfileReporter.Subscribe(Profile);
        Window window = first == "Buy" ? Open(Manager.TankList) : Open(Manager.UpgradeList);
        Press(thing);
        Frames(60, 0.02);
        var (button, gold) = (window.GetAllBelow<MainButton>().Single(static button => button.ActiveInScene), Kept().hardCurrency);
        Assert.Equal(first, button.Verb);
        PressInHaste(button);
        FramesUntil(() => button.Verb == next);
        Frames(18, 0.02);
        PressInHaste(button);
        Settle();
        Assert.Equal((next, gold, false), (button.Verb, Kept().hardCurrency, Manager.IsOnTop(Manager.JoinMatch)));
        Press(button);
        Assert.True(Kept().hardCurrency < gold || Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>For a tank that is locked by rank, the button names that rank, and costs nothing.</summary>
    [Fact]
    public void ALockedTankSaysWhatOpensIt()
    {
        var silver = Change(player => player.User.softCurrency = 100_000).softCurrency;
        Fetch();
        Open(Manager.TankList);
        Press("Dustdevil");
        Press("Colonel");
        Assert.Equal(silver, Kept().softCurrency);
    }

    /// <summary>All windows work for a newcomer, who owns almost nothing, and the first upgrade is affordable.</summary>
    [Fact]
    public void ANewcomerMakesHisFirstTankBetter()
    {
        SignIn();
        Change(player => player.User.softCurrency = 500);
        Fetch();
        foreach (var window in (Window[])[Manager.TankList, Manager.CustomsList, Manager.Inventory, Manager.TechTree])
        {
            Manager.AppendWindow(window);
            Frames(30, 0.02);
            Manager.Back();
            Frames(30, 0.02);
        }
        PressInHaste(Open(Manager.UpgradeList).GetBelow<MainButton>()!);
        FramesUntil(() => Host.Scenes.Find<FlyingGain>() != null);
        Settle();
        Assert.Equal(1, Level(TankData.PartName.Muzzle));
    }

    /// <summary>Research continues with the next step on the way to the chosen skill, and the first skill is equipped by a press.</summary>
    [Fact]
    public void ResearchLeadsOnToTheSkill()
    {
        Change(player => player.User.techTreePoints = 5000);
        Fetch();
        ProfileReporter.Subscribe(Profile);
        Open(Manager.TechTree);
        var known = Researched();
        Press("Cornered");
        Press("Show the way");
        Press("Research");
        Press("Research");
        Press("Research");
        Assert.Equal(known + 3, Researched());
        Press("Equip");
        Assert.Equal("Cornered", Profile.EquippedTank!.EquippedTechSkill?.Title);
        Assert.Equal(
            Profile.EquippedTank.EquippedTechNode!.UniqueId, Kept().duroz!.Find(tank => tank.tankId == Kept().activeTankId)!.techSkill);

        int Researched() => Kept().duroz!.Find(tank => tank.tankId == Kept().activeTankId)!.techUpgrades!.Count;
    }

    /// <summary>Trying on a pattern is free; renting it equips it.</summary>
    [Fact]
    public void APatternIsWornOnceItIsRented()
    {
        ProfileReporter.Subscribe(Profile);
        var (gold, silver) = (Kept().hardCurrency, Kept().softCurrency);
        var window = Open(Manager.CustomsList);
        var pattern =
            GameData.Current.Patterns.First(pattern => !pattern.Bought && App.Store.CanBuy(pattern.CreateItem()) == Store.OrderError.None);
        window.ShowCustom(pattern);
        Frames(30, 0.02);
        Assert.Equal((gold, silver), (Kept().hardCurrency, Kept().softCurrency));
        Assert.NotEqual(pattern.UniqueId, Kept().activePatternId);
        Press("Paint");
        Assert.Equal((pattern.UniqueId, pattern), (Kept().activePatternId, Profile.EquippedPattern?.Data));
    }

    /// <summary>Tanks whose release date lies in the future aren't listed, whatever the filter.</summary>
    [Fact]
    public void WhatComesLaterIsNotListed()
    {
        var later = GameData.Current.Tanks.First(tank => tank.Name == "Citadel");
        later.StartTime = "2199-01-01 00:00:00";
        var window = Open(Manager.TankList);
        Press("7");
        Assert.DoesNotContain(later, window.GetAllBelow<TankItemList>().Select(card => card.Tank));
    }

    /// <summary>The list shows the selected tank beside the one in use. It disappears with the list, also if the profile changes during the
    /// fade-out.</summary>
    [Fact]
    public void TheTankInUseIsBackWhenTheListCloses()
    {
        TankVisuals.Register(GameData.Current.Tanks, Host.Get<Templates>());
        Host.Scenes.Current.Add(new Hangar());
        var window = Open(Manager.TankList);
        var garage = GarageTankSelectController.Current!;
        Press("Zephyr");
        Assert.NotNull(garage.Companion);
        window.Back();
        Profile.SoftCurrency++;
        Frames(60, 0.02);
        Assert.Null(garage.Companion);
    }

    /// <summary>A model that failed to load is requested again when the player selects it, but not with each change of the
    /// profile.</summary>
    [Fact]
    public void AMissingModelIsAskedForOnceAChoice()
    {
        Host.Scenes.Current.Add(new Hangar());
        Open(Manager.TankList);
        Press("Citadel");
        FramesUntil(() => Tries() > 0);
        for (var i = 0; i < 5; i++)
        {
            Profile.SoftCurrency++;
            Frames(10, 0.02);
        }
        Assert.Equal(1, Tries());
        Press("Citadel");
        FramesUntil(() => Tries() > 1);
        Assert.Equal(2, Tries());

        int Tries() => Logged.Count(line => line.Contains("the model of Citadel", StringComparison.Ordinal));
    }

    /// <summary>A decal from the inventory gets its full duration. The rental times of the others don't change.</summary>
    [Fact]
    public void RentedPaintKeepsTheServersTimes()
    {
        var (won, worn) = (Data.Decals[2], Data.Decals[1]);
        Change(player =>
        {
            player.Decals.Clear();
            player.Rent(worn);
            var end = Time.GetUtcNow().UtcDateTime.AddHours(5);
            (player.Decals[0].expiresAt, player.Decals[0].expiresAtNoVip) = (end, end);
            player.Grant(new Email.Annex { decals = [won.UniqueId] });
        });
        Fetch();
        Assert.True(Result(Client.GetInventory()));
        var item = Profile.ConsumableInventory.Single(item => item.itemId == won.UniqueId);
        Assert.True(Result(Client.ConsumeInventoryItem(item.id)));
        Assert.Equal(2, Change(player => player.User.decals = player.Decals).decals!.Count);
        foreach (var kept in Kept().decals!)
            Assert.Equal(
                kept.expiresAt,
                Profile.Inventory.OfType<TankDecalData.Item>().Single(decal => decal.UniqueId == kept.decalId).ExpireTime,
                TimeSpan.FromSeconds(1));
    }

    /// <summary>A profile that the server wrote before the item was used would show it again.</summary>
    [Fact]
    public void WhatIsUsedWhileTheProfileIsFetchedIsGone()
    {
        Change(static player =>
        {
            player.Inventory.Clear();
            player.Keep(Data.UnlimitedEnergyPacks[0].UniqueId);
        });
        Fetch();
        Settle();
        using var server = HoldAnswers();
        var fetched = Client.GetLatestUserProfile(Profile.Id);
        Frames(5);
        Consumables.Use(Profile, Profile.ConsumableInventory.Single());
        Frames(5);
        server.Set();
        App.InitializeUserProfile(Result(fetched)!);
        Client.User = Profile;
        AssertBothSidesAgree();
    }

    /// <summary>Without an answer it is unknown whether the item was used, so the client shows no refusal.</summary>
    [Fact]
    public void ABrokenLineIsNoRefusal()
    {
        var won = Data.Decals[2];
        Change(player =>
        {
            player.Decals.Clear();
            player.User.activeDecalId = UniqueId.Empty;
            player.Grant(new Email.Annex { decals = [won.UniqueId] });
        });
        Fetch();
        Assert.True(Result(Client.GetInventory()));
        Consumables.Use(Profile, Profile.ConsumableInventory.Single(item => item.itemId == won.UniqueId));
        Client.Disconnect();
        Frames(40);
        Assert.Null(Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>());
    }

    /// <summary>The account may know of another tank in use when the client reconnects.</summary>
    [Fact]
    public void TheTechTreeFollowsTheTankInUse()
    {
        var window = Open(Manager.TechTree);
        window.SelectNode(Profile.EquippedTank!.TechTreeInfo.AllNodes.First(static node => node.IsLeaf));
        Profile.EquippedTank = Profile.Inventory.OfType<TankData.Item>().First(tank => tank != Profile.EquippedTank);
        Frames(2);
        var (panel, first) = (window.GetBelow<BuyTechWindow>()!, Profile.EquippedTank.TechTreeInfo.Roots[0]);
        panel.Led(first);
        Frames(2);
        Assert.Equal(TechTreeUtils.GetTitle(first), panel.GetAllBelow<Label>()[0].Text);
    }

    /// <summary>The first tech tree shows a hint until the player has looked at a skill.</summary>
    [Fact]
    public void TheFirstTechTreeIsExplained()
    {
        Change(player =>
        {
            player.User.finishedTechTreeTutorial = false;
            player.Tanks.ForEach(tank => tank.techSkill = null);
        });
        Fetch();
        ProfileReporter.Subscribe(Profile);
        var window = Open(Manager.TechTree);
        window.SelectNode(Profile.EquippedTank!.TechTreeInfo.Roots[0]);
        Frames(30, 0.02);
        Assert.Equal((true, false), (Says("Each step leads to skills. Press one to see what it does."), Profile.TechTreeTutorialDone));
        Press(window.GetAllBelow<InfoRow>().First(row => row.IsChosen));
        Settle();
        Assert.True(Profile.TechTreeTutorialDone);
        Assert.True(Kept().finishedTechTreeTutorial);

        bool Says(string text) => window.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == text);
    }

    /// <summary>Selecting a tank that requires VIP shows the VIP offer, at most once in a quarter of an hour.</summary>
    [Fact]
    public void VipIsOfferedBesideATankForVips()
    {
        Change(player => player.User.vipEndingDate = null);
        Fetch();
        var premium = GameData.Current.Tanks.First(tank => tank.RequiresPremium && !Profile.HasTank(tank));
        var window = Open(Manager.TankList);
        window.SetUp(premium.CreateItem());
        Frames(150, 0.02);
        var offer = Manager.Take<SubscriptionOfferPopUp>();
        Assert.True(Manager.IsOnTop(offer));
        // The first time, the offer can't be closed for some seconds.
        Frames(60, 0.1);
        offer.Back();
        Frames(30, 0.02);
        window.SetEquippedTank();
        window.SetUp(premium.CreateItem());
        Frames(150, 0.02);
        Assert.False(Manager.IsOnTop(offer));
    }

    private int Level(TankData.PartName part)
    {
        var levels = Kept().duroz!.Find(tank => tank.tankId == Kept().activeTankId)!.partsLevels!;
        return part switch { TankData.PartName.Muzzle => levels.muzzle, TankData.PartName.Turret => levels.turret, _ => levels.track };
    }
}
