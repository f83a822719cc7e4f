/*
 * Checks what LocalProfile does when its values are set or changes are applied to it: limits,
 * rounding, events and rewards. Each test has its own SignedIn run, which holds the profile, the
 * game's data and a clock that only moves on with Pass. GainCounter stands in the lasting scene
 * and writes down the gains that the game announces.
 */
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Players;

public class ProfileChangeTests
{
    [Fact]
    public void TellsGainsOnlyWhileSomebodyFollowsTheCurrency()
    {
        using var run = new SignedIn();
        var game = Host.Current.Scenes.Lasting.Add(new GainCounter());
        // Nobody listens to SoftCurrencyChanged yet, so this gain must leave no entry in Told.
        run.Profile.SoftCurrency += 10;
        run.Profile.SoftCurrencyChanged += () => game.Told.Add("changed");
        run.Profile.SoftCurrency += 100;
        run.Profile.SoftCurrency -= 50;
        run.Profile.SoftCurrency += 0;

        // The gain of 100 raises the event first and is announced after it. The loss of 50 raises
        // only the event, and adding 0 does nothing.
        Assert.Equal(["changed", "soft 100", "changed"], game.Told);
    }

    /// <summary>
    /// The rate is a percentage and halves go to the even number: 150% of 5 is 7.5 and gives 8,
    /// while 150% of 3 is 4.5 and gives 4. The normal hard currency pack doubles without a rate,
    /// the daily one doesn't, and the premium pack ignores its rate of 200.
    /// </summary>
    [Theory]
    [InlineData("HardCurrency", "Normal", false, null, 150, 300)]
    [InlineData("HardCurrency", "Daily", false, null, 150, 150)]
    [InlineData("SoftCurrency", "Normal", true, 150, 5, 8)]
    [InlineData("SoftCurrency", "Normal", true, 150, 3, 4)]
    [InlineData("Packages", "Normal", false, 115, 10, 12)]
    [InlineData("Premium", "Normal", false, 200, 10, 10)]
    public void ActivityPacksMayCountMore(string category, string type, bool paying, int? rate, int amount, int gained)
    {
        using var run = new SignedIn();
        run.Profile.Paying = paying;
        run.Profile.ActivityLogs = new ActivityLogs { activityLogs = [] };
        if (rate is { } percent)
            App.ActivityData.doubleActivity = new()
            {
                discount = percent, soft = true, softStartDate = "2026-01-01", softEndDate = "2026-01-02",
            };
        var money = new CurrencyFactoryData { SoftCurrency = amount };
        var pack = SignedIn.Pack($$"""{ "_category": "{{category}}", "_packType": "{{type}}" }""", money).CreatePackItem();
        var before = run.Profile.SoftCurrency;

        run.ClaimByStore(pack);
        Assert.Equal(before + gained, run.Profile.SoftCurrency);
        // Claim adds the plain amount without a bonus, so the first case ends at 300 + 150 = 450
        // above the start.
        run.Profile.Claim(pack);
        Assert.Equal(before + gained + amount, run.Profile.SoftCurrency);
    }

    [Fact]
    public void AppliesEachKindOfChange()
    {
        using var run = new SignedIn();
        var player = run.Profile;
        run.Data.MaxEnergyNormalPlayer = 10;
        player.Energy = 3;
        // With true, the energy is filled up to the maximum of 10; adding 5 would only give 8.
        player.ApplyChange(new LocalProfile.EnergyChange(true, 5));
        Assert.Equal(10, player.Energy);

        player.FreeEnergyEndingDate = run.Now.AddHours(3);
        // The new hour replaces the three that were left instead of being added to them.
        player.ApplyChange(new LocalProfile.FreeEnergyChange(TimeSpan.FromHours(1)));
        Assert.Equal(TimeSpan.FromHours(1), player.FreeEnergyTimeLeft);

        // The count stops at 3, however much is given.
        player.ApplyChanges([new LocalProfile.NicknameChange(5), new LocalProfile.NicknameChange(5)]);
        Assert.Equal(3, player.AvaiableNicknameChanges);
        // The name is trimmed and cut to 30 characters: "Wren " and 25 of the x. Setting the same
        // name again costs nothing, so just one of the three changes is gone.
        player.Nickname = "  Wren " + new string('x', 40);
        player.Nickname = player.Nickname;
        Assert.Equal(("Wren " + new string('x', 25), 2), (player.Nickname, player.AvaiableNicknameChanges));

        player.ApplyChange(new LocalProfile.VipPointsChange(120));
        Assert.Equal((120, 2), (player.VipPoints, player.VipLevel.VipLevel));
        Assert.Contains("VipPoinsVar(120, 120)", run.Reports);
    }

