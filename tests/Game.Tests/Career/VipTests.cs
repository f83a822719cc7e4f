/*
 * Checks what VIP status gives a player: packs for levels gained, shorter waits, longer-lasting
 * decals, renewal checks, paid status and an extra chest slot. Each test signs in a fresh player
 * and switches VIP on by moving VipEndingDate relative to the session's clock, or sets the VIP
 * level directly. Recalculated times appear only after UpdateVipBenefits, which follows the new
 * end date.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Career;

public class VipTests
{
    [Fact]
    public void EveryPassedLevelGrantsItsPackOnce()
    {
        using var run = new SignedIn();
        var levels = run.Data.VipLevels;
        // Each pack pays its own power of two, so the final sum tells exactly which levels paid.
        foreach (var level in levels)
            level.PackReward = SignedIn.Pack("{}", new CurrencyFactoryData { SoftCurrency = 1 << level.VipLevel }).UniqueId;
        run.Profile.SoftCurrency = 0;
        var (raised, points) = (0, new List<string>());
        run.Profile.VipLevelChanged += () => raised++;
        run.Profile.VipPointsChanged += (old, now) => points.Add($"{old}>{now}");

        run.Profile.VipLevel = levels[1];
        // Jumping from level 2 to 5 pays 8 + 16 + 32 but raises a single event. The step down that
        // follows neither pays, notifies nor lowers the level.
        run.Profile.VipLevel = levels[4];
        run.Profile.VipLevel = levels[3];
        run.Profile.VipPoints = 40;
        Assert.Equal((4 + 8 + 16 + 32, 2, 5), (run.Profile.SoftCurrency, raised, run.Profile.VipLevel.VipLevel));
        Assert.Equal(["0>40"], points);
    }

    [Fact]
    public void BenefitsAreWorkedOutFromTheTimesWithoutVip()
    {
        using var run = new SignedIn();
        var player = run.Profile;
        // The multipliers divide waits but stretch a decal's life: 10 hours / 2 = 5, 8 hours / 4 =
        // 2, and 30 days * 1.5 = 45, counted from the purchase 10 days ago, which ends 35 days
        // from now.
        var level = player.VipLevel;
        (level.UpgradeSpeedMultiplier, level.ChestSpeedMultiplier, level.CustomBonusTime) = (2, 4, 1.5f);
        var start = run.Now;
        var order = new Store.Order(player.EquippedTank!, start.AddHours(10), start.AddHours(10), start, null);
        player.Orders.Add(order);
        player.ChestSlots!.InitializeChestSlots([new()
        {
            rarity = "Common", timeOpened = start.AddDays(-1), deliverTimeNoVip = start.AddHours(-1),
        }, new() { rarity = "Rare", timeOpened = start, deliverTimeNoVip = start.AddHours(8) }]);
        var decal = player.EquippedDecal!;
        (decal.BoughtTime, decal.ExpireTimeNoVip) = (start.AddDays(-10), start.AddDays(20));

        player.VipEndingDate = start.AddDays(3);
        player.UpdateVipBenefits();
        Assert.Equal(
            (start.AddHours(5), start.AddHours(2), start.AddDays(35)),
            (order.DeliverTime, player.ChestSlots[1]!.DeliverTime, decal.ExpireTime));
        Assert.Equal(ChestData.Type.Rare, player.ChestSlots[1]!.ChestType);
    }

    /// <summary>
    /// The renewal window reaches about a day to both sides of the end. The free claim time depends
    /// only on whether VIP still runs, so it is 180 even at 25 hours.
    /// </summary>
    [Theory]
    [InlineData(23, true, 180)]
    [InlineData(25, false, 180)]
    [InlineData(-23, true, 0)]
    [InlineData(-25, false, 0)]
    public void LooksForARenewalAroundTheEnd(int hoursLeft, bool looks, int secondsForFree)
    {
        using var run = new SignedIn();
        Assert.False(run.Profile.IsNeedRefreshVip || run.Profile.HasBeenVip);
        run.Profile.VipEndingDate = run.Now.AddHours(hoursLeft);
        Assert.Equal((looks, secondsForFree), (run.Profile.IsNeedRefreshVip, run.Profile.MinTimeToClaim));
    }

    [Theory]
    [InlineData(8, true)]
    [InlineData(7, false)]
    [InlineData(null, false)]
    public void OnlyLongTimeWithAKnownStartCountsAsPaid(int? days, bool paid)
    {
        using var run = new SignedIn();
        run.Profile.VipEndingDate = run.Now.AddDays(1);
        // The span from start to end must exceed 7 days. A default start would make it enormous,
        // so an unset date has to be ruled out separately.
        run.Profile.VipInitialDate = days is { } since ? run.Profile.VipEndingDate.AddDays(-since) : default;
        Assert.Equal(paid, run.Profile.IsPayerVIP);
    }

    [Fact]
    public void TheLastChestSlotIsForVips()
    {
        using var run = new SignedIn();
        run.Data.ChestSlots = 4;
        var slots = run.Profile.ChestSlots!;
        var full = new UserProfile.ChestSlot { rarity = "Common" };
        slots.InitializeChestSlots([full, full, full, null]);
        // With three slots taken, the fourth stays closed without VIP: -1 means no slot, and the
        // reward returns a failed result, not null.
        Assert.Equal((-1, false, false), (slots.GetEmpty(-1), slots.HasEmptySlot, run.Profile.RewardBattleChest()!.Succeeded));
        // Read after the failed attempt, so the + 1 below counts only the chest that was really
        // placed.
        var received = run.Profile.ChestsReceived;
        run.Profile.VipEndingDate = run.Now.AddDays(1);
        // Order matters in this tuple: the slot must be seen empty before RewardBattleChest fills
        // it, and the count is read last.
        Assert.Equal(
            (3, true, 3, received + 1),
            (slots.GetEmpty(-1), slots.HasEmptySlot, run.Profile.RewardBattleChest()!.Slot, run.Profile.ChestsReceived));
    }
}
