/*
 * Steps through Messages, with _current as the position that the arrows and the routines share.
 * OnStart shows the first message; Next and Previous move the position and start ShowMessage,
 * which sets or animates the text and calls OnDisplay. For an automatic message it then waits and
 * calls Next itself, which continues the chain.
 */
using System.Collections;
using Duskroll.Core.Audio;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Sound;

namespace Duskroll.Ui.Unused;

/// <summary>Shows a sequence of messages.</summary>
public partial class MessageSequenceWindow : Window
{
    /// <summary>
    /// Grows from 0.7 to 1.08 at 60% of the time, then settles at 1.
    /// </summary>
    private readonly Curve _textScaleAnim = Curve.Smooth((0, 0.7f), (0.6f, 1.08f), (1, 1));
    private readonly float _textScaleAnimTime = 0.3f;
    private AudioSource? _audioSource;
    private int _current;

    public List<InfoMessage> Messages { get; } = [];

    /// <summary>Sound of animated messages.</summary>
    public AudioClipInfo? AudioClip { get; set; }

    public void Next() => Step(1);

    public void Previous() => Step(-1);

    public void Stop() => StopRoutines();

    protected override void OnCreated()
    {
        base.OnCreated();
        // The output group is read only here, so AudioClip has to be set before the window is
        // created.
        _audioSource = Object.Add(new AudioSource { Clip = AudioClip?.Clip, Group = AudioClip?.OutputAudioMixerGroup });
    }

    protected override void OnStart() => StartRoutine(ShowMessage());

    private void Leave()
    {
        // Stopped first, so that a waiting automatic message can't step on after the window was
        // left.
        Stop();
        Back();
    }

    private void Step(int by)
    {
        // The upper limit is Count, one past the last index: stepping there ends the sequence with
        // the label unchanged, and Previous then returns to the last message.
        _current = Math.Clamp(_current + by, 0, Messages.Count);
        StartRoutine(ShowMessage());
    }

    private IEnumerator ShowMessage()
    {
        // Also covers an empty list.
        if (_current >= Messages.Count)
            yield break;
        var message = Messages[_current];
        if (message.Animate)
            StartRoutine(AnimateText(message.Message));
        else
            (_messageLabel.Scale, _messageLabel.Text) = (1, message.Message);
        message.OnDisplay?.Invoke();
        if (!message.Auto)
            yield break;
        yield return Wait.Seconds(message.DisplayTime);
        Next();
    }

    private IEnumerator AnimateText(string text)
    {
        _messageLabel.Text = text;
        if (AudioClip is { } sound)
            _audioSource?.PlayOneShot(sound.Clip, sound.Volume);
        // Time is checked after scaling, so the last pass has a time above 1, such as 0.31 / 0.3 =
        // 1.03, and relies on the curve giving its end value there.
        for (float elapsed = 0, time = 0; time <= 1;)
        {
            elapsed += Clock.Delta;
            time = elapsed / _textScaleAnimTime;
            _messageLabel.Scale = _textScaleAnim.At(time);
            yield return Wait.EndOfFrame;
        }
    }
}
