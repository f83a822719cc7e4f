/*
 * Draws one entry of the flag picker as a button with two forms: a flag with its name beneath, or
 * a wide continent row with its name, some sample flags and an arrow. The two Setup overloads
 * share the same child widgets and switch them on or off, so one of them must be called before the
 * item shows anything meaningful. A click hands the item itself to EventItemSelected, and the
 * receiver tells the forms apart by FlagData.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>A flag, or a continent with some of its flags.</summary>
public sealed class FlagListItem : Button
{
    /// <summary>Width of the selected item's border.</summary>
    public const int Frame = 5;

    /// <summary>
    /// An upper limit: a continent with fewer flags shows just those it has.
    /// </summary>
    private const int SamplesOfContinent = 6;

    private static readonly ButtonStyle _flagStyle = new(new(Color.Clear), Look.Ink);
    private static readonly ButtonStyle _continentStyle = new(new(Look.Night.Fade(0.9f)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly PanelStyle _chosen = new(Color.Clear) { Border = Frame, BorderColor = Look.Amber };

    private readonly Label _label = new(Look.Strong) { Wraps = false };
    private readonly Image _flag = new() { Anchor = Anchor.Top, Size = new(156, 104), KeepsShape = false, StopsPointer = false };
    private readonly RowList<Image> _samples = new(
        static () => new Image { Size = new(84, 56), StopsPointer = false },
        new HorizontalLayout { Spacing = 12, Align = Anchor.Right, Stretch = false });
    private readonly Image _arrow = new(Icons.Get("next"))
    {
        Anchor = Anchor.Right, Position = new(-18, 0), Size = new(44), Color = Look.Muted, StopsPointer = false,
    };

    public FlagListItem()
    {
        (_samples.Anchor, _samples.Margins) = (Anchor.Fill, new(560, 0, 84, 0));
        Children = [_flag, _samples, _arrow, _label];
        // The lambda reads EventItemSelected at the time of the click, so the handler may be
        // assigned after construction.
        Clicked = () => EventItemSelected.Raise(this);
    }

    /// <summary>Called by a click.</summary>
    public Action<FlagListItem>? EventItemSelected { get; set; }

    /// <summary>Null for a continent.</summary>
    public FlagData? FlagData { get; private set; }

    /// <summary>
    /// Set in both forms: a flag's own continent, or the one that a continent row stands for.
    /// </summary>
    public FlagData.Continent Continent { get; private set; }

    public bool IsFlag => FlagData != null;

    /// <summary>True for the player's current flag.</summary>
    public bool IsChosen
    {
        get;
        set
        {
            SetPainted(ref field, value);
            _label.Color = value ? Look.AmberLight : Look.Ink;
        }
    }

    /// <summary>
    /// Leaves IsChosen as it was, so whoever fills the list has to mark the chosen flag afterwards.
    /// </summary>
    public void Setup(FlagData flag)
    {
        (FlagData, Continent, Style) = (flag, flag.FlagContinent, _flagStyle);
        _flag.Picture = flag.Sprite;
        (_flag.Active, _samples.Active, _arrow.Active) = (true, false, false);
        (_label.Text, _label.Style, _label.Align) = (flag.Title, Look.Strong with { Size = 19 }, Anchor.Centre);
        (_label.Anchor, _label.Margins, _label.Height) = (Anchor.BottomEdge, default, 32);
    }

    public void Setup(FlagData.Continent continent)
    {
        (FlagData, Continent, Style, IsChosen) = (null, continent, _continentStyle, false);
        (_flag.Active, _samples.Active, _arrow.Active) = (false, true, true);
        (_label.Text, _label.Style, _label.Align) = (FlagData.ContinentName(continent), Look.Strong with { Size = 28 }, Anchor.Left);
        (_label.Anchor, _label.Margins) = (Anchor.Fill, new(28, 0, 700, 0));
        _samples.Show(
            [.. GameData.Current.Flags.OfContinent(continent).Take(SamplesOfContinent)],
            static (image, flag) => image.Picture = flag.Sprite);
    }

    protected override void PaintOver(Painter painter)
    {
        // The border follows the flag's picture, not the whole button. The picture's rectangle is
        // centred across the item with its top on the item's top edge, then the negative inset
        // grows it by 5 on each side: 156 x 104 becomes 166 x 114. It therefore reaches outside
        // the item, and the surrounding list must leave room for it.
        if (IsChosen)
            painter.Panel(
                _flag.Rect.Move(Rect.Centre with { Y = Rect.Top - (_flag.Height / 2) } - _flag.Rect.Centre).Inset(-Frame), _chosen);
        base.PaintOver(painter);
    }
}
