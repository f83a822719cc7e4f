using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui;

/// <summary>Blocks the menus during an operation that must not be interrupted, then shows its result without blocking.</summary>
public sealed class Processing : Widget
{
    private const int InFrontOfWindows = 190;
    private const float TurnsASecond = 0.8f;
    private const float Radius = 26;

    private Panel _ground = null!;
    private Panel _plate = null!;
    private Label _label = null!;
    private float _turn;

    /// <summary>The instance of the current host.</summary>
    public static Processing Current => Host.Current.Get<Overlay>().Processing;

    public void Show(string message)
    {
        _label.Text = message;
        _ground.Active = Active = true;
        (_plate.Anchor, _plate.Position, _plate.Size) = (Anchor.Centre, default, new(520, 190));
    }

    /// <summary>Shows the result and hides after <paramref name="time"/> seconds. This can't be cancelled: a message shown in the meantime
    /// is hidden, too.</summary>
    public void Hide(string message, float time)
    {
        _label.Text = message;
        _ground.Active = false;
        // At the top, over the title of the window.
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

    /// <summary>Creates the overlay when it is first used.</summary>
    private sealed class Overlay
    {
        public Overlay() =>
            Host.Current.Scenes.Lasting.Add(new Canvas { Order = InFrontOfWindows, TakesKeys = false, Children = [Processing] });

        public Processing Processing { get; } = new();
    }
}
