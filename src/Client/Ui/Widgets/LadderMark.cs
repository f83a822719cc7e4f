using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A number on a ladder's line: the points that a step asks for.</summary>
public sealed class LadderMark : Panel
{
    private static readonly PanelStyle _reached = Look.Main.Panel with { Cut = 8 };
    private static readonly PanelStyle _open = Look.Field with { Cut = 8 };

    public LadderMark(string number, bool isReached) : base(isReached ? _reached : _open)
    {
        Size = new(100, 38);
        Children = [new Label(number, Look.Strong with { Size = 20, Weight = 700, Color = isReached ? Look.OnAmber : Look.Muted })
        {
            Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
        }];
    }
}
