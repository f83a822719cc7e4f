/*
 * Makes a picture button with a caption and an alert dot in either of two sizes. The children are
 * made in the constructor, not in Build, so Caption and HasAlert work at once, even in an object
 * initializer.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// A button that leads to another place: a picture, its name, and a red dot while something waits there.
public sealed class PlaceTile : Button
{
    private readonly Label _caption;
    /// <summary>
    /// Its pivot is its middle, 10 inside the corner; being 24 wide, it sticks out by 2. It is
    /// hidden until HasAlert is set.
    /// </summary>
    private readonly Image _alert;

    public PlaceTile(string icon, string caption, bool small = false) : base(Look.Tile)
    {
        Size = small ? new(190, 136) : new(220, 144);
        Children =
        [
            new Image(Icons.Get(icon)) { Anchor = Anchor.Fill, StopsPointer = false },
            _caption = new Label(caption, small ? Look.Caption with { Capitals = false, Spacing = 0, Color = Look.Ink } : Look.Value with { Size = 22, Capitals = true })
            {
                Anchor = Anchor.BottomEdge, Size = new(-16, 32), Position = new(0, small ? -1 : 9), Align = Anchor.Centre,
            },
            _alert = new Image { Anchor = Anchor.TopRight, Pivot = new(0.5f, 0.5f), Position = new(-10, -10), Size = new(24, 24), Picture = Icons.Get("alert"), StopsPointer = false, Active = false },
        ];
    }

    public string Caption
    {
        get => _caption.Text;
        set => _caption.Text = value;
    }

    public bool HasAlert
    {
        get => _alert.Active;
        set => _alert.Active = value;
    }
}
