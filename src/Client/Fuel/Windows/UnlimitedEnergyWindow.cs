/*
 * Shows the equipped tank between two heaps of cans and sells the pack given to Init. Build makes
 * the widgets and keeps those that Refresh later fills with the end time, the fuel and the price.
 * The price button runs Buy, which marks the pack as bought, reports it and closes the window once
 * the purchase is through. Back reports a refusal unless that mark is set.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Fuel.Windows;

/// <summary>Offers a week of free fuel, with the player's tank between fuel cans.</summary>
public sealed class UnlimitedEnergyWindow : ProfileWindow
{
    private PackItemData.Item? _currentItem;
    /// <summary>
    /// Tells Back whether leaving counts as a refusal. Init clears it for each new offer.
    /// </summary>
    private bool _isBought;
    private OfferFrame _frame = null!;
    private ModelView _tank = null!;
    private Label _now = null!;
    private PriceButton _buy = null!;

    public void Init(PackItemData.Item currentItem)
    {
        (_currentItem, _isBought) = (currentItem, false);
        Refresh();
    }

    public override void Show()
    {
        base.Show();
        Report("Print");
    }

    public override void Back()
    {
        if (!_isBought)
            Report("Declined");
        base.Back();
    }

    protected override void Build() => Children =
    [
        _frame = new OfferFrame(this, Texts.WeekOfFuel, Texts.WeekOfFuelNote)
        {
            Stage =
            {
                Children =
                [
                    MakeCans(Anchor.BottomLeft, 194),
                    MakeCans(Anchor.BottomRight, 166),
                    _tank = new ModelView
                    {
                        Anchor = Anchor.Fill, Margins = new(330, 0), Yaw = 152, Pitch = 4, CanTurn = true, StandsBelow = true,
                    },
                ],
            },
            Contents = { Children = [_now = new Label(Look.Value) { Wraps = false }] },
            Actions = { Children = [_buy = new PriceButton("", Look.Main) { Size = new(520, 94), Run = Buy }] },
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Time.Until = UnlimitedEnergyController.ExpirationDate;
        _now.Text = Texts.FuelNow.GetLocalized($"{profile.Energy}", $"{profile.MaxEnergy}");
        // The model is made only while none exists, so later refreshes keep it even if another
        // tank has been equipped since. Without an equipped tank or a prefab no model is made.
        if (!_tank.Model.Exists() && profile.EquippedTank?.Data.GaragePrefab?.Guid is { } name)
            _tank.Model = Host.Get<Templates>().Find(name)?.Make();
        // Before Init there is no pack to price, and Buy returns null in that state.
        if (_currentItem == null)
            return;
        _buy.ShowMoney(App.Store.GetPrice(_currentItem.StoreInfo.IapId));
    }

    private ModelView MakeCans(Anchor anchor, float yaw)
    {
        var (kit, heap) = (Host.Get<ModelKit>(), new SceneObject("Cans"));
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-0.8f, -0.6f), (0, -0.7f), (0.8f, -0.5f), (-0.4f, 0.1f), (0.45f, 0.2f)])
        {
            var can = kit.MakeCan(FuelCard.Golden);
            // The turn follows the position: x = 0.8 gives 11.2, x = -0.8 gives -11.2, and the can
            // at 0 isn't turned.
            can.SetPose(new(x, 0, z), Maths.Euler(0, x * 14, 0));
            heap.AddChild(can);
        }
        return new ModelView { Anchor = anchor, Size = new(360, 230), Yaw = yaw, Pitch = 6, StandsBelow = true, Model = heap };
    }

    /// <summary>Buys the pack and closes the window.</summary>
    private IEnumerator? Buy() => _currentItem == null ? null : App.Store.Purchase(
        _currentItem, "UnlimitedEnergyOffer", Store.Currency.Iap).Then(_ =>
    {
        // Set before closing, because Back would report a refusal as well while this is false.
        _isBought = true;
        Report("Accepted");
        BackIfOnTop();
    });

    private static void Report(string action) => Analytics.OfferEvent(action, "Home", "UnlimitedEnergyOffer", forced: false, popupGroup: 0);
}
