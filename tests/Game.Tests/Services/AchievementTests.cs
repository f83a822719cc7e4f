/*
 * Checks that ranks reach the platform's achievements only while the account is signed in, first
 * at a server sync and then at each change of rank.
 */
using Duskroll.Players;
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Social;
using Duskroll.Tests.Core;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Services;

public sealed class AchievementTests : RunTest
{
    [Fact]
    public void WhoIsSignedInBoastsOfAllRanksThatHeReached()
    {
        var account = new KeptAchievements();
        Host.Get<PlatformServices>().Achievements = account;
        App.InitializeUserProfile(SignedIn.Newcomer());
        var (profile, ranks) = (App.UserProfile!, GameData.Current.Ranks);
        var reached = ranks.IndexOf(profile.Rank);
        App.Instance.Object.Add(new AchievementManager());
        App.NotifyServerSyncDone();
        Assert.Empty(account.Reported);
        account.IsSignedIn = true;
        App.NotifyServerSyncDone();
        // The count equals the rank's index in the list: a player at index 3 would have three
        // reports, beginning with rank-private.
        Assert.Equal(("rank-private", reached), (account.Reported.Keys.First(), account.Reported.Count));
        // Setting the rank is enough here; no further sync is needed for the two new reports.
        profile.Rank = ranks[reached + 2];
        Assert.Equal(reached + 2, account.Reported.Count);
        Assert.All(account.Reported.Values, static percent => Assert.Equal(100, percent));
    }
}
