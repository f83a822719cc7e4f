using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

/// Lets a picture that fills the view go over into what lies behind it, in place of a cut or a blink of black.
internal sealed class Dissolve : Component
{
    /// As long as the view opens from black; at first the picture stays.
    private const float LeaveTime = 1;
    private const float StayTime = 0.3f;

    private float _left;

    /// The whole picture is there, and stops presses.
    public void Come()
    {
        _left = 0;
        var picture = Get<Widget>()!;
        (picture.Alpha, picture.StopsPointer, Object.Active) = (1, true, true);
    }

    /// What comes into sight can be pressed at once.
    public void Go()
    {
        if (_left > 0 || !Object.Active)
            return;
        _left = LeaveTime;
        foreach (var part in Object.GetAllBelow<Widget>(inactive: true))
            part.StopsPointer = false;
        Get<Widget>()!.StopsPointer = false;
    }

    public void Vanish()
    {
        _left = 0;
        Object.Active = false;
    }

    protected override void OnFrame()
    {
        if (_left <= 0)
            return;
        _left -= Clock.UnscaledDelta;
        Get<Widget>()!.Alpha = Maths.Clamp01(_left / (LeaveTime - StayTime));
        if (_left <= 0)
            Vanish();
    }
}
