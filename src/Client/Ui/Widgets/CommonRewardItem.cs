/*
 * Lays out a reward tile whose content is replaced through two SetUp overloads. The short one also
 * sets the collected state, while the long one sets inventory amount, description and plate and
 * leaves that state alone. Both end in Arrange, which derives all sizes from the tile's height and
 * the texts present, and runs again on each resize. Because null names and descriptions keep the
 * old text, a reused tile needs Reset before SetUp. A press toggles the description, which covers
 * the tile.
 */
using System.Globalization;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Tile of a reward with picture, amount and name. Tiles with a description show it when they are pressed.</summary>
public sealed class CommonRewardItem : Button
{
    public const float TANK_ZOOMUP = 2;
    public const float POWERUP_ZOOMUP = 1.5f;
    public const float DECAL_ZOOMUP = 1.4f;

    /// <summary>
    /// The mask lies 2 inside the tile, so its cut is 2 smaller.
    /// </summary>
    private static readonly PanelStyle _cover = new(Look.Night.Fade(0.97f)) { Cut = Look.Cut - 2 };

    private readonly Image _icon = new() { StopsPointer = false };
    private readonly Label _number = new(Look.Value) { Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false };
    private readonly Label _name = new(Look.Small with { Weight = 600, LineHeight = 1.1f })
    {
        Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Label _numberInInventory = new(Look.Small with { Size = 17 })
    {
        Anchor = Anchor.TopEdge, Margins = new(6, 6, 6, 0), Height = 22, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Image _collected = new(Icons.Get("tick")) { Color = Look.Good, StopsPointer = false, Active = false };
    private readonly Panel _mask;
    private readonly Label _description = new(Look.Small with { Color = Look.Ink, Size = 18 })
    {
        Anchor = Anchor.Fill, Margins = new(10, 8), Align = Anchor.Centre,
    };

    public CommonRewardItem() : base(Look.Tile)
    {
        Size = new(180, 204);
        Children = [_icon, _number, _name, _numberInInventory, _collected, _mask = new Panel(_cover)
        {
            Anchor = Anchor.Fill, Margins = new(2), StopsPointer = false, Active = false, Children = [_description],
        }];
        Clicked = () =>
        {
            if (IsTelling)
                HideDescription();
            else
                ShowDescription();
        };
    }

    public Picture? Icon => _icon.Picture;

    [Unused]
    public string titleOrNumber => _number.Text;

    /// <summary>True while the description covers the tile.</summary>
    public bool IsTelling => _mask.Active;

    /// <summary>
    /// A tile without a description is not live, as there is nothing to show.
    /// </summary>
    protected override bool IsLive => _description.Text.Length > 0;

    /// <summary>Clears texts of a previous reward.</summary>
    public void Reset()
    {
        HideDescription();
        // Does not arrange the tile; the next SetUp does. Icon, number, collected state, plate and
        // zoom stay as they are.
        _name.Text = _description.Text = _numberInInventory.Text = "";
    }

    /// <summary>Fills the tile without a description. A null name keeps the previous one.</summary>
    public void SetUp(Picture? icon, string text, bool isReceived, string? name = null)
    {
        (_icon.Picture, _number.Text) = (icon, text);
        if (isReceived)
            SetStateCollected();
        else
            SetStateUnCollected();
        _name.Text = name ?? _name.Text;
        Arrange();
    }

    /// <summary>Fills the tile with a description and the player's amount, which is yellow at its limit.</summary>
    public void SetUp(Picture? icon, string text, string? name, string? description, string? number, int rarity, bool isWithLimit)
    {
        (_icon.Picture, _number.Text) = (icon, text);
        // Blank gives no line at all, a whole number gets group separators, and any other text is
        // inserted as it is.
        _numberInInventory.Text = string.IsNullOrWhiteSpace(number)
            ? ""
            : Texts.YouHave.GetLocalized(int.TryParse(number, CultureInfo.InvariantCulture, out var owned) ? $"{owned:N0}" : number);
        // Compares the text as passed in, before formatting: "0" is red, "500" is yellow only with
        // isWithLimit, and the rest is white.
        _numberInInventory.Color = number == "0" ? new(1, 0, 0) : isWithLimit && number == "500" ? new(1, 1, 0) : Color.White;
        _description.Text = description ?? _description.Text;
        _name.Text = name ?? _name.Text;
        // A rarity without a plate leaves the current style, which may come from the previous
        // reward.
        if (Rarities.GetPlate(rarity) is { } plate)
            Style = new(plate, Style.Text);
        Arrange();
    }

    /// <summary>Scales the picture, to compensate different margins.</summary>
    public void ZoomUpIcon(float num) => _icon.Scale = num;

    public void SetStateCollected() => SetCollected(true);

    public void SetStateUnCollected() => SetCollected(false);

    /// <summary>Shows the description, and hides those of the other tiles in the row. Does nothing without a description.</summary>
    public void ShowDescription()
    {
        // The descriptions below the same parent are hidden first, and only then is this one
        // shown, so at most one stays open. The hiding happens even if this tile has no text. A
        // tile without a parent skips the loop.
        foreach (var other in Object.Parent?.GetAllBelow<CommonRewardItem>() ?? [])
            other.HideDescription();
        _mask.Active = _description.Text.Length > 0;
    }

    public void HideDescription() => _mask.Active = false;

    protected override void OnResized() => Arrange();

    private void SetCollected(bool collected) => (_collected.Active, _icon.Alpha) = (collected, collected ? 0.35f : 1);

    private void Arrange()
    {
        // Stacks name and number from the bottom edge, with below as the height used so far. At
        // 180 x 204 with a one-line name and no inventory text, letters is 28 (28.56 clamped),
        // below grows from 10.2 to 38.2 and then 74.6, and room is 119.2.
        var letters = Math.Clamp(Height * 0.14f, 17, 28);
        // A name equal to the number would show the same text twice, so it is hidden.
        var hasName = _name.Text.Length > 0 && _name.Text != _number.Text;
        var (below, above) = (Height * 0.05f, _numberInInventory.Text.Length > 0 ? 26 : Height * 0.05f);
        _name.Active = hasName;
        // Has to be known before the height of the name is chosen; 12 is the sum of its side
        // margins.
        _name.Wraps = _name.IsTooLongFor(Width - 12);
        var lines = _name.Wraps ? 2.2f * Look.MinTextSize : letters * 0.9f;
        (_name.Margins, _name.Height) = (new(6, 0, 6, below), lines);
        below += hasName ? lines + (letters * 0.1f) : 0;
        (_number.Margins, _number.Height, _number.Style) = (new(8, 0, 8, below), letters * 1.25f, _number.Style with { Size = letters });
        below += _number.Text.Length > 0 ? letters * 1.3f : 0;
        var room = Height - above - below;
        // Sets Size and not Scale, so a factor from ZoomUpIcon survives every new layout.
        _icon.Size = new(room * 0.66f);
        // Half the difference moves the picture to the middle of the free room, 32.2 upwards in
        // the example above.
        _icon.Position = new(0, (below - above) / 2);
        (_collected.Size, _collected.Position) = (new(room * 0.9f), _icon.Position);
    }
}
