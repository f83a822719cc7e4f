/*
 * Shows one ammunition type and hands it to OnSelected when clicked or selected by code. Build
 * creates the widgets hidden, Setup binds the ammunition and chooses which of them to show, and
 * Refresh then updates the number of shells. Setup has to come before Refresh, because it clears
 * the used-up look that Refresh sets.
 */
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud;

/// <summary>Button of an ammunition type, with the remaining shells.</summary>
public sealed class AmmoSlot : Button
{
    public const float Side = 120;

    /// <summary>Maximum length of a title; longer ones are replaced by the acronym.</summary>
    private const int MaxTitleLength = 6;

    private static readonly TextStyle _numbers = Look.Value with { Size = 28, Weight = 800, Outline = 2, OutlineColor = Look.Night };
    private static readonly PanelStyle _plate = Look.BattlePlate with { Cut = 13, Border = 0 };

    private Panel _deactivatedBg = null!;
    private Panel _frame = null!;
    private Image _thumbnail = null!;
    private Image _placeholderThumbnail = null!;
    private NumberLabel _amount = null!;
    private Label _placeholderAmount = null!;
    private Label _name = null!;

    /// <summary><paramref name="number"/> is the key that selects the slot.</summary>
    public AmmoSlot(int? number = null) : base(new ButtonStyle(_plate, Look.Ink))
    {
        Size = new(Side);
        // Only a default: an object initializer runs after the constructor, so the selector's
        // current slot replaces this with opening the drawer.
        Clicked = Select;
        // Slots 1 to 9 get a key cap. Without a number, or from 10 on, there is none, as no single
        // digit key would match.
        if (number is { } digit and <= 9)
            Object.AddChild(new KeyCap(Key.Digit0 + digit).Object);
    }

    public Action<AmmoData>? OnSelected { get; set; }

    public AmmoData? Ammo { get; private set; }

    /// <summary>Whether no shells are left.</summary>
    [ForTests]
    public bool IsUsedUp => _deactivatedBg.Active;

    /// <summary>Whether this ammunition is selected for the next shot.</summary>
    public bool IsSelected
    {
        get => _frame.Active;
        set => _frame.Active = value;
    }

    /// <summary>
    /// Reads whichever of the two labels Setup made visible, so standard ammunition gives the
    /// infinity sign.
    /// </summary>
    [ForTests]
    public string AmountText => _amount.Active ? _amount.Text : _placeholderAmount.Text;

    [ForTests]
    public string NameText => _name.Active ? _name.Text : "";

    public void Setup(AmmoData ammo)
    {
        // The selector calls this on each refresh of its current slot, so the same ammunition
        // returns early and keeps its style and used-up look.
        if (ammo == Ammo)
            return;
        Ammo = ammo;
        Style = new(_plate with { Top = ammo.BackgroundColor, Border = 3, BorderColor = ammo.IngameColor }, Look.Ink);
        _thumbnail.Picture = _placeholderThumbnail.Picture = ammo.Thumbnail;
        // A title of 6 characters is kept, one of 7 gives way to the acronym.
        _name.Text = ammo.Title.Length <= MaxTitleLength ? ammo.Title : ammo.Acronym;
        // Standard ammunition shows the placeholder picture and the infinity sign, without a name;
        // other types show the picture, the name and the counted shells. The two lines must stay
        // opposites, or both amounts would overlap in the same corner.
        _thumbnail.Active = _amount.Active = _name.Active = !ammo.Standard;
        _placeholderThumbnail.Active = _placeholderAmount.Active = ammo.Standard;
        _deactivatedBg.Active = false;
    }

    public void Refresh(int amount)
    {
        _deactivatedBg.Active = amount == 0;
        _amount.Number = amount;
    }

    public void Select()
    {
        // A slot that was not set up yet has nothing to select and ignores the click or key.
        if (Ammo != null)
            OnSelected?.Invoke(Ammo);
    }

    protected override void Build() => Children =
    [
        _thumbnail = new Image { Anchor = Anchor.Fill, StopsPointer = false, Active = false },
        _placeholderThumbnail = new Image { Anchor = Anchor.Fill, StopsPointer = false, Active = false },
        _name = new Label(_numbers with { Size = 27 }) { Anchor = Anchor.TopLeft, Position = new(14, -6), Active = false },
        _amount = new NumberLabel(_numbers) { Anchor = Anchor.BottomRight, Position = new(-12, 5), Active = false },
        _placeholderAmount = new Label("∞", _numbers with { Size = 30 })
        {
            Anchor = Anchor.BottomRight, Position = new(-12, 2), Active = false,
        },
        _deactivatedBg = new Panel(new PanelStyle(Look.Night.Fade(0.72f)) { Cut = 13 })
        {
            Anchor = Anchor.Fill, StopsPointer = false, Active = false,
        },
        _frame = new Panel(new PanelStyle(Color.Clear) { Cut = 15, Border = 7, BorderColor = Look.AmberLight })
        {
            Anchor = Anchor.Fill, Margins = new(-5), StopsPointer = false, Active = false,
        },
    ];
}
