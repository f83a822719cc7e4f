/*
 * Draws a step as a plate with an icon, muted at first, highlighted by Begin and turned into a
 * tick by Complete. Begin belongs before Complete, because it does not bring the icon back.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Mark of an onboarding step: pending, active or done.</summary>
public sealed class StepMark : Panel
{
    /// <summary>
    /// Both styles are shared by all marks, so a mark replaces its Style and must not alter it.
    /// </summary>
    private static readonly PanelStyle _toCome = new(Look.Night.Fade(0.55f)) { Cut = 7, Border = 2, BorderColor = Look.Muted.Fade(0.6f) };
    private static readonly PanelStyle _now = new(Look.Night.Fade(0.9f)) { Cut = 7, Border = 4, BorderColor = Look.Amber };

    private readonly Image _sign;

    public StepMark(string icon, float size = 28) : base(_toCome)
    {
        (Size, StopsPointer) = (new(44), false);
        Children = [_sign = new Image(Icons.Get(icon)) { Size = new(size), Color = Look.Muted, StopsPointer = false }];
    }

    /// <summary>Marks the step as active.</summary>
    public void Begin()
    {
        Style = _now;
        _sign.Color = Look.AmberLight;
    }

    public void Complete(Color color)
    {
        Style = new(color) { Cut = 7 };
        (_sign.Picture, _sign.Color, _sign.Size) = (Icons.Get("tick"), Look.OnAmber, new(32));
    }
}
