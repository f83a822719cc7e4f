/*
 * Builds coloured edge panels that stay transparent until Hit or Warn plays a clip on them. Both
 * clips run on one AnimationPlayer, which Build creates with the panels, so Build must have run
 * before either call. Each clip ends at opacity 0, so no separate hiding step is needed.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Red flash at the screen edges after a hit; a warning only colours the upper edge.</summary>
public sealed class HitFlash : Widget
{
    private const float Depth = 170;

    private readonly AnimationClip _hit;
    private readonly AnimationClip _warning;
    private AnimationPlayer _animator = null!;
    private Widget _hitEdges = null!;
    private Widget _warningEdge = null!;

    public HitFlash()
    {
        // The lambdas read the widget fields when the clip plays, so clips can be made before
        // Build fills those fields. The step at 0 s clears the amber edge: a hit that interrupts a
        // warning at 0.1 s would otherwise leave it at 0.5.
        _hit = new("Hit")
        {
            { Curve.Smooth((0, 0), (0.05f, 1), (0.5f, 0)), alpha => _hitEdges.Alpha = alpha },
            { 0f, () => _warningEdge.Alpha = 0 },
        };
        _warning = new("Warning") { { Curve.Smooth((0, 0), (0.1f, 0.5f), (0.7f, 0)), alpha => _warningEdge.Alpha = alpha } };
    }

    public void Hit() => _animator.Play(_hit);

    /// <summary>
    /// A warning during a running clip, even another warning, is dropped and not postponed.
    /// </summary>
    public void Warn()
    {
        // A hit has priority.
        if (!_animator.IsPlaying)
            _animator.Play(_warning);
    }

    protected override void Build()
    {
        var fromTop = new PanelStyle(Look.Bad.Fade(0.5f), Look.Bad.Fade(0));
        Anchor = Anchor.Fill;
        Children =
        [
            _warningEdge = Edge(Anchor.TopEdge, new PanelStyle(Look.Amber.Fade(0.5f), Look.Amber.Fade(0))),
            _hitEdges = new Widget
            {
                Anchor = Anchor.Fill, Alpha = 0, Children =
                [
                    Edge(Anchor.TopEdge, fromTop), Edge(Anchor.BottomEdge, new PanelStyle(fromTop.Bottom, fromTop.Top)),
                    Side(Anchor.Left, 90), Side(Anchor.Right, -90),
                ],
            },
        ];
        _warningEdge.Alpha = 0;
        Components.Add(_animator = new AnimationPlayer());

        static Panel Edge(Anchor anchor, PanelStyle style) => new(style) { Anchor = anchor, Height = Depth, StopsPointer = false };

        // Turned by 90 degrees, the 2600 length runs along the side of the screen and Depth
        // reaches inwards.
        Panel Side(Anchor anchor, float angle) =>
            new(fromTop) { Anchor = anchor, Pivot = new(0.5f, 1), Size = new(2600, Depth), Angle = angle, StopsPointer = false };
    }
}
