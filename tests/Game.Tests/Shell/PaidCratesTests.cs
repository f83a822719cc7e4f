/*
 * Lets payments reach the account and the game at different moments and checks that nothing is
 * shown or counted twice. Prepare books a kit before the game starts, so the tests first close its
 * crate with LookAtCrates(1) and then sign in again, which also waits until the store can take
 * payments. Purchases run through the scripted billing, whose Buying a test can replace to decide
 * when the account books a payment and when the store confirms it. Compare closes the tests with
 * the account's numbers against those of the game.
 */
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Events;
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

/// <summary>Payments that the game learns of late: their contents are shown once, and game and account always agree.</summary>
public sealed class PaidCratesTests : OnlineRunTest
{
    private const string Kit = "Officer's Kit";

    private readonly ScriptedBilling _billing;

    /// <summary>
    /// The base constructor has already brought the game home by now. The account server is passed
    /// as a function, so that the one set at the time of a payment is used.
    /// </summary>
    public PaidCratesTests() => _billing = TrialBilling.Open(Host, () => Accounts);

    private static ChestOpeningView View => App.ScreenManager!.Take<ChestOpeningView>();

    /// <summary>The game was closed after the payment, before the store confirmed it.</summary>
    [Fact]
    public void WhatWasPaidWhileTheGameWasClosedOpensAtHome()
    {
        LookAtCrates(1);
        Compare();
        SignInAgain();
        Buy("Gold 1");
        Frames(120);
        // Gold comes without a crate, and the kit's crate, seen once, must not return after a
        // sign-in.
        Assert.False(View.ActiveInScene);
        Compare();
        SignInAgain();
        Frames(120);
        Assert.False(View.ActiveInScene);
    }

    [Fact]
    public void ARenewalBringsAllThatItHolds()
    {
        // The game takes over the server's reward lists, or the two could promise and give
        // different things.
        var (game, server) = (App.ActivityData, Accounts.Configuration.Activities);
        (game.newFirstIapRewards, game.newFirstIapRewardsTank, game.newVipRewards) =
            (server.newFirstIapRewards, server.newFirstIapRewardsTank, server.newVipRewards);
        LookAtCrates(1);
        SignInAgain();
        Buy("Premium Week");
        Frames(120);
        // Without a number, it closes what is open and doesn't count.
        LookAtCrates();
        Compare();
        var gift = App.ScreenManager!.Take<FirstIapRewardsWindow>();
        App.ScreenManager!.AppendWindow(gift);
        Frames(60);
        var claim = gift.GetAllBelow<PriceButton>().Single(static button => button.ActiveInScene);
        claim.Click();
        var given = App.ScreenManager!.Take<RewardsWindow>();
        FramesUntil(() => given.ActiveInScene && !App.GetMetagameHandlerClient().IsWaiting);
        // The payment's contents are shown first.
        while (given.ActiveInScene)
        {
            FramesUntil(() => App.ScreenManager!.IsOnTop(given) && !given.Appearing);
            given.Back();
            Frames(120);
        }
        LookAtCrates();
        Compare();
        // Leads to about ten minutes before the week is over, so that the renewal arrives while
        // the first one still runs.
        Time.Offset += TimeSpan.FromDays(7) - TimeSpan.FromMinutes(10);
        Frames(30);
        // After so long, the game has a new connection.
        FramesUntil(() => App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0);
        Frames(30);
        var (gold, end) = (App.UserProfile!.HardCurrency, Host.Clock.UtcNow.AddDays(7));
        // Changes only the account. Compare looks at the VIP points too, so the game has to fetch
        // these 2000 as well as the renewal's contents.
        Kept(player =>
        {
            player.AddVipPoints(2000);
            player.BuyForMoney(ProductOf("Premium Week", player.Data), "renewal", end);
        });
        // The store's message repeats the id "renewal" that the account booked and the same end,
        // in Unix milliseconds, so that both sides speak of one payment.
        _billing.Say(
            "onSubscriptionExpirationUpdated",
            $"{ProductOf("Premium Week")};renewal;token;{new DateTimeOffset(end).ToUnixTimeMilliseconds()}");
        FramesUntil(() => App.UserProfile!.HardCurrency >= gold + 50);
        LookAtCrates();
        Compare();
    }

    /// <summary>The new profile already includes the payment, which the store confirms only at the end of the sign-in.</summary>
    [Fact]
    public void WhatIsPaidDuringAConnectionCountsOnce()
    {
        LookAtCrates(1);
        SignInAgain();
        Action? answer = null;
        // The account books at once, while the confirmation is kept in answer until the test calls
        // it.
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
        // The profile that has just arrived holds the gold already; adding it again on this
        // confirmation would make Compare fail.
        answer!();
        FramesUntil(() => purchase.IsFinished && App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0);
        Frames(30);
        Compare();
    }

