/*
 * Shows what the bonus for a first payment contains and lets one button either collect it or lead
 * to the store. Build creates the widgets and keeps the changing ones in fields; Refresh then
 * fills them from the profile and the current reward in App.ActivityData. CanCollect decides
 * between the two states in the window as well as on the home button, so badge and window agree.
 * Claim sends the request and hands the reward and the answer to RewardsWindow.
 */
using Duskroll.Battle.View;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Offers.Windows;

/// <summary>Bonus for the first payment: a tank and more room for fuel. Players who have paid collect it here.</summary>
public sealed class FirstIapRewardsWindow : ProfileWindow
{
    private static readonly Engine.Text.TextStyle _name =
        Look.Title with { Size = 64, Weight = 900, Color = Look.Gold, Shadow = new(0, 4), Align = Engine.Text.TextAlign.Right };

    /// <summary>
    /// The widgets down to _go are assigned while Build constructs the tree. Nothing may use them
    /// earlier, as null! only quiets the compiler.
    /// </summary>
    private OfferFrame _frame = null!;
    private ModelView _thing = null!;
    private Label _tankName = null!;
    private Label _tankKind = null!;
    private RowList<GainTile> _contents = null!;
    private PriceButton _go = null!;
    /// <summary>
    /// Reward for which ShowThing last ran; null before the first time. It keeps a repeated Refresh
    /// from rebuilding the same model.
    /// </summary>
    private Email.Annex? _shown;

    /// <summary>True from the first battle until the bonus is collected, where payments are possible.</summary>
    public static bool CanShow(LocalProfile profile) =>
        profile.CanShowFirstIap && App.ActivityData.GetFirstIapReward() != null && (App.Store.CanMakePayments || CanCollect(profile));

    /// <summary>
    /// Needs both the payment and a bonus that is still available. CanShow also accepts this state
    /// where payments are impossible, so an earned bonus stays within reach.
    /// </summary>
    public static bool CanCollect(LocalProfile profile) => profile is { Paying: true, IsNewFirstIapBonusAvailable: true };

