/*
 * Checks which requests reach the scripted server after changes to a signed-in player's profile,
 * and how pack synchronisations are bundled. Both tests act first and then read the names of the
 * received requests in order through Route, so an unwanted request shows up as a wrong name in the
 * sequence.
 */
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shell;

namespace Duskroll.Tests.Server;

public sealed class ProfileReporterTests : ServerTest
{
    [Fact]
    public void AChangeIsToldOnceAndOnlyOfThePlayerWhoIsHere()
    {
        SignIn();
        var former = App.UserProfile!;
        ProfileReporter.Subscribe(former);
        former.Nickname = "Ann";
        // The repeated value must not cause a second setUserNickname.
        former.Nickname = "Ann";
        former.LastLevelClanTutorialDone = 4;
        former.LeagueTutorialDone = false;
        former.LeagueTutorialDone = true;
        // Expected once and after the league tutorial: the step to 4 is not told, the step from 4
        // to 5 is.
        former.LastLevelClanTutorialDone = 5;
        var next = Tests.Players.SignedIn.Newcomer().CreateLocal(App.UserProfileData);
        App.UserProfile = next;
        // This profile is no longer App.UserProfile, so "Bob" must not be sent.
        former.Nickname = "Bob";
        ProfileReporter.Subscribe(next);
        next.DurozTutorialFinished = false;
        next.DurozTutorialDone = true;
        Assert.Equal("setUserNickname", Route());
        Assert.Equal("finishLeagueTutorial", Route());
        Assert.Equal("updateLevelClanTutorial", Route());
        Assert.Equal("finishDurozTutorial", Route());
    }

    /// <summary>Otherwise a purchase right after the start waits for the answers to all of them.</summary>
    [Fact]
    public void PacksWhoseCyclesBeginTogetherAreSentWithOneRequest()
    {
        SignIn();
        var server = new ProfileServer();
        for (var pack = 0; pack < 5; pack++)
            server.SyncPacksStates();
        Frame();
        Client.ViewPurchaseReward();
        server.SyncPacksStates();
        Assert.Equal(["syncPacksStates", "viewPurchaseReward", "syncPacksStates"], [Route(), Route(), Route()]);
    }

    private string Route()
    {
        FramesUntil(() => Handler.Requests.Count > 0);
        return Sent().Split(' ')[0];
    }
}
