/*
 * Shows one daily card with its price and sells it for soft currency. Setup fills in the texts,
 * price and sold-out look, then Arrange places everything for the tile's size; Buy calls Setup
 * again so that a purchase is visible at once. A small tile has two sides, and whether
 * _description is active tells which one is showing. TurnOver changes sides with a short
 * animation, while the large tile shows the card and its description together.
 */
using System.Collections;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Shops.Windows;

/// <summary>A daily card: rarity, number owned and number left to buy. A click turns it to its description.</summary>
public sealed class PowerupStoreListItem : Panel, IPointerClick
{
    private const float TurnTime = 0.25f;
    /// <summary>
    /// Width divided by height: a card 300 high is about 223 wide.
    /// </summary>
    private const float CardShape = 0.742f;
    private const float Edge = 24;
    private const float Gap = 16;
    private const float Right = 16;

    /// <summary>Minimum width for the text beside the card in a small tile.</summary>
    private const float BesideCard = 200;

    private readonly Image _cardItem = new() { StopsPointer = false };
    private readonly Label _name;
    private readonly PowerupRarityLabel _rarityLabel;
    private readonly Label _owned;
    private readonly Label _boughtAmount;
    private readonly Label _description;
    private readonly PriceButton _price;
    private readonly bool _isLarge;
    private PowerUpCardData.Item? _item;
    /// <summary>
    /// The price at the last Setup, or null before the first, compared with the new one to notice a
    /// change.
    /// </summary>
    private Store.CurrencyValue? _shownPrice;

    public PowerupStoreListItem(bool isLarge = false) : base(
        isLarge ? Look.MarkedPlate with { BorderColor = Look.Gold.Fade(0.6f) } : Look.Plate)
    {
        _isLarge = isLarge;
        (StopsPointer, var edge) = (true, isLarge ? 36 : Edge);
        _name =
            new Label(isLarge ? Look.Title with { Size = 50, Weight = 800, Spacing = 0 } : Look.Strong with { Size = 24, Weight = 700 });
        _rarityLabel = new PowerupRarityLabel(isLarge ? 25 : 20);
        _owned = new Label(Look.Strong with { Size = isLarge ? 23 : 20, Color = Look.Muted }) { Wraps = false };
        _boughtAmount = new Label(Look.Strong with { Size = isLarge ? 23 : 20 }) { Wraps = false };
        _description = new Label(Look.Body with { Size = isLarge ? 25 : 21 }) { Align = Anchor.Centre };
        Children =
        [
            _cardItem, _name, _rarityLabel, _owned, _boughtAmount, _description,
            _price = new PriceButton("", isLarge ? Look.Main : Look.Plain)
            {
                Anchor = Anchor.BottomEdge, Margins = new(edge, 0, edge, edge), Height = isLarge ? 88 : 62, Run = Buy,
            },
        ];
        // A small tile starts on its picture side, and this state is what TurnOver reads.
        _description.Active = isLarge;
    }

    private static PowerupShopManager Manager => App.PowerupShopManager;

