using System.Collections;
using System.Globalization;
using Duskroll.Data;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>List of all tanks, to view, compare, equip and buy.</summary>
public sealed partial class TankListWindow : StageWindow
{
    private const int Tiers = 10;
    private const float TimeToLook = 2;

    private List<TankData> _tanks = [];

    /// <summary>The selected tank, which is restored when the window is opened again.</summary>
    private TankData? _current;
    private Routine? _offer;

    public TankData.Item? SelectedTank => _current == null ? null : App.UserProfile?.Inventory.FirstOrCreate(_current);

    public override void Show()
    {
        // When opened from the mode selection, the button leads back to the battle.
        BuyRegion.LeadsToBattle = App.ScreenManager is { Count: 2 };
        base.Show();
        ShowTank(_current ?? App.UserProfile?.EquippedTank?.Data, atOnce: true);
    }

    public override void Dismiss()
    {
        _offer?.Stop();
        base.Dismiss();
    }

    /// <summary>Selects a tank; null selects the equipped one.</summary>
    public void SetUp(TankData.Item? tank) => ShowTank(tank?.Data ?? App.UserProfile?.EquippedTank?.Data, atOnce: true);

    [Unused]
    public void SetEquippedTank() => SetUp(null);

    /// <summary>Selects a tank of a cup's tier, preferably one that the player owns or can get. The button that buys it lies where he has
    /// just pressed the cup's.</summary>
    public void ShowTournamentTank(int tier)
    {
        if (App.UserProfile is { } player && GameData.Current.Tanks.Where(tank => tank.Tier == tier)
            .MaxBy(tank => (player.HasTank(tank), player.MeetsRequirements(tank))) is { } tank)
            ShowTank(tank, atOnce: true);
        BuyRegion.IgnoreSecondPress();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var isThere = Garage is not { IsDownloading: true };
        if (BuyRegion.Object.Active != isThere)
            BuyRegion.Object.Active = isThere;
    }

    protected override void Refresh(LocalProfile profile)
    {
        _tanks = [.. GameData.Current.Tanks.Where(tank => IsListed(profile, tank)).OrderBy(tank => tank.Tier)];
        _strip.Show(_tanks, (card, tank) => card.Setup(tank, profile));
        for (var tier = 1; tier <= Tiers; tier++)
            _filter.Tabs[tier].Alpha = _tanks.Exists(tank => tank.Tier == tier && profile.IsRankUnlocked(tank)) ? 1 : 0.55f;
        ShowTank(_current ?? profile.EquippedTank?.Data, atOnce: _strip.Choice < 0);
        ShowDetails(profile);
    }

    /// <summary>Lists owned tanks, and released ones that can be bought with an available currency.</summary>
    private static bool IsListed(LocalProfile profile, TankData tank) =>
        profile.HasTank(tank)
        || (tank.IsReleased && App.Store.CanBuy(tank.CreateItem()) != Store.OrderError.CurrencyNotAvailable);

    private void ShowTank(TankData? tank, bool atOnce) => _strip.Choose(_tanks.IndexOf(tank!), atOnce);

    private void Select(int index)
    {
        _current = _tanks[index];
        if (_filter.Open > 0)
            _filter.Open = _current.Tier;
        if (App.UserProfile is not { } profile)
            return;
        Garage?.TryAgain();
        ShowDetails(profile);
        ShowPremiumPopup(profile);
    }

    /// <summary>Offers VIP after the player has viewed a VIP tank for a while.</summary>
    private void ShowPremiumPopup(LocalProfile profile)
    {
        _offer?.Stop();
        if (_current is { RequiresPremium: true } tank && !profile.HasVip && !profile.HasTank(tank))
            _offer = StartRoutine(Offer(tank));

        static IEnumerator Offer(TankData tank)
        {
            yield return Wait.Seconds(TimeToLook);
            if (SubscriptionOfferPopUp.CanPopup())
                SubscriptionOfferPopUp.Open("DurozScreen", tank);
        }
    }

    private void OpenTechTree()
    {
        var tank = SelectedTank!;
        App.ScreenManager!.OpenTechTree();
        App.ScreenManager!.TechTree.SetUp(tank);
        Analytics.ShowTechTree(tank);
    }

    private void Compare()
    {
        var window = App.ScreenManager!.Take<AttributesInfoCompareWindow>();
        window.Setup(SelectedTank!);
        App.ScreenManager!.AppendWindow(window);
    }

    /// <summary>Selects the first tank of a tier, unless one of them is selected already.</summary>
    private void SelectTier(int tier)
    {
        if (tier > 0 && tier != _current?.Tier && _tanks.Find(tank => tank.Tier == tier) is { } first)
            ShowTank(first, atOnce: false);
    }

    private void ShowDetails(LocalProfile profile)
    {
        if (_current == null)
            return;
        var tank = profile.Inventory.FirstOrCreate(_current);
        Garage?.SelectTank(tank);
        _bar.ShowSubject(Texts.YourTanks, Texts.CountOf.GetLocalized($"{_tanks.Count(profile.HasTank)}", $"{_tanks.Count}"));
        (_kind.Text, _name.Text, _story.Text) =
            ($"{Texts.Tier.GetLocalized($"{tank.Tier}")} · {_current.Kind}", tank.Title, _current.KindStory);
        _gun.Text = BattleGain.DescribeGun(_current);
        _power.Value = AttributesInfoWindow.Describe(tank, isMaxed: false).Power;
        Attributes.SetupTank(tank);
        _compare.Active = _current != profile.EquippedTank?.Data;
        BuyRegion.Setup(tank, profile.EquippedTank, BuyButtonWindow.BuyRegionVeding.Tank);
    }
}
