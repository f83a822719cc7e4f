/*
 * Sells a store pack of crates: it shows the possible contents, lets the player choose a number
 * and starts the purchase. Open rejects unsuitable packs, then calls Init before appending the
 * window, because the later steps read the pack stored there. Changes of the number and refreshes
 * end in UpdatePriceText, which clamps the number and updates contents, counter, buttons and price
 * together, so they can't disagree. Buy passes a purchase callback to StoreWindow.Sell, and the
 * window withdraws once the order completes.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>A crate of the store: its possible contents and the number to buy.</summary>
public sealed class ChestRewardsPopUp : ProfileWindow
{
    private const float ContentWidth = 532;

    private readonly ChestOpener _chestOpener = new()
    {
        Anchor = Anchor.Centre, Position = new(-345, -14), Size = new(860, 656), Yaw = 205, CanTurn = true,
    };
    private readonly CrateFacts _facts = new();
    private readonly Label _packBuyNum = new(Look.Value) { Grow = 1, Align = Anchor.Centre, Wraps = false };
    private WindowFrame _frame = null!;
    private HorizontalLayout _numbers = null!;
    private Button _reduceBuyNumberBtn = null!;
    private Button _addBuyNumberBtn = null!;
    private PriceButton _buy = null!;
    private TimeChip _again = null!;
    private PackItemData.Item _item = null!;
    private ChestData? _slotData;

    public int CurrentNumber { get; private set; } = 1;

    /// <summary>Opens the window for a pack that only contains crates.</summary>
    public static void Open(PackItemData.Item item)
    {
        // Any is false for a pack without contents, so the test on CrateOf is what rejects that
        // one. A crate together with something else fails the second test.
        if (App.ScreenManager is not { } manager || CrateOf(item) == null
            || item.Data.ClaimablesFactories.Any(static thing => thing is not ChestFactoryData))
            return;
        var window = manager.Take<ChestRewardsPopUp>();
        window.Init(item);
        manager.AppendWindow(window);
    }

    public void Init(PackItemData.Item item)
    {
        (_item, CurrentNumber) = (item, 1);
        Refresh();
    }

    /// <summary>
    /// May pass a number outside the range, such as 0 or one above the limit; UpdatePriceText
    /// clamps it.
    /// </summary>
    public void ChangePackNum(bool add) => UpdatePriceText(CurrentNumber + (add ? 1 : -1));

    public void ChangePackMax() => UpdatePriceText(_item.PerPurchaseLimit);

    protected override void Refresh(LocalProfile profile)
    {
        var chest = CrateOf(_item);
        // The opener gets a crate only when it differs from the last one, so a refresh for the
        // same crate leaves it alone. The field is set before UpdatePriceText reads it below.
        if (chest != _slotData)
            _chestOpener.Show(_slotData = chest);
        _frame.Title = _item.OriginalTitle;
        _numbers.Active = _item.PerPurchaseLimit > 1;
        UpdatePriceText(CurrentNumber);
    }

    protected override void Build()
    {
        var right = new VerticalLayout
        {
            Anchor = Anchor.Right, Width = ContentWidth, Spacing = 18, Children =
            [
                _facts,
                _numbers = new HorizontalLayout
                {
                    Height = Look.Touch, Spacing = 12, Children =
                    [
                        _reduceBuyNumberBtn = new Button("−", Look.Icon) { Width = Look.Touch, Clicked = () => ChangePackNum(false) },
                        _packBuyNum,
                        _addBuyNumberBtn = new Button("+", Look.Icon) { Width = Look.Touch, Clicked = () => ChangePackNum(true) },
                        new Button(Texts.AllOfThem, Look.Quiet) { Width = 150, Clicked = ChangePackMax },
                    ],
                },
                _buy = new PriceButton { Height = 96, Run = Buy },
                // Replaces the price until the pack can be bought again.
                _again = new TimeChip
                {
                    IgnoresLayout = true, Anchor = Anchor.Bottom, Position = new(0, 25), Words = Shop.Texts.Again, Active = false,
                    Time = { Ended = Refresh },
                },
            ],
        };
        Children = [_frame = new WindowFrame(this, "", new Widget { Height = 720, Children = [right] }) { Width = 1160 }, _chestOpener];
    }

    private static ChestData? CrateOf(PackItemData.Item item) =>
        item.Data.ClaimablesFactories.OfType<ChestFactoryData>().FirstOrDefault()?.ChestData;

    private void UpdatePriceText(int packnum)
    {
        // The inner Max keeps the upper bound at 1 or more, since Math.Clamp throws when the
        // bounds are reversed. With a limit of 5, 6 becomes 5 and 0 becomes 1; with a limit of 0
        // the result is 1.
        CurrentNumber = Math.Clamp(packnum, 1, Math.Max(1, _item.PerPurchaseLimit));
        if (_slotData != null)
            _facts.Show(_slotData, CurrentNumber);
        _packBuyNum.Text = $"{CurrentNumber}/{_item.PerPurchaseLimit}";
        (_reduceBuyNumberBtn.Interactable, _addBuyNumberBtn.Interactable) = (CurrentNumber > 1, CurrentNumber < _item.PerPurchaseLimit);
        // A time here means that the pack can't be bought yet: the button is disabled and its
        // texts are emptied. When the time has passed, the chip calls Refresh, which leads back
        // here and restores the price.
        _again.Until = StoreWindow.GetNextTime(_item);
        _buy.Interactable = _again.Until == null;
        if (!_buy.Interactable)
        {
            (_buy.Verb, _buy.Note) = ("", "");
            return;
        }
        var isFree = _item.Type == PackItemData.PackType.Ad;
        (_buy.Verb, _buy.Style) = isFree ? (Shop.Texts.Free, Look.Claim) : (Texts.Buy, Look.Premium);
        if (isFree)
        {
            _buy.ShowOther("video", Shop.Texts.WatchAVideo);
            return;
        }
        // Both prices are for one pack and are multiplied below: at 80 instead of 100, three packs
        // show 240 and 300.
        var price = App.Store.GetPrice(_item);
        // During a sale the item is a cheaper copy of the pack.
        var before = _item is PackItemData.DiscountItem { OriginalPackItem: var original }
            ? App.Store.GetPrice(original).Value
            : price.OriginalValue;
        _buy.ShowPrice(Store.Currency.Hard, price.Value * CurrentNumber, before * CurrentNumber);
    }

    private IEnumerator Buy()
    {
        // Copies the choice, so that the callback buys what was selected at the click even if the
        // window's fields change before it runs.
        var (item, number) = (_item, CurrentNumber);
        return StoreWindow.Sell(item, () => Purchase(item, number));
    }

    /// <summary>Buys the pack. The contents are shown when the order is complete.</summary>
    private Task<Store.Order> Purchase(PackItemData.Item item, int number) =>
        App.Store.Purchase(item, "Store", App.Store.GetSellingCurrency(item), number).Then(_ => Withdraw());
}
