using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>A popup's button whose face is made of texts and currency icons; an activity's has a second face for half the price.</summary>
public sealed class PopUpCustomButton : PopUpButton
{
    private const float SizeWithCaption = 48;
    private const float SizeAlone = 60;

    private readonly CurrencyThumbs _currencyThumbs = new();
    private readonly List<(PopUpLabel Label, Label Text)> _labels = [];
    private Button _button = null!;
    private PopUpButtonFace _face = null!;
    private PopUpButtonFace _halfPriceFace = null!;
    private Widget _strike = null!;
    private Label _caption = null!;

    public ButtonStyle Style
    {
        get => _button.Style;
        set
        {
            _button.Style = value;
            _face.Color = _halfPriceFace.Color = _caption.Color = value.Text;
            _face.IconColor = _halfPriceFace.IconColor = value == Look.Premium ? Look.GoldOnGold : Color.White;
        }
    }

    public bool TakesEnter
    {
        set => _button.TakesEnter = value;
    }

    public override void Setup(PopUpButtonData? buttonData, Action? closeAction)
    {
        base.Setup(buttonData, closeAction);
        _face.Clear();
        _halfPriceFace.Clear();
        _labels.Clear();
        var elements = buttonData?.Elements ?? [];
        var size = buttonData?.Caption == null ? SizeAlone : SizeWithCaption;
        var isActivity = buttonData?.Style == PopUpButtonData.StyleType.Activity;
        var used = _face.Fill(elements.Take(isActivity ? elements.Count / 2 : elements.Count), size, _currencyThumbs, Write);
        _halfPriceFace.Active = _strike.Active = isActivity;
        if (isActivity)
            _halfPriceFace.Fill(elements.Skip(used), size, _currencyThumbs, Write);
        _caption.Active = buttonData?.Caption != null;
        _caption.Style = _caption.Style with { Size = size };
        if (buttonData?.Caption is { } caption)
            Write(caption, _caption);
        // A caption makes room for what stands below it, a price for the second one beside it.
        (_caption.Anchor, _caption.Position) = used == 0 ? (Anchor.Centre, Vector2.Zero) : (Anchor.Top, new Vector2(0, -10));
        var drop = _caption.Active ? -16 : 0;
        _face.Position = new(isActivity ? -70 : 0, drop);
        _halfPriceFace.Position = new(70, drop);
        _strike.Position = _face.Position;
    }

    protected override void Build()
    {
        Components.Add(_button = new Button(Look.Plain) { Size = new(290, 96), Grow = 1 });
        _button.Children =
        [
            _caption = new Label(Look.Action) { Scale = 0.5f, Wraps = false },
            _face = new PopUpButtonFace(),
            _halfPriceFace = new PopUpButtonFace(),
            _strike = new Panel(new PanelStyle(Look.Bad)) { Size = new(110, 4), Angle = -8, StopsPointer = false },
        ];
    }

    protected override void OnFrame()
    {
        foreach (var (label, text) in _labels)
            label.Update(text);
    }

    private void Write(PopUpLabel label, Label text)
    {
        label.Start(text);
        _labels.Add((label, text));
    }
}
