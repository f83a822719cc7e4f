/*
 * Shows a crate model above a plate with its title, card count and bonus. Setup may be called
 * again as more becomes known: the texts change each time, but the model is built only for a
 * different crate.
 */
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>A crate of a war as a 3D model, with its level and contents below.</summary>
public sealed class ClanWarChestDetails : Widget
{
    private static readonly PanelStyle _plain = new(Look.Night.Fade(0.94f)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Line };
    /// <summary>
    /// Copies the plain style, so it has to be declared after it: static fields are initialised in
    /// the order of the text.
    /// </summary>
    private static readonly PanelStyle _big = _plain with { Top = new(0x2A2819), Bottom = new(0x1D1B14), BorderColor = Look.Gold };

    private readonly ModelView _model = new()
    {
        Anchor = Anchor.Fill, Margins = new(0, 0, 0, 106), Yaw = 205, Pitch = 10, StandsBelow = true, StopsPointer = false,
    };
    private readonly Panel _plate = new(_plain) { Anchor = Anchor.BottomEdge, Height = 92, StopsPointer = false };
    private readonly Label _name = new(Look.Strong with { Weight = 700 })
    {
        Anchor = Anchor.TopEdge, Margins = new(10, 12, 10, 0), Height = 36, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Label _cardsAmount = new(Look.Note with { Size = 21 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(10, 0, 10, 10), Height = 32, Align = Anchor.Centre, Wraps = false,
    };
    private ChestData? _chest;

    public ClanWarChestDetails(bool isBig = false)
    {
        (_plate.Style, _name.Color) = (isBig ? _big : _plain, isBig ? Look.Gold : Look.Ink);
        _plate.Children = [_name, _cardsAmount];
        Children = [_model, _plate];
    }

    /// <summary><paramref name="multiple"/> is the bonus on silver and gold for the legion's place in the ranking, as a fraction.</summary>
    public void Setup(ChestData? chest, long warLevel, float multiple)
    {
        // An unknown crate leaves the previous texts and model in place.
        if (chest == null)
            return;
        _name.Text = chest.GetTitle(warLevel);
        // The bonus is left out at 0, which a caller can pass while it doesn't know the place in
        // the ranking yet.
        _cardsAmount.Text = Texts.CardsInside.GetLocalized($"{chest.NCards}") + (multiple > 0 ? $"  ·  +{Wording.Percent(multiple)}" : "");
        // The texts above are set before this check, because the level or bonus can change for the
        // same crate.
        if (_chest == chest)
            return;
        _chest = chest;
        if (_model.Active)
            _model.Model = Host.Get<ModelKit>().MakeCrate(chest.Design);
    }
}
