using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// <summary>Faint mark where a turning gun will stop: the view turns at once, and the gun at its own speed. Disappears under the sight when
/// that has arrived.</summary>
public sealed class FixedSight(SightAim sight) : Widget
{
    private const float MaxAlpha = 0.85f;

    /// <summary>Distances in pixels to the sight between which the mark appears.</summary>
    private const float Near = 30;
    private const float Far = 60;

    private TankController? _tank;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Meshes;

    public void SetUp(TankController tank) => _tank = tank;

    protected override void Build() => (Size, StopsPointer) = (new(48), false);

    protected override void OnAfterFrame()
    {
        if (!_tank.Exists() || _tank.ScopeActive || !sight.InView || Camera.Main is not { } camera)
        {
            Alpha = 0;
            return;
        }
        var place = camera.WorldToScreen(_tank.FindOpenAim(Vector3.Normalize(camera.Object.Forward with { Y = 0 })));
        Object.Position = new(MathF.Round(place.X), MathF.Round(place.Y), 0);
        var way = MathF.Abs(place.X - sight.Object.Position.X);
        Alpha = MaxAlpha * Maths.Clamp01((way - Near) / (Far - Near));
    }

    protected override void Paint(Painter painter)
    {
        Paint(painter, Look.Night.Fade(0.6f), 1.5f);
        Paint(painter, Look.Ink, 0);
    }

    private static void Paint(Painter painter, Color color, float edge)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            painter.Line(new(side * (22 + edge), 0), new(side * (10 - edge), 0), 3 + (2 * edge), color);
            painter.Line(new(0, side * (22 + edge)), new(0, side * (10 - edge)), 3 + (2 * edge), color);
        }
    }
}
