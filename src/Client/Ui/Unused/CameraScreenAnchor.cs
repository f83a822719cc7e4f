using Duskroll.Engine.Drawing;

namespace Duskroll.Ui.Unused;

/// <summary>Keeps an object at the screen position of another one, such as a marker over an object in the world.</summary>
public sealed class CameraScreenAnchor : Component
{
    public required SceneObject Source { get; set; }

    /// <summary>The camera that sees the source; null for the main camera.</summary>
    public Camera? SourceCamera { get; set; }

    /// <summary>The object to move; null for its own object.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>The camera that sees the target; not needed for targets on a canvas.</summary>
    public Camera? TargetCamera { get; set; }

    public bool SetDepth { get; set; } = true;

    public float Depth { get; set; }

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Screen;

    /// <summary>Returns the position that the target camera shows where the source camera shows the given one.</summary>
    public static Vector3 Transform(Camera sourceCamera, Camera targetCamera, Vector3 sourcePosition) =>
        targetCamera.ViewportToWorld(sourceCamera.WorldToViewport(sourcePosition));

    protected override void OnAfterFrame()
    {
        var target = Target ?? Object;
        if (!target.Exists() || !Source.Exists() || (SourceCamera ?? Camera.Main) is not { } camera)
            return;
        Vector3 place;
        if (target.Placement != null)
            place = camera.WorldToScreen(Source.Position);
        else if ((TargetCamera ??= FindCamera(target)) is { } targetCamera)
            place = Transform(camera, targetCamera, Source.Position);
        else
            return;
        target.Position = SetDepth ? place with { Z = Depth } : place;
    }

    private static Camera? FindCamera(SceneObject item)
    {
        while (item.Parent != null)
            item = item.Parent;
        return item.GetBelow<Camera>();
    }
}
