/*
 * Shows a PopUpButtonData as a caption above a row of prices. Build creates the widgets that Setup
 * and Style write to, so it has to run before them. Setup can be repeated, as it empties both
 * faces and the label list before filling them. Texts pass through Write, which registers them for
 * the update in OnFrame.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>A popup's button with texts and currency icons. For activities it also shows the former price, before the current
/// one.</summary>
public sealed class PopUpCustomButton : PopUpButton
{
    /// <summary>
    /// Text sizes before the half scale set in Build: 48 appears as 24, and 60 as 30.
    /// </summary>
    private const float SizeWithCaption = 48;
    private const float SizeAlone = 60;

    private readonly CurrencyThumbs _currencyThumbs = new();
    private readonly List<(PopUpLabel Label, Label Text)> _labels = [];
    private Plate _button = null!;
    private PopUpButtonFace _face = null!;
    private PopUpButtonFace _fullPriceFace = null!;
    private Widget _prices = null!;
    private Label _caption = null!;

    public ButtonStyle Style
    {
        get => _button.Style;
        set
        {
            _button.Style = value;
            _face.Color = _fullPriceFace.Color = _caption.Color = value.Text;
            _face.IconColor = _fullPriceFace.IconColor = value == Look.Premium ? Look.GoldOnGold : Color.White;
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
        _fullPriceFace.Clear();
        // The faces reuse their texts, so an old entry left here would go on writing its content
        // over the new one.
        _labels.Clear();
        var elements = buttonData?.Elements ?? [];
        // A single icon among the elements is enough to make the button count as paid, through
        // Plate.IsPaid.
        _button.HasPrice = elements.Exists(static element => element is PopUpImgElement);
        var size = buttonData?.Caption == null ? SizeAlone : SizeWithCaption;
        var isActivity = buttonData?.Style == PopUpButtonData.StyleType.Activity;
        // With four elements for an activity, the first two go to _face, Fill returns 2, and
        // Skip(2) leaves the last two for the full price. For other styles the whole list goes to
        // _face.
        var used = _face.Fill(elements.Take(isActivity ? elements.Count / 2 : elements.Count), size, _currencyThumbs, Write);
        // Clear has also hidden the strike, so it must be switched on again for each activity.
        _fullPriceFace.Active = _fullPriceFace.IsStruck = isActivity;
        if (isActivity)
            _fullPriceFace.Fill(elements.Skip(used), size, _currencyThumbs, Write);
        _caption.Active = buttonData?.Caption != null;
        _caption.Style = _caption.Style with { Size = size };
        if (buttonData?.Caption is { } caption)
            Write(caption, _caption);
        // Centred when there is nothing below it.
        (_caption.Anchor, _caption.Position) = used == 0 ? (Anchor.Centre, Vector2.Zero) : (Anchor.Top, new Vector2(0, -10));
        // Moves the prices down to make room for the caption.
        _prices.Position = new(0, _caption.Active ? -16 : 0);
    }

    protected override void Build()
    {
        Components.Add(_button = new Plate(Look.Plain) { Size = new(290, 96), Grow = 1 });
        _button.Children =
        [
            _caption = new Label(Look.Action) { Scale = 0.5f, Wraps = false },
            _prices = new HorizontalLayout
            {
                Spacing = 50, Scale = 0.5f, Children = [_fullPriceFace = new PopUpButtonFace(), _face = new PopUpButtonFace()],
            },
        ];
    }

    protected override void OnFrame()
    {
        foreach (var (label, text) in _labels)
            label.Update(text);
    }

    private void Write(PopUpLabel label, Label text)
    {
        // Start sets the text at once; OnFrame then calls Update, which does nothing for static
        // labels.
        label.Start(text);
        _labels.Add((label, text));
    }

    private sealed class Plate(ButtonStyle style) : Button(style)
    {
        public bool HasPrice { get; set; }

        protected override bool IsPaid => HasPrice;
    }
}
