using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>A price with its currency, and the former price struck through. The number is red when the player can't afford it.</summary>
public sealed class PriceTag : HorizontalLayout
{
    private readonly OldNumber _before;
    private readonly Amount _now;
    private Color _ink = Look.Ink;
    private TokenData? _token;

    public PriceTag(float size = 28)
    {
        Spacing = 14;
        Align = Anchor.Centre;
        Stretch = false;
        Children =
        [
            _before = new OldNumber(Look.Value with { Size = size * 0.8f, Weight = 600 }),
            _now = new Amount(size: size),
        ];
    }

    public Store.Currency Currency { get; private set; }

    public int Price { get; private set; }

    /// <summary>Amount that the player lacks; 0 when the price can be paid.</summary>
    public int Missing => (_token == null ? Wallet.Get(Currency) : App.UserProfile?.GetTokenDataAmount(_token.UniqueId)) is { } owned
        ? (int)Math.Max(0, Price - owned)
        : 0;

    public float TextSize
    {
        get => _now.TextSize;
        set
        {
            if (_now.TextSize == value)
                return;
            _now.TextSize = value;
            _before.Style = _before.Style with { Size = value * 0.8f };
        }
    }

    /// <summary>Text colour, which depends on the background.</summary>
    public Color Ink
    {
        get => _ink;
        set
        {
            _ink = value;
            Paint();
        }
    }

    /// <summary>For prices in tokens, <paramref name="token"/> is their type.</summary>
    public void Show(Store.Currency currency, int price, int? before = null, TokenData? token = null)
    {
        (Currency, Price, _token) = (currency, price, token);
        _now.Icon = price > 0 ? token?.Thumbnail ?? Amount.GetIcon(currency) : null;
        if (price > 0)
            _now.Text = price.ToString("N0");
        else
            _now.Text = Texts.Free;
        ShowBefore(before > price ? before.Value.ToString("N0") : "");
    }

    public void Show(Store.Currency currency, Store.CurrencyValue price, TokenData? token = null) =>
        Show(currency, price.Value, price.OriginalValue, token);

    /// <summary>Shows a price in real money, as formatted by the platform's store; empty while the store hasn't told it.</summary>
    public void ShowMoney(string price, string before = "")
    {
        (Currency, Price, _token) = (Store.Currency.Iap, 0, null);
        (_now.Icon, _now.Text) = (null, price.Length > 0 ? price : Texts.GetIt);
        ShowBefore(before);
    }

    /// <summary>Shows another way to pay, such as watching a video.</summary>
    public void ShowOther(string icon, string text)
    {
        (Currency, Price, _token) = (Store.Currency.Unknown, 0, null);
        (_now.Icon, _now.Text) = (Icons.Get(icon), text);
        ShowBefore("");
    }

    /// <summary>Follows changes of the player's balance.</summary>
    protected override void OnFrame() => Paint();

    private void ShowBefore(string text)
    {
        _before.Show(text);
        Paint();
    }

    private void Paint()
    {
        var isOnDark = _ink.R + _ink.G + _ink.B > 1.5f;
        _now.Color = Missing > 0 ? isOnDark ? Look.Bad : new(0xA3161C) : _ink;
        // Adapts the icon's colour to the background: gold would be invisible on a golden button.
        _now.IconColor = isOnDark
            || Currency is not (Store.Currency.Hard or Store.Currency.TechPoints or Store.Currency.Unknown) ? Color.White
            : Currency == Store.Currency.Hard ? Look.GoldOnGold : _ink;
        _before.Color = _ink.Fade(0.6f);
    }
}
