using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Windows;

/// <summary>A row of a ranking: place, name and value. The first three places and the player's own row have their own colours. A click
/// opens the player or legion.</summary>
public abstract class RankingRow : WaitButton
{
    public const float RowHeight = 66;

    private static readonly ButtonStyle _plain = new(new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _own = new(
        new(new(0x3A3212), new(0x241F10)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Gold }, Look.Gold);
    private static readonly ButtonStyle[] _special =
    [
        MakeStyle(0x3A3212, 0x1D1B12), MakeStyle(0x323C44, 0x1C242A), MakeStyle(0x36220F, 0x1E160F),
    ];

    private readonly PlaceMark _place = new() { Anchor = Anchor.Left, Position = new(32, 0) };
    private readonly Label _name = new(Look.Strong) { Anchor = Anchor.Fill, HasMarkup = false, Wraps = false };
    private readonly Label _value = new(Look.Value)
    {
        Anchor = Anchor.Right, Position = new(-32, 0), Size = new(260, 40), Align = Anchor.Right, Wraps = false,
    };
    private readonly Label _note = new(Look.Strong with { Size = 22 })
    {
        Anchor = Anchor.Right, Position = new(-32, 0), Size = new(440, 40), Align = Anchor.Right, Wraps = false, Active = false,
    };

    protected RankingRow() : base("", _plain)
    {
        Height = RowHeight;
        Children = [_place, _name, _value, _note];
    }

    /// <summary>True for the player's own row below the list.</summary>
    public bool IsPinned { get; init; }

    /// <summary>Distance of the name from the left and right edge.</summary>
    protected (float Left, float Right) NameRoom
    {
        set => _name.Margins = new(value.Left, 0, value.Right, 0);
    }

    /// <summary>A note replaces the value.</summary>
    protected void Show(int place, string name, long value, bool isOwn, string note = "")
    {
        Style = isOwn || IsPinned ? _own : place is >= 1 and <= 3 ? _special[place - 1] : _plain;
        (_place.Place, _name.Text, _value.Text, _note.Text) = (place, name, $"{value:N0}", note);
        (_name.Color, _value.Active, _note.Active) = (Style.Text, note.Length == 0, note.Length > 0);
        _note.Color = Style.Text;
    }

    private static ButtonStyle MakeStyle(uint top, uint bottom) => new(new(new(top), new Color(bottom)) { Cut = Look.CutSmall }, Look.Ink);
}
