/*
 * Shows one card slot, either filled with a picture or empty with a dashed frame and perhaps a
 * plus sign. The constructor builds the child widgets and then assigns Picture, whose setter
 * decides which of them are visible. Paint adds what is drawn directly: the frame of a chosen card
 * and the dashes of an empty one.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>A card with an amount in its corner; without a card, a dashed placeholder.</summary>
public sealed class CardTile : Button
{
    /// <summary>
    /// Width divided by height; the default height of 146 gives a width of about 108.
    /// </summary>
    private const float Shape = 160f / 216;

    private static readonly ButtonStyle _clear = new(new(Color.Clear), Look.Ink);
    private static readonly PanelStyle _chosen = new(Color.Clear) { Cut = 12, Border = 5, BorderColor = Look.Amber };
    private static readonly PanelStyle _corner = new(Look.Night) { Radius = 6 };

    private readonly Image _picture;
    private readonly Image _add;
    private readonly Panel _count;
    private readonly Label _number;

    public CardTile(Picture? picture = null, float height = 146) : base(_clear)
    {
        Size = new(height * Shape, height);
        Children =
        [
            _picture = new Image { Anchor = Anchor.Fill, StopsPointer = false },
            _add = new Image(Icons.Get("add")) { Size = new(44), Color = Look.Muted, StopsPointer = false },
            _count = new Panel(_corner)
            {
                Anchor = Anchor.TopRight, Position = new(4, 4), Size = new(34, 32), StopsPointer = false, Active = false,
                Children = [_number = new Label(Look.Strong with { Size = 20, Weight = 700 })
                {
                    Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
                }],
            },
        ];
        // Must follow Children, since the setter uses _picture and _add.
        Picture = picture;
    }

    public Picture? Picture
    {
        get => _picture.Picture;
        set
        {
            (_picture.Picture, _picture.Active, _add.Active) = (value, value != null, value == null && CanAdd);
            // The dashed frame depends on Picture in Paint, so it has to be drawn again.
            Repaint();
        }
    }

    /// <summary>The amount; null hides it, and 0 darkens the card.</summary>
    public int? Count
    {
        // Null becomes an empty text and restores full alpha, as any amount but 0 does.
        set
        {
            (_count.Active, _number.Text) = (value != null, $"{value}");
            _picture.Alpha = value == 0 ? 0.4f : 1;
        }
    }

    public bool IsChosen { get; set => SetPainted(ref field, value); }

    /// <summary>Whether an empty slot shows a plus sign; false for slots of other players.</summary>
    public bool CanAdd
    {
        get;
        init
        {
            field = value;
            // An initializer runs after the constructor, which has already shown the plus for an
            // empty slot. The &= can therefore only take it away, and never shows it over a
            // picture.
            _add.Active &= value;
        }
    } = true;

    /// <summary>
    /// Without a click handler the tile is not live.
    /// </summary>
    protected override bool IsLive => Clicked != null;

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        // Drawn around the picture, below the widgets in its corners.
        if (IsChosen)
            painter.Panel(_picture.FitPicture(Rect).Inset(-5), _chosen);
        if (Picture == null)
            painter.DashedFrame(Rect, Look.Muted);
    }
}
