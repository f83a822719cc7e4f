/*
 * Shows one kind of ammo as a button, with the amount held and the pack that can refill it. Build
 * creates the labels and the picture that the other methods write to, so it has to run before
 * them. One SetUp stores the ammo, the other the price and rounds of its pack. Refresh combines
 * both with the player's gold to decide whether the card can be pressed, and a press hands the
 * ammo to OnSelected.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Ui.Widgets;

/// A kind of ammo with what is held of it, and the pack that refills it.
public sealed class AmmoCardItem : Button
{
    private Image _thumb = null!;
    private Label _amount = null!;
    private Widget _offer = null!;
    private Label _hardCurrencyPackageCost = null!;
    private Label _packageBulletAmount = null!;

    public AmmoCardItem() : base(Look.Icon)
    {
        Size = new(150, 92);
        Clicked = () =>
        {
            // A press before an ammo was set up reports nothing.
            if (Data != null)
                OnSelected?.Invoke(Data);
        };
    }

    public Action<AmmoData>? OnSelected { get; set; }

    public AmmoData? Data { get; private set; }

    /// The pack's price and its rounds.
    public int HardCurrencyAmmount { get; private set; }

    public int PackageBulletAmmount { get; private set; }

    public void SetUp(AmmoData ammo, int amount)
    {
        Data = ammo;
        _thumb.Picture = ammo.Thumbnail;
        _amount.Text = $"x{amount}";
    }

    /// Without a pack the card only tells what is held.
    public void SetUp(int hardCurrencyAmount, int packageBulletAmount)
    {
        // Price and rounds are children of _offer, so a pack of zero rounds hides both at once.
        _offer.Active = packageBulletAmount > 0;
        (HardCurrencyAmmount, PackageBulletAmmount) = (hardCurrencyAmount, packageBulletAmount);
        _hardCurrencyPackageCost.Text = $"{hardCurrencyAmount}";
        _packageBulletAmount.Text = $"x{packageBulletAmount}";
    }

    /// Another pack can be bought when there is room and money for it.
    public void Refresh(int amount)
    {
        _amount.Text = $"{amount}";
        // A missing ammo or profile makes its comparison false, which disables the card. Both
        // bounds are inclusive: with a limit of 100 and a pack of 30, 70 held still allows a
        // purchase and 71 doesn't.
        Interactable = PackageBulletAmmount > 0 && Data?.Limit >= amount + PackageBulletAmmount && App.UserProfile?.HardCurrency >= HardCurrencyAmmount;
    }

    protected override void Build() => Children =
    [
        _thumb = new Image { Anchor = Anchor.Left, Position = new(8, 0), Size = new(70), StopsPointer = false },
        _amount = new Label(Look.Small with { Weight = 700, Color = Look.Ink }) { Anchor = Anchor.BottomLeft, Position = new(12, 4) },
        _offer = new Widget
        {
            Anchor = Anchor.Fill, Children =
            [
                _packageBulletAmount = new Label(Look.Strong with { Size = 22 }) { Anchor = Anchor.TopRight, Position = new(-12, -10) },
                new Image(Icons.Get("gold")) { Anchor = Anchor.BottomRight, Position = new(-50, 8), Size = new(26), StopsPointer = false },
                _hardCurrencyPackageCost = new Label(Look.Strong with { Size = 22, Color = Look.Gold }) { Anchor = Anchor.BottomRight, Position = new(-12, 8) },
            ],
        },
    ];
}
