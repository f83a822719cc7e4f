using Duskroll.Engine.Animation;

namespace Duskroll.Ui;

/// <summary>The way windows open and close unless they bring their own: a quick fade, a little larger on opening. Turning round on
/// the way goes on from what can be seen.</summary>
public static class WindowMotion
{
    private const float OpenTime = 0.2f;
    private const float CloseTime = 0.15f;
    private const float Smallest = 0.96f;

    public static Animator Make(Window window) => Make(window, x => window.Zoom = Maths.Lerp(Smallest, 1, x));

    /// <summary>For a part of a screen, which comes in from its edge.</summary>
    public static Animator Slide(Window window, Vector2 way) => Make(window, x => window.Position = way * (1 - x));

    /// <summary>For a window that moves in a way of its own, from 0 to 1.</summary>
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
