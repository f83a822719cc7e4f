using Duskroll.Battle.View;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shell;

/// <summary>A progress bar: the player's tank drives along it to a flag and leaves tracks.</summary>
public sealed class LoadingRoad : Widget
{
    private const float TankLength = 440;

    /// <summary>Length of the tank in metres; the rotation of its wheels follows from it.</summary>
    private const float Metres = 6.5f;

    private const float TrackStep = 16;

    private readonly ModelView _view = new()
    {
        Anchor = Anchor.BottomLeft, Size = new(TankLength, 300), Pivot = new(0, 0), Yaw = 90, Pitch = 0, StandsBelow = true,
        GoesAhead = true,
    };
    private readonly Image _dust = new(new("dusk/dust") { PointsAhead = true })
    {
        Anchor = Anchor.BottomLeft, Size = new(280, 70), Pivot = new(1, 0),
    };
    private readonly Label _percent = new(Look.Heading with { Size = 42 })
    {
        Anchor = Anchor.BottomLeft, Pivot = new(0.5f, 0), Wraps = false,
    };
    private TankModel? _tank;
    private float _driven;

    /// <summary>0 to 1. Never decreases until <see cref="Begin"/>.</summary>
    public float Progress { get; private set; }

    /// <summary>Resets the progress and shows the player's current tank.</summary>
    public void Begin()
    {
        (Progress, _driven) = (0, 0);
        _tank = _view.ShowOwnTank();
        Place();
    }

    public void DriveTo(float progress)
    {
        if (progress <= Progress)
            return;
        Progress = Maths.Clamp01(progress);
        Place();
    }

    protected override void Build() => Children =
    [
        new Image(new("dusk/flag")) { Anchor = Anchor.BottomRight, Size = new(80, 98) }, _dust, _view, _percent,
    ];

    protected override void Paint(Painter painter)
    {
        var (start, done, below) = (Rect.X, Rect.Width * Progress, Rect.Y);
        painter.Fill(new(start, below, Rect.Width, 5), Look.Ink.Fade(0.3f));
        // The bar ends below the tank, whose tail is at the start at 0 and whose nose is at the flag at 1.
        painter.Fill(new(start, below, done, 6), Look.AmberLight);
        for (var track = start; track < start + MathF.Min(done, Nose - TankLength + 120); track += TrackStep)
            painter.Line(new(track, below - 20), new(track + 6, below - 6), 8, Look.AmberDark.Fade(0.7f));
    }

    private float Nose => TankLength + ((Rect.Width - TankLength) * Progress);

    private void Place()
    {
        var nose = Nose;
        _view.Position = new(nose - TankLength, 4);
        _dust.Position = new(nose - TankLength + 90, 2);
        _dust.Alpha = MathF.Min(1, Progress * 8);
        _percent.Position = new(nose - 70, 190);
        _percent.Text = Wording.Percent(Progress);
        Turn((nose - _driven) / TankLength * Metres);
        _driven = nose;
        Repaint();
    }

    private void Turn(float metres)
    {
        if (_tank == null)
            return;
        foreach (var wheel in _tank.Wheels)
            wheel.Node.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, metres / wheel.Radius);
    }
}
