using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Place in a ranking; the first three have a gold, silver or bronze background.</summary>
public sealed class PlaceMark : Widget
{
    private static readonly Color[] _metals = [Look.Gold, new(0xC9D3D9), new(0xD0813F)];

    private readonly bool _isFramed;
    private readonly Label _number;

    /// <summary>The framed version is dark inside, for banners.</summary>
    public PlaceMark(float size = 44, bool isFramed = false)
    {
        _isFramed = isFramed;
        Size = new(size);
        Children = [_number = new Label(Look.Strong with { Size = size * (isFramed ? 0.44f : 0.5f), Weight = isFramed ? 800 : 700 })
        {
            Anchor = Anchor.Fill, Margins = new(-20, 0), Align = Anchor.Centre, Wraps = false,
        }];
    }

    /// <summary>Place from 1; 0 for unranked players.</summary>
    public int Place
    {
        get;
        set
        {
            field = value;
            _number.Text = value > 0 ? $"{value:N0}" : "–";
            _number.Color = _isFramed ? Look.Ink : HasMetal ? Look.OnGold : Look.Muted;
            Repaint();
        }
    }

    private bool HasMetal => Place >= 1 && Place <= _metals.Length;

    /// <summary>Gold, silver or bronze; grey for all other places.</summary>
    public static Color ColorOf(int place) => place >= 1 && place <= _metals.Length ? _metals[place - 1] : Look.Muted;

    protected override void Paint(Painter painter)
    {
        if (!HasMetal)
            return;
        Fill(painter, 0, ColorOf(Place));
        if (_isFramed)
            Fill(painter, 6, Look.Night);
    }

    /// <summary>Draws a square that stands on its corner.</summary>
    private void Fill(Painter painter, float inset, Color color)
    {
        var (centre, reach) = (Rect.Centre, (Rect.Width / 2) - inset);
        painter.PictureIn(
            [
                centre + new Vector2(0, reach), centre + new Vector2(reach, 0), centre - new Vector2(0, reach),
                centre - new Vector2(reach, 0),
            ],
            Rect, null, color);
    }
}
