/*
 * Runs the battle pack through its life: filling, opening for gold, expiring and giving way to the
 * next one. `Fill` writes a pack into the server's account and waits until the client's
 * `BattlePackManager` shows the same points; most tests start there and then press buttons in
 * `BattlePackWindow` or move the clock with `Time.Offset`. Expiry is tested by backdating
 * `fullAt`, so that a known number of seconds is left. Where gold or silver changes hands, the
 * server's figures from `Kept` are compared with the client's `Profile`.
 */
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Crates;

/// <summary>The crate that is filled by scores in battles.</summary>
public sealed class BattlePackTests : WindowTest
{
    [Fact]
    public void HalfFullItOpensForGoldAndTheNextOneIsGreater()
    {
        var kind = Data.BattlePacks[0];
        // One point short of half: of 1000 points this would be 499, and the press below must cost
        // nothing. The second `Fill` gives exactly half, 500, which is enough.
        Fill(kind.Points / 2 - 1);
        var window = Open<BattlePackWindow>();
        var (gold, silver, open) = (Kept().hardCurrency, Kept().softCurrency, window.GetBelow<MainButton>()!);
        Press(open);
        Assert.Equal(gold, Kept().hardCurrency);

        Fill(kind.Points / 2);
        Frames(5);
        Press(open);
        var view = Manager.Take<ChestOpeningView>();
        Assert.True(Manager.IsOnTop(view));
        FramesUntil(() => view.GetAllBelow<PowerUpCardRewardItem>().Count > 0);
        var (kept, crate) = (Kept(), kind.Prizes.FindCrate(Data.Chests)!);
        // The next pack's crate holds more rare cards, and the window says how many are certain.
        var next = Data.BattlePacks[1].Prizes.FindCrate(Data.Chests)!;
        // Makes sure that the two crates differ, or else the label found below might speak of the
        // present crate.
        Assert.True(next.MinRareCards > crate.MinRareCards);
        // Inactive labels are searched too, because the opening view now lies over this window.
        Assert.Contains(
            window.GetAllBelow<Label>(inactive: true),
            label => label.Text.StartsWith($"{next.MinRareCards} rare", StringComparison.Ordinal));
        Assert.InRange(kept.softCurrency - silver, crate.SoftReward.Min, crate.SoftReward.Max);
        // The gold went down by the price and up by the reward, so the price is added back before
        // the comparison. With a price of 50 and a reward of 20 the balance changes by -30, and
        // -30 + 50 gives 20.
        Assert.InRange(kept.hardCurrency - gold + kind.Cost, crate.HardReward.Min, crate.HardReward.Max);
        Assert.Equal((kept.softCurrency, kept.hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
        // Opening moves the player on to level 2 and starts again from no points.
        Assert.Equal((2, 0), (BattlePackManager.Instance!.CurrentPack!.Level, BattlePackManager.Instance.CurrentPack.Points));
    }

    /// <summary>The crate expires while the player confirms the price. The opening animation has already begun, and has to close
    /// again.</summary>
    [Fact]
    public void ACrateThatCannotBeOpenedLetsHimGo()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        var kind = Data.BattlePacks[0];
        // Leaves 60 seconds until expiry: if a full pack lasted 3600 seconds, it would have been
        // full for 3540. The jump of 61 seconds below then passes the end by one.
        Fill(kind.Points, Server.Now.AddSeconds(60 - kind.ExpirationTime));
        var (window, view) = (Open<BattlePackWindow>(), Manager.Take<ChestOpeningView>());
        var hasFallen = false;
        // Records that the opening really began. Without it the test would also pass if the view
        // had never appeared, since the wait below only asks that it is gone.
        view.EventOnOpenTransitionStarted += _ => hasFallen = true;
        Press(window.GetBelow<MainButton>()!);
        Time.Offset += TimeSpan.FromSeconds(61);
        // The price's label marks the confirming button, which is found by going up from the
        // label.
        Press(Manager.Top!.Windows[0].GetAllBelow<Label>().First(label => label.Text == $"{kind.Cost}").GetAbove<Button>()!);
        Assert.True(hasFallen);
        FramesUntil(() => !view.ActiveInScene);
        Assert.True(Manager.IsOnTop(window));
        AssertBothSidesAgree();
    }

    /// <summary>Only the server counts the score, so home has to fetch it after a battle.</summary>
    [Fact]
    public void ComingHomeBringsWhatTheBattleAdded()
    {
        Fill(100);
        // Changes the server only. The client still has 100 points, and as no resync is forced,
        // the new number has to come from going home.
        Change(static player => player.Account.BattlePack!.pointsAccumulated = 250);
        GameRun.Prepare(Host);
        App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
        // This wait is the check: it ends only when the client has heard of the 250 points.
        FramesUntil(static () => BattlePackManager.Instance!.CurrentPack!.Points == 250);
    }

    [Fact]
    public void AFullOneWaitsForSomeTimeAndIsGone()
    {
        var (kind, now) = (Data.BattlePacks[1], App.ServerTime);
        Change(player => player.User.totalBattles = 5);
        Fetch();
        var manager = BattlePackManager.Instance!;
        // Level 2 belongs to `BattlePacks[1]`, as levels count from one. Twice the needed points
        // must still give a fill of 1 and not 2, and 10 seconds are left until expiry.
        manager.Apply(new() { level = 2, pointsAccumulated = kind.Points * 2, fullAt = now.AddSeconds(10 - kind.ExpirationTime) });
        Assert.Equal((1f, true), (manager.CurrentPack!.FillPercentage, manager.CurrentPack.CanBeOpened));
        Time.Offset += TimeSpan.FromSeconds(11);
        Assert.Null(manager.CurrentPack);
        // Level 99 would need entry 98 of the packs. After such a record the manager must count as
        // not loaded.
        manager.Apply(new() { level = 99, pointsAccumulated = 5 });
        Assert.False(manager.HasLoaded);
    }

    [Fact]
    public void ItsWindowShowsTheNextOneWhenAFullOneHasExpired()
    {
        var kind = Data.BattlePacks[0];
        Fill(kind.Points, Server.Now.AddSeconds(60 - kind.ExpirationTime));
        var window = Open<BattlePackWindow>();
        Time.Offset += TimeSpan.FromSeconds(63);
        // First the manager has to receive the fresh, empty pack; the frames after it let the
        // window follow. Only then does a remaining waiting text mean that the window is stuck.
        FramesUntil(static () => BattlePackManager.Instance!.CurrentPack is { IsFull: false, Points: 0 });
        Frames(5);
        Assert.DoesNotContain(window.GetAllBelow<Label>(), static label => label.Text == "One moment…");
    }

    [Fact]
    public void WrenTellsWhatItCosts()
    {
        Fill(1);
        var wren = Manager.Take<HostessWindow>();
        // The phase is chosen before the screen is shown, as it decides what she says.
        wren.Setup(TutorialPhase.BattlePack);
        Manager.AppendScreen(wren.OwnScreen);
        Frames(5);
        Assert.Contains(wren.GetAllBelow<Label>(), label => label.ShownText.Contains($"{Data.BattlePacks[0].Cost} gold"));
    }

    /// <summary>
    /// Puts a level 1 pack on the server and brings it to the client. `fullAt` isn't derived from
    /// the points, so a test that needs a full, expiring pack has to give both.
    /// </summary>
    private void Fill(int points, DateTime? fullAt = null)
    {
        Change(
            player => (player.User.totalBattles, player.Account.BattlePack) = (5, new BattlePack
            {
                level = 1, pointsAccumulated = points, startedAt = Server.Now, fullAt = fullAt,
            }));
        Fetch();
        BattlePackManager.Instance!.Sync(force: true);
        // The sync answers later, so the points are awaited. A `fullAt` that has already expired
        // would leave no such pack to wait for.
        FramesUntil(() => BattlePackManager.Instance.CurrentPack?.Points == points);
    }
}
