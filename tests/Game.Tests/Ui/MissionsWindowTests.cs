/*
 * Follows the daily missions from an untouched list, through a battle credited on the server and
 * one reward taken, to the next day. The manager's data arrives over several frames, so the test
 * waits for a condition and then lets the rows catch up.
 */
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.LocalServer.Accounts;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

/// The day's missions, as the account server counts them.
public sealed class MissionsWindowTests : WindowTest
{
    [Fact]
    public void WhatIsDoneIsTakenOnceAndMidnightBringsNewOnes()
    {
        var window = Open<MissionsWindow>();
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager.DailyMissions != null);
        Frames(3);
        Assert.Equal(4, Rows().Count);
        Assert.DoesNotContain(Rows(), row => row.IsReady);

        Change(player => player.Credit(new() { kills = 100, shotsOnTarget = 200, win = true }, Player.Wage.Findings));
        Fetch();
        // The credit exists just on the server until Fetch and this call bring it to the manager.
        manager.UpdateMission();
        FramesUntil(() => manager.CountToCollect() > 0);
        Frames(3);
        var (silver, done) = (Kept().softCurrency, manager.CountToCollect());
        Assert.True(Rows()[0].IsReady);
        Press(Rows()[0].GetBelow<SmallButton>()!);
        Assert.Equal(done - 1, manager.CountToCollect());
        var kept = Kept();
        Assert.True(kept.softCurrency > silver);
        // The profile must already agree with the server here, without another Fetch.
        Assert.Equal((kept.softCurrency, kept.hardCurrency, kept.energy), (Profile.SoftCurrency, Profile.HardCurrency, Profile.Energy));

        var today = manager.DailyMissions;
        // Moves the clock on by a day; finished missions that were not collected are then gone
        // too.
        Time.Offset += TimeSpan.FromDays(1);
        FramesUntil(() => manager.DailyMissions != today);
        Assert.Equal(0, manager.CountToCollect());

        List<MissionListItem> Rows() => window.GetAllBelow<MissionListItem>().FindAll(row => row.ActiveInScene);
    }
}
