/*
 * Draws one tank part as a selectable card: an outline of the tank, name, level, pips, countdown
 * and mark. The constructor builds the widgets once, RefreshItem fills them from the profile and
 * the store, and Selected only recolours them. Selected reads BuyableUpgrade, which RefreshItem
 * sets, so a refresh has to come before it.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Card of a tank part with its level, and a mark when it can be upgraded or claimed.</summary>
public sealed class UpgradeItemList : ChoiceCard
{
    private static readonly TankData.PartName[] _all = Enum.GetValues<TankData.PartName>();

    /// <summary>
    /// Needs a picture for each value of PartName, because Selected looks up all of them and a
    /// missing key throws. A new part must therefore also be added to the constructor's list.
    /// </summary>
    private readonly Dictionary<TankData.PartName, Image> _shape = [];
    private readonly Pips _pips = new() { Anchor = Anchor.BottomEdge, Margins = new(18, 0, 18, 24), Height = 13 };
    private readonly Label _level = new(Look.Strong with { Size = 19, Color = Look.Muted })
    {
        Anchor = Anchor.BottomRight, Position = new(-18, 50), Size = new(76, 28), Align = Anchor.Right, Wraps = false,
    };
    private readonly Image _mark = new(Icons.Get("raise"))
    {
        Anchor = Anchor.TopRight, Position = new(-8, -10), Size = new(38), Color = Look.Good, StopsPointer = false,
    };
    private readonly Label _name = new(Look.Strong with { Size = 23, Weight = 700 })
    {
        Anchor = Anchor.BottomLeft, Position = new(18, 48), Size = new(140, 32), Wraps = false,
    };
    private readonly Countdown _left = new(Look.Strong with { Size = 19, Color = Look.Ally })
    {
        Anchor = Anchor.TopRight, Position = new(-16, -14), Size = new(110, 28), Align = Anchor.Right, Wraps = false,
    };

    public UpgradeItemList(TankData.PartName type)
    {
        (Part, Size) = (type, new(249, 160));
        TankData.PartName[] drawn =
        [
            TankData.PartName.Track, TankData.PartName.Chassis, TankData.PartName.Muzzle, TankData.PartName.Turret,
            TankData.PartName.Engine,
        ];
        foreach (var part in drawn)
        {
            // The engine is drawn only on its own card; the other four pictures show on every card
            // and together form the outline.
            var picture = new Image(new($"parts/{part.ToString().ToLowerInvariant()}"))
            {
                Anchor = Anchor.TopLeft, Position = new(14, -10), Size = new(132, 65), StopsPointer = false,
                Active = part != TankData.PartName.Engine || type == part,
            };
            _shape[part] = picture;
            Object.AddChild(picture.Object);
        }
        foreach (var widget in (ReadOnlySpan<Widget>)[_name, _level, _pips, _mark, _left])
            Object.AddChild(widget.Object);
    }

    public TankData.PartName Part { get; }

    /// <summary>Upgrade to the next level; null at the maximum.</summary>
    public TankData.Item.BuyablePartUpgrade? BuyableUpgrade { get; private set; }

    public void RefreshItem(LocalProfile profile, TankData.Item tank)
    {
        // Levels count from zero but are shown from one: level 3 with a maximum of 9 reads "4 /
        // 10", with 4 of 10 pips reached.
        var (level, most) = (tank.PartsUpgrades[Part], tank.PartsUpgrades.GetMaxLevel(Part));
        BuyableUpgrade = level < most ? tank.GetBuyablePartUpgrade(Part, 0) : null;
        _name.Text = tank.Parts[Part].Title;
        _level.Text = BuyableUpgrade == null ? Texts.Max : $"{level + 1} / {most + 1}";
        (_pips.Count, _pips.Reached) = (most + 1, level + 1);
        // Only the first order for this upgrade counts. At the maximum level there is nothing to
        // buy, so no order is looked up and the countdown and mark stay off.
        var order = BuyableUpgrade == null ? null : App.Store.GetOrdersForBuyable(BuyableUpgrade).FirstOrDefault();
        var isReady = order?.State == Store.OrderState.Delivered;
        _left.Until = order?.State == Store.OrderState.PendingDelivery ? order.DeliverTime : null;
        _mark.Picture = Icons.Get(isReady ? "tick" : "raise");
        // With an order present the mark shows only once it is delivered, as a tick. Without one
        // it shows as an arrow, provided the store would accept the purchase now.
        _mark.Active = isReady || (order == null && BuyableUpgrade != null && App.Store.CanBuy(BuyableUpgrade) == Store.OrderError.None);
        // A running order hides the discount, since the price no longer matters for that upgrade.
        Ribbon.ShowDiscount(order == null && BuyableUpgrade != null ? App.Store.GetPrice(BuyableUpgrade) : default);
    }

    /// <summary>Highlights this part in the tank's outline.</summary>
    public void Selected(bool isSelected)
    {
        IsChosen = isSelected;
        foreach (var part in _all)
            _shape[part].Color = part != Part ? new(0x4A5B67) : isSelected ? Look.Amber : Look.Ink;
        (_pips.Color, _pips.ShowsNext) = (isSelected ? Look.Amber : Look.Muted, isSelected && BuyableUpgrade != null);
    }
}