    [Fact]
    public void VipTimeExtendsWhatRunsAndRestartsWhatLapsed()
    {
        using var run = new SignedIn();
        var firstTimes = 0;
        // The final sum of 1 proves two things: the event came once, and HasBeenVip was still
        // false at that moment. A later event would have added 100.
        run.Profile.ChangeToNewVip += () => firstTimes += run.Profile.HasBeenVip ? 100 : 1;
        var week = new LocalProfile.VipChange(TimeSpan.FromDays(7));

        run.Profile.ApplyChange(week);
        run.Pass(TimeSpan.FromDays(5));
        run.Profile.ApplyChange(week);
        // Two of the first seven days are left after five, and the new week is added to them.
        Assert.Equal(run.Now.AddDays(9), run.Profile.VipEndingDate);
        // This is longer than the nine days left, so the next week counts from now and not from
        // the old end.
        run.Pass(TimeSpan.FromDays(20));
        run.Profile.ApplyChange(week);
        Assert.Equal((run.Now.AddDays(7), 1), (run.Profile.VipEndingDate, firstTimes));
    }

    [Fact]
    public void ATechNodeTakesTheTanksOwnPointsFirst()
    {
        using var run = new SignedIn();
        var tank = run.Profile.EquippedTank!;
        (tank.TechPoints, run.Profile.TechPoints) = (30, 100);
        // The node offers the tank's 30 points and the player's 100 together, 130 in all.
        var node = run.Profile.GetTechPoints(tank.GetBuyableTechTreeUpgrade(tank.TechTreeInfo.AllNodes[0]));

        // The total can only be spent from, so a value above 130 is refused.
        Assert.Throws<ArgumentOutOfRangeException>(() => node.TechPoints = 131);
        // Going from 130 to 80 spends 50: the tank's 30 first, then 20 of the player's 100. That
        // leaves 0 and 80.
        node.TechPoints = 80;
        Assert.Equal((0, 80, 80), (tank.TechPoints, run.Profile.TechPoints, run.Profile.GetTechPoints(tank).TechPoints));
    }

    [Fact]
    public void TheOnboardingIsRewardedOnce()
    {
        using var run = new SignedIn(filled: false);
        run.Data.TutorialCurrencyRewards = new(40, 7);
        var raised = 0;
        run.Profile.TutorialDoneChanged += () => raised++;

        run.Profile.TutorialDone = true;
        run.Profile.TutorialDone = false;
        run.Profile.TutorialDone = true;
        run.Profile.CustomsTutorialFinished = true;
        // The event comes with each of the three changes of TutorialDone, but the reward of 40 and
        // 7 is paid just once after all the assignments.
        Assert.Equal((40, 7, 3), (run.Profile.SoftCurrency, run.Profile.HardCurrency, raised));
    }

    /// <summary>
    /// The test adds its own "changed" to the same list, so Told also shows the order of event and
    /// announcement. Both diamond methods write "hard".
    /// </summary>
    private sealed class GainCounter : Component, IGameEventsController
    {
        public void PartyCreated(string leaderName)
        {
        }

        public List<string> Told { get; } = [];

        public void NotificaSoftCurrencyReward(int amount) => Told.Add($"soft {amount}");

        public void NotificaDiamondGetReward(int amount) => Told.Add($"hard {amount}");

        public void NotificaDiamondReward(int amount) => Told.Add($"hard {amount}");

        public void NotificaFuelReward(int amount) => Told.Add($"fuel {amount}");

        public void NotificaIntegralTokenCurrencyReward(int amount) => Told.Add($"tokens {amount}");
    }
}
