/*
 * Checks how a profile gains, spends and limits energy as time passes, and how it decides on
 * activities and reports them to the server. The energy tests begin with Tank, which fixes the
 * limits at 10 and 20 and the period at ten minutes. Time moves through run.Pass, NextEnergyTime
 * or the server offset, and Profile.Update credits the points that have become due.
 */
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Players;

public class EnergyTests
{
    private static readonly TimeSpan _period = TimeSpan.FromMinutes(10);

    /// <summary>
    /// A point falls due at NextEnergyTime and after each further period. At -15 minutes two are
    /// due, at -15 and -5, so 7 becomes 9 with 5 minutes left. At -30 four are due, but the tank
    /// stops at 10 and its timer at zero. A time of exactly now counts as due, a wait of 120
    /// minutes is cut to one period, and 12 in a tank of 10 is kept.
    /// </summary>
    [Theory]
    [InlineData(7, -30, 10, 0)]
    [InlineData(7, -15, 9, 5)]
    [InlineData(7, 120, 7, 10)]
    [InlineData(7, 0, 8, 10)]
    [InlineData(12, -30, 12, 0)]
    public void CreditsWhatBecameDue(int energy, int nextInMinutes, int credited, int nextAfterwards)
    {
        using var run = Tank(energy);
        run.Profile.NextEnergyTime = run.Now.AddMinutes(nextInMinutes);

        run.Profile.Update();
        Assert.Equal((credited, TimeSpan.FromMinutes(nextAfterwards)), (run.Profile.Energy, run.Profile.TimeToNextEnergy));
    }

    /// <summary>
    /// The second point spent doesn't restart the timer: 4 of 10 minutes are gone, so 6 remain. Two
    /// points are missing, hence 6 + 10 = 16 minutes until full. Five points are already there, so
    /// their waiting time is zero.
    /// </summary>
    [Fact]
    public void SpendingFromAFullTankStartsTheTimer()
    {
        using var run = Tank(10);
        var player = run.Profile;
        player.Energy--;
        Assert.Equal(_period, player.TimeToNextEnergy);
        run.Pass(TimeSpan.FromMinutes(4));
        player.Energy--;
        Assert.Equal(TimeSpan.FromMinutes(6), player.TimeToNextEnergy);
        Assert.Equal(TimeSpan.FromMinutes(16), player.TimeToFullRechargeEnergy);
        Assert.Equal((TimeSpan.Zero, run.Now), (player.GetTimeToRechargeEnergy(5), player.GetRechargeEnergyTime(5)));
    }

    [Fact]
    public void OnlyExtraEnergyGoesAboveTheTank()
    {
        using var run = Tank(8);
        var player = run.Profile;
        player.Energy = 15;
        Assert.Equal(10, player.Energy);
        // ExtraEnergy may pass the limit, and Energy can then be lowered to 14 without being cut
        // to 10. UserMaxEnergy follows the higher amount.
        player.ExtraEnergy = 15;
        player.Energy = 14;
        Assert.Equal((14, true, 14), (player.Energy, player.IsEnergyFull, player.UserMaxEnergy));
        player.Energy = -3;
        Assert.Equal((0, false), (player.Energy, player.HasEnoughEnergy(1)));
        player.FreeEnergyEndingDate = run.Now.AddSeconds(1);
        Assert.True(player.HasEnoughEnergy(5));
    }

    /// <summary>
    /// Paying alone leaves the maximum at 10. Claiming the bonus raises it to 20 and fills the
    /// tank, but 25 is not reduced.
    /// </summary>
    [Theory]
    [InlineData(12, 20)]
    [InlineData(25, 25)]
    public void TheFirstPurchaseFillsALargerTank(int energy, int filled)
    {
        using var run = Tank(energy);
        run.Profile.BecamePayingUser();
        Assert.True(run.Profile.Paying && run.Profile.IsNewFirstIapBonusAvailable && run.Profile.MaxEnergy == 10);
        run.Profile.ClaimFirstIapBonus();
        Assert.Equal((filled, 20), (run.Profile.Energy, run.Profile.MaxEnergy));
    }

    [Fact]
    public void FollowsTheServersTimeAndNotTheDevices()
    {
        using var run = Tank(7);
        run.Profile.NextEnergyTime = run.Now.AddMinutes(5);
        // The point is due in 5 minutes by run.Now, yet the offset puts the server a minute past
        // that.
        App.ServerTimeOffset = TimeSpan.FromMinutes(6);
        run.Profile.Update();
        Assert.Equal(8, run.Profile.Energy);
    }

    [Fact]
    public void ActivitiesAreNotedOnceAndSentOneAtATime()
    {
        using var run = new SignedIn();
        var player = run.Profile;
        var changes = 0;
        player.DiscountActivityChanged += () => changes++;
        App.ActivityData.doubleActivity = new()
        {
            hard = true, hardStartDate = "2026-01-01", hardEndDate = "2026-01-03", hardPayerType = "payer",
        };
        App.ActivityData.discountActivity =
            [new() { category = "Ammo", enable = true, startDate = "2026-01-01T13:00:00", endDate = "2026-01-02", payerType = "" }];

        // Without the server's logs nothing is decided, since they would overwrite it.
        player.Update();
        Assert.Equal((1, false, 0), (changes, App.ActivityData.IsDoubleActivity(DoubleActivityType.Hard), run.Requests.Count));

        player.ActivityLogs = new ActivityLogs { activityLogs = [] };
        player.Update();
        // The player starts paying only after the update that judged the hard activity, so the
        // payer's bonus stays refused. The two hours that pass bring the ammo discount into its
        // period.
        player.Paying = true;
        run.Pass(TimeSpan.FromHours(2));
        player.Update();
        Assert.False(App.ActivityData.IsDoubleActivity(DoubleActivityType.Hard));
        Assert.Equal((2, true), (changes, player.HasDiscountActivity(PackItemData.PackCategory.Ammo)));
        Assert.Equal(["logs"], run.Requests);
        // Until this answer the second log waits. The two updates after it send one request, not
        // two.
        run.Answer!();
        player.Update();
        player.Update();
        Assert.Equal(["logs", "logs"], run.Requests);
    }

    /// <summary>
    /// ExtraEnergy is set because Energy would cut a start of 12 or 25 to the limit.
    /// </summary>
    private static SignedIn Tank(int energy)
    {
        var run = new SignedIn();
        run.Data.MaxEnergyNormalPlayer = 10;
        run.Data.MaxEnergyPayingPlayer = 20;
        run.Data.TimePerNextEnergy = _period;
        run.Profile.ExtraEnergy = energy;
        return run;
    }
}
