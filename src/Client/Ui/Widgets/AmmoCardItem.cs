/*
 * Draws one kind of ammunition as a card that can be pressed, with the player's amount and a lower
 * panel for the pack's size and price. Build creates the child widgets and must have run before
 * SetUp or Refresh, which write straight into them. One SetUp stores the ammunition, the other the
 * pack, and Refresh compares both with the player's amount and gold to decide whether the card
 * reacts. A press only hands Data to OnSelected; nothing is bought here.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>A type of ammunition with the player's amount, and the pack that refills it.</summary>
public sealed class AmmoCardItem : Button
{
    private Image _thumb = null!;
    private Label _name = null!;
    private Label _amount = null!;
    private Widget _offer = null!;
    private Label _hardCurrencyPackageCost = null!;
    private Label _packageBulletAmount = null!;
    private Ribbon _sale = null!;

    public AmmoCardItem() : base(Look.Icon)
    {
        Size = new(150, 240);
        Clicked = () =>
        {
            // Before SetUp has stored the ammunition there is nothing to hand over, so a press
            // does nothing.
            if (Data != null)
                OnSelected?.Invoke(Data);
        };
    }

    public Action<AmmoData>? OnSelected { get; set; }

    public AmmoData? Data { get; private set; }

    /// <summary>Price of the pack in gold, and below it the number of shells in it.</summary>
    public int HardCurrencyAmmount { get; private set; }

    public int PackageBulletAmmount { get; private set; }

    protected override bool IsPaid => PackageBulletAmmount > 0;

    public void SetUp(AmmoData ammo, int amount)
    {
        Data = ammo;
        (_thumb.Picture, _name.Text) = (ammo.Thumbnail, ammo.Title);
        _amount.Text = $"x{amount}";
        _sale.ShowDiscount(App.ActivityData.SavingOn(PackItemData.PackCategory.Ammo));
    }

    /// <summary>Sets the pack; without one only the player's amount is shown.</summary>
    public void SetUp(int hardCurrencyAmount, int packageBulletAmount)
    {
        _offer.Active = packageBulletAmount > 0;
        (HardCurrencyAmmount, PackageBulletAmmount) = (hardCurrencyAmount, packageBulletAmount);
        _hardCurrencyPackageCost.Text = $"{hardCurrencyAmount}";
        _packageBulletAmount.Text = $"x{packageBulletAmount}";
    }

    /// <summary>Updates the amount; the pack can be bought while there is room and gold for it.</summary>
    public void Refresh(int amount)
    {
        _amount.Text = $"{amount}";
        // Reads what both SetUp methods stored, so it has to run after them. The whole pack must
        // fit: with a limit of 100 and a pack of 30, an amount of 70 passes and 71 doesn't.
        // Without Data or a profile the comparison with null is false, which disables the card.
        Interactable = PackageBulletAmmount > 0 && Data?.Limit >= amount + PackageBulletAmmount
            && App.UserProfile?.HardCurrency >= HardCurrencyAmmount;
    }

    /// <summary>
    /// Measured from the top, the picture covers 10 to 104, the title 106 to 132, and the amount
    /// starts at 132. The pack's panel begins at 159 (240 - 3 - 78), so a change to one offset or
    /// height affects its neighbours.
    /// </summary>
    protected override void Build() => Children =
    [
        _thumb = new Image { Anchor = Anchor.TopEdge, Margins = new(14, 10, 14, 0), Height = 94, StopsPointer = false },
        _name = new Label(Look.Small with { Weight = 700, Color = Look.Ink })
        {
            Anchor = Anchor.TopEdge, Margins = new(6, 106, 6, 0), Height = 26, Wraps = false, Align = Anchor.Centre,
        },
        _amount = new Label(Look.Small) { Anchor = Anchor.Top, Position = new(0, -132) },
        _offer = new Panel(new PanelStyle(Look.Groove))
        {
            Anchor = Anchor.BottomEdge, Margins = new(3, 0, 3, 3), Height = 78, StopsPointer = false, Children =
            [
                _packageBulletAmount = new Label(Look.Strong) { Position = new(0, 16) },
                new HorizontalLayout
                {
                    Position = new(0, -17), Spacing = 8, Align = Anchor.Centre, Stretch = false,
                    Children =
                    [
                        new Image(Icons.Get("gold")) { Size = new(26), StopsPointer = false },
                        _hardCurrencyPackageCost = new Label(Look.Strong with { Size = 22, Color = Look.Gold }),
                    ],
                },
            ],
        },
        _sale = new Ribbon(),
    ];
}
