using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

/// <summary>Lets a picture that fills the view go over into what lies behind it, in place of a cut or a blink of black.</summary>
internal sealed class Dissolve : Component
{
    /// <summary>As long as the view opens from black; at first the picture stays.</summary>
    private const float LeaveTime = 1;
    private const float StayTime = 0.3f;

    private const float ComeTime = 0.4f;

    /// <summary>The first frames take long, and aren't to be all that is seen of it.</summary>
    private const float LongestStep = 0.05f;

    private float _left;

    /// <summary>Whether what was seen before still shines through.</summary>
    public bool IsFadingIn { get; private set; }

    /// <summary>The whole picture is there, and stops presses.</summary>
    public void Come()
    {
        (_left, IsFadingIn) = (0, false);
        var picture = Get<Widget>()!;
        (picture.Alpha, picture.StopsPointer, Object.Active) = (1, true, true);
    }

    /// <summary>The same, but what is seen now goes over into the picture.</summary>
    public void ComeOver()
    {
        Come();
        IsFadingIn = true;
        Get<Widget>()!.Alpha = 0;
    }

    /// <summary>What comes into sight can be pressed at once.</summary>
    public void Go()
    {
        if (_left > 0 || !Object.Active)
            return;
        (_left, IsFadingIn) = (LeaveTime, false);
        foreach (var part in Object.GetAllBelow<Widget>(inactive: true))
            part.StopsPointer = false;
        Get<Widget>()!.StopsPointer = false;
    }

    public void Vanish()
    {
        (_left, IsFadingIn) = (0, false);
        Object.Active = false;
    }

    protected override void OnFrame()
    {
        var picture = Get<Widget>()!;
        if (IsFadingIn)
        {
            picture.Alpha = MathF.Min(1, picture.Alpha + (MathF.Min(Clock.UnscaledDelta, LongestStep) / ComeTime));
            IsFadingIn = picture.Alpha < 1;
        }
        if (_left <= 0)
            return;
        _left -= Clock.UnscaledDelta;
        picture.Alpha = Maths.Clamp01(_left / (LeaveTime - StayTime));
        if (_left <= 0)
            Vanish();
    }
}
