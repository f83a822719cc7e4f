using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;

namespace Duskroll.Ui.Widgets;

/// <summary>Shows a 3D model, such as a tank or a crate, within the interface. It fits into the widget, and the player can rotate
/// it.</summary>
public sealed class ModelView : Widget, IDragChoice, IDrag
{
    private const float DegreesAUnit = 0.4f;

    private readonly SceneObject _stand = new("Stand");
    private SceneObject? _model;
    private Bounds? _room;
    private MeshRenderer? _shadow;
    private bool _isStale;

    public ModelView()
    {
        (Size, KeepsSides) = (new(300, 200), true);
        Object.AddChild(_stand);
    }

    /// <summary>The displayed model; setting it destroys the previous one.</summary>
    public SceneObject? Model
    {
        get => _model;
        set
        {
            if (_model == value)
                return;
            _model?.Destroy();
            _shadow?.Object.Destroy();
            (_model, _room, _shadow) = (value, null, null);
            if (value != null)
                _stand.AddChild(value);
            _isStale = true;
        }
    }

    /// <summary>Rotation around the vertical axis in degrees; 0 shows the back.</summary>
    public float Yaw { get; set => Turn(ref field, value); } = 130;

    /// <summary>Whether it is mirrored in right-to-left languages, to face the reading direction.</summary>
    public bool GoesAhead { get; init; }

    /// <summary>Angle in degrees from which the camera looks down.</summary>
    public float Pitch { get; set => Turn(ref field, value); } = 12;

    /// <summary>Automatic rotation in degrees per second.</summary>
    public float Spin { get; set; }

    /// <summary>Scale relative to the widget; above 1 it extends beyond it.</summary>
    public float Fill { get; set => Turn(ref field, value); } = 1;

    /// <summary>Maximum size of a metre in units, which keeps small models smaller than large ones.</summary>
    public float LargestMetre { get; set => Turn(ref field, value); } = float.PositiveInfinity;

    /// <summary>Whether the model stands on the lower edge instead of being centred.</summary>
    public bool StandsBelow { get; init; }

    /// <summary>Whether the model casts a shadow to the right, on the ground that the widgets behind it show. Only for models that don't
    /// turn.</summary>
    public bool CastsShadow
    {
        get;
        set
        {
            (field, _isStale) = (value, true);
            _shadow?.Object.Active = value;
        }
    }

    /// <summary>Whether the player can rotate it by dragging.</summary>
    public bool CanTurn
    {
        get => StopsPointer;
        set => StopsPointer = value;
    }

    /// <summary>Shows a tank without paint.</summary>
    public TankModel Show(TankDesign design)
    {
        var tank = Host.Get<ModelKit>().MakeTank(design, isForShow: true);
        Model = tank.Object;
        return tank;
    }

    /// <summary>Keeps the current scale while parts of the model move, such as an opening lid.</summary>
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

    /// <summary>Centres and scales the model, so that it fits at any rotation.</summary>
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
        // Rotating models are measured by their diagonal, which keeps their size constant.
        var turns = Spin != 0 || CanTurn;
        var diagonal = new Vector2(box.Size.X, box.Size.Z).Length();
        var yaw = GoesAhead && Object.Parent?.Placement is { IsMirrored: true } ? -Yaw : Yaw;
        var (sin, cos) = MathF.SinCos(yaw * Maths.ToRadians);
        var across = turns ? diagonal : (MathF.Abs(cos) * box.Size.X) + (MathF.Abs(sin) * box.Size.Z);
        var deep = turns ? diagonal : (MathF.Abs(sin) * box.Size.X) + (MathF.Abs(cos) * box.Size.Z);
        var slope = Pitch * Maths.ToRadians;
        var high = (box.Size.Y * MathF.Cos(slope)) + (deep * MathF.Abs(MathF.Sin(slope)));
        if (CastsShadow && _shadow == null)
            _stand.AddChild((_shadow = MakeShadow(box, sin, cos)).Object);
        var scale = MathF.Min(LargestMetre, Fill * MathF.Min(Rect.Width / across, Rect.Height / high));
        _stand.LocalRotation = tilt * Maths.Euler(0, yaw, 0);
        _stand.LocalScale = new(scale);
        var middle = StandsBelow ? Rect.Centre with { Y = Rect.Y + (high * scale / 2) } : Rect.Centre;
        _stand.LocalPosition = new Vector3(middle, 0) - (Vector3.Transform(box.Center, _stand.LocalRotation) * scale);
        Repaint();
    }

    /// <summary>Bounding box of all meshes in the local space of the stand.</summary>
    private Bounds? Measure()
    {
        Bounds? all = null;
        foreach (var (mesh, place) in FindMeshes())
        {
            var box = mesh.Bounds.Transformed(place);
            all = all?.Around(box) ?? box;
        }
        return all;
    }

    /// <summary>All meshes of the model with their places in the local space of the stand.</summary>
    private IEnumerable<(Mesh Mesh, Matrix4x4 Place)> FindMeshes()
    {
        Matrix4x4.Invert(_stand.World, out var toStand);
        foreach (var part in _stand.GetAllBelow<MeshRenderer>())
        {
            if (part.Mesh is { } mesh && part != _shadow)
                yield return (mesh, part.Object.World * toStand);
        }
    }

    /// <summary>The light comes from the left and a little from the front, whatever way the model is turned.</summary>
    private MeshRenderer MakeShadow(Bounds box, float sin, float cos)
    {
        var (right, away) = (1f, -0.06f);
        return GroundShadow.Make([.. FindMeshes()], box, new((right * cos) - (away * sin), (right * sin) + (away * cos)));
    }
}
