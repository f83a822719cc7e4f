/*
 * Looks at the input controller frame by frame and ticks a row once it sees the matching action; a
 * shot is reported from outside through NoteShot instead. Both ways end in Mark, which can bring
 * forward _goneAt, the moment at which OnFrame hides the panel.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// Tells newcomers how a tank is driven, ticks off what they have done, and goes when they know enough.
public sealed class ControlsHint(InputController input, bool isTouch) : Panel(Look.BattlePlate with { TopLine = 4, TopLineColor = Look.Amber })
{
    private const float LongestTime = 40;
    private const float TimeToGo = 2;

    private readonly ControlRow[] _rows = ControlRow.OfTank(isTouch);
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
            new VerticalLayout { Anchor = Anchor.Fill, Margins = new(20, 52, 20, 12), Spacing = 6, Children = _rows },
        ];
    }

    protected override void OnFrame()
    {
        _time += Clock.Delta;
        if (input.JoystickValue != Vector2.Zero)
            Mark(0);
        // The angle of the first frame is the measure, so a turret that starts out turned is not
        // taken for one that was moved.
        _firstAngle ??= input.TurretRotation;
        if (MathF.Abs(input.TurretRotation - _firstAngle.Value) > 4)
            Mark(1);
        if (input.ScopeActive)
            Mark(3);
        // The last second fades: with _goneAt at 12, alpha is 0.5 at 11.5.
        Alpha = Maths.Clamp01(_goneAt - _time);
        Active = _time < _goneAt;
    }

    // Rows are found by their place, and the scope's must stay the last. Finishing the others at
    // 10 sets the end to 12; at 39 it stays 40.
    private void Mark(int row)
    {
        if (_rows[row].IsDone)
            return;
        _rows[row].IsDone = true;
        // The scope can wait.
        if (_rows.All(r => r.IsDone || r == _rows[^1]))
            _goneAt = MathF.Min(_goneAt, _time + TimeToGo);
    }
}
