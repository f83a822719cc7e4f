using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Drawing;

/// <summary>Draws the scene into a part of the screen, from its object's position along its forward direction.</summary>
public sealed class Camera : Component
{
    /// <summary>The tag of the scene's main camera.</summary>
    public const string MainTag = "MainCamera";

    private Matrix4x4? _view;
    private int _order;

    /// <summary>How a camera clears its part of the screen; <see cref="Picture"/> draws over the cameras before it.</summary>
    public enum Background { Sky, Color, Picture }

    /// <summary>The first enabled camera with <see cref="MainTag"/>.</summary>
    public static Camera? Main
    {
        get
        {
            var cameras = Host.Current.Get<Stage>().Cameras;
            for (var i = 0; i < cameras.Count; i++)
            {
                if (cameras[i].Object.Tag == MainTag)
                    return cameras[i];
            }
            return null;
        }
    }

    /// <summary>Vertical field of view in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>Keeps the horizontal field of view in narrow windows, where the interface is scaled down to fit, too; more is then visible
    /// above and below.</summary>
    public bool KeepsWidth { get; set; }

    /// <summary>The aspect ratio for which <see cref="FieldOfView"/> holds: width by height.</summary>
    public float Breadth => KeepsWidth ? MathF.Max(Aspect, Canvas.Reference.X / Canvas.Reference.Y) : Aspect;

    /// <summary>Half the height of the view at a distance of one metre.</summary>
    public float Slope => MathF.Tan(Math.Clamp(FieldOfView, 0.1f, 179) * Maths.ToRadians / 2) * (Breadth / Aspect);

    /// <summary>Distance of the near clipping plane, in metres.</summary>
    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    /// <summary>The part of the screen that the camera draws into: 0, 0 is the lower left corner, 1, 1 the upper right one.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Cameras of a higher order draw over the others.</summary>
    public int Order
    {
        get => _order;
        set
        {
            _order = value;
            if (!Enabled || !ActiveInScene || !Stage.Cameras.Contains(this))
                return;
            Stage.Remove(this);
            Stage.Add(this);
        }
    }

    /// <summary>The point that must stay visible: renderers that hide it fade, see <see cref="Renderer.OcclusionFade"/>.</summary>
    public Vector3? Subject { get; set; }

    /// <summary>Share of the sky's haze that is applied, from 0 to 1.</summary>
    public float HazeShare { get; set; } = 1;

    /// <summary>Bit mask of the layers that are drawn.</summary>
    public int Layers { get; set; } = -1;

    /// <summary>Background that is drawn before the scene: the sky, a colour, or nothing, which keeps the picture of the cameras before
    /// this one.</summary>
    public Background Ground { get; set; }

    public Color BackgroundColor { get; set; } = Color.Black;

    /// <summary>View matrix: x right, y up, the scene at negative z. Follows the object until it is set.</summary>
    public Matrix4x4 View
    {
        get => _view ?? (Matrix4x4.Invert(Object.World, out var inverse) ? inverse : Matrix4x4.Identity) * Matrix4x4.CreateScale(1, 1, -1);
        set => _view = value;
    }

    /// <summary>Projection matrix to clip space: -1 to 1 horizontally and vertically, 0 to 1 in depth.</summary>
    public Matrix4x4 Projection => Matrix4x4.CreatePerspectiveFieldOfView(
        2 * MathF.Atan(Slope), Aspect, MathF.Max(0.001f, Near), MathF.Max(Near + 0.01f, Far));

    /// <summary>Width by height of <see cref="Area"/>.</summary>
    public float Aspect => Area is { Width: > 0, Height: > 0 } area ? area.Width / area.Height : 1;

    /// <summary>The viewport in pixels.</summary>
    public Rect Area
    {
        get
        {
            var display = Host.Get<Display>();
            var size = new Vector2(display.Width, display.Height);
            return new Rect(Viewport.X * size.X, Viewport.Y * size.Y, Viewport.Width * size.X, Viewport.Height * size.Y);
        }
    }

    private Stage Stage => Host.Get<Stage>();

    /// <summary>Lets <see cref="View"/> follow the object again.</summary>
    public void ResetView() => _view = null;

    /// <summary>Moves and rotates the picture in view space (x right, y up, z back; degrees) without moving the camera.</summary>
    public void ShiftView(Vector3 offset, Vector3 angles = default)
    {
        ResetView();
        _view = View * Matrix4x4.CreateFromQuaternion(Maths.Euler(angles)) * Matrix4x4.CreateTranslation(offset);
    }

    /// <summary>Projects a point of the world onto the screen: x and y in pixels from the lower left, z the depth in metres, negative
    /// behind the camera.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var part = WorldToViewport(point);
        var area = Area;
        return new Vector3(area.X + (part.X * area.Width), area.Y + (part.Y * area.Height), part.Z);
    }

    /// <summary>As <see cref="WorldToScreen"/>, with x and y from 0 to 1 across the viewport.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var depth = -seen.Z;
        if (MathF.Abs(depth) < 1e-6f)
            return new Vector3(0.5f, 0.5f, 0);
        var height = Slope * depth;
        return new Vector3((seen.X / (height * Aspect) / 2) + 0.5f, (seen.Y / height / 2) + 0.5f, depth);
    }

    /// <summary>The point of the world at a position in the viewport (0 to 1), z metres deep.</summary>
    [Unused]
    public Vector3 ViewportToWorld(Vector3 place)
    {
        var height = Slope * place.Z;
        var seen = new Vector3(((place.X * 2) - 1) * height * Aspect, ((place.Y * 2) - 1) * height, -place.Z);
        return Matrix4x4.Invert(View, out var inverse) ? Vector3.Transform(seen, inverse) : Object.Position;
    }

    [Unused]
    public Vector3 ScreenToWorld(Vector3 place)
    {
        var area = Area;
        return ViewportToWorld(new Vector3((place.X - area.X) / area.Width, (place.Y - area.Y) / area.Height, place.Z));
    }

    protected override void OnEnabled() => Stage.Add(this);

    protected override void OnDisabled() => Stage.Remove(this);
}
