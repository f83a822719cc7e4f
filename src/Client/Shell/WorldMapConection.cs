/*
 * Animates a fixed set of points that each brighten and fade along one shared curve. OnCreated
 * places them once; OnFrame starts one dark point per interval, advances the lit ones and asks for
 * a repaint, and Paint only reads the state. An interval of 0.2 s and a curve of 3.2 s keep about
 * 16 of the 26 points lit, so LightOne normally finds a dark one.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Shell;

/// <summary>Lights in the night sky that appear and fade one after the other, for the other players.</summary>
public sealed class WorldMapConection : Widget
{
    private const int Lights = 26;

    /// <summary>Seconds until the next light appears.</summary>
    private const float StartInterval = 0.2f;

    /// <summary>Random variation of a light's speed, as a fraction.</summary>
    private const float SpeedVariation = 0.1f;

    /// <summary>
    /// Opacity by seconds since the light started: full at 0.7, a dip at 1.2, a second glow at 1.8,
    /// gone at 3.2.
    /// </summary>
    private static readonly Curve _animationCurve = Curve.Linear((0, 0), (0.7f, 1), (1.2f, 0.55f), (1.8f, 0.9f), (3.2f, 0));
    private static readonly Color _light = new(0xDFE8F2);

    private readonly WorldMapPoint[] _points = new WorldMapPoint[Lights];
    private float _globalTimer;

    protected override void OnCreated()
    {
        for (var i = 0; i < Lights; i++)
            _points[i].Place = new(Host.Random.Range(0f, 1f), Host.Random.Range(0f, 1f));
    }

    protected override void OnFrame()
    {
        // While invisible, all timers stand still, so the lights resume where they stopped.
        if (Alpha <= 0)
            return;
        _globalTimer += Clock.UnscaledDelta;
        if (_globalTimer > StartInterval)
        {
            _globalTimer = 0;
            LightOne();
        }
        // By reference, since the points are structs: changes to a copy would be lost.
        foreach (ref var point in _points.AsSpan())
        {
            if (!point.State)
                continue;
            point.Timer += Clock.UnscaledDelta * (1 + Host.Random.Range(-SpeedVariation, SpeedVariation));
            // The timer returns to 0 so that the point's next turn starts at the beginning of the
            // curve.
            if (point.Timer > _animationCurve.Length)
                (point.State, point.Timer) = (false, 0);
        }
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        foreach (var point in _points)
        {
            if (point.State)
                painter.Arc(Rect.At(point.Place), 1.4f, 2.8f, 0, 360, _light.Fade(_animationCurve.At(point.Timer)));
        }
    }

    /// <summary>Lights a random dark point, if there is one.</summary>
    private void LightOne()
    {
        var dark = 0;
        foreach (var point in _points)
            dark += point.State ? 0 : 1;
        if (dark == 0)
            return;
        var chosen = Host.Random.Range(0, dark);
        foreach (ref var point in _points.AsSpan())
        {
            // The countdown runs only on dark points, because && skips it for lit ones. With
            // chosen = 1 the first dark point lowers it to 0 and the second is lit; after that it
            // is negative and matches no more.
            if (!point.State && chosen-- == 0)
                point.State = true;
        }
    }

    private struct WorldMapPoint
    {
        public Vector2 Place;
        public float Timer;
        public bool State;
    }
}
