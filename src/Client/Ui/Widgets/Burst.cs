/*
 * Throws a burst of small pictures outwards from the widget's centre. Play adds pieces with random
 * direction, speed, size and lifetime; OnFrame only ages them and drops the expired ones, and
 * Paint computes each place afresh from the age. No position is stored, so changes to the motion
 * belong in Paint.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Particle burst: sparks, dust or coins that fly away from the centre.</summary>
public sealed class Burst(Picture? picture = null) : Widget
{
    private const int MaxPieces = 160;

    private static readonly Picture _spot = Icons.Get("glow");

    private readonly Picture _picture = picture ?? _spot;
    private readonly List<Piece> _pieces = new(MaxPieces);

    public Color Color { get; init; } = Look.AmberLight;

    /// <summary>Minimum and maximum initial speed in units per second.</summary>
    public Vector2 Speed { get; init; } = new(300, 1400);

    /// <summary>Range of directions in degrees, counterclockwise from the right.</summary>
    public Vector2 Slice { get; init; } = new(0, 360);

    public float Gravity { get; init; } = 900;

    /// <summary>Air resistance per second.</summary>
    public float Drag { get; init; } = 2;

    public Vector2 Sizes { get; init; } = new(10, 34);

    /// <summary>Relative growth of a particle over its lifetime.</summary>
    public float Growth { get; init; } = 0.3f;

    /// <summary>Maximum lifetime in seconds.</summary>
    public float Life { get; init; } = 0.9f;

    public void Play(int count)
    {
        var random = Host.Random;
        // Pieces still flying count towards MaxPieces, so a second call may add fewer than count,
        // or none.
        for (var i = 0; i < count && _pieces.Count < MaxPieces; i++)
        {
            var (sin, cos) = MathF.SinCos(random.Range(Slice.X, Slice.Y) * Maths.ToRadians);
            _pieces.Add(new(
                new Vector2(cos, sin) * random.Range(Speed.X, Speed.Y), random.Range(Sizes.X, Sizes.Y), Life * random.Range(0.5f, 1f), 0));
        }
        Repaint();
    }

    /// <summary>
    /// A widget that is enabled again starts empty instead of resuming an old burst.
    /// </summary>
    protected override void OnDisabled() => _pieces.Clear();

    protected override void OnFrame()
    {
        if (_pieces.Count == 0)
            return;
        // Runs backwards because RemoveAt shifts the later pieces down, and those have already
        // been aged.
        for (var i = _pieces.Count - 1; i >= 0; i--)
        {
            var piece = _pieces[i] with { Age = _pieces[i].Age + Clock.UnscaledDelta };
            if (piece.Age < piece.Life)
                _pieces[i] = piece;
            else
                _pieces.RemoveAt(i);
        }
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        foreach (var (way, size, life, age) in _pieces)
        {
            var part = age / life;
            // Integrates a speed that decays with Drag, so Drag must not be 0. With the defaults,
            // a piece of speed 1000 is 417 units out after 0.9 seconds, and gravity has pulled it
            // down by 364.5.
            var place = Rect.Centre + (way * ((1 - MathF.Exp(-Drag * age)) / Drag)) - new Vector2(0, Gravity * age * age / 2);
            // Growth is the size factor at the end of life: 0.3 shrinks a piece of 30 to 9.
            var half = new Vector2(size * Maths.Lerp(1, Growth, part) / 2);
            painter.Picture(Rect.Between(place - half, place + half), _picture, Color.Fade(Color.A * (1 - (part * part))));
        }
    }

    private readonly record struct Piece(Vector2 Way, float Size, float Life, float Age);
}
