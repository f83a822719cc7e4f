/*
 * Loses the server's answer to one purchase and checks what the player sees and owns afterwards.
 * Connect signs the game in again through a Relay, which is told which route's answer to drop just
 * before the paying button is clicked. In the first test Arrange changes the account, RouteOf
 * names the request, and OpenWindowOf opens the window that sends it. These choices go by the same
 * kind string and have to be changed together. Holdings of the account and of the game's profile
 * are compared at the end, because the account may have been charged without the game knowing.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Crates;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Shops;
using Duskroll.Crates.Shops.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events.Tower;
using Duskroll.Events.Tower.Windows;
using Duskroll.Events.Windows;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Server.Routes;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>The connection breaks between a purchase and its response. The player has paid, and still has to see the contents.</summary>
public sealed class LostAnswersAtHomeTests : OnlineRunTest
{
    /// <summary>The purchase is charged once, its contents are shown once, and no message says that it failed.</summary>
    [Theory]
    [InlineData("ten draws")]
    [InlineData("crate")]
    [InlineData("crate for gold")]
    [InlineData("battle pack")]
    [InlineData("crate of the store")]
    [InlineData("season shop")]
    [InlineData("cup")]
    [InlineData("tower")]
    public void WhatWentThroughUnseenIsShownOnce(string kind)
    {
        // Comes before Connect, because only the account is changed here and the new sign-in
        // brings the change into the game.
        Arrange(kind);
        using var line = Connect();
        // Gives the home screen 200 frames to open what it shows by itself, then goes back until a
        // single screen is left.
        for (Frames(200); App.ScreenManager!.Count > 1; Frames(60))
            App.ScreenManager!.Back();
        // A way to find the button is kept instead of the button, which is looked up only after
        // the window has had its frames and answers.
        var button = OpenWindowOf(kind);
        Frames(90);
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        // Read once nothing is waiting any more, so that the difference at the end comes from the
        // purchase and not from opening the window.
        var (before, sentences) = (Holdings.Of(Kept()), new HashSet<string>());
        line.LoseAnswerTo(RouteOf(kind));
        button().Click();
        var (view, rewards) = (App.ScreenManager!.Take<ChestOpeningView>(), App.ScreenManager!.Take<RewardsWindow>());
        var (given, opened, pressed, left) = (0, 0, new HashSet<Button>(), 3000);
        // Counts frames in a row in which the game is connected, waits for nothing and shows
        // neither window. A single busy frame starts the count again: after 99 quiet frames and
        // one lost connection it is back at 0. This keeps the test from ending between the break
        // and a late reward.
        for (var quiet = 0; quiet < 100; quiet = IsAtRest() && !view.ActiveInScene && !rewards.ActiveInScene ? quiet + 1 : 0)
        {
            // On a busy machine the servers need more real time than these frames take.
            if (left < 1500)
                Host.WaitForWork(TimeSpan.FromMilliseconds(25));
            Frames(1);
            Assert.True(--left > 0, "The menus don't come to rest");
            // Texts are collected along the way, because a message may be gone again by the time
            // the menus rest.
            sentences.UnionWith(Host.Scenes.FindAll<Label>().Select(static label => label.Text));
            // Add returns false for a button that was pressed before, so a question that is still
            // closing isn't answered twice.
            if (FindQuestion() is { } sure && pressed.Add(sure))
                sure.Click();
            if (rewards.ActiveInScene && App.ScreenManager!.IsOnTop(rewards) && !rewards.Appearing)
            {
                // Counted only when the window is on top and has finished appearing. The 60 frames
                // after Back let it go, or the same showing would be counted again.
                given++;
                rewards.Back();
                Frames(60);
            }
            else if (!view.Dismissing && view.GetAllBelow<PowerUpCardRewardItem>().Count > 0)
            {
                opened++;
                view.CloseView();
                Frames(60);
            }
        }
        // Without this check, a purchase that never reached the account would pass as two equal
        // holdings.
        Assert.NotEqual(before, Holdings.Of(Kept()));
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
        // The prefix covers "crate", "crate for gold" and "crate of the store". "ten draws" isn't
        // among them, although a draw may hold a crate.
        var isCrate = kind is "battle pack" || kind.StartsWith("crate", StringComparison.Ordinal);
        // Crates are expected in the opening view, without the sentence; the rest comes in one
        // rewards window that explains itself. So "tower" has to give (1, true) and "crate" (0,
        // false).
        Assert.Equal(
            (isCrate ? 0 : 1, !isCrate), (given, sentences.Contains("The connection dropped, but nothing is lost: this is yours.")));
        // There may be crates among the draws.
        if (kind != "ten draws")
            Assert.Equal(isCrate ? 1 : 0, opened);
        Assert.DoesNotContain(Duskroll.Ui.Texts.TryAgain.GetLocalized(), sentences);
    }

    /// <summary>The card or the silver is shown before the server has answered, and may disappear again.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoSeesHisPurchaseBeforeTheLineBreaksIsToldToLook(bool isCard)
    {
        using var line = Connect();
        if (isCard)
            StoreWindow.OpenCards();
        else
            StoreWindow.Open(PackItemData.PackCategory.SoftCurrency);
        FramesUntil(static () => App.PowerupShopManager.HasLoaded);
        Frames(90);
        line.LoseAnswerTo(isCard ? StoreHandler.BuyPowerup : StoreHandler.BuyItem);
        App.ScreenManager!.Take<StoreWindow>().GetAllBelow<PriceButton>().Last(static button => button.ActiveInScene).Click();
        // The condition also acts: it confirms the payment when the game asks, since the request
        // whose answer gets lost may not be sent before that.
        FramesUntil(() =>
        {
            FindQuestion()?.Click();
            return Host.Scenes.FindAll<Label>().Exists(static label => label.Text == Duskroll.Ui.Texts.LineBroke.GetLocalized());
        });
        // The progress of the new connection would cover the message.
        Assert.Equal(0, Host.Get<StatusScreens>().Connecting);
    }

    /// <summary>The window that sells full pay closes by itself, and the order's second row is open.</summary>
    [Fact]
    public void FullPayThatWasBoughtUnseenIsNotOfferedAgain()
    {
        using var line = Connect();
        MilitaryOrderWindow.Open();
        // The order's data has to be there before its offer is opened, and the opening requests
        // have to be over before an answer is dropped.
        FramesUntil(() => App.UserProfile!.GetMilitaryMeritData(0) != null && !App.GetMetagameHandlerClient().IsWaiting);
        HighMilitaryWindow.Open(0);
        Frames(60);
        var offer = App.ScreenManager!.Take<HighMilitaryWindow>();
        var gold = Kept().hardCurrency;
        line.LoseAnswerTo(StoreHandler.BuyItem);
        offer.GetBelow<PriceButton>()!.Click();
        FramesUntil(() => !offer.ActiveInScene);
        Assert.True(App.UserProfile!.GetMilitaryMeritData(0)!.hasExtraRewards);
        // Account and game both have to show one payment of 400: from 1000 gold, 600 are left. A
        // second charge would leave 200.
        Assert.Equal((gold - 400, gold - 400), (Kept().hardCurrency, App.UserProfile!.HardCurrency));
    }

    private static bool IsAtRest() => App.IsMetagameConnected && !App.GetMetagameHandlerClient().IsWaiting;

    /// <summary>The button that confirms a payment, while the game asks.</summary>
    private Button? FindQuestion() => Host.Scenes.FindAll<PopUpBuilder>().LastOrDefault()?.GetAllBelow<Button>()
        .FirstOrDefault(static button => button.Interactable && (button.Style == Look.Premium || button.Style == Look.Main));

    /// <summary>
    /// Brings the account to the point where one click pays or collects. "ten draws" and "crate of
    /// the store" have no branch, as what Prepare gives is enough for them.
    /// </summary>
    private void Arrange(string kind) => Kept(player =>
    {
        if (kind.StartsWith("crate", StringComparison.Ordinal))
        {
            player.CrateSlots[0] = new()
            {
                itemId = player.Data.Chests.First(static crate => crate.ChestType == ChestData.Type.Rare).UniqueId,
            };
            player.StartOpening(0);
            // Moves both delivery times a minute into the past, after StartOpening, so that the
            // crate is due. "crate for gold" keeps its running time and is opened through the
            // route for opening earlier.
            if (kind == "crate")
                player.CrateSlots[0]!.deliverTime = player.CrateSlots[0]!.deliverTimeNoVip = player.Now.AddMinutes(-1);
        }
        if (kind == "season shop")
            player.AddTokens(player.SeasonShop.Coin, 500);
        if (kind == "battle pack")
            player.Account.BattlePack = new() { level = 1, pointsAccumulated = player.Data.BattlePacks[0].Points, startedAt = player.Now };
        // The wins equal the number needed and the end is still to be acknowledged, so the cup's
        // reward waits to be collected.
        if (kind == "cup")
            player.Account.Cups.Add(new()
            {
                playerPublicId = player.User.publicId, tournamentId = player.Data.Tournaments[0].UniqueId, pendingAcknowledgeEnd = true,
                currentWins = player.Data.Tournaments[0].WinsNeeded, lastFreeTournamentPlayedDate = player.Now,
            });
        if (kind == "tower")
        {
            // One card that isn't death is turned on the server, so the run already holds
            // something to take when the game completes it.
            player.Tower.Start(FortuneTowerManager.FortuneTower_Free);
            player.Tower.TurnCard(player.Tower.Show().currentRewards!.FindIndex(static card => !card.death));
        }
    });

    /// <summary>
    /// Has to name the very request that the button from OpenWindowOf sends; with another route no
    /// answer would be lost. The last arm serves "tower".
    /// </summary>
    private static string RouteOf(string kind) => kind switch
    {
        "ten draws" => StoreHandler.TenTimesLuckDraw,
        "crate" => MetagameHandler.OpenChest,
        "crate for gold" => MetagameHandler.OpenChestEarlier,
        "battle pack" => MetagameHandler.OpenBattlePack,
        "crate of the store" => StoreHandler.BuyItem,
        "season shop" => IntegralStoreHandler.ExchangeToken,
        "cup" => TournamentHandler.CollectTournamentReward,
        _ => MetagameHandler.CompleteFortuneTower,
    };

    /// <summary>Opens a window, and returns how to find the button that pays or collects.</summary>
    private Func<Button> OpenWindowOf(string kind)
    {
        var menus = App.ScreenManager!;
        switch (kind)
        {
            case "ten draws":
                LuckyDrawPopUp.Open();
                return () => menus.Take<LuckyDrawPopUp>().GetAllBelow<Label>().First(static label => label.Text == "10 draws")
                    .GetAbove<Button>()!;
            case "crate" or "crate for gold":
                ChestOpeningPopUp.Open(0);
                return () => menus.Take<ChestOpeningPopUp>().Steps.OfType<Button>().First(static step => step.ActiveInScene);
            case "battle pack":
                BattlePackWindow.Open();
                return () => menus.Take<BattlePackWindow>().GetBelow<MainButton>()!;
            case "crate of the store":
                StoreWindow.Open(PackItemData.PackCategory.ChestPack);
                // Takes a crate that costs hard currency, which Prepare has supplied, and not one
                // sold for something else.
                return () => menus.Take<StoreWindow>().GetAllBelow<StoreListItem>().First(
                    static card => App.Store.GetSellingCurrency(card.Item) == Store.Currency.Hard).GetBelow<PriceButton>()!;
            case "season shop":
                // The shop may still be locked right after the sign-in, so the window is opened
                // only when its manager reports it active.
                FramesUntil(static () => IntegralShopManager.Instance is { IsUnlcokActive: true });
                IntegralShopWindow.Open();
                return () => menus.Take<IntegralShopWindow>().GetAllBelow<PriceButton>().First();
            case "cup":
                menus.OpenTournaments();
                return () => menus.Top!.Windows[0].GetBelow<TournamentPanel>()!.GetBelow<MainButton>()!;
            default:
                menus.ShowScreen(menus.Take<MineCleanPopUp>().Screen);
                return () => menus.Take<MineCleanPopUp>().GetAllBelow<MainButton>().First(static button => button.ActiveInScene);
        }
    }

    private Relay Connect()
    {
        // Waits for the new profile before the server's configuration is handed to the game, so
        // that both work with the same values. The caller disposes the relay.
        var line = ConnectOverRelay();
        App.InjectMetagame(Accounts.Configuration.Values);
        return line;
    }

    /// <summary>
    /// Called by the base constructor before the game starts, so the first profile already includes
    /// this.
    /// </summary>
    protected override void Prepare(Player player)
    {
        Veteran.Become(player);
        // Has to follow Become, or whatever that adds to the inventory would stay.
        player.Inventory.Clear();
        // Adding the difference to the offset puts the clock one hour after the token shop's
        // start, whatever the real date: a start at 12:00 gives 13:00. The configuration must have
        // a start date.
        Time.Offset += player.Server.Configuration.Values.tokenShop!.StartDate!.Value - player.Now + TimeSpan.FromHours(1);
        player.AddScore(player.Data.Ranks[^1].ScoreNeeded);
        player.User.totalBattles = 40;
        player.User.hardCurrency = 1000;
    }
}
