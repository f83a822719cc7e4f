using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>What payments bring that the game hears of late: it is shown once, and game and account hold the same all the time.</summary>
public sealed class PaidCratesTests : OnlineRunTest
{
    private const string Kit = "Officer's Kit";

    private readonly ScriptedBilling _billing;

    public PaidCratesTests() => _billing = TrialBilling.Open(Host, () => Accounts);

    private static ChestOpeningView View => App.ScreenManager!.Take<ChestOpeningView>();

    /// <summary>He paid, and closed the game before the store's page had told it.</summary>
    [Fact]
    public void WhatWasPaidWhileTheGameWasClosedOpensAtHome()
    {
        LookAtCrates(1);
        Compare();
        SignInAgain();
        Buy("Gold 1");
        Frames(120);
        Assert.False(View.ActiveInScene);
        Compare();
        SignInAgain();
        Frames(120);
        Assert.False(View.ActiveInScene);
    }

    [Fact]
    public void ARenewalBringsAllThatItHolds()
    {
        var (game, server) = (App.ActivityData, Accounts.Configuration.Activities);
        (game.newFirstIapRewards, game.newFirstIapRewardsTank, game.newVipRewards) =
            (server.newFirstIapRewards, server.newFirstIapRewardsTank, server.newVipRewards);
        LookAtCrates(1);
        SignInAgain();
        Buy("Premium Week");
        Frames(120);
        LookAtCrates();
        Compare();
        var gift = App.ScreenManager!.Take<FirstIapRewardsWindow>();
        App.ScreenManager!.AppendWindow(gift);
        Frames(60);
        var claim = gift.GetAllBelow<PriceButton>().Single(static button => button.ActiveInScene);
        claim.Click();
        var given = App.ScreenManager!.Take<RewardsWindow>();
        FramesUntil(() => given.ActiveInScene && !App.GetMetagameHandlerClient().IsWaiting);
        // What the payment brought is shown before it.
        while (given.ActiveInScene)
        {
            FramesUntil(() => App.ScreenManager!.IsOnTop(given) && !given.Appearing);
            given.Back();
            Frames(120);
        }
        LookAtCrates();
        Compare();
        Time.Offset += TimeSpan.FromDays(7) - TimeSpan.FromMinutes(10);
        Frames(30);
        // After so long the line is another one.
        FramesUntil(() => App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0);
        Frames(30);
        var (gold, end) = (App.UserProfile!.HardCurrency, Host.Clock.UtcNow.AddDays(7));
        Kept(player =>
        {
            player.AddVipPoints(2000);
            player.BuyForMoney(ProductOf("Premium Week", player.Data), "renewal", end);
        });
        _billing.Say(
            "onSubscriptionExpirationUpdated",
            $"{ProductOf("Premium Week")};renewal;token;{new DateTimeOffset(end).ToUnixTimeMilliseconds()}");
        FramesUntil(() => App.UserProfile!.HardCurrency >= gold + 50);
        LookAtCrates();
        Compare();
    }

    /// <summary>The account had the payment when it told his profile anew, and the game hears of it only as that connection ends.</summary>
    [Fact]
    public void WhatIsPaidDuringAConnectionCountsOnce()
    {
        LookAtCrates(1);
        SignInAgain();
        Action? answer = null;
        _billing.Buying = (product, _, answered) =>
        {
            Kept(player => player.BuyForMoney(product, "late"));
            answer = () => answered(true);
        };
        var purchase = App.Store.Purchase(App.Packs.First(static pack => pack.Name == "Gold 1").CreatePackItem());
        FramesUntil(() => answer != null);
        var profile = App.UserProfile;
        App.ResyncServer();
        FramesUntil(() => App.UserProfile != profile);
        answer!();
        FramesUntil(() => purchase.IsFinished && App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0);
        Frames(30);
        Compare();
    }

    /// <summary>The account tells his profile, then has the payment, and the game hears of that before the profile is there.</summary>
    [Fact]
    public void WhatIsPaidWhileTheProfileIsOnItsWayCountsOnce()
    {
        LookAtCrates(1);
        SignInAgain();
        Action? answer = null;
        _billing.Buying = (product, _, answered) => answer = () =>
        {
            Kept(player => player.BuyForMoney(product, "late"));
            answered(true);
        };
        var purchase = App.Store.Purchase(App.Packs.First(static pack => pack.Name == "Gold 1").CreatePackItem());
        FramesUntil(() => answer != null);
        Kept(static player => player.Account.HasToFetch = true);
        App.ResyncServer();
        FramesUntil(() =>
        {
            var isTold = false;
            Kept(player => isTold = !player.Account.HasToFetch);
            return isTold;
        });
        answer!();
        FramesUntil(() => purchase.IsFinished && App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0);
        Frames(30);
        Compare();
    }

    /// <summary>He goes on playing while the account tells what his last battle brought.</summary>
    [Fact]
    public void WhatIsPaidWhileTheResultsAreOnTheirWayCountsOnce()
    {
        LookAtCrates(1);
        SignInAgain();
        using var hasTime = new System.Threading.ManualResetEventSlim();
        _billing.Buying = (product, _, answered) =>
        {
            Accounts.TryUse(Id, player => player.BuyForMoney(product, "late"));
            answered(true);
        };
        var profile = App.UserProfile;
        var isBusy = System.Threading.Tasks.Task.Run(() => Accounts.TryUse(Id, _ => hasTime.Wait()));
        App.Instance.StartRoutine(Host.Find<IConnectionKeeper>()!.FetchResults());
        Frames(10);
        var purchase = App.Store.Purchase(App.Packs.First(static pack => pack.Name == "Gold 1").CreatePackItem());
        FramesUntil(() => purchase.IsFinished);
        hasTime.Set();
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected);
        Frames(30);
        Compare();
    }

    /// <summary>An account that was kept before crates had ids.</summary>
    protected override void Prepare(Player player)
    {
        player.BuyForMoney(ProductOf(Kit, player.Data), "closed");
        player.Account.PaidCrates.ForEach(static crate => crate.id = default);
    }

    private static string ProductOf(string pack, GameData? data = null) =>
        (data ?? GameData.Current).Packs.First(known => known.Name == pack).BaseStoreInfo.IapId!.ToString();

    private void SignInAgain()
    {
        var profile = App.UserProfile;
        App.ResyncServer();
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected && App.Store.CanMakePayments);
        Frames(30);
    }

    private void Buy(string pack)
    {
        var purchase = App.Store.Purchase(App.Packs.First(known => known.Name == pack).CreatePackItem());
        FramesUntil(() => purchase.IsFinished);
        purchase.Rethrow();
    }

    /// <summary>Goes from one crate to the next, as many as there are.</summary>
    private void LookAtCrates(int expected = -1)
    {
        var seen = 0;
        if (expected > 0)
            FramesUntil(() => View.ActiveInScene);
        while (View.ActiveInScene)
        {
            var goOn = View.GetAllBelow<Button>(inactive: true).First(static button => button.TakesEnter);
            FramesUntil(() => goOn.ActiveInScene);
            seen++;
            View.CloseView();
            Frames(60);
        }
        if (expected >= 0)
            Assert.Equal(expected, seen);
    }

    private void Compare()
    {
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        var (kept, player) = (Kept(), App.UserProfile!);
        Assert.Equal(
            (kept.softCurrency, kept.hardCurrency, kept.vipPoints, kept.cardCollection?.Values.Sum() ?? 0),
            (player.SoftCurrency, player.HardCurrency, player.VipPoints, player.Inventory.OfType<PowerUpCardData.Item>()
                .Sum(player.Inventory.GetAmount)));
    }
}