    public void Setup(PowerUpCardData.Item item, LocalProfile profile)
    {
        // A different card turns a small tile back to its picture. The same card keeps its side,
        // so a refresh does not take the description away while the player reads it. The
        // comparison needs the old _item and so comes before the assignment.
        if (_item?.Data != item.Data && !_isLarge)
            Show(isText: false);
        _item = item;
        // A limit of 5 with 5 bought leaves 0, which disables the button, greys the card and shows
        // the time until it can be bought again.
        var left = Manager.GetMaxBuyAmount(item) - Manager.GetTimesBought(item);
        (_cardItem.Picture, _name.Text, _description.Text) = (item.Data.Thumbnail, item.Title, item.Data.Description);
        _rarityLabel.SetUp(item.Data);
        _owned.Text = Texts.YouHave.GetLocalized($"{profile.Inventory.GetAmount(item)}");
        _boughtAmount.Text = left > 0 ? Texts.LeftToday.GetLocalized($"{left}") : Texts.SoldOut;
        _price.Interactable = left > 0;
        // The price rises with each purchase: blocks a second click until the new price is visible.
        if (_shownPrice is { } shown && shown.Value != item.StoreInfo.SoftCurrency.Value)
            _price.IgnorePresses();
        // Stored after the comparison. As it is null on the first Setup, a fresh tile does not
        // ignore presses.
        _shownPrice = item.StoreInfo.SoftCurrency;
        if (left > 0)
            _price.ShowPrice(Store.Currency.Soft, item.StoreInfo.SoftCurrency);
        else
            _price.Note = Shop.Texts.Again.GetLocalized(Utils.FormatTimeSpanShortestTimeLeft(Manager.RemainingTime));
        foreach (var part in (ReadOnlySpan<Widget>)[_cardItem, _name, _rarityLabel, _owned, _boughtAmount])
            part.Alpha = left > 0 ? 1 : 0.4f;
        _cardItem.Grey = left <= 0;
        Arrange();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!_isLarge)
            StartRoutine(TurnOver());
    }

    protected override void OnResized() => Arrange();

    /// <summary>
    /// Swaps the five card parts with the description. The price button is in neither group, so the
    /// card can be bought from both sides.
    /// </summary>
    private void Show(bool isText)
    {
        foreach (var part in (ReadOnlySpan<Widget>)[_cardItem, _name, _rarityLabel, _owned, _boughtAmount])
            part.Active = !isText;
        _description.Active = isText;
    }

    private IEnumerator TurnOver()
    {
        // The target side is fixed at the start, as the active state changes halfway through.
        var (isText, isTurned) = (!_description.Active, false);
        App.GarageAudio?.PlayScrollLists();
        // Uses unscaled time, so the turn keeps its speed when game time is slowed or paused.
        for (var passed = 0f; passed < TurnTime; passed += Clock.UnscaledDelta)
        {
            var part = passed / TurnTime;
            // The sides change at the half, when the tile is at its narrowest.
            if (part >= 0.5f && !isTurned)
            {
                isTurned = true;
                Show(isText);
            }
            // The width goes from 1 through 0.5 at a quarter of the time to 0.02 at the half, then
            // back up. The minimum keeps the scale from reaching 0.
            Object.LocalScale = new(MathF.Max(0.02f, MathF.Abs(1 - (2 * part))), 1, 1);
            yield return null;
        }
        // One long frame can end the loop before the half is reached, so the side and the full
        // width are set here in any case.
        Show(isText);
        Object.LocalScale = System.Numerics.Vector3.One;
    }

    /// <summary>The player has the card at once. The button waits for the server, to tell him if the purchase fails.</summary>
    private IEnumerator? Buy()
    {
        // The card and profile are checked before Manager.Buy is called, so no purchase starts
        // without them. A null from it also ends here, with nothing for the button to wait for.
        if (_item is not { } item || App.UserProfile is not { } profile || Manager.Buy(item) is not { } request)
            return null;
        if (item.Data.Thumbnail is { } picture)
            FlyingGain.Show(_cardItem, picture, 1);
        // Reads the counts and price again right after the purchase. If the price changed, Setup
        // makes the button ignore presses for a moment.
        Setup(item, profile);
        return request;
    }

    /// <summary>
    /// Works out every position from the current size, so both Setup and OnResized can call it at
    /// any time.
    /// </summary>
    private void Arrange()
    {
        if (_isLarge)
        {
            (_name.Anchor, _name.Margins, _name.Height) = (Anchor.TopEdge, new(36, 22, 36, 0), 64);
            (_rarityLabel.Anchor, _rarityLabel.Position, _rarityLabel.Size, _rarityLabel.Align) =
                (Anchor.TopLeft, new(36, -86), new(400, 36), Anchor.Left);
            // Texts and button take 516 of the height. A tile 840 high leaves a card of 324, and
            // from 996 upwards it stays at 480.
            var height = MathF.Min(480, Height - 516);
            (_cardItem.Anchor, _cardItem.Position, _cardItem.Size) = (Anchor.Top, new(0, -134), new(height * CardShape, height));
            (_description.Anchor, _description.Margins, _description.Height) = (Anchor.BottomEdge, new(90, 0, 90, 226), 80);
            (_owned.Anchor, _owned.Position) = (Anchor.BottomLeft, new(36, 156));
            (_boughtAmount.Anchor, _boughtAmount.Position) = (Anchor.BottomRight, new(-36, 156));
            return;
        }
        // In a tall tile the text is below the card.
        var isHigh = Height > Width * 1.2f;
        // The card takes the largest height that fits both ways. A tile of 416 by 410 is not tall:
        // the height allows 276, but keeping 200 for the text leaves (416 - 24 - 200) / 0.742 =
        // 259, so the card is 259 high and 192 wide.
        var card = isHigh
            ? MathF.Min(Height - 264, (Width - (2 * Edge)) / CardShape)
            : MathF.Min(Height - 134, (Width - Edge - BesideCard) / CardShape);
        // Left edge of the texts: the tile's edge when they are below the card, otherwise just
        // past it, 24 + 192 + 16 = 232 in the example above.
        var left = isHigh ? Edge : Edge + (card * CardShape) + Gap;
        (_cardItem.Anchor, _cardItem.Position, _cardItem.Size) =
            (isHigh ? Anchor.Top : Anchor.TopLeft, isHigh ? new(0, -112) : new(Edge, -22), new(card * CardShape, card));
        (_name.Anchor, _name.Margins, _name.Height) = (Anchor.TopEdge, new(left, isHigh ? 20 : 26, Right, 0), isHigh ? 40 : 62);
        _name.Align = Anchor.TopLeft;
        (_rarityLabel.Anchor, _rarityLabel.Position, _rarityLabel.Size) = (Anchor.TopLeft, new(left, isHigh ? -62 : -92), new(160, 30));
        // A tall tile puts both counts on one line, each with nearly half: at a width of 400 each
        // gets 172, with 8 between them. A wide tile stacks them beside the card, each with the
        // full text width.
        var line = new Vector2(isHigh ? (Width / 2) - Edge - 4 : Width - left - Right, 26);
        (_owned.Anchor, _owned.Position, _owned.Size) = (Anchor.BottomLeft, new(left, isHigh ? 104 : 146), line);
        (_boughtAmount.Anchor, _boughtAmount.Position, _boughtAmount.Size, _boughtAmount.Align) = isHigh
            ? (Anchor.BottomRight, new Vector2(-Edge, 104), line, Anchor.Right)
            : (Anchor.BottomLeft, new(left, 112), line, Anchor.Left);
        (_description.Anchor, _description.Margins) = (Anchor.Fill, new(30, 20, 30, 100));
    }
}

/// <summary>A card's rarity, in its colour.</summary>
public sealed class PowerupRarityLabel : Label
{
    public PowerupRarityLabel(float size) : base(Look.Strong with { Size = size }) => Wraps = false;

    /// <summary>
    /// Rarities other than legendary and rare get the common text, while the colour comes from the
    /// card's own rarity.
    /// </summary>
    public void SetUp(PowerUpCardData card) =>
        (Text, Color) = (card.CardRarity switch
        {
            PowerUpCardData.Rarity.Legendary => Texts.Legendary,
            PowerUpCardData.Rarity.Rare => Texts.Rare,
            _ => Texts.Common,
        }, card.CardRarity.Color);
}
