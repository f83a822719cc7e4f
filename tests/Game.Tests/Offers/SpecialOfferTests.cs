/*
 * Runs server-defined offers from download to purchase and checks the sums that compare an offer's
 * pack with one of the store's. The constructor makes the client ready to pay and puts the
 * controller in the scene before either test starts. The download test sets Server.RemoteOffers,
 * then calls Refresh to bring it into App.RemoteOffersManager, from which the controller fills its
 * button and pop-up as frames pass. A change on the server is seen only after another Refresh.
 */
using Duskroll.Core.Assets;
using Duskroll.Engine.Interface;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.Offers;
using Duskroll.Offers.Windows;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tests.Ui;

namespace Duskroll.Tests.Offers;

/// <summary>Offers that are defined on the server only, from the download to the purchase.</summary>
public sealed class SpecialOfferTests : WindowTest
{
    /// <summary>
    /// Offers name their price through this pack's IapId, by which SpecialOfferUtils.GetPackItem
    /// also finds the store's pack to compare with.
    /// </summary>
    private static readonly PackItemData _plain =
        Data.Packs.First(static pack => pack is { Category: PackItemData.PackCategory.HardCurrency, BaseStoreInfo.IapId: not null });

    private readonly UniqueId _broken = UniqueId.Generate(), _good = UniqueId.Generate(), _late = UniqueId.Generate();
    private readonly SpecialOfferController _controller;

    public SpecialOfferTests()
    {
        SpecialOfferButton.Register(Host.Get<Duskroll.Core.Managers.Templates>());
        App.SubscribeToRemoteOffers();
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(static () => App.Store.CanMakePayments);
        _controller = Host.Scenes.Current.Add(new SpecialOfferController());
    }

    [Fact]
    public void WhatTheServerOffersIsShownCountedAndBought()
    {
        using var http = new HttpHost(TimeProvider.System);
        using var assets = new AssetServer(http, Folder);
        AssetManager.RepositoryProvider = () => assets.Url + "1.0.0/android/";
        Host.Scenes.Lasting.Add(new AssetManager());
        // The entries are out of order on purpose: 1 is tried first and fails, 2 is sold and 3
        // follows, so the sequence comes from the priority and not from the position here.
        Server.RemoteOffers = new()
        {
            assetsDataId = new() { hash = assets.Catalogue.Hash, crc = assets.Catalogue.Crc },
            offers = new() { [_late] = Offer(3), [_broken] = Offer(1, "Nowhere"), [_good] = Offer(2) },
        };
        Refresh();
        Assert.Equal(3, App.RemoteOffersManager.Count);
        // The first offer's button can't be loaded. It is skipped, and not retried.
        Frames(5);
        Assert.Equal(
            "RICH WINTER",
            _controller.Button!.GetAllBelow<Label>().First(static label => label.Text.Contains("RICH", StringComparison.Ordinal)).Text);

        _controller.PopUp!.Append();
        Frames(30, 0.02);
        var gold = Profile.HardCurrency;
        Press(_controller.PopUp.GetAllBelow<Duskroll.Ui.Widgets.PriceButton>().First());
        // The wait ends at any increase; the assert after it holds the gain to the 1500 of the
        // offer's pack.
        FramesUntil(() => Profile.HardCurrency > gold);
        Assert.Equal(gold + 1500, Profile.HardCurrency);
        // An offer that is sold out is replaced by the next one.
        FramesUntil(
            () => _controller.PopUp is { } popUp && popUp.GetAllBelow<Label>().Exists(static label => label.Text == "RICH WINTER 3"));

        Refresh();
        Assert.Equal((1, 0), (App.RemoteOffersManager[_good].Views, App.RemoteOffersManager[_late].Views));
        // Offers without downloadable pictures are ignored.
        Server.RemoteOffers.assetsDataId = null;
        Refresh();
        Assert.Empty(App.RemoteOffersManager);
    }

    /// <summary>
    /// A negative discount or former amount means that no comparison exists, as for a pack of tech
    /// points alone, and -1 is expected. Otherwise both are worked out from the store's pack, so
    /// the row's own figures only mark the case.
    /// </summary>
    [Theory]
    [InlineData(1500, null, null, 33, 1000, 1500)]
    [InlineData(null, null, 70, -1, -1, 70)]
    public void AnOfferIsComparedWithTheStoresPack(int? hard, int? soft, int? techPoints, int discount, int before, int now)
    {
        Expect("[SpecialOfferUtils] Invalid offer or currency");
        var pack = new Metagame.Pack
        {
            hard = hard, soft = soft, techPoints = techPoints, purchaseInfo = new() { iap = _plain.BaseStoreInfo.IapId!.ToString() },
        };
        var plain = SpecialOfferUtils.GetPackItem(pack)!.HardCurrencyReward;
        Assert.Equal(now, SpecialOfferUtils.GetNewCurrencyAmountForPack(pack));
        Assert.Equal(before < 0 ? -1 : plain, SpecialOfferUtils.GetOriginalCurrencyAmountForPack(pack));
        Assert.Equal(discount < 0 ? -1 : SpecialOfferUtils.CalculateDiscount(plain, now), SpecialOfferUtils.GetDiscountForPack(pack));
        // The discount is the extra part of the new amount: (1500 - 1000) / 1500 is 33.3 percent,
        // given as 33.
        Assert.Equal(
            (33, "1.234.567", "0"),
            (SpecialOfferUtils.CalculateDiscount(
                1000, 1500), SpecialOfferUtils.FormatNumber(1_234_567), SpecialOfferUtils.FormatNumber(0)));
    }

    /// <summary>
    /// The task advances only while frames run. Rethrow makes a failed refresh end the test here
    /// instead of at a later, unrelated assert.
    /// </summary>
    private void Refresh()
    {
        var refresh = App.Instance.StartTask(App.RemoteOffersManager.RefreshOffersTask());
        FramesUntil(() => refresh.IsFinished);
        refresh.Rethrow();
    }

    /// <summary>
    /// The dates lie a day to either side of the server's time, so the offer is running. With
    /// maxUses at 1, a single purchase sells it out, which the replacement by the next offer
    /// depends on.
    /// </summary>
    private RemoteOffer Offer(int priority, string button = SpecialOfferButton.Template) => new()
    {
        startDate = App.ServerTime.AddDays(-1), endDate = App.ServerTime.AddDays(1), priority = priority, maxUses = 1,
        totalQuantity = 500, displayName = $"Rich Winter {priority}",
        pack = new() { hard = 1500, purchaseInfo = new() { iap = _plain.BaseStoreInfo.IapId!.ToString() } },
        assetsIds = new() { button = new() { guid = button }, popUp = new() { guid = SpecialOfferButton.PopUpTemplate } },
    };
}
