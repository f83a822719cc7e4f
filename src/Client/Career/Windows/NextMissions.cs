using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>The free room below the remaining missions, with the time until new ones fill it.</summary>
public sealed class NextMissions : Panel
{
    private static readonly PanelStyle _ground = new(Look.Night.Fade(0.4f));

    private readonly Image _tick = new(Icons.Get("tick")) { Size = new(140), Color = Look.Good, StopsPointer = false };
    private readonly Label _done = new(Texts.AllDone, Look.Heading with { Size = 40 }) { Wraps = false };
    private readonly Countdown _time = new(Look.Note) { Words = Texts.NewOnesIn, Wraps = false };

    public NextMissions() : base(_ground)
    {
        (Anchor, StopsPointer) = (Anchor.Fill, false);
        Children =
        [
            new VerticalLayout
            {
                Anchor = Anchor.Fill, Spacing = 10, Align = Anchor.Centre, Stretch = false, Children = [_tick, _done, _time],
            },
        ];
    }

    /// <summary>When new missions come; null when none do.</summary>
    public DateTime? Until { get => _time.Until; set => _time.Until = value; }

    /// <summary>Whether no mission is left.</summary>
    public bool IsAllDone { set => _tick.Active = _done.Active = value; }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        painter.DashedFrame(Rect.Inset(1), Look.Line);
    }
}
