using Duskroll.Core;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Tests.Accounts;

namespace Duskroll.Tests.Shell;

/// <summary>A week of daily gifts ends while the machine sleeps. The player had bought its extra card and hasn't collected its gifts, so
/// the account grants them.</summary>
public sealed class UnaskedGainsTests : OnlineRunTest
{
    [Fact]
    public void WhatAnAccountIsGivenByItselfIsSeenAtHome()
    {
        var items = Kept().inventoryItems!.Count;
        Host.SetPaused(true);
        Time.Advance(TimeSpan.FromHours(12.1));
        Host.SetPaused(false);
        FramesUntil(() => Kept().inventoryItems!.Count > items);
        FramesUntil(() => Holdings.Of(Kept()) == Holdings.Of(App.UserProfile!));
    }

    protected override void Prepare(Player player)
    {
        player.User.totalBattles = 4;
        player.Account.CheckIn = new() { Start = player.Now.Date.AddDays(1 - Account.CheckInWeek.Days), HasCard = true };
    }
}
