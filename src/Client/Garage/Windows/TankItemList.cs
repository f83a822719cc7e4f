using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Card of a tank with picture, power, and price or ownership, and a mark when it can be bought or an upgrade of it can be
/// claimed.</summary>
public sealed class TankItemList : ChoiceCard
{
    private readonly Label _tier;
    private readonly Amount _power;
    private readonly PriceTag _price = new(17) { Anchor = Anchor.BottomLeft, Position = new(8, 11), Height = 28, Spacing = 4 };
    private readonly Image _alert;

    public TankItemList()
    {
        Size = new(213, 160);
        // Tall tanks reach up to the label.
        Object.AddChild(
            (_tier = new Label(Look.Small with { Size = 18, Color = Look.Ink, Outline = 3, OutlineColor = Look.Night })
            {
                Anchor = Anchor.TopLeft, Position = new(16, -12),
            }).Object);
        Object.AddChild(
            (_power = new Amount(Icons.Get("power"), size: 17)
            {
                Anchor = Anchor.BottomRight, Position = new(-12, 11), Height = 28, Spacing = 0,
            }).Object);
        Object.AddChild(_price.Object);
        Object.AddChild(
            (_alert = new Image(Icons.Get("raise"))
            {
                Anchor = Anchor.TopRight, Position = new(-6, -8), Size = new(36), Color = Look.Good, StopsPointer = false,
            }).Object);
    }

    public TankData Tank { get; private set; } = null!;

    public void Setup(TankData data, LocalProfile profile)
    {
        Tank = data;
        var tank = profile.Inventory.FirstOrCreate(data);
        var (isOwned, isInUse) = (profile.Inventory.Contains(tank), profile.EquippedTank?.Data == data);
        (Picture, Title, _tier.Text) = (data.Thumbnail, data.Title, Texts.Tier.GetLocalized($"{data.Tier}"));
        _power.Text = $"{AttributesInfoWindow.Describe(tank, isMaxed: false).Power:N0}";
        IsLocked = !isOwned && !profile.HasOpened(data);
        // The price is shown in place of the note.
        Note = isInUse ? $"<color=#F2A33A>{Texts.InUse}</color>" : isOwned ? $"<color=#7BC043>{Texts.Owned}</color>" : " ";
        _price.Active = !isOwned;
        // Without the former price, for lack of space; the ribbon shows the discount.
        _price.Show(App.Store.GetBestCurrencyForBuyable(tank), App.Store.GetPrice(tank).Value);
        _alert.Picture = Icons.Get(isOwned ? "tick" : "raise");
        _alert.Active = isOwned ? HasFinishedUpgrade(profile, tank) : App.Store.CanBuy(tank) == Store.OrderError.None;
        Ribbon.ShowDiscount(isOwned ? default : App.Store.GetPrice(tank));
        if (data.IsNew && App.ActivityData.IsChristmasActivity && !isOwned && Ribbon.Text.Length == 0)
            Ribbon.Text = Texts.New;
    }

    /// <summary>Home counts only the upgrades of the equipped tank.</summary>
    private static bool HasFinishedUpgrade(LocalProfile profile, TankData.Item tank) => profile.Orders.Any(
        order => order is { State: Store.OrderState.Delivered, Buyable: TankData.Item.BuyablePartUpgrade upgrade } && upgrade.Tank == tank);
}
