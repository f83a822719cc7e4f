/*
 * Counts what the game asks the account server for at home, once after the start and again after a
 * battle. The game connects to the port of a relay, which stands before the real server and counts
 * requests by route.
 */
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server.Routes;
using Duskroll.Tests.Accounts;

namespace Duskroll.Tests.Shell;

/// <summary>Purchases wait for these requests, so none is sent twice.</summary>
public sealed class RequestsAtHomeTests : OnlineRunTest
{
    private static readonly string[] _once =
    [
        MetagameHandler.GetMissions, MetagameHandler.GetNewPlayerScoreActivity, MetagameHandler.GetMilitaryMerit,
        MetagameHandler.GetDailyCheckinResponse,
    ];

    private Relay? _line;

    /// <summary>
    /// Created at the first read and then kept, so each reader gets the same relay.
    /// </summary>
    protected override int Port => (_line ??= new Relay(Accounts.Port)).Port;

    [Fact]
    public void EachIsSentOnceAfterTheStartAndOnceAfterABattle()
    {
        Frames(60, 0.03);
        Assert.All([.. _once, MetagameHandler.GetUserEmails], route => Assert.Equal((route, 1), (route, _line!.CountRequests(route))));
        GoIntoBattle();
        EndBattle();
        LeaveResults();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        // These 1.8 seconds give a surplus request time to show up in the count.
        Frames(60, 0.03);
        Assert.All(_once, route => Assert.Equal((route, 2), (route, _line!.CountRequests(route))));
    }

    public override void Dispose()
    {
        _line?.Dispose();
        base.Dispose();
    }

    protected override void Prepare(Player player) => Veteran.Become(player);
}
