/*
 * Draws ten times through a relay that swallows the server's answer, and follows how the game
 * finds out what was won. The game is first moved from the direct line to the relay with the same
 * account, then the draw is bought through its windows. In the end the reward window, the account
 * and the profile have to agree.
 */
using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>The line breaks while ten draws are on their way: they are paid, and the player has to learn what he has won.</summary>
public sealed class BrokenDrawTests : OnlineRunTest
{
    [Fact]
    public void WhatWasWonUnseenIsShownWhenTheLineIsBack()
    {
        using var line = new Relay(Accounts.Port);
        // A resync replaces the profile object, so a different reference shows that the sign-in
        // over the relay is through.
        var profile = App.UserProfile;
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = line.Port, GUID = Id.ToString() });
        App.ResyncServer();
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected);
        App.InjectMetagame(Accounts.Configuration.Values);
        LuckyDrawPopUp.Open();
        Frames(60);
        var draw = App.ScreenManager!.Take<LuckyDrawPopUp>();
        var gold = Kept().hardCurrency;
        draw.GetAllBelow<Label>().First(static label => label.Text == "10 draws").GetAbove<Button>()!.Click();
        Frames(60);
        // The relay loses whichever answer comes next. Requests still open from the window would
        // take the loss in place of the draw.
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        line.LoseNextAnswer();
        // The pop-up opened last is the question whether to pay; its premium button sends the
        // draw.
        Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(static button => button.Style == Look.Premium).Click();

        var rewards = App.ScreenManager!.Take<RewardsWindow>();
        FramesUntil(() => rewards.ActiveInScene && App.IsMetagameConnected);
        // The server has counted all ten draws, although the game never got the answer to its
        // request.
        Assert.Equal(10, Kept().luckDrawStates!.count);
        Assert.Contains(rewards.GetAllBelow<Label>(), static label => label.Text == "The line broke, but it went through: this is yours.");
        Assert.NotEmpty(rewards.GetAllBelow<CommonRewardItem>());
        FramesUntil(() => App.ScreenManager!.IsOnTop(rewards) && !rewards.Appearing);
        rewards.Back();
        Frames(60);
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        // Compares with the amount before the draw, so it shows that something was paid without
        // fixing the price.
        Assert.True(Kept().hardCurrency < gold);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }

    /// <summary>
    /// Gives the account enough hard currency to pay for ten draws.
    /// </summary>
    protected override void Prepare(Player player)
    {
        player.User.totalBattles = 40;
        player.User.hardCurrency = 1000;
    }
}
