using Duskroll.Battle.Entry.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Fuel.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Fuel;

public sealed class OutOfEnergyTests : WindowTest
{
    /// <summary>Each way to more fuel brings what it says, on the server too, and then nothing stands between him and his battle.</summary>
    [Theory]
    [InlineData("50")]
    [InlineData("Use it")]
    public void WhoIsOutOfFuelGetsMore(string way)
    {
        Change(player => player.User.energy = 0);
        Fetch();
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        Press(way);
        if (Host.Scenes.Find<PopUpCustomButton>() is { } yes)
            Press(yes.Get<Button>()!);
        var player = App.UserProfile!;
        Assert.True(player.HasEnoughEnergy(1));
        Assert.True(Kept().energy > 0 || Kept().freeEnergyEndingDate > App.ServerTime);
        Frames(60, 0.05);
        Assert.False(Manager.Take<OutOfEnergy>().Active);
    }

    /// <summary>He has an hour and a day of free fuel, which aren't two hours.</summary>
    [Fact]
    public void FreeFuelIsCountedByItsKind()
    {
        Profile.Energy = 0;
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        Assert.Equal(
            2, Profile.ConsumableInventory.Count(static item => item.type == UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy));
        Assert.Contains(Manager.Take<OutOfEnergy>().GetAllBelow<Label>(), static label => label.Text == "You have one");
    }

    /// <summary>Not every mode takes one can.</summary>
    [Theory]
    [InlineData("Last Tank Standing", 0, 2)]
    [InlineData("Free for All", 0, 1)]
    [InlineData("Free for All", 2, 2)]
    public void ItIsToldWhatTheNextBattleTakes(string last, int wanted, int told)
    {
        Profile.Energy = 0;
        Profile.LastPlay = LevelListWindow.GetOffered().First(mode => mode.ModeData?.Name == last);
        OutOfEnergy.Open(wanted);
        Frames(30, 0.02);
        Assert.Contains(
            Manager.Take<OutOfEnergy>().GetAllBelow<Label>(),
            label => label.ActiveInScene && label.Text.EndsWith($"your next battle takes {told}", StringComparison.Ordinal));
    }

    /// <summary>The one button of a full tank does what it says.</summary>
    [Fact]
    public void AFullTankLeadsIntoABattle()
    {
        Profile.Energy = Profile.MaxEnergy;
        OutOfEnergy.Open(cost: 0);
        Frames(30, 0.02);
        Press("Battle");
        Assert.True(Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>The places that come with the first purchase are news once.</summary>
    [Fact]
    public void WhoSeesHisNewPlacesIsToldNoMore()
    {
        Change(player => player.User.viewedPurchaseReward = false);
        Fetch();
        ProfileReporter.Subscribe(Profile);
        Profile.BecamePayingUser();
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        Assert.False(Profile.ViewPurchaseRewardDone);
        Profile.ClaimFirstIapBonus();
        Frames(5, 0.02);
        Settle();
        Assert.True(Kept().viewedPurchaseReward);
    }

    /// <summary>Only the fuel's own window goes by itself.</summary>
    [Fact]
    public void WhatHeOpenedMeanwhileStaysOpen()
    {
        Profile.Energy = 0;
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        Profile.Energy = 3;
        Frames(5, 0.02);
        var other = Open<OptionsWindow>();
        Frames(60, 0.05);
        Assert.True(Manager.IsOnTop(other));
    }

    /// <summary>The wait is the one for the battle that he wants, not for a fixed amount.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    public void TheWaitLastsUntilTheBattleCanBePaid(int cost)
    {
        Change(player => player.User.energy = 0);
        Fetch();
        OutOfEnergy.Open(cost);
        Frames(30, 0.02);
        var wait = Manager.Take<OutOfEnergy>().Object.GetAllBelow<Countdown>()[0];
        Assert.Equal(App.UserProfile!.GetRechargeEnergyTime(cost), wait.Until);
    }

    /// <summary>However long a frame takes, the cans come and go until they are what there is, and never swing past it.</summary>
    [Theory]
    [InlineData(0.01)]
    [InlineData(0.13)]
    [InlineData(1)]
    public void CansStopWhereTheFuelEnds(double frame)
    {
        var bar = new GasBar();
        Host.Scenes.Current.Add(new Canvas { Children = [bar] });
        foreach (var (from, to) in new[] { (2, 7), (7, 1) })
        {
            Profile.Energy = from;
            Frames(60);
            Profile.Energy = to;
            var seen = new List<int>();
            for (var i = 0; i < 40; i++)
            {
                Frame(frame);
                seen.Add(bar.FullCans);
            }
            Assert.Equal(from < to ? seen.Order() : seen.OrderDescending(), seen);
            Assert.Equal(to, seen[^1]);
        }
    }

    /// <summary>Beside the button there is room for the tank's places, not for forty cans that levels have given.</summary>
    [Fact]
    public void ALineOfFuelStaysAsLongAsItsPlaces()
    {
        var line = new FuelLine();
        Host.Scenes.Current.Add(new Canvas { Children = [line] });
        Profile.Energy = 45;
        Frames(60);
        Assert.InRange(line.GetBelow<GasBar>()!.Width, 1, line.Width);
    }

    /// <summary>Nobody touches anything: the clock alone ends it.</summary>
    [Fact]
    public void GoldenCansAreOrdinaryAgainWhenFreeFuelEnds()
    {
        Profile.Energy = 0;
        Profile.FreeEnergyEndingDate = App.ServerTime.AddMinutes(1);
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        var window = Manager.Take<OutOfEnergy>();
        var bar = window.GetBelow<GasBar>()!;
        Assert.True(bar.IsGolden);
        Assert.DoesNotContain(window.GetAllBelow<FuelCard>(), static way => way.ActiveInScene);
        Time.Offset += TimeSpan.FromSeconds(61);
        Frames(30, 0.02);
        Assert.False(bar.IsGolden);
        Assert.Contains(window.GetAllBelow<FuelCard>(), static way => way.ActiveInScene);
    }
}
