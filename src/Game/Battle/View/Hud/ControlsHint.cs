using Duskroll.Battle.Sim;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// Tells newcomers how a tank is driven, ticks off what they have done, and goes when they know enough.
public sealed class ControlsHint(InputController input, bool isTouch) : Panel(Look.BattlePlate with { TopLine = 4, TopLineColor = Look.Amber })
{
    private const float LongestTime = 40;
    private const float TimeToGo = 2;

    private readonly List<(Image Tick, Panel Key)> _rows = [];
    private float _time;
    private float _goneAt = LongestTime;
    private float? _firstAngle;

    /// The player's gun was fired.
    public void NoteShot() => Mark(2);

    protected override void Build()
    {
        StopsPointer = false;
        Size = new(470, 300);
        Children =
        [
            new Label(Texts.ControlsTitle, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(24, -18) },
            new VerticalLayout
            {
                Anchor = Anchor.Fill, Margins = new(20, 52, 20, 12), Spacing = 6, Children =
                [
                    MakeRow(isTouch ? Texts.DriveTouch : Texts.DriveKeys, Texts.Drive), MakeRow(isTouch ? Texts.TurnTouch : Texts.TurnKeys, Texts.Turn),
                    MakeRow(isTouch ? Texts.FireTouch : Texts.FireKeys, Texts.Fire), MakeRow(isTouch ? Texts.ZoomTouch : Texts.ZoomKeys, Texts.Zoom),
                ],
            },
        ];
    }

    protected override void OnFrame()
    {
        _time += Clock.Delta;
        if (input.JoystickValue != Vector2.Zero)
            Mark(0);
        _firstAngle ??= input.TurretRotation;
        if (MathF.Abs(input.TurretRotation - _firstAngle.Value) > 4)
            Mark(1);
        if (input.ScopeActive)
            Mark(3);
        Alpha = Maths.Clamp01(_goneAt - _time);
        Active = _time < _goneAt;
    }

    private void Mark(int row)
    {
        if (_rows[row].Tick.Active)
            return;
        _rows[row].Tick.Active = true;
        _rows[row].Key.Tint = Color.White.Fade(0.5f);
        // The scope can wait.
        if (_rows.TrueForAll(r => r.Tick.Active || r == _rows[^1]))
            _goneAt = MathF.Min(_goneAt, _time + TimeToGo);
    }

    private Widget MakeRow(string keys, string what)
    {
        var tick = new Image(Ui.Icons.Get("selected")) { Anchor = Anchor.Right, Size = new(30), StopsPointer = false, Active = false };
        var key = new Panel(Look.Icon.Panel)
        {
            Anchor = Anchor.Left, Size = new(172, 46), StopsPointer = false, Children = [new Label(keys, Look.Strong with { Size = 21 }) { Anchor = Anchor.Fill, Margins = new(8, 0), Align = Anchor.Centre }],
        };
        _rows.Add((tick, key));
        return new Widget { Height = 52, Children = [key, new Label(what, Look.Body) { Anchor = Anchor.Fill, Margins = new(190, 0, 40, 0) }, tick] };
    }
}
