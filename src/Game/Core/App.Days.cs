namespace Duskroll.Core;

// The account server's calendar, by which all turns that there is once a day.
public sealed partial class App
{
    /// <summary>Whoever is asked then has noticed it, too.</summary>
    private static readonly TimeSpan _certainty = TimeSpan.FromSeconds(2);

    private Action? _dayBegan;
    private DateTime? _today;

    /// <summary>Another day has begun: what is free once a day is so again. Whoever shows such a thing that only the server knows asks
    /// for it now; what the profile itself can tell is shown anew without that.</summary>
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
        var today = (ServerTime - _certainty).Date;
        var former = _today;
        _today = today;
        if (former != null && former != today)
            _dayBegan.Raise();
    }
}
