using System.Collections;
using Duskroll.Battle.View.Cameras;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Unused;

/// <summary>Limits a camera to the left part of the screen.</summary>
public sealed class CameraViewport(Camera camera) : Component
{
    /// <summary>Share of the screen's width.</summary>
    public float WidthOverride { get; set; } = 1;

    /// <summary>Whether the limit is applied at the start.</summary>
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
