using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Animates the colour of its object's image.</summary>
public sealed class ColorLerpAnim : Component
{
    private Image? _image;
    private float _time;

    public Color From { get; set; } = Color.White;

    public Color To { get; set; } = Color.White;

    public Curve Curve { get; set; } = TimedMotion.Straight;

    /// <summary>Whether the object is deactivated at the end; enabling it restarts the animation.</summary>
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
