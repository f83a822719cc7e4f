namespace Duskroll.Core;

// The server's calendar day, on which daily rewards and limits reset.
public sealed partial class App
{
    private Action? _dayBegan;
    private DateTime? _today;

    /// <summary>Raised when a new day begins on the server. Subscribers that show daily data of the server request them again.</summary>
    public static event Action DayBegan
    {
        add => Instance._dayBegan += value;
        remove
        {
            if (IsValid)
                Instance._dayBegan -= value;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var today = (ServerTime - ClockTolerance).Date;
        var former = _today;
        _today = today;
        if (former != null && former != today)
            _dayBegan.Raise();
    }
}
