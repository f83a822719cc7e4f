/*
 * Covers the screen with a black image whose opacity a routine animates in unscaled time. Cover
 * and both fades stop the running routine first, so the latest call wins. After a fade to black
 * the image stays on and blocks the pointer; after a fade back it is disabled.
 */
using System.Collections;
using Duskroll.Engine.Interface;

namespace Duskroll.Core;

/// <summary>Fades the screen to black and back.</summary>
public sealed class ScreenOverlay : Component
{
    private static readonly Color _transparent = Color.Black.Fade(0);

    private Image _image = null!;
    /// <summary>
    /// Infinity means that no fade is under way, which makes IsFading false.
    /// </summary>
    private float _currentTime = float.PositiveInfinity;

    /// <summary>Duration of a fade in real time, in seconds.</summary>
    public float FadeTime { get; set; } = 1;

    public Color Color
    {
        get => _image.Color;
        set => _image.Color = value;
    }

    /// <summary>Makes the screen black at once.</summary>
    public void Cover()
    {
        StopRoutines();
        _currentTime = float.PositiveInfinity;
        _image.Enabled = _image.StopsPointer = true;
        Color = Color.Black;
    }

    public Routine FadeToBlack() => Fade(_transparent, Color.Black, staysOn: true);

    public Routine FadeFromBlack() => Fade(Color.Black, _transparent, staysOn: false);

    public bool IsFading() => _currentTime <= FadeTime;

    protected override void Build() => _image = Object.Add(new Image { Anchor = Anchor.Fill, Color = _transparent, Enabled = false });

    private Routine Fade(Color from, Color to, bool staysOn)
    {
        StopRoutines();
        _currentTime = 0;
        _image.Enabled = true;
        // While fading in, the widgets below can already be clicked.
        _image.StopsPointer = staysOn;
        return StartRoutine(Run());

        IEnumerator Run()
        {
            for (; IsFading(); _currentTime += Clock.UnscaledDelta)
            {
                Color = Color.Lerp(from, to, _currentTime / FadeTime);
                yield return null;
            }
            // The loop can end without drawing the end colour: with a FadeTime of 1 and frames of
            // 0.4 it draws 0, 0.4 and 0.8, then stops at 1.2.
            Color = to;
            _image.Enabled = staysOn;
        }
    }
}
