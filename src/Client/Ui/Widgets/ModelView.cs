using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;

namespace Duskroll.Ui.Widgets;

/// <summary>The thing itself as part of the interface: a tank on its card, a crate over the edge of its window. It is as large as the
/// rectangle allows, and can be turned by hand.</summary>
public sealed class ModelView : Widget, IDragChoice, IDrag
{
    private const float DegreesAUnit = 0.4f;

    private readonly SceneObject _stand = new("Stand");
    private SceneObject? _model;
    private Bounds? _room;
    private bool _isStale;

    public ModelView()
    {
        (Size, KeepsSides) = (new(300, 200), true);
        Object.AddChild(_stand);
    }

    /// <summary>What is shown; the one before it is destroyed.</summary>
    public SceneObject? Model
    {
        get => _model;
        set
        {
            if (_model == value)
                return;
            _model?.Destroy();
            (_model, _room) = (value, null);
            if (value != null)
                _stand.AddChild(value);
            _isStale = true;
        }
    }

    /// <summary>Degrees about the vertical; at 0 it shows its back.</summary>
    public float Yaw { get; set => Turn(ref field, value); } = 130;

    /// <summary>It drives the way in which one reads.</summary>
    public bool GoesAhead { get; init; }

    /// <summary>How far one looks down on it.</summary>
    public float Pitch { get; set => Turn(ref field, value); } = 12;

    /// <summary>Degrees a second that it turns by itself.</summary>
    public float Spin { get; set; }

    /// <summary>Larger than 1 lets it stick out of its place.</summary>
    public float Fill { get; set => Turn(ref field, value); } = 1;

    /// <summary>How many units a metre has at most: what is small is then seen to be smaller than what stands beside it.</summary>
    public float LargestMetre { get; set => Turn(ref field, value); } = float.PositiveInfinity;

    /// <summary>It stands on the lower edge of its place instead of hanging in the middle.</summary>
    public bool StandsBelow { get; init; }

    /// <summary>Whether the player can turn it with a drag.</summary>
    public bool CanTurn
    {
        get => StopsPointer;
        set => StopsPointer = value;
    }

    /// <summary>Shows a tank in its own colours.</summary>
    public TankModel Show(TankDesign design)
    {
        var tank = Host.Get<ModelKit>().MakeTank(design, isForShow: true);
        Model = tank.Object;
        return tank;
    }

    /// <summary>Keeps its size, whatever moves from now on: a lid that opens makes the rest no smaller.</summary>
    public void KeepSize() => _room = Measure();

    public bool WantsDrag(Vector2 way) => MathF.Abs(way.X) > MathF.Abs(way.Y);

    public void OnDrag(PointerEvent pointer) =>
        Yaw -= (Placement.ToLocal(pointer.Position) - Placement.ToLocal(pointer.Position - pointer.Delta)).X * DegreesAUnit;

    protected override void OnEnabled() => Fit();

    protected override void OnResized() => Fit();

    protected override void OnFrame()
    {
        if (Spin != 0)
            Yaw += Spin * Clock.UnscaledDelta;
        if (_isStale)
            Fit();
    }

    private void Turn(ref float part, float value)
    {
        part = value;
        _isStale = true;
    }

    /// <summary>Stands the model up in the middle, as large as it can be whichever way it is turned.</summary>
    private void Fit()
    {
        _isStale = false;
        if (_model == null || !ActiveInScene)
            return;
        var tilt = Maths.Euler(-Pitch, 0, 0);
        _stand.LocalRotation = Quaternion.Identity;
        _stand.LocalScale = Vector3.One;
        _stand.LocalPosition = default;
        if ((_room ?? Measure()) is not { } box)
            return;
        // What turns keeps its size on the way.
        var turns = Spin != 0 || CanTurn;
        var diagonal = new Vector2(box.Size.X, box.Size.Z).Length();
        var yaw = GoesAhead && Object.Parent?.Placement is { IsMirrored: true } ? -Yaw : Yaw;
        var (sin, cos) = MathF.SinCos(yaw * Maths.ToRadians);
        var across = turns ? diagonal : (MathF.Abs(cos) * box.Size.X) + (MathF.Abs(sin) * box.Size.Z);
        var deep = turns ? diagonal : (MathF.Abs(sin) * box.Size.X) + (MathF.Abs(cos) * box.Size.Z);
        var slope = Pitch * Maths.ToRadians;
        var high = (box.Size.Y * MathF.Cos(slope)) + (deep * MathF.Abs(MathF.Sin(slope)));
        var scale = MathF.Min(LargestMetre, Fill * MathF.Min(Rect.Width / across, Rect.Height / high));
        _stand.LocalRotation = tilt * Maths.Euler(0, yaw, 0);
        _stand.LocalScale = new(scale);
        var middle = StandsBelow ? Rect.Centre with { Y = Rect.Y + (high * scale / 2) } : Rect.Centre;
        _stand.LocalPosition = new Vector3(middle, 0) - (Vector3.Transform(box.Center, _stand.LocalRotation) * scale);
        Repaint();
    }

    /// <summary>The box around all meshes in the stand's own space.</summary>
    private Bounds? Measure()
    {
        Bounds? all = null;
        Matrix4x4.Invert(_stand.World, out var toStand);
        foreach (var part in _stand.GetAllBelow<MeshRenderer>())
        {
            if (part.Mesh is not { } mesh)
                continue;
            var box = mesh.Bounds.Transformed(part.Object.World * toStand);
            all = all?.Around(box) ?? box;
        }
        return all;
    }
}
