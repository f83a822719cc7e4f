using System.Collections;
using Duskroll.Battle.View.Cameras;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Unused;

/// <summary>Keeps a camera to the left part of the screen.</summary>
public sealed class CameraViewport(Camera camera) : Component
{
    /// <summary>The part of the screen's width.</summary>
    public float WidthOverride { get; set; } = 1;

    /// <summary>Whether it narrows the camera by itself.</summary>
    public bool StartOverride { get; set; }

    public void SetWidth() => camera.Viewport = new Rect(0, 0, WidthOverride, 1);

    public void LevelEnded() => SetWidth();

    public void Reset() => camera.Viewport = new Rect(0, 0, 1, 1);

    protected override void OnStart()
    {
        if (StartOverride)
            StartRoutine(Narrow());
    }

    private IEnumerator Narrow()
    {
        yield return Wait.EndOfFrame;
        SetWidth();
    }
}
