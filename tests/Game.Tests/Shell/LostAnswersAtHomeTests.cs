using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events.Windows;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Duskroll.Server.Configuration;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>The line breaks while something is on its way: it is paid, and the player has to learn what he has.</summary>
public sealed class LostAnswersAtHomeTests : OnlineRunTest
{
    [Fact]
    public void WhatWasWonUnseenIsShownWhenTheLineIsBack()
    {
        using var line = Connect();
        LuckyDrawPopUp.Open();
        Frames(60);
        var draw = App.ScreenManager!.Take<LuckyDrawPopUp>();
        var gold = Kept().hardCurrency;
        draw.GetAllBelow<Label>().First(static label => label.Text == "10 draws").GetAbove<Button>()!.Click();
        Frames(60);
        line.LoseAnswerTo(StoreHandler.TenTimesLuckDraw);
        Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(static button => button.Style == Look.Premium).Click();

        var rewards = App.ScreenManager!.Take<RewardsWindow>();
        FramesUntil(() => rewards.ActiveInScene && App.IsMetagameConnected);
        Assert.Equal(10, Kept().luckDrawStates!.count);
        Assert.Contains(rewards.GetAllBelow<Label>(), static label => label.Text == "The line broke, but it went through: this is yours.");
        Assert.NotEmpty(rewards.GetAllBelow<CommonRewardItem>());
        FramesUntil(() => App.ScreenManager!.IsOnTop(rewards) && !rewards.Appearing);
        rewards.Back();
        Frames(60);
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        Assert.True(Kept().hardCurrency < gold);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }

    /// <summary>The window that sells full pay closes by itself, and the order's second row is open.</summary>
    [Fact]
    public void FullPayThatWasBoughtUnseenIsNotOfferedAgain()
    {
        using var line = Connect();
        MilitaryOrderWindow.Open();
        FramesUntil(() => App.UserProfile!.GetMilitaryMeritData(0) != null && !App.GetMetagameHandlerClient().IsWaiting);
        HighMilitaryWindow.Open(0);
        Frames(60);
        var offer = App.ScreenManager!.Take<HighMilitaryWindow>();
        var gold = Kept().hardCurrency;
        line.LoseAnswerTo(StoreHandler.BuyItem);
        offer.GetBelow<PriceButton>()!.Click();
        FramesUntil(() => !offer.ActiveInScene);
        Assert.True(App.UserProfile!.GetMilitaryMeritData(0)!.hasExtraRewards);
        Assert.Equal((gold - 400, gold - 400), (Kept().hardCurrency, App.UserProfile!.HardCurrency));
    }

    private Relay Connect()
    {
        var line = new Relay(Accounts.Port);
        var profile = App.UserProfile;
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = line.Port, GUID = Id.ToString() });
        App.ResyncServer();
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected);
        App.InjectMetagame(Accounts.Configuration.Values);
        return line;
    }

    protected override void Prepare(Player player)
    {
        player.AddScore(player.Data.Ranks[^1].ScoreNeeded);
        player.User.totalBattles = 40;
        player.User.hardCurrency = 1000;
    }
}
