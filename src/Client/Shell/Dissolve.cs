using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

/// <summary>Crossfades between a full-screen picture and the scene behind it.</summary>
internal sealed class Dissolve : Component
{
    /// <summary>Duration of the fade-out, in seconds. The picture stays opaque for the first <see cref="OpaqueTime"/> of it.</summary>
    private const float FadeOutTime = 1;
    private const float OpaqueTime = 0.3f;

    private const float FadeInTime = 0.4f;

    /// <summary>Limits the step of a long frame, so that a fade-in isn't skipped.</summary>
    private const float MaxStep = 0.05f;

    private float _left;

    /// <summary>True during a fade-in.</summary>
    public bool IsFadingIn { get; private set; }

    /// <summary>Shows the picture at once; it blocks input.</summary>
    public void Show()
    {
        (_left, IsFadingIn) = (0, false);
        var picture = Get<Widget>()!;
        (picture.Alpha, picture.StopsPointer, Object.Active) = (1, true, true);
    }

    /// <summary>Fades the picture in, also from the middle of a fade-out; it blocks input.</summary>
    public void FadeIn()
    {
        var alpha = Object.Active ? Get<Widget>()!.Alpha : 0;
        Show();
        IsFadingIn = true;
        Get<Widget>()!.Alpha = alpha;
    }

    /// <summary>Fades the picture out. The scene behind it takes input at once.</summary>
    public void FadeOut()
    {
        if (_left > 0 || !Object.Active)
            return;
        (_left, IsFadingIn) = (FadeOutTime, false);
        foreach (var part in Object.GetAllBelow<Widget>(inactive: true))
            part.StopsPointer = false;
        Get<Widget>()!.StopsPointer = false;
    }

    public void Hide()
    {
        (_left, IsFadingIn) = (0, false);
        Object.Active = false;
    }

    protected override void OnFrame()
    {
        var picture = Get<Widget>()!;
        if (IsFadingIn)
        {
            picture.Alpha = MathF.Min(1, picture.Alpha + (MathF.Min(Clock.UnscaledDelta, MaxStep) / FadeInTime));
            IsFadingIn = picture.Alpha < 1;
        }
        if (_left <= 0)
            return;
        _left -= Clock.UnscaledDelta;
        picture.Alpha = Maths.Clamp01(_left / (FadeOutTime - OpaqueTime));
        if (_left <= 0)
            Hide();
    }
}
