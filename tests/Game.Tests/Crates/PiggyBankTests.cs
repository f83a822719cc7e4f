using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Shop;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Crates;

/// <summary>The piggy bank, from the first coin to the purchase.</summary>
public sealed class PiggyBankTests : WindowTest
{
    [Fact]
    public void ItIsSoldForMoneyOnceItHoldsEnough()
    {
        Change(player => (player.User.totalBattles, player.Account.PiggyBank) = (50, new() { bankLoad = Data.PiggyBank.MinBuyLoad - 1 }));
        Fetch();
        var manager = PiggyBankManager.Instance!;
        manager.Sync(force: true);
        Frames(10, 1);
        Assert.False(manager.CanShowBankAtGarage());

        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        manager.Sync(force: true);
        FramesUntil(manager.CanShowBankAtGarage);
        var window = Open<PiggyBankWindow>();
        var (gold, buy) = (Kept().hardCurrency, window.GetBelow<MainButton>()!);
        var pig = window.GetAllBelow<ModelView>().First(static view => view.Model?.Find("Helmet") != null);
        Press(buy);
        Assert.Equal(gold, Kept().hardCurrency);

        // An upgrade adds the missing coin, in the client and on the server.
        Change(player => player.Account.PiggyBank.bankLoad++);
        manager.UpgradeDeposit(App.ServerTime);
        Frames(3);
        Press(buy);
        FramesUntil(() => !buy.IsWaiting);
        Assert.Equal(gold + Data.PiggyBank.MinBuyLoad, Kept().hardCurrency);
        Assert.Equal(Kept().hardCurrency, Profile.HardCurrency);
        FramesUntil(() => manager.GetCurrentBankInfo() is { BankLoad: 0, ExpiredBanksCount: 1 });

        // The new pig's arrival can be skipped by closing the window; next time it is in its place.
        FramesUntil(() => pig.ActiveInScene && pig.Position.X > 0);
        window.Back();
        Frames(30, 0.02);
        Open<PiggyBankWindow>();
        Assert.Equal(default, pig.Position);
    }

    /// <summary>The payment may be confirmed after the bank has expired: the player gets the gold that was sold, and keeps the savings
    /// since then.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 3)]
    public void WhatWasSoldIsPaidHoweverLate(int days, int left)
    {
        Change(player => (player.User.totalBattles, player.Account.PiggyBank) =
            (50, new() { bankLoad = 400, expiringDate = player.Now.AddDays(1) }));
        Assert.True(Result(Client.Acknowledge(new Dictionary<string, object> { ["type"] = "piggyBank", ["bankLoad"] = 400 })));
        Time.Offset += TimeSpan.FromDays(days) + TimeSpan.FromMinutes(11);
        var gold = Change(static player => player.Account.PiggyBank.bankLoad += 3).hardCurrency;
        Change(static player =>
            player.BuyForMoney(Data.Packs.First(static pack => pack.Name == "Piggy Bank").BaseStoreInfo.IapId!.ToString(), "late"));
        Change(player => Assert.Equal(
            (gold + 400, left, 1),
            (player.User.hardCurrency, player.Account.PiggyBank.bankLoad, player.Account.PiggyBank.expiredBanksCount)));
    }

    /// <summary>The tile marks a new bank and a full one until the player has opened it. A full bank expires, so its tile shows the
    /// remaining time.</summary>
    [Fact]
    public void ItsTileTellsOfANewOneAndAFullOne()
    {
        var (tile, end) = (new BankButton(), App.ServerTime.AddDays(2));
        Host.Scenes.Current.Add(new Canvas { Children = [tile] });
        var shown = new List<(bool IsNew, bool HasTime)>();
        foreach (var told in (Duskroll.Players.Records.PiggyBank[])
        [
            new() { bankLoad = 9 }, new() { bankLoad = Data.PiggyBank.MaxCapacity, expiringDate = end },
            new() { bankLoad = 1, expiredBanksCount = 1 },
        ])
        {
            for (var i = 0; i < 2; i++)
            {
                PiggyBankManager.Instance!.Apply(told);
                ((IHomePart)tile).Refresh(Profile);
                shown.Add((tile.News > 0, tile.GetAllBelow<TimeChip>().Exists(static time => time.ActiveInScene)));
                tile.Click();
                Frames(30, 0.02);
                Manager.Back();
                Frames(30, 0.02);
            }
        }
        Assert.Equal([(true, false), (false, false), (true, true), (false, true), (true, false), (false, false)], shown);
    }

    /// <summary>If the server's amount differs, nothing is sold, and the client updates the bank.</summary>
    [Fact]
    public void ABankThatHoldsSomethingElseIsAskedForAgain()
    {
        TrialBilling.Open(Host, () => Server);
        Change(player => (player.User.totalBattles, player.Account.PiggyBank) = (50, new() { bankLoad = 300 }));
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        var manager = PiggyBankManager.Instance!;
        manager.Sync(force: true);
        FramesUntil(manager.CanShowBankAtGarage);
        var window = Open<PiggyBankWindow>();
        Change(player => player.Account.PiggyBank.bankLoad = 310);
        var gold = Kept().hardCurrency;
        Press(window.GetBelow<MainButton>()!);
        FramesUntil(() => manager.GetCurrentBankInfo() is { BankLoad: 310 });
        Assert.Equal(gold, Kept().hardCurrency);
    }

    [Fact]
    public void AFullBankWaitsAndThenBeginsAnew()
    {
        var now = App.ServerTime;
        var bank = new PiggyBank(95, 100, 24, null);
        Assert.Equal((100, now.AddHours(24)), (bank.Deposit(10, now), bank.ExpiringDate));
        Assert.Equal(100, bank.Deposit(10, now.AddHours(1)));
        Assert.False(bank.Expire(now.AddHours(24)));
        Assert.True(bank.Expire(now.AddHours(24).AddTicks(1)));
        Assert.Equal((0, 0), (bank.Load, bank.Deposit(5, now)));
    }
}
