/*
 * Presents one selectable option and keeps its state in the widgets themselves: the style tells
 * whether it is chosen, the lock icon whether it is locked. Choosing swaps the style and adds 18
 * to the height, and unchoosing restores the height saved before. The properties pass texts and
 * picture on to the children that the constructor creates.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Card of an option with picture, name and note. The selected card is framed and raised.</summary>
public class ChoiceCard : Button
{
    private const float Rise = 18;

    private static readonly ButtonStyle _plain = new(Look.Plate, Look.Ink);
    private static readonly ButtonStyle _chosen = new(Look.ChosenPlate, Look.Ink);

    private readonly Image _picture;
    private readonly Label _name;
    private readonly Label _note;
    private readonly Image _lock;
    /// <summary>
    /// Height before the card was chosen; it has a meaning only while IsChosen is true.
    /// </summary>
    private float _height;

    public ChoiceCard(string name = "", string note = "", Picture? picture = null) : base(_plain)
    {
        Size = new(236, 160);
        // Pivot on the lower edge, so that the additional height of a chosen card extends upwards.
        Pivot = new(0.5f, 0);
        Children =
        [
            _picture = new Image(picture)
            {
                Anchor = Anchor.Fill, Margins = new(14, 10, 14, 60), StopsPointer = false, Active = picture != null,
            },
            _name = new Label(name, Look.Strong with { Size = 22, Weight = 700 })
            {
                Anchor = Anchor.BottomEdge, Height = 30, Wraps = false,
            },
            _note = new Label(note, Look.Small with { Size = 18 })
            {
                Anchor = Anchor.BottomEdge, Margins = new(14, 0, 8, 10), Height = 26, Wraps = false,
            },
            _lock = new Image(Icons.Get("lock"))
            {
                Anchor = Anchor.TopRight, Position = new(-6, -6), Size = new(36), Color = Look.Muted, StopsPointer = false, Active = false,
            },
            Ribbon = new Ribbon(),
        ];
        // The label has this text already; the setter is called for the margin of the name, which
        // depends on it.
        Note = note;
    }

    public Ribbon Ribbon { get; }

    public Picture? Picture
    {
        get => _picture.Picture;
        set => (_picture.Picture, _picture.Active) = (value, value != null);
    }

    public string Title
    {
        get => _name.Text;
        set => _name.Text = value;
    }

    public string Note
    {
        get => _note.Text;
        set
        {
            _note.Text = value;
            // The name sits 34 above the edge to leave room for the note, and drops to 12 when the
            // note is empty.
            _name.Margins = new(14, 0, 8, value.Length > 0 ? 34 : 12);
        }
    }

    public bool IsChosen
    {
        get => Style == _chosen;
        set
        {
            // Needed for the saved height: choosing twice would store the raised 178 as the normal
            // height, and unchoosing a card that was never chosen would set 0.
            if (IsChosen == value)
                return;
            if (value)
                _height = Height;
            Style = value ? _chosen : _plain;
            // For example 160 becomes 178 and then 160 again. A Height set from outside while the
            // card is chosen is lost when it is unchosen.
            Height = value ? _height + Rise : _height;
        }
    }

    /// <summary>Whether the option is locked; the note then tells how to unlock it.</summary>
    public bool IsLocked
    {
        get => _lock.Active;
        set
        {
            // Changes the look alone; the caller has to set Note to the unlock text.
            _lock.Active = _picture.Grey = value;
            _picture.Alpha = value ? 0.5f : 1;
        }
    }
}
