using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Changes the colour of the image on its object.</summary>
public sealed class ColorLerpAnim : Component
{
    private Image? _image;
    private float _time;

    public Color From { get; set; } = Color.White;

    public Color To { get; set; } = Color.White;

    public Curve Curve { get; set; } = TimedMotion.Straight;

    /// <summary>At the curve's end the object is switched off, and plays anew when it is switched on.</summary>
    public bool ResetWhenFinished { get; set; }

    protected override void OnCreated() => _image = Get<Image>();

    protected override void OnFrame()
    {
        _time += Clock.Delta;
        _image?.Color = Color.Lerp(From, To, Curve.At(_time));
        if (!ResetWhenFinished || _time < Curve.Length)
            return;
        _time = 0;
        Object.Active = false;
    }
}
