using Duskroll.Engine.Animation;

namespace Duskroll.Ui;

/// <summary>Default transitions of windows: a short fade with a slight zoom. When the direction changes midway, they continue from the
/// current state.</summary>
public static class WindowMotion
{
    private const float OpenTime = 0.2f;
    private const float CloseTime = 0.15f;
    private const float MinZoom = 0.96f;

    public static Animator Make(Window window) => Make(window, x => window.Zoom = Maths.Lerp(MinZoom, 1, x));

    /// <summary>Slides in from an edge, for windows that cover a part of the screen.</summary>
    public static Animator Slide(Window window, Vector2 way) => Make(window, x => window.Position = way * (1 - x));

    /// <summary>For a custom motion with progress from 0 to 1.</summary>
    public static Animator Make(Window window, Action<float> move)
    {
        var shown = 1f;
        var animator = new Animator { Enabled = false };
        animator.States.AddRange(
        [
            new(Window.CloseStateName, new(Window.CloseStateName) { { Curve.Ease(1, 0, CloseTime), x => Set(MathF.Min(shown, x)) } }),
            new(
                Window.OpenTransitionName,
                new(Window.OpenTransitionName) { { Curve.Ease(0, 1, OpenTime), x => Set(MathF.Max(shown, x)) } }),
        ]);
        animator.Links.AddRange(
        [
            new(Window.CloseStateName, Window.OpenTransitionName) { When = [Window.OpenTransitionName] },
            new(Window.OpenTransitionName, Window.CloseStateName) { Unless = [Window.OpenTransitionName] },
        ]);
        return animator;

        void Set(float value)
        {
            shown = value;
            window.Alpha = value;
            move(value);
        }
    }
}
