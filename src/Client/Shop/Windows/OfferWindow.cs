using System.Collections;
using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Crates.Shops;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>A limited-time pack, with its tank as a 3D model, or the player's tank with the pack's pattern and decal.</summary>
public sealed partial class OfferWindow : ProfileWindow
{
    private PackItemData.Item _pack = null!;
    private bool _isBought;

    /// <summary>Opens the offer. Its time starts when it is opened for the first time.</summary>
    public static void Open(PackItemData pack)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var window = manager.Take<OfferWindow>();
        window.SetUp(pack);
        manager.AppendWindow(window);
        manager.DequeueOffer<OfferWindow>(pack.Name);
        App.OffersStats.SetSeen(pack);
        ReportShown(pack);
    }

    /// <summary>Reports an offer as shown, and freezes the A/B tests, so that it doesn't change.</summary>
    public static void ReportShown(PackItemData pack)
    {
        ABTest.DisableNewTests();
        Analytics.SendPackShow(pack);
    }

    /// <summary>Formats the discount, or the factor of additional contents.</summary>
    public static string DescribeDiscount(PackItemData pack) => pack.PercentageOff switch
    {
        > 100 => $"×{pack.PercentageOff / 100}",
        > 0 => $"−{Wording.Percent(pack.PercentageOff / 100f)}",
        _ => "",
    };

    /// <summary>Description of the pack, or a note on its discount.</summary>
    public static string DescribeReason(PackItemData pack) =>
        pack.Description?.GetLocalized() ?? (pack.PercentageOff > 0 ? Offers.Texts.OfferNote.GetLocalized() : "");

    public override void Back()
    {
        if (!_isBought && IsTimedOffer)
            Analytics.OfferEvent("Declined", "Home", "OferPack", forced: true, popupGroup: 0);
        base.Back();
    }

    /// <summary>Fills the window when it opens by itself.</summary>
    public void Present(PackItemData pack)
    {
        SetUp(pack);
        ReportShown(pack);
    }

    public void SetUp(PackItemData pack)
    {
        (_pack, _isBought) = (pack.CreatePackItem(), false);
        if (pack.ExpirationTime > TimeSpan.Zero)
            ConditionPackController.Show(pack);
        Refresh();
    }

    /// <summary>True for the store's limited-time offers.</summary>
    private bool IsTimedOffer => _pack.Category == PackItemData.PackCategory.Offers;

    protected override void Refresh(LocalProfile profile)
    {
        var (store, pack) = (App.Store, _pack.Data);
        (_frame.Title, _frame.Note) = (_pack.OriginalTitle, DescribeReason(pack));
        var end = pack.ExpirationTime > TimeSpan.Zero ? pack.GetExpiration() : FindEventEnd(pack);
        // A tank that requires a weekly medal is only available until the end of the week.
        var needsMedal = _pack.Claimables.OfType<TankData.Item>()
            .Any(static tank => tank.Data.MedalsRequirements.Any(static medal => medal.ResetByLeague));
        _frame.Time.Until = _isBought ? null : needsMedal && profile.NextLeagueReset is { } reset && reset < end ? reset : end;
        _frame.IsOver = !_isBought && (end <= App.ServerTime || !pack.IsValid);
        if (_frame.IsOver)
            _frame.Note = Texts.OfferIsOver;
        _discount.Text = DescribeDiscount(pack);
        ShowContents(pack);
        ShowThing(profile, pack);
        var left = pack.CycleLimit - profile.GetPackCycleCount(_pack);
        _left.Text = pack.CycleLimit > 1 ? Texts.Left.GetLocalized($"{Math.Max(0, left)}", $"{pack.CycleLimit}") : "";
        _buy.Active = !_frame.IsOver && store.GetSellingCurrency(_pack) != Store.Currency.Unknown;
        _buy.Interactable = pack.CycleLimit <= 0 || left > 0;
        var price = OfferPrice.Of(_pack);
        _buy.Style = price.Currency == Store.Currency.FreeIap ? Look.Claim : Look.Main;
        price.Show(_buy);
        _vip.Active = _buy.Active && !profile.HasVip && pack.VipStoreInfo.HasVipInfo;
        if (_vip.Active)
            _vip.ShowPrice(Store.Currency.Hard, pack.VipStoreInfo.HardCurrency.Value);
        _toTank.Active = pack.ConditionType == ConditionType.TankUpgrade;
    }

    /// <summary>End of the event during which the pack is sold; null for other packs.</summary>
    public static DateTime? FindEventEnd(PackItemData pack) => pack.Name switch
    {
        SeasonPacks.Technology => App.ActivityData.TechPointsPackActivityEndTime,
        SeasonPacks.Christmas => App.ActivityData.ChristmasActivityEndTime,
        _ => null,
    };

    /// <summary>Shows the contents side by side; season coins for the payment come last.</summary>
    private void ShowContents(PackItemData pack)
    {
        var contents = PackContents.Of(pack);
        if (IntegralShopManager.CountCoinsOf(_pack) is > 0 and var coins && IntegralShopManager.Coin is { Thumbnail: { } picture } coin)
            contents.Add(new(picture, $"+{coins:N0}", coin.Title));
        _contents.Show(
            contents,
            static (tile, content) => (tile.Picture, tile.Number.Text, tile.Word) = (content.Picture, content.Amount, content.Word));
        // A tank's tile is wider; the others share the rest.
        var tank = pack.ClaimablesFactories.OfType<TankFactoryData>().FirstOrDefault()?.Info.TankData?.Thumbnail;
        var (others, left) = (contents.Count - (tank == null ? 0 : 1), 1372 - (16 * (contents.Count - 1)) - (tank == null ? 0 : 440));
        foreach (var tile in _contents.Rows)
            tile.Width = tile.Picture == tank ? 440 : MathF.Min(330, left / Math.Max(1, others));
    }

    /// <summary>Shows the pack's tank, its pattern and decal on the player's tank, or its main item.</summary>
    private void ShowThing(LocalProfile profile, PackItemData pack)
    {
        var customs = pack.ClaimablesFactories.OfType<TankCustomsFactoryData>().Select(factory => factory.TankCustomsData).ToList();
        var tank = pack.ClaimablesFactories.OfType<TankFactoryData>().FirstOrDefault()?.Info.TankData
            ?? (customs.Count > 0 ? profile.EquippedTank?.Data : null);
        if (_tank.Model.Exists() && _shown == (pack, tank))
            return;
        _shown = (pack, tank);
        var money = pack.ClaimablesFactories.OfType<CurrencyFactoryData>().ToList();
        var isHeap = money.Count == pack.ClaimablesFactories.Count;
        (_gold.Active, _silver.Active) =
            (!isHeap && money.Exists(static part => part.HardCurrency > 0), !isHeap && money.Exists(static part => part.SoftCurrency > 0));
        (_tank.Fill, _pictures.Count) = (tank == null ? 0.8f : 1.1f, 0);
        if (tank == null)
        {
            _tank.Model = PackModels.MakeOffered(Host.Get<ModelKit>(), pack);
            if (_tank.Model == null)
                _pictures.Show(PackContents.Of(pack), static (image, thing) => image.Picture = thing.Picture);
            return;
        }
        var model = TankVisuals.MakeModel(TankDesigns.Current.Of(tank));
        _tank.Model = model.Object;
        var visual = model.Get<TankVisualCustoms>();
        visual?.ApplyPattern(customs.OfType<TankPatternData>().FirstOrDefault()?.CreatePatternItem() ?? profile.EquippedPattern);
        visual?.ApplyDecal(customs.OfType<TankDecalData>().FirstOrDefault()?.CreateDecalItem() ?? profile.EquippedDecal);
    }

    private Task Buy() => App.Store.Purchase(_pack, "Offer", App.Store.GetSellingCurrency(_pack)).Then(_ =>
    {
        var pack = _pack.Data;
        if (IsTimedOffer)
            Analytics.OfferEvent("Accepted", "Home", "OferPack", forced: true, popupGroup: 0);
        if (pack.Name == "ComebackPack01")
            Analytics.TrackComebackPack();
        // Packs that can be bought several times stay available until the last purchase.
        var isLast = pack.CycleLimit <= 1 || App.UserProfile!.GetPackCycleCount(_pack) >= pack.CycleLimit;
        if (isLast)
            pack.SetExpired();
        if (!this.Exists())
            return;
        _isBought = isLast;
        Refresh();
        StartRoutine(HandOver(isLast));
    });

    /// <summary>Opens the tank that the pack upgrades.</summary>
    private void GoToTank()
    {
        if (_pack.Data.CustomConditions.GetTankItem is { } tank)
            App.ScreenManager?.OpenTanks(tank.Data);
    }

    /// <summary>Animates the contents to their counters. After the last purchase it continues with the next tank's upgrade, or
    /// closes.</summary>
    private IEnumerator HandOver(bool isLast)
    {
        foreach (var tile in _contents.Rows)
            FlyingGain.Show(tile, tile.Picture!, 5);
        if (!isLast)
            yield break;
        yield return Wait.Seconds(1);
        if (_pack.Data.ConditionType == ConditionType.TankUpgrade
            && App.ConditionPackController.GetActivePack(ConditionType.TankUpgrade) is { } next
            && App.UserProfile!.alreadyShowedByPack.TryAdd(next.UniqueId, true))
            Present(next);
        else
            Withdraw();
    }
}
