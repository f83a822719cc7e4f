/*
 * Flashes four red strips along the edges of the view. Hit plays a clip whose curve drives the
 * alpha of the whole widget through Fade, up to 1 at 0.05 s and back to 0 at 0.5 s. Build makes
 * the strips and the player, so it has to run before Hit.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// Reddens the edges of the view for a moment.
public sealed class HitFlash : Widget
{
    private const float Depth = 170;

    private readonly AnimationClip _hit;
    private AnimationPlayer _animator = null!;

    public HitFlash() => _hit = new("Hit") { { Curve.Smooth((0, 0), (0.05f, 1), (0.5f, 0)), Fade } };

    public void Hit() => _animator.Play(_hit);

    protected override void Build()
    {
        var fromTop = new PanelStyle(Look.Bad.Fade(0.5f), Look.Bad.Fade(0));
        Anchor = Anchor.Fill;
        // Clear at rest; the strips are there all the time, and the clip only changes this alpha.
        Alpha = 0;
        Children =
        [
            Edge(Anchor.TopEdge, fromTop), Edge(Anchor.BottomEdge, new PanelStyle(fromTop.Bottom, fromTop.Top)),
            Side(Anchor.Left, 90), Side(Anchor.Right, -90),
        ];
        Components.Add(_animator = new AnimationPlayer());

        static Panel Edge(Anchor anchor, PanelStyle style) => new(style) { Anchor = anchor, Height = Depth, StopsPointer = false };

        // The top strip, turned by a quarter about its outer edge, so its 2600 of width runs along
        // the height of the view.
        Panel Side(Anchor anchor, float angle) =>
            new(fromTop) { Anchor = anchor, Pivot = new(0.5f, 1), Size = new(2600, Depth), Angle = angle, StopsPointer = false };
    }

    private void Fade(float alpha) => Alpha = alpha;
}
