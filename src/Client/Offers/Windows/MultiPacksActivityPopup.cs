/*
 * Presents the packs of the current multi-pack activity as cards, with progress, total price and
 * time left, and lets the player claim the reward when the set is won. Refresh derives all of this
 * from the activity and the profile, while ClaimReward runs as a coroutine around the server
 * request. The home button reads the same activity for its count, badge and countdown, and opens
 * the window through MultiPacksActivityPopup.Open.
 */
using Duskroll.Career;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Offers.Windows;

/// <summary>A set of packs, usually the parts of a tank. Buying all of them unlocks a reward.</summary>
public sealed class MultiPacksActivityPopup : ProfileWindow
{
    /// <summary>
    /// These widgets are assigned in Build and filled in Refresh, so Build has to come first.
    /// </summary>
    private WindowFrame _frame = null!;
    private Label _progress = null!;
    private Label _total = null!;
    private TimeChip _time = null!;
    private RowList<StoreListItem> _packs = null!;
    private AttributesInfoWindow _attributes = null!;
    private Widget _tank = null!;
    private WaitButton _claim = null!;

    /// <summary>
    /// Looked up on each use instead of being stored, so every step works with the activity that
    /// App.ActivityData holds at that moment.
    /// </summary>
    private static MultiPacksActivityData Activity => App.ActivityData.multiPacksActivity;

    /// <summary>
    /// Does nothing while there is no screen manager, so callers needn't check for one.
    /// </summary>
    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.AppendWindow(menus.Take<MultiPacksActivityPopup>());
    }

    /// <summary>
    /// The claim button keeps its action for good; Refresh only switches it on or off. The time
    /// chip calls Withdraw when its time has ended.
    /// </summary>
    protected override void Build() => Children =
    [
        _frame = new WindowFrame(
            this,
            Texts.SetOfPacks,
            new HorizontalLayout
            {
                Height = 50, Spacing = 24, Align = Anchor.Left, Children =
                [
                    _progress = new Label(Look.Body) { Grow = 1 }, _total = new Label(Look.Body with { Weight = 600 }) { Wraps = false },
                    // A part that is bought later couldn't be completed any more.
                    _time = new TimeChip { Time = { Ended = Withdraw } },
                ],
            },
            new HorizontalLayout
            {
                Spacing = 34, Align = Anchor.Centre, Stretch = false, Children =
                [
                    _packs = new RowList<StoreListItem>(
                        static () => new StoreListItem { Size = new(396, 470) },
                        new HorizontalLayout { Spacing = 18, Align = Anchor.Centre, Stretch = false }),
                    _tank = new VerticalLayout
                    {
                        Width = 350, Spacing = 10, Children =
                        [
                            new Label(Garage.Texts.AllUpgraded, Look.Caption), _attributes = new AttributesInfoWindow { Height = 348 },
                        ],
                    },
                ],
            },
            _claim = new WaitButton(Ui.Texts.Collect, Look.Claim) { Height = 90, Run = ClaimReward }) { Width = 1700 },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        // Entries that aren't PackItemData are dropped, and the progress text takes its total from
        // the remaining list.
        var packs = Activity.Packs.OfType<PackItemData>().ToList();
        var left = Activity.CountLeft(profile);
        _frame.Title = Activity.ExcludeTank?.Title ?? Texts.SetOfPacks;
        // Bought packs are the total minus those left: with 4 packs and 1 left, the text gets 3
        // and 4.
        _progress.Text = left == 0 ? Texts.SetIsComplete : Texts.SetProgress.GetLocalized($"{packs.Count - left}", $"{packs.Count}");
        // Describes the price of the whole set, including parts already bought, and is empty once
        // nothing is left.
        _total.Text = left == 0 ? "" : SaleOfSet.DescribeTotal([.. packs.Select(static pack => pack.CreatePackItem())]);
        // A won set gets no end time, so no countdown runs towards Withdraw while the reward waits
        // to be collected.
        _time.Until = Activity.IsWon ? null : Activity.GetExpiredDate();
        _packs.Show(packs, (card, pack) => card.Show(pack.CreatePackItem(), profile));
        _claim.Active = Activity.IsWon;
        _tank.Active = Activity.ExcludeTank != null;
        // FirstOrCreate supplies an item even if the player has no such tank. The attributes are
        // shown maxed, not at the player's own upgrade level.
        if (Activity.ExcludeTank is { } tank)
            _attributes.SetupTank(profile.Inventory.FirstOrCreate(tank), isMaxed: true);
    }

    /// <summary>Collects the reward of a complete set. Nothing changes when the server refuses.</summary>
    private System.Collections.IEnumerator ClaimReward()
    {
        // The price replaces a tank that the player has got meanwhile.
        var rewards = (Activity.Rewards ?? new()).ForWhoHas(App.UserProfile!);
        // Sent only after the rewards were worked out. Computed later, a tank from this very claim
        // could count as one the player already had and be replaced by its price.
        var request = App.ClaimSet(Activity.Id);
        yield return request;
        // Must stay ahead of the steps below: the tracking, the closing and the rewards window are
        // meant for an accepted claim only.
        var answer = request.Demand();
        Analytics.SendClaimMultiPacksReward();
        BackIfOnTop();
        RewardsWindow.Open(rewards, answer);
    }
}

/// <summary>
/// Home button of the set, there while the activity is open. Once the set is won, a badge and the
/// call to collect replace the count and the countdown.
/// </summary>
[HomePart(HomeEdge.OfferStrip, 20)]
public sealed class MultiPacksButton() : HomeButton("offers", Texts.SetOfPacks)
{
    public override bool IsThere => App.ActivityData.multiPacksActivity.IsOpen;

    /// <summary>
    /// The first pack speaks for the whole set: 30 percent off gives 0.3. A set without packs gives
    /// 0.
    /// </summary>
    public override float Saving => (App.ActivityData.multiPacksActivity.Packs.FirstOrDefault()?.PercentageOff ?? 0) / 100f;

    protected override void Open(ScreenManager menus) => MultiPacksActivityPopup.Open();

    protected override void Refresh(LocalProfile profile)
    {
        var activity = App.ActivityData.multiPacksActivity;
        // The note shows bought packs out of all: with 1 of 4 left it reads "3 / 4".
        var (left, all) = (activity.CountLeft(profile), activity.Packs.Count);
        Alert.IsOn = activity.IsWon;
        SetNote(Alert.IsOn ? Ui.Texts.Collect : $"{all - left} / {all}", isFree: Alert.IsOn);
        Time.Until = Alert.IsOn ? null : activity.GetExpiredDate();
        Reason = Texts.SetNote;
        Ribbon.ShowDiscount(Saving);
    }

    protected override SceneObject? MakeModel(Engine.Models.ModelKit kit) =>
        App.ActivityData.multiPacksActivity.ExcludeTank is { } tank ? PackModels.MakeTank(tank) : null;
}
