using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui;

/// <summary>Lies over the menus while something must run undisturbed, and says at last how it ended. The outcome is only read: it
/// stands in nobody's way.</summary>
public sealed class Processing : Widget
{
    private const int InFrontOfWindows = 190;
    private const float TurnsASecond = 0.8f;
    private const float Radius = 26;

    private Panel _ground = null!;
    private Panel _plate = null!;
    private Label _label = null!;
    private float _turn;

    /// <summary>The one of this run.</summary>
    public static Processing Current => Host.Current.Get<Overlay>().Processing;

    public void Show(string message)
    {
        _label.Text = message;
        _ground.Active = Active = true;
        (_plate.Anchor, _plate.Position, _plate.Size) = (Anchor.Centre, default, new(520, 190));
    }

    /// <summary>Nothing calls this off: what is shown again in the meantime goes, too.</summary>
    public void Hide(string message, float time)
    {
        _label.Text = message;
        _ground.Active = false;
        // Where the window's title stands, which nobody needs now.
        (_plate.Anchor, _plate.Position, _plate.Size) = (Anchor.Top, new(0, -18), new(520, 76));
        if (Active)
            After(time, Hide);
    }

    public void Hide() => Active = false;

    protected override void Build()
    {
        (Anchor, Active) = (Anchor.Fill, false);
        Children =
        [
            _ground = new Panel(new PanelStyle(Look.Dim)) { Anchor = Anchor.Fill, Margins = new(-600) },
            _plate = new Panel(Look.Window)
            {
                StopsPointer = false,
                Children = [_label = new Label(Look.Strong)
                {
                    Anchor = Anchor.BottomEdge, Margins = new(30, 0, 30, 13), Height = 50, Align = Anchor.Centre,
                }],
            },
        ];
    }

    protected override void OnFrame()
    {
        if (!_ground.Active)
            return;
        _turn = (_turn + (Clock.UnscaledDelta * TurnsASecond)) % 1;
        Repaint();
    }

    protected override void PaintOver(Painter painter)
    {
        if (_ground.Active)
            painter.Arc(Rect.Centre + new Vector2(0, 24), Radius, 5, _turn * 360, (_turn * 360) + 100, Look.Ink);
        base.PaintOver(painter);
    }

    /// <summary>Made when something first takes its time.</summary>
    private sealed class Overlay
    {
        public Overlay() =>
            Host.Current.Scenes.Lasting.Add(new Canvas { Order = InFrontOfWindows, TakesKeys = false, Children = [Processing] });

        public Processing Processing { get; } = new();
    }
}
