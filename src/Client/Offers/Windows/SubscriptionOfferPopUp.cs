/*
 * Offers a VIP pack in a window that also shows the tank, place or crate slot that the player
 * asked for. The public Open methods describe that thing as a Wish; the private Open takes the
 * window from the screen manager, fills it through Init and then appends it. Refresh writes the
 * Wish and the cheapest pack into the controls and keeps the pack in _pack, which Buy sends to the
 * store. Analytics gets Print from Init, then Accepted from Buy or Declined from Back, where
 * _isBought keeps a finished purchase from counting as declined.
 */
using System.Globalization;
using Duskroll.Battle.View;
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Offers.Windows;

/// <summary>Offers VIP when the player selects something that requires it, and shows that thing.</summary>
public sealed class SubscriptionOfferPopUp : ProfileWindow
{
    private static readonly TimeSpan _pause = TimeSpan.FromMinutes(15);

    private string _source = "";
    private Wish? _wanted;
    /// <summary>
    /// The pack whose price Refresh showed last, or null when there is no VIP pack to sell.
    /// </summary>
    private Item? _pack;
    private bool _isBought;
    private OfferFrame _frame = null!;
    private ModelView _thing = null!;
    private GainTile _first = null!;
    private GainTile _rewards = null!;
    private GainTile _speed = null!;
    private PriceButton _buy = null!;
    private SubscriptionDetails _details = null!;

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private static string LastTimeKey => App.UserProfile!.KeyOf("VipPopupTime");

    /// <summary>True when enough time has passed since the last offer; counts as shown, so call it last.</summary>
    public static bool CanPopup()
    {
        var now = Host.Current.Clock.LocalNow;
        // With a last offer at 12:00, a call at 12:14 returns false and leaves the stored time
        // alone, while one at 12:15 returns true and stores 12:15. Without a stored time the
        // pattern doesn't match, so the first call returns true.
        if (Kept.GetDate(LastTimeKey) is { } last && now - last < _pause)
            return false;
        Kept.Set(LastTimeKey, now);
        return true;
    }

    /// <summary>Offers VIP for a tank that requires it.</summary>
    public static void Open(string source, TankData tank) => Open(source, new Wish(
        "Duroz", tank.Title, Texts.DrivenByVips, Texts.TanksForVips, static _ => Texts.VipOnly,
        view => view.Model = tank.GaragePrefab?.Guid is { } name ? Host.Current.Get<Templates>().Find(name)?.Make() : null));

    /// <summary>Offers VIP for a mode or map that the player's level hasn't unlocked. <paramref name="note"/> says when it
    /// will be.</summary>
    public static void OpenForPlace(string source, string place, string note) => Open(source, new Wish(
        "Maps", place, note, Texts.PlacesForVips, static _ => Texts.VipOnly, static view => view.ShowOwnTank()));

    /// <summary>Offers VIP for a crate slot that requires it.</summary>
    public static void OpenForCrate(string source) => Open(source, new Wish(
        "Chests", Texts.OneMoreCrate, Texts.OneMoreCrateNote, Texts.CrateSpeed, static level => Bonus(level.ChestSpeedMultiplier),
        static view =>
        {
            // First throws when no chest is legendary, so the game's chests must include one.
            var crate = App.Chests.First(static crate => crate.ChestType == ChestData.Type.Legendary);
            (view.Model, view.Fill) = (Host.Current.Get<ModelKit>().MakeCrate(crate.Design), 0.75f);
        }));

