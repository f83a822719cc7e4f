using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Tests.Shell;

/// <summary>The player changes the machine's clock while the game runs.</summary>
public sealed class ClockSetTests : OnlineRunTest
{
    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void HomeShowsTheAccountsFuelWhenItIsRightAgain(int hours)
    {
        // The requests that home sends at its start are done.
        Frames(300);
        foreach (var by in (int[])[hours, -hours])
        {
            Time.Offset += TimeSpan.FromHours(by);
            Frames(3);
        }
        FramesUntil(() => App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0);
        Frames(30);
        Assert.Equal(Kept().energy, App.UserProfile!.Energy);
    }

    protected override void Prepare(Player player) => player.User.energy = 3;
}