    /// <summary>The account sends the profile, then receives the payment, and the store's confirmation overtakes the profile.</summary>
    [Fact]
    public void WhatIsPaidWhileTheProfileIsOnItsWayCountsOnce()
    {
        LookAtCrates(1);
        SignInAgain();
        Action? answer = null;
        // Unlike in the test before, nothing is booked until answer is called; booking and
        // confirmation then happen together.
        _billing.Buying = (product, _, answered) => answer = () =>
        {
            Kept(player => player.BuyForMoney(product, "late"));
            answered(true);
        };
        var purchase = App.Store.Purchase(App.Packs.First(static pack => pack.Name == "Gold 1").CreatePackItem());
        FramesUntil(() => answer != null);
        // Set by hand to watch the account: when the flag is down again, the profile has been
        // sent, without the payment. The loop asks the account and not the game, which may not
        // have taken the profile in yet.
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

    /// <summary>The payment arrives while the results of the last battle are fetched.</summary>
    [Fact]
    public void WhatIsPaidWhileTheResultsAreOnTheirWayCountsOnce()
    {
        LookAtCrates(1);
        SignInAgain();
        using var hasTime = new System.Threading.ManualResetEventSlim();
        _billing.Buying = (product, _, answered) =>
        {
            // Kept would block here until the account is free, but it is freed only after the
            // purchase has finished, so the test would hang.
            Accounts.TryUse(Id, player => player.BuyForMoney(product, "late"));
            answered(true);
        };
        var profile = App.UserProfile;
        // Occupies the account until hasTime is set, so that the request for the results and then
        // the payment pile up behind it.
        var isBusy = System.Threading.Tasks.Task.Run(() => Accounts.TryUse(Id, _ => hasTime.Wait()));
        App.Instance.StartRoutine(Host.Find<IConnectionKeeper>()!.FetchResults());
        Frames(10);
        var purchase = App.Store.Purchase(App.Packs.First(static pack => pack.Name == "Gold 1").CreatePackItem());
        FramesUntil(() => purchase.IsFinished);
        // Released only now, when the game has its confirmation but still lacks the results.
        hasTime.Set();
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected);
        Frames(30);
        Compare();
    }

    /// <summary>The account was saved before crates had ids.</summary>
    protected override void Prepare(Player player)
    {
        // The product is looked up in the player's data, as this runs before the game has started.
        player.BuyForMoney(ProductOf(Kit, player.Data), "closed");
        player.Account.PaidCrates.ForEach(static crate => crate.id = default);
    }

    private static string ProductOf(string pack, GameData? data = null) =>
        (data ?? GameData.Current).Packs.First(known => known.Name == pack).BaseStoreInfo.IapId!.ToString();

    /// <summary>
    /// Waits for a new profile object and for the store, since Buy needs both the connection and
    /// the billing.
    /// </summary>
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
        // A failed purchase is finished too; this turns its error into a failed test.
        purchase.Rethrow();
    }

    /// <summary>Opens all waiting crates and checks their number.</summary>
    private void LookAtCrates(int expected = -1)
    {
        var seen = 0;
        // Only a positive number waits for a first crate. Zero checks that none is open now, and
        // -1 leaves the count unchecked.
        if (expected > 0)
            FramesUntil(() => View.ActiveInScene);
        while (View.ActiveInScene)
        {
            // The button is searched among inactive ones too, because it appears only when the
            // crate has shown its contents.
            var goOn = View.GetAllBelow<Button>(inactive: true).First(static button => button.TakesEnter);
            FramesUntil(() => goOn.ActiveInScene);
            seen++;
            View.CloseView();
            // Gives the next crate time to open, or the loop would end between two of them.
            Frames(60);
        }
        if (expected >= 0)
            Assert.Equal(expected, seen);
    }

    private void Compare()
    {
        // An answer on its way could still change the game's numbers, so the comparison waits for
        // it.
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        var (kept, player) = (Kept(), App.UserProfile!);
        // Cards are compared by their total: 3 of one and 2 of another make 5 on both sides. An
        // account without a collection counts as 0.
        Assert.Equal(
            (kept.softCurrency, kept.hardCurrency, kept.vipPoints, kept.cardCollection?.Values.Sum() ?? 0),
            (player.SoftCurrency, player.HardCurrency, player.VipPoints, player.Inventory.OfType<PowerUpCardData.Item>()
                .Sum(player.Inventory.GetAmount)));
    }
}