    /// <summary>
    /// The button gets no action here: Refresh assigns Run or Clicked. The picture and empty text
    /// given to each GainTile are likewise replaced when the list is filled.
    /// </summary>
    protected override void Build() => Children =
    [
        _frame = new OfferFrame(this, Texts.FirstPurchase)
        {
            Stage =
            {
                Children =
                [
                    _thing = new ModelView { Anchor = Anchor.Fill, Margins = new(260, 0), CanTurn = true, Spin = 4, StandsBelow = true },
                    _tankName = new Label(_name)
                    {
                        Anchor = Anchor.TopRight, Position = new(-24, -110), Size = new(560, 76), Align = Anchor.Right, Wraps = false,
                    },
                    _tankKind = new Label(Look.Strong with { Shadow = new(0, 2) })
                    {
                        Anchor = Anchor.TopRight, Position = new(-24, -184), Size = new(560, 40), Align = Anchor.Right, Wraps = false,
                    },
                ],
            },
            Contents =
            {
                Children =
                [
                    _contents = new RowList<GainTile>(
                        static () => new GainTile(Icons.Get("gold"), ""),
                        new HorizontalLayout { Spacing = 16 }),
                ],
            },
            Actions = { Children = [_go = new PriceButton(Texts.ToStore, Look.Main) { Size = new(560, 98) }] },
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        // The empty reward stands in for a missing one, so the code below needs no null checks on
        // it.
        var reward = App.ActivityData.GetFirstIapReward() ?? new();
        // Only the first tank of the reward is featured. Without one, the note and both labels
        // switch to their versions without a tank.
        var tank = reward.duroz.Select(static id => GameData.Current.Tanks.Get(id)).FirstOrDefault();
        ShowThing(reward, tank);
        var canCollect = CanCollect(profile);
        _frame.Note = canCollect ? Texts.AllYours : tank == null ? Texts.BuyAnything : Texts.BuyAnythingFor.GetLocalized(tank.Title);
        (_tankName.Text, _tankKind.Text) = (tank?.Title ?? "", tank == null ? "" : Texts.TankKind.GetLocalized($"{tank.Tier}", tank.Kind));
        // The order of adding is the order on screen: fuel, paints, then the rest. The tuple's
        // fields must match the assignment in Show below.
        List<(Picture? Picture, string Amount, string Word)> contents = [];
        // The amount is the difference between two limits: 15 for payers and 10 for others would
        // give "+5". This line depends on IsFirstIapBonusReceived, whereas the button depends on
        // IsNewFirstIapBonusReceived.
        if (!profile.IsFirstIapBonusReceived)
            contents.Add(
                (Icons.Get("fuel"), $"+{profile.Data.MaxEnergyPayingPlayer - profile.Data.MaxEnergyNormalPlayer}", Texts.RoomForFuel));
        foreach (var paint in reward.patterns.Select(static id => GameData.Current.Patterns.Get(id)).OfType<TankPatternData>())
            contents.Add((paint.Thumbnail, Shop.Texts.Days.GetLocalized($"{paint.Duration.TotalDays:0}"), paint.Title));
        // Skips the tank and whatever is already listed under the same name. The filter runs
        // lazily, while the loop adds to contents, so of two items with one name in the bundle
        // only the first appears.
        foreach (var item in BundleItem.Of(reward)
            .Where(item => item.Name != (tank?.Title ?? "") && !contents.Exists(known => known.Word == item.Name)))
            contents.Add((item.Picture, item.Duration.Length > 0 ? item.Duration : item.Amount, item.Name));
        _contents.Show(contents, static (tile, content) => (tile.Picture, tile.Number.Text, tile.Word) = content);
        _go.Active = !profile.IsNewFirstIapBonusReceived;
        (_go.Style, _go.Verb) = canCollect ? (Look.Claim, Ui.Texts.Collect) : (Look.Main, Texts.ToStore);
        _go.Note = canCollect ? "" : Texts.AnythingCounts.GetLocalized(CheapestPrice());
        // Run and Clicked are set as a pair, one of them null. Both need assigning on each
        // refresh, because the same button turns from a way to the store into the claim once the
        // player has paid.
        _go.Run = canCollect ? Claim : null;
        _go.Clicked = canCollect ? null : GoToStore;
    }

    /// <summary>
    /// Compares products by their expected price tier and asks the store only for the price of the
    /// lowest one. Packs without a store product are left out.
    /// </summary>
    private static string CheapestPrice() =>
        App.Store.GetPrice(
            App.Packs.Select(static pack => pack.BaseStoreInfo.IapId).OfType<IapId>().MinBy(static product => product.ExpectedPriceTier));

    private void ShowThing(Email.Annex reward, TankData? tank)
    {
        // Refresh may run repeatedly with the same reward; the existing model is then kept. A
        // model that no longer exists is built again.
        if (_thing.Model.Exists() && reward == _shown)
            return;
        _shown = reward;
        if (tank != null)
            _thing.Model = PackModels.MakeTank(tank);
        else if (reward.chests.Select(static id => App.Chests.Get(id)).FirstOrDefault() is { } crate)
            _thing.Model = Host.Get<Engine.Models.ModelKit>().MakeCrate(crate.Design);
        // The paint goes on whichever model is there. The null checks skip it when there is no
        // model or the model has no TankVisualCustoms below it, as may be the case for a crate.
        if (GameData.Current.Patterns.Get(reward.patterns.FirstOrDefault()) is { } paint)
            _thing.Model?.GetBelow<TankVisualCustoms>()?.ApplyPattern(paint.CreatePatternItem());
    }

    private void GoToStore()
    {
        Back();
        StoreWindow.Open(PackItemData.PackCategory.HardCurrency);
    }

    private Task Claim()
    {
        // Read before the request, so RewardsWindow gets the reward that was on offer even if the
        // activity data has changed when the answer arrives.
        var reward = App.ActivityData.GetFirstIapReward() ?? new();
        return App.ClaimFirstPurchase().Then(answer =>
        {
            Analytics.ClaimFirstRecharge();
            // Has to precede RewardsWindow.Open, since afterwards the new window would be the one
            // on top.
            BackIfOnTop();
            RewardsWindow.Open(reward, answer);
        });
    }
}

/// <summary>Opens the bonus for the first payment. Has a badge while it can be collected.</summary>
[HomePart(HomeEdge.OfferStrip, 8)]
public sealed class FirstIapButton() : HomeButton("offers", Texts.FirstPurchase)
{
    public override bool IsThere => App.UserProfile is { } profile && FirstIapRewardsWindow.CanShow(profile);

    protected override void Open(ScreenManager menus) => menus.AppendWindow(menus.Take<FirstIapRewardsWindow>());

    protected override void Refresh(LocalProfile profile)
    {
        // Set first, because the note and the reason below are chosen by it.
        Alert.IsOn = FirstIapRewardsWindow.CanCollect(profile);
        SetNote(Alert.IsOn ? Ui.Texts.Collect : Texts.ComesOnTop, isFree: Alert.IsOn);
        Reason = Alert.IsOn ? Texts.AllYours : Texts.BuyAnything;
    }

    /// <summary>
    /// Uses the same first tank as the window, but returns null without one instead of turning to a
    /// crate.
    /// </summary>
    protected override SceneObject? MakeModel(Engine.Models.ModelKit kit) =>
        App.ActivityData.GetFirstIapReward()?.duroz.Select(static id => GameData.Current.Tanks.Get(id)).FirstOrDefault() is { } tank
            ? PackModels.MakeTank(tank)
            : null;
}
