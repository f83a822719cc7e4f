using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>A button with an action and its price, both optional. When the player can't afford it, a press opens the way to get more of the
/// currency.</summary>
public class PriceButton : WaitButton
{
    private readonly Label _verb;
    private readonly Label _note;
    private readonly PriceTag _price;
    private Color _ink;

    public PriceButton(string verb = "", ButtonStyle? style = null) : base("", style)
    {
        Children =
        [
            _verb = new Label(verb, Look.Action) { Anchor = Anchor.Fill, Wraps = false },
            _note = new Label(Look.Value) { Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false },
            _price = new PriceTag { Active = false },
        ];
        Arrange();
    }

    public string Verb
    {
        get => _verb.Text;
        set
        {
            _verb.Text = value;
            Arrange();
        }
    }

    protected override string? Promise => IsWaiting ? null : Verb;

    /// <summary>A press begins a battle that costs fuel.</summary>
    public bool CostsFuel { get; set; }

    protected override bool IsPaid => CostsFuel || (_price.Active && _price.Currency != Store.Currency.Unknown
        && (_price.Price > 0 || _price.Currency == Store.Currency.Iap));

    /// <summary>Text in place of the price; setting it hides the price.</summary>
    public string Note
    {
        get => _note.Text;
        set
        {
            _note.Text = value;
            _price.Active = false;
            Arrange();
        }
    }

    /// <summary>Amount that the player lacks to pay the price.</summary>
    public int Missing => _price.Active ? _price.Missing : 0;

    /// <summary>Ignores presses for two seconds, because something else was just pressed here. Players who believe that nothing has
    /// happened, or who buy several levels in a row, press about once a second.</summary>
    public void IgnoreSecondPress() => IgnorePresses(2);

    public void ShowPrice(Store.Currency currency, int price, int? before = null) => Show(() => _price.Show(currency, price, before));

    public void ShowPrice(Store.Currency currency, Store.CurrencyValue price, TokenData? token = null) =>
        Show(() => _price.Show(currency, price, token));

    /// <summary>Shows a price in real money, as formatted by the platform's store.</summary>
    public void ShowMoney(string price, string before = "") => Show(() => _price.ShowMoney(price, before));

    /// <summary>Shows the price of a pack: real money if the device supports payments, otherwise its price in gold or silver.</summary>
    public void ShowPriceOf(PackItemData.Item pack)
    {
        var (currency, info) = (App.Store.GetSellingCurrency(pack), App.Store.GetBuyableInfo(pack));
        if (currency == Store.Currency.Iap)
            ShowMoney(App.Store.GetPrice(info.IapId));
        else
            ShowPrice(currency, currency == Store.Currency.Hard ? info.HardCurrency : info.SoftCurrency);
    }

    /// <summary>Shows another way to pay, such as watching a video.</summary>
    public void ShowOther(string icon, string text) => Show(() => _price.ShowOther(icon, text));

    public override void Click()
    {
        // Other currencies can't be bought, and battles have no store: there the player gets a message.
        if (Missing <= 0 || _price.Currency is not (Store.Currency.Soft or Store.Currency.Hard))
            base.Click();
        else if (App.ScreenManager != null && Host.Get<Wallet>().GetMore is { } getMore)
        {
            App.GarageAudio?.PlayRefused();
            getMore(_price.Currency, Missing);
        }
        else
            App.ShowWarningMessage(Texts.TooLittle);
    }

    protected override float MeasureWidth() =>
        MathF.Max(_verb.Placement.GetNaturalWidth(), _price.Active ? _price.Placement.GetNaturalWidth() : 0) + 64;

    protected override float MeasureHeight(float width) => 80;

    protected override void OnResized() => Arrange();

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_ink != Style.Text)
            Arrange();
    }

    private void Show(Action show)
    {
        show();
        (_price.Active, _note.Text) = (true, "");
        // Paid actions can't be triggered by the Enter key.
        TakesEnter = false;
        Arrange();
    }

    /// <summary>Places the action above the price; a single text is centred.</summary>
    private void Arrange()
    {
        var height = Height;
        var hasVerb = _verb.Text.Length > 0;
        var isSplit = hasVerb && (_price.Active || _note.Text.Length > 0);
        var lower = height * 0.38f;
        var side = height > 120 ? 44 : 20;
        _ink = _verb.Color = _note.Color = _price.Ink = Style.Text;
        _verb.Style = _verb.Style with
        {
            Size = MathF.Min(64, height * (isSplit ? 0.4f : 0.375f)),
            Weight = height > 120 ? 900 : 800,
            Spacing = height > 120 ? 4 : 0,
        };
        _verb.Margins = new(side, isSplit ? height * 0.08f : 4, side, isSplit ? lower : 4);
        _note.Style = _note.Style with { Size = Math.Clamp(height * 0.16f, 20, 26) };
        _note.Margins = new(20, isSplit ? height - lower - 2 : 4, 20, isSplit ? height * 0.1f : 4);
        _price.TextSize = isSplit ? Math.Clamp(height * 0.2f, 22, 34) : Math.Clamp(height * 0.36f, 24, 44);
        _price.Position = new(0, isSplit ? (height * 0.08f) + (lower / 2) - (height / 2) : 0);
    }
}
