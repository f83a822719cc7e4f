/*
 * Fades between transparent and the look captured on the first enable, with one colour driving
 * either an image or a widget's alpha. Each enable clears the object and fades it in; FadeOut runs
 * only when called.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Fades in its object when it is enabled: images by their colour, others by their alpha.</summary>
public sealed class FadeInOnEnable : TimedMotion
{
    private Image? _image;
    private Widget? _group;
    private Color _original;

    public Curve Curve { get; set; } = Straight;

    public void FadeIn() => Fade(Color.Clear, _original);

    public void FadeOut() => Fade(_original, Color.Clear);

    protected override void OnEnabled()
    {
        // Captured once, since a later enable may find the object partly faded and would take that
        // for its original look.
        if (_image == null && _group == null)
        {
            _image = Get<Image>();
            _group = _image == null ? Get<Widget>() : null;
            // A widget's alpha of 0.8 becomes a clear colour with alpha 0.8, so both kinds share
            // the same interpolation.
            _original = _image?.Color ?? Color.Clear.Fade(_group?.Alpha ?? 1);
        }
        Apply(Color.Clear);
        FadeIn();
    }

    private void Fade(Color from, Color to) => Run(progress => Apply(Color.Lerp(from, to, Curve.At(progress))), stopsAtOne: true);

    private void Apply(Color color)
    {
        _group?.Alpha = color.A;
        _image?.Color = color;
    }
}
