/*
 * Follows the way from the end of a battle to the garage and checks that the profile is current
 * and the connection ready by the time home appears. The access token stands for the connection:
 * it must stay the same after an ordinary battle and differ after the calendar has moved.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Core;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Ui;

namespace Duskroll.Tests.Shell;

/// <summary>After a battle, the player arrives at home with an up-to-date profile and without another loading screen.</summary>
public sealed class WayHomeTests : OnlineRunTest
{
    private readonly List<string> _pushes = [];

    public WayHomeTests() => App.GetMetagameHandlerClient().EventPushReceived += (route, _) => _pushes.Add(route);

    /// <summary>The connection stays open, so no request that home sends at once is lost.</summary>
    [Fact]
    public void WhatABattleBroughtIsFetchedBeforeHomeIsSeen()
    {
        var line = App.GetMetagameHandlerClient().AccessToken;
        FightAndLeave();
        // Only pushes that arrive on the way home count, so those of the battle are dropped.
        _pushes.Clear();
        var (isCovered, isBlack) = (false, false);
        FramesUntil(() =>
        {
            // Both flags are gathered with |= in each frame, so a single frame with the connecting
            // notice, or with a nearly opaque overlay and no loading indicator, fails the test.
            isCovered |= Host.Get<StatusScreens>().Connecting > 0;
            isBlack |= App.ScreenOverlay.Color.A > 0.9f && !App.Instance.ShowLoadingIndicator;
            return Host.Scenes.Find<GarageHome>() != null;
        });
        var (kept, player) = (Kept(), App.UserProfile!);
        Assert.Equal((2, kept.softCurrency, kept.leagueScore), (player.Stats.Battles, player.SoftCurrency, $"{player.LeagueScore}"));
        FramesUntil(() => !App.ScreenOverlay.IsFading());
        // The notice could still come up after the fade, so another 120 frames are watched.
        for (var frame = 0; frame < 120; frame++)
        {
            Frame();
            isCovered |= Host.Get<StatusScreens>().Connecting > 0;
        }
        Assert.False(isCovered || isBlack);
        Assert.Equal(line, App.GetMetagameHandlerClient().AccessToken);
        Assert.DoesNotContain(_pushes, static route => route is "game.newVersion" or "singleLifeBattle.ended");
        Assert.DoesNotContain(Logged, static line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    /// <summary>A new configuration requires a new connection, which is also made before home is shown.</summary>
    [Fact]
    public void NewsOfABattlesTimeAreThereBeforeHomeIsSeen()
    {
        var line = App.GetMetagameHandlerClient().AccessToken;
        GoIntoBattle();
        // Waits until the account has charged the fuel, so that the battle has begun for the
        // server before its calendar moves.
        FramesUntil(() => Kept().energy < App.UserProfile!.MaxEnergy);
        Accounts.MoveCalendar(TimeSpan.FromDays(40));
        EndBattle();
        LeaveResults();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null);
        Assert.True(App.IsMetagameConnected);
        Assert.NotEqual(line, App.GetMetagameHandlerClient().AccessToken);
        Assert.Equal(0, Host.Get<StatusScreens>().Connecting);
    }

    private void FightAndLeave()
    {
        GoIntoBattle();
        EndBattle();
        LeaveResults();
    }
}
