using System.Globalization;

namespace Duskroll.Tests.Accounts;

/// <summary>The server hears only what a clock says. Somebody set it ahead, or back, and right again; he travels, and is away.</summary>
public sealed class WrongClockTests : AccountServerTest
{
    private static readonly TimeSpan _exact = TimeSpan.FromMinutes(3);

    /// <summary>By how much the clock is wrong.</summary>
    private TimeSpan _wrong;

    public WrongClockTests()
    {
        Time.Offset += Server.Now.Date.AddHours(12) - Server.Now;
        SignIn();
    }

    private DateTime TrueNow => Server.Now - _wrong;

    /// <summary>What he had before, and what he gets meanwhile, lasts as long as it was paid for. In hours: by how much the clock is wrong,
    /// one time after the other.</summary>
    [Theory]
    [InlineData("-24")]
    [InlineData("-2")]
    [InlineData("-0.5")]
    [InlineData("-960")]
    [InlineData("960")]
    [InlineData("24 -24")]
    [InlineData("-24 24")]
    [InlineData("-960 72 -5")]
    [InlineData("960 480")]
    [InlineData("-960 -48")]
    public void WhatIsPaidForEndsOnItsOwnDay(string hours)
    {
        var paint = Data.Patterns[0];
        var ends = Change(static player => player.AddVipTime(TimeSpan.FromDays(5))) is var user ? user.vipEndingDate!.Value : default;
        Change(player =>
        {
            player.Rent(paint);
            player.User.freeEnergyEndingDate = player.Now.AddDays(3);
        });
        var (worn, fuel) = (Kept().patterns!.Single().expiresAt, Kept().freeEnergyEndingDate);
        foreach (var wrong in hours.Split(' ').Select(static text => double.Parse(text, CultureInfo.InvariantCulture)))
        {
            SetClock(TimeSpan.FromHours(wrong));
            Kept();
            Change(static player => player.AddVipTime(TimeSpan.FromDays(1)));
            ends += TimeSpan.FromDays(1);
            Play(TimeSpan.FromHours(2));
        }
        SetClock(default);
        var kept = Kept();
        Assert.Equal(ends, kept.vipEndingDate!.Value, _exact);
        Assert.Equal(fuel!.Value, kept.freeEnergyEndingDate!.Value, _exact);
        Assert.Equal((paint.UniqueId, paint.UniqueId), (kept.activePatternId, Assert.Single(kept.patterns!).patternId));
        Assert.Equal(worn, kept.patterns![0].expiresAt, _exact);
    }

    /// <summary>Whatever happens to the clock while he plays, VIP is there as long as it was paid for, and no hour of play more than
    /// that.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void VipLastsAsLongAsItWasPaidFor(int seed)
    {
        var (random, steps) = (new Random(seed), new List<string>());
        var (end, paid, played) = (default(DateTime), TimeSpan.Zero, TimeSpan.Zero);
        for (var step = 0; step < 250; step++)
        {
            switch (random.Next(6))
            {
                case 0:
                    var days = TimeSpan.FromDays(random.Next(1, 8));
                    Change(player => player.AddVipTime(days));
                    end = (end > TrueNow ? end : TrueNow) + days;
                    paid += days;
                    steps.Add($"buys {days.TotalDays} days");
                    break;
                case 1:
                    SetClock(random.Next(2) == 0 ? default : TimeSpan.FromMinutes(random.Next(2) == 0 ? random.Next(-600, 600) : random.Next(-60_000, 60_000)));
                    steps.Add($"clock {_wrong}");
                    break;
                case 2:
                    var away = TimeSpan.FromMinutes(random.Next(60, 3000));
                    Time.Offset += away;
                    steps.Add($"away {away}");
                    break;
                default:
                    var before = Server.Now;
                    var had = Kept().vipEndingDate - before;
                    Play(TimeSpan.FromMinutes(45));
                    played += had > TimeSpan.FromMinutes(45) ? TimeSpan.FromMinutes(45) : had > TimeSpan.Zero ? had.Value : default;
                    steps.Add("plays");
                    break;
            }
            var left = (Kept().vipEndingDate ?? default) - Server.Now;
            Assert.True(
                _wrong > TimeSpan.Zero || end < TrueNow + TimeSpan.FromMinutes(step + 1) || left > end - TrueNow - TimeSpan.FromMinutes(step + 1),
                $"{left} is left of {end - TrueNow} after {string.Join(", ", steps.TakeLast(40))}");
            Assert.True(played <= paid + TimeSpan.FromMinutes(step + 1), $"He played {played} for {paid}");
        }
    }

    private void SetClock(TimeSpan wrong)
    {
        Kept();
        Time.Offset += wrong - _wrong;
        _wrong = wrong;
    }

    /// <summary>The server hears of him all the time.</summary>
    private void Play(TimeSpan time)
    {
        for (var left = time; left > TimeSpan.Zero; left -= TimeSpan.FromMinutes(9))
        {
            Time.Offset += TimeSpan.FromMinutes(9);
            Kept();
        }
    }
}
