using System.Collections;
using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// One pack for a limited time. The player's own tank wears the paint that is in it; a tank that is in it stands there itself.
public sealed partial class OfferWindow : ProfileWindow
{
    private PackItemData.Item _pack = null!;
    private bool _isBought;

    /// Offers the pack over what is shown now. Its time begins when it is offered for the first time.
    public static void Open(PackItemData pack)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var window = manager.Take<OfferWindow>();
        window.SetUp(pack);
        manager.AppendWindow(window);
        App.OffersStats.SetSeen(pack);
        TellShown(pack);
    }

    /// An offer that changed while it is looked at would be none.
    public static void TellShown(PackItemData pack)
    {
        ABTest.DisableNewTests();
        Analytics.SendPackShow(pack);
    }

    /// How much is saved, or how much more it is than one gets for the money elsewhere.
    public static string TellDiscount(PackItemData pack) => pack.PercentageOff switch
    {
        > 100 => $"×{pack.PercentageOff / 100}",
        > 0 => $"−{pack.PercentageOff} %",
        _ => "",
    };

    public override void Back()
    {
        if (!_isBought)
            Analytics.OfferEvent("Declined", "Home", "OferPack", forced: true, popupGroup: 0);
        base.Back();
    }

    public void SetUp(PackItemData pack)
    {
        (_pack, _isBought) = (pack.CreatePackItem(), false);
        if (pack.ExpirationTime > TimeSpan.Zero)
            pack.StartOffer();
        Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        var (store, pack) = (App.Store, _pack.Data);
        (_frame.Title, _frame.Note) = (_pack.OriginalTitle, pack.Description?.GetLocalized() ?? "");
        var end = pack.ExpirationTime > TimeSpan.Zero ? pack.GetExpiration() : null;
        // Who has the league's medal loses it with the week, and the tank with it.
        var needsMedal = _pack.Claimables.OfType<TankData.Item>().Any(static tank => tank.Data.MedalsRequirements.Any(static medal => medal.ResetByLeague));
        _frame.Time.Until = needsMedal && profile.NextLeagueReset is { } reset && reset < end ? reset : end;
        _frame.IsOver = pack.HasExpired();
        if (_frame.IsOver)
            _frame.Note = Texts.OfferIsOver;
        _discount.Text = TellDiscount(pack);
        _contents.Show([.. pack.ClaimablesFactories.SelectMany(PackContents.Of)], static (tile, content) => (tile.Picture, tile.Number.Text, tile.Word) = (content.Picture, content.Amount, content.Word));
        ShowTank(profile, pack);
        _buy.Active = !_frame.IsOver && store.GetSellingCurrency(_pack) != Store.Currency.Unknown;
        if (store.GetSellingCurrency(_pack) == Store.Currency.Iap)
            _buy.ShowMoney(store.GetPrice(_pack.StoreInfo.IapId), pack.PercentageOff is > 0 and < 100 ? store.GetPrice(_pack.StoreInfo.IapId, pack.PercentageOff) : "");
        else
            _buy.ShowPrice(Store.Currency.Hard, _pack.StoreInfo.HardCurrency);
    }

    private void ShowTank(LocalProfile profile, PackItemData pack)
    {
        var tank = pack.ClaimablesFactories.OfType<TankFactoryData>().FirstOrDefault()?.Info.TankData ?? profile.EquippedTank?.Data;
        if (tank == null || (_tank.Model.Exists() && _shown == (pack, tank)))
            return;
        _shown = (pack, tank);
        var model = TankVisuals.MakeModel(TankDesigns.Current.Of(tank));
        _tank.Model = model.Object;
        var customs = pack.ClaimablesFactories.OfType<TankCustomsFactoryData>().Select(factory => factory.TankCustomsData).ToList();
        var visual = model.Get<TankVisualCustoms>();
        visual?.ApplyPattern(customs.OfType<TankPatternData>().FirstOrDefault()?.CreatePatternItem() ?? profile.EquippedPattern);
        visual?.ApplyDecal(customs.OfType<TankDecalData>().FirstOrDefault()?.CreateDecalItem() ?? profile.EquippedDecal);
    }

    private Task Buy() => App.Store.Purchase(_pack, "Offer", App.Store.GetSellingCurrency(_pack)).Then(_ =>
    {
        if (!this.Exists())
            return;
        _isBought = true;
        Analytics.OfferEvent("Accepted", "Home", "OferPack", forced: true, popupGroup: 0);
        if (_pack.Data.Name == "ComebackPack01")
            Analytics.TrackComebackPack();
        _pack.Data.SetExpired();
        StartRoutine(Leave());
    });

    /// Each part flies off to its place, and then nothing is left to be seen here.
    private IEnumerator Leave()
    {
        foreach (var tile in _contents.Rows)
            FlyingGain.Show(tile, tile.Picture!, 5);
        yield return Wait.Seconds(1);
        Back();
    }
}
