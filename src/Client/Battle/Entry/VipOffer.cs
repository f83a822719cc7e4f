/*
 * Offers one subscription pack in a panel and hides itself when there is nothing to sell. The
 * constructor only lays out the labels and the button; Show picks the pack and fills them in. A
 * click is passed on through Pressed, and the purchase itself is left to the handler.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>Offers VIP after a battle, with its bonus and price.</summary>
public sealed class VipOffer : Panel
{
    private readonly Label _title = new(Look.Strong with { Size = 28, Weight = 800, Color = Look.Gold })
    {
        Anchor = Anchor.TopEdge, Margins = new(134, 28, 16, 0), Height = 88,
    };
    private readonly Label _bonus = new(Look.Strong with { Size = 22 })
    {
        Anchor = Anchor.TopEdge, Margins = new(64, 136, 20, 0), Height = 64,
    };
    private readonly Label _gold = new(Look.Strong with { Size = 22 })
    {
        Anchor = Anchor.TopEdge, Margins = new(64, 214, 20, 0), Height = 32, Wraps = false,
    };
    private readonly PriceButton _price;

    public VipOffer() : base(BattleResultPack.Frame)
    {
        Children =
        [
            new Panel(Look.Field)
            {
                Anchor = Anchor.TopLeft, Position = new(28, -28), Size = new(88),
                Children = [new Image(Icons.Get("vip")) { Anchor = Anchor.Fill, Margins = new(12), StopsPointer = false }],
            },
            _title, MakeTick(140), _bonus, MakeTick(218), _gold,
            _price = new PriceButton
            {
                Anchor = Anchor.BottomEdge, Margins = new(28, 0, 28, 28), Height = 88, Clicked = () => Pressed?.Invoke(),
            },
        ];
    }

    /// <summary>
    /// Read at the time of the click, so it can be set after construction; without a handler a
    /// click does nothing.
    /// </summary>
    public Action? Pressed { get; set; }

    /// <summary>Hidden when no VIP pack can be paid for on this device.</summary>
    public void Show(LocalProfile player)
    {
        // Packs without an IapId are dropped first, which the sorting relies on. After sorting by
        // price tier, index Count / 2 is the second of three packs, and of two the one sorted
        // last.
        var packs = App.Packs.Where(static pack => IsSubscription(pack.Category) && pack.BaseStoreInfo.IapId != null)
            .OrderBy(static pack => pack.BaseStoreInfo.IapId!.ExpectedPriceTier).ToList();
        Active = packs.Count > 0 && App.Store.CanMakePayments;
        if (!Active)
            return;
        // The middle one by price.
        var pack = packs[packs.Count / 2].CreatePackItem();
        _title.Text = pack.Title;
        // Turns a multiplier into a percentage: 1.15 becomes 15. Rounding removes the small error
        // of the float subtraction.
        _bonus.Text = Texts.VipBonus.GetLocalized($"{MathF.Round((player.VipLevel.BattleRewardMultiplier - 1) * 100):0}");
        _gold.Text = Texts.VipGold.GetLocalized($"{pack.HardCurrencyReward:N0}");
        _price.ShowMoney(App.Store.GetPrice(pack.StoreInfo.IapId));
    }

    private static bool IsSubscription(PackItemData.PackCategory category) =>
        category is PackItemData.PackCategory.Subscription or PackItemData.PackCategory.SubscriptionFreeTrial;

    /// <summary>
    /// Takes the distance from the upper edge and negates it, as positions grow upwards.
    /// </summary>
    private static Image MakeTick(float top) => new(Icons.Get("tick"))
    {
        Anchor = Anchor.TopLeft, Position = new(28, -top), Size = new(24), Color = Look.Good, StopsPointer = false,
    };
}
