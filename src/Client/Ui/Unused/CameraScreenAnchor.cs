using Duskroll.Engine.Drawing;

namespace Duskroll.Ui.Unused;

/// <summary>Keeps something where another thing is seen, such as a marker of the interface over a thing in the world.</summary>
public sealed class CameraScreenAnchor : Component
{
    public required SceneObject Source { get; set; }

    /// <summary>The main camera, unless it is set.</summary>
    public Camera? SourceCamera { get; set; }

    /// <summary>The own object, unless it is set.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>What sees the target. A target on a canvas needs none.</summary>
    public Camera? TargetCamera { get; set; }

    public bool SetDepth { get; set; } = true;

    public float Depth { get; set; }

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Screen;

    /// <summary>The point of the target camera's world that is seen at the same place.</summary>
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