    private static void Open(string source, Wish wish)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<SubscriptionOfferPopUp>();
        // A window that is already on top keeps its wish, and Print isn't reported a second time.
        if (menus.IsOnTop(window))
            return;
        // Init writes to controls that Build creates, so the window must be built by the time Take
        // returns it.
        window.Init(source, wish);
        menus.AppendWindow(window);
    }

    private void Init(string source, Wish wish)
    {
        (_source, _wanted, _isBought) = (source, wish, false);
        // Reset before the wish is shown, because the crate's wish lowers Fill to 0.75 and a later
        // tank or map would otherwise keep that value.
        _thing.Fill = 1;
        wish.Show(_thing);
        if (Kept.GetInt(wish.FirstTimeKey) == 0)
        {
            // Stored under a key for the kind of wish, so the window is held once for tanks, once
            // for places and once for crates.
            Kept.Set(wish.FirstTimeKey, 1);
            HeldWindow.Hold(this);
        }
        Report("Print");
        Refresh();
    }

    public override void Back()
    {
        // Buy sets _isBought before it closes the window, so leaving after a purchase reports
        // nothing more.
        if (!_isBought)
            Report("Declined");
        base.Back();
    }

    protected override void Build() => Children =
    [
        _frame = new OfferFrame(this, "")
        {
            Stage =
            {
                Children = [_thing = new ModelView
                {
                    Anchor = Anchor.Fill, Margins = new(200, 0), Yaw = 152, Pitch = 4, CanTurn = true, StandsBelow = true,
                }],
            },
            Contents =
            {
                Children =
                [
                    _first = new GainTile(Icons.Get("vip"), ""),
                    _rewards = new GainTile(Icons.Get("silver"), Texts.BattleRewards),
                    _speed = new GainTile(Icons.Get("time"), Texts.WorkshopSpeed),
                ],
            },
            Actions = { Children = [_buy = new PriceButton(style: Look.Premium) { Size = new(520, 94), Run = Buy }] },
            Terms = _details = new SubscriptionDetails(),
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        // A refresh that comes before Init has no wish to show and leaves the controls as they
        // are.
        if (_wanted == null)
            return;
        (_frame.Title, _frame.Note) = (_wanted.Title, _wanted.Note);
        (_first.Word, _first.Number.Text) = (_wanted.Gain, _wanted.Amount(profile.VipLevel));
        _rewards.Number.Text = Bonus(profile.VipLevel.BattleRewardMultiplier);
        _speed.Number.Text = Bonus(profile.VipLevel.UpgradeSpeedMultiplier);
        var store = App.Store;
        _pack = StoreWindow.CheapestVip;
        // Hiding the button without a pack is what lets Buy use _pack without a null check.
        _buy.Active = _pack != null;
        _details.Show(_pack);
        if (_pack == null)
            return;
        _buy.Verb = _pack.OriginalTitle;
        // Real-money prices are looked up by the pack's IapId; prices in a game currency are
        // looked up by the pack itself.
        if (store.GetSellingCurrency(_pack) == Store.Currency.Iap)
            _buy.ShowMoney(store.GetPrice(_pack.StoreInfo.IapId));
        else
            _buy.ShowPrice(store.GetSellingCurrency(_pack), store.GetPrice(_pack));
    }

    /// <summary>
    /// Turns a multiplier into its gain: 1.25 passes 0.25 to Wording.Percent, and a multiplier of 1
    /// passes 0.
    /// </summary>
    private static string Bonus(float multiplier) => $"+{Wording.Percent(multiplier - 1)}";

    private Task Buy() => App.Store.Purchase(_pack!, _source, App.Store.GetSellingCurrency(_pack!)).Then(_ =>
    {
        _isBought = true;
        Report("Accepted");
        BackIfOnTop();
    });

    /// <summary>A thing that the player wants, and the benefit of VIP for it.</summary>
    private sealed record Wish(
        string Kind, string Title, string Note, string Gain, Func<VipLevelData, string> Amount, Action<ModelView> Show)
    {
        /// <summary>
        /// Kind is part of the stored key, so renaming one makes its next offer count as the first
        /// again.
        /// </summary>
        public string FirstTimeKey => App.UserProfile!.KeyOf($"_{Kind}FirstTime");
    }

    private void Report(string action) => Analytics.OfferEvent(action, _source, "Subscription", forced: true, popupGroup: 0);
}
