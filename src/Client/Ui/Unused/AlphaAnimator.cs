/*
 * Drives the alpha of the collected materials through phases, each with its own State. OnStart
 * gathers the renderers, OnEnabled picks the first phase, and Advance then applies the alpha and
 * moves the time on with each frame. Disable and Destroy switch to the disappearing phase, whose
 * end deactivates or destroys the object; without that phase this happens at once.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;

namespace Duskroll.Ui.Unused;

/// <summary>Fades the materials of its object and children when they appear, while they are visible, and before they disappear.</summary>
public sealed class AlphaAnimator : Component
{
    /// <summary>
    /// The alpha is the material's own, read before any fading, so that repeated fades multiply the
    /// same base instead of each other's results.
    /// </summary>
    private readonly List<(Renderer Renderer, float Alpha)> _renderers = [];
    private Phase _currentState = Phase.Idle;
    private float _time;
    private bool _toDestroy;
    /// <summary>
    /// Set once the renderers are known; until then Advance returns early, so no phase loses time
    /// before it can be seen.
    /// </summary>
    private bool _collected;

    private enum Phase { Idle = -1, Appearing = 0, Looping = 1, Disappearing = 2 }

    public State WhenEnabled { get; set; } = new();

    public State WhileThere { get; set; } = new();

    public State WhenDisabled { get; set; } = new();

    /// <summary>Name of the materials' colour property.</summary>
    public string ShaderColorParamName { get; set; } = "_Color";

    /// <summary>Fades out and then deactivates the object.</summary>
    public void Disable() => Leave(destroys: false);

    /// <summary>
    /// Hides the inherited method, so a call through a Component reference doesn't start this fade.
    /// </summary>
    public new void Destroy() => Leave(destroys: true);

    protected override void OnStart()
    {
        foreach (var renderer in GetAllBelow<Renderer>(inactive: true))
        {
            if (renderer.Material?.Has(ShaderColorParamName) == true)
                _renderers.Add((renderer, renderer.OwnMaterial()!.GetColor(ShaderColorParamName).A));
        }
        _collected = true;
        if (!WhenEnabled.Enable)
            _currentState = Phase.Looping;
    }

    protected override void OnEnabled()
    {
        _currentState = WhenEnabled.Enable ? Phase.Appearing : WhileThere.Enable ? Phase.Looping : Phase.Idle;
        _time = 0;
        Advance();
    }

    protected override void OnFrame() => Advance();

    protected override void OnDisabled()
    {
        (_currentState, _time) = (Phase.Appearing, 0);
        // Gives the materials their own alpha back, so a finished fade-out doesn't remain in them.
        SetAlpha(1);
    }

    private void Leave(bool destroys)
    {
        if (!WhenDisabled.Enable)
            End(destroys);
        else
            (_currentState, _time, _toDestroy) = (Phase.Disappearing, 0, destroys);
    }

    private void End(bool destroys)
    {
        if (destroys)
            Object.Destroy();
        else
            Object.Active = false;
    }

    private void Advance()
    {
        if (!_collected)
            return;
        var state = _currentState switch
        {
            Phase.Appearing => WhenEnabled,
            Phase.Looping => WhileThere,
            Phase.Disappearing => WhenDisabled,
            _ => null,
        };
        SetAlpha(state == null ? 1 : Maths.Lerp(state.Alpha1, state.Alpha2, state.Curve.At(Maths.Clamp01(_time))));
        if (state == null)
            return;
        // Without a loop phase the state stays Appearing, and the clamped time holds the alpha at
        // the curve's end.
        if (_currentState == Phase.Appearing && _time > 1 && WhileThere.Enable)
        {
            (_currentState, _time) = (Phase.Looping, 0);
            return;
        }
        _time += state.Speed * Clock.Delta;
        // Wraps in both directions, as a negative Speed runs the loop backwards: 1.05 becomes 0,
        // and -0.05 becomes 1.
        if (_currentState == Phase.Looping)
            _time = _time > 1 ? 0 : _time < 0 ? 1 : _time;
        else if (_currentState == Phase.Disappearing && _time > 1)
            End(_toDestroy);
    }

    private void SetAlpha(float alpha)
    {
        foreach (var (renderer, own) in _renderers)
        {
            // Skips renderers destroyed since OnStart. An own alpha of 0.5 with a factor of 0.4
            // gives 0.2.
            if (renderer.Exists() && renderer.Material is { } material)
                material.SetColor(ShaderColorParamName, material.GetColor(ShaderColorParamName).Fade(own * alpha));
        }
    }

    /// <summary>Settings for one phase of the animation.</summary>
    public sealed class State
    {
        /// <summary>Whether the phase is used.</summary>
        public bool Enable { get; set; }

        public Curve Curve { get; set; } = TimedMotion.Straight;

        /// <summary>Progress per second.</summary>
        public float Speed { get; set; } = 1;

        /// <summary>Factors for the materials' alpha at curve values 0 and 1.</summary>
        public float Alpha1 { get; set; } = 1;

        public float Alpha2 { get; set; } = 1;
    }
}
