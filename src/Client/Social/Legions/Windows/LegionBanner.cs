/*
 * Draws a legion's banner as a cloth that carries the sign and the name. Show stores the colours
 * and the sign and hands them to the parts, while OnResized places the parts by fractions of the
 * widget's size. Both end in StyleName, because the name's style depends on the colours as well as
 * on the width.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>A banner with the legion's colours, sign and name.</summary>
public sealed class LegionBanner : Widget
{
    /// <summary>
    /// SignPart and NameSize are fractions of the width, the other three of the height; at a width
    /// of 300 the sign is 198 wide.
    /// </summary>
    private const float SignPart = 0.66f;
    private const float SignMiddle = 0.38f;
    private const float NameTop = 0.63f;
    private const float NamePart = 0.21f;
    private const float NameSize = 0.107f;

    private readonly Banner _cloth;
    private readonly LegionSign _sign = new() { Anchor = Anchor.Top, Pivot = new(0.5f) };
    private readonly Label _name = new(Look.Title with { Align = Engine.Text.TextAlign.Centre, Shadow = new(0, 3) })
    {
        Anchor = Anchor.TopEdge, HasMarkup = false,
    };
    private ClanBadgeBackgroundData? _colours;
    private ClanBadgePatternData? _shownSign;

    public LegionBanner() =>
        Children = [_cloth = new Banner(_sign, _name) { Anchor = Anchor.Fill, Margins = default, Pivot = new(0.5f, 1) }];

    public string Legion
    {
        set => _name.Text = value;
    }

    /// <summary>Changes the banner; it swings when its colours or sign differ.</summary>
    public void Show(ClanBadgeBackgroundData colours, ClanBadgePatternData sign, string name)
    {
        // The first call has no earlier badge to differ from, so the cloth stays still.
        if (_colours != null && (_colours != colours || _shownSign != sign))
            _cloth.Swing();
        (_colours, _shownSign, Legion) = (colours, sign, name);
        (_cloth.Colors, _sign.Picture, _sign.IsOnLight) = ((colours.Color, colours.OtherColor), sign.Sprite, colours.IsLight);
        StyleName();
    }

    /// <summary>
    /// An id that is not in the lists shows the first entry.
    /// </summary>
    public void Show(UniqueId colours, UniqueId sign, string name) =>
        Show(
            App.ClanBadgeBackgrounds.Get(colours) ?? App.ClanBadgeBackgrounds[0],
            App.ClanBadgePatterns.Get(sign) ?? App.ClanBadgePatterns[0], name);

    public void Unroll(float delay = 0) => _cloth.Unroll(delay);

    public void RollUp() => _cloth.RollUp();

    private void StyleName() =>
        _name.Style = LegionSign.WriteOn(_colours is { IsLight: true }, _name.Style with { Size = Width * NameSize });

    protected override void OnResized()
    {
        _sign.Size = new(Width * SignPart);
        // The pivot is the sign's centre, so this sets its middle, not its top edge.
        _sign.Position = new(0, -Height * SignMiddle);
        StyleName();
        (_name.Margins, _name.Height) = (new(Width * 0.07f, Height * NameTop, Width * 0.07f, 0), Height * NamePart);
    }
}
