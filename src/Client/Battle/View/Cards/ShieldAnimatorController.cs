/*
 * Scales a shield bubble with a small state machine and one curve. Open runs the timer up from 0
 * to the curve's end, while Close and Hide set it to the end and let OnFrame count it down. At
 * zero both lead to Deactivated, but Close also destroys the object. Open is accepted only from
 * Deactivated or Hiding, so a closing shield cannot be reopened.
 */
using Duskroll.Core.Audio;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Cards;

/// <summary>Opens and closes a shield bubble with a scaling animation.</summary>
public sealed class ShieldAnimatorController(MeshRenderer bubble) : Component
{
    /// <summary>Scale over the seconds of opening; played backwards for closing.</summary>
    private static readonly Curve _stateChangeCurve = Curve.Smooth((0, 0), (0.2f, 1.1f), (0.3f, 0.97f), (0.38f, 1));

    private ShieldAnimatorState _state;
    private AudioSource? _audioSource;
    private float _finalSize;
    private float _timer;

    public enum ShieldAnimatorState { Deactivated, Opening, Active, Closing, Hiding }

    public MeshRenderer Bubble => bubble;

    private bool IsOpen => _state is ShieldAnimatorState.Opening or ShieldAnimatorState.Active;

    public void Open(float finalSize)
    {
        if (_state is not (ShieldAnimatorState.Deactivated or ShieldAnimatorState.Hiding))
            return;
        (_state, _timer, _finalSize) = (ShieldAnimatorState.Opening, 0, finalSize);
        Play("shield-opens");
    }

    /// <summary>Closes the shield for good.</summary>
    public void Close()
    {
        if (!IsOpen)
            return;
        (_state, _timer) = (ShieldAnimatorState.Closing, _stateChangeCurve.Length);
        Play("shield-closes");
    }

    /// <summary>Closes the shield until it is opened again.</summary>
    public void Hide()
    {
        if (IsOpen)
            (_state, _timer) = (ShieldAnimatorState.Hiding, _stateChangeCurve.Length);
    }

    protected override void Build()
    {
        Object.AddChild(bubble.Object);
        // Keeps the bubble unseen until Open, since OnFrame leaves the scale alone while
        // deactivated.
        Object.LocalScale = Vector3.Zero;
    }

    protected override void OnFrame()
    {
        if (_state is ShieldAnimatorState.Deactivated or ShieldAnimatorState.Active)
            return;
        _timer += IsOpen ? Clock.Delta : -Clock.Delta;
        // With a final size of 5, the bubble overshoots to 5.5 at 0.2 seconds and settles at 5
        // after 0.38. The lower bound prevents a negative scale, which would turn the bubble
        // inside out.
        Object.LocalScale = new Vector3(_finalSize * MathF.Max(0, _stateChangeCurve.At(_timer)));
        if (_state == ShieldAnimatorState.Opening && _timer >= _stateChangeCurve.Length)
            _state = ShieldAnimatorState.Active;
        if (IsOpen || _timer > 0)
            return;
        if (_state == ShieldAnimatorState.Closing)
            Object.Destroy();
        _state = ShieldAnimatorState.Deactivated;
    }

    private void Play(string sound)
    {
        var sounds = BattleSounds.Current;
        // The source is created once and only its clip is exchanged, so the closing sound takes
        // over from the opening one.
        _audioSource ??= Object.CreateAudioSource(sounds.Get(sound, sounds.World));
        _audioSource.Clip = sounds.Get(sound, sounds.World).Clip;
        _audioSource.Play();
    }
}
