namespace Duskroll.Battle.Sim;

/// <summary>A tank's magazine and reloading.</summary>
public sealed class Gun(TankController tank)
{
    private float _pause;
    private float _time;

    public int Shells
    {
        get;
        set => field = Math.Clamp(value, 0, MaxShells);
    }

    public int MaxShells => tank.CurrentAttributes.Shells;

    /// <summary>Progress of reloading, from 0 to 1.</summary>
    public float Progress { get; set; }

    public bool IsLoading { get; private set; }

    public bool CanFire => Shells > 0 && _pause <= 0;

    /// <summary>Advances the pause after a shot by one input tick. Not by the clock: the authority applies delayed inputs faster, and would
    /// refuse a shot that the player has seen.</summary>
    public void UpdatePause() => _pause = MathF.Max(_pause - Clock.PhysicsDelta, 0);

    /// <summary>Advances reloading by one physics step. Only on the authority.</summary>
    public void UpdateReload()
    {
        if (!IsLoading)
            return;
        var reloadTime = tank.CurrentAttributes.ReloadTime;
        _time += Clock.PhysicsDelta;
        if (_time >= reloadTime)
        {
            Shells++;
            IsLoading = Shells < MaxShells;
            _time = IsLoading ? -1 : reloadTime;
        }
        Progress = Maths.Clamp01(_time / reloadTime);
    }

    /// <summary>Uses a shell; <paramref name="pause"/> is the number of seconds until the next shot.</summary>
    public void Fire(float pause)
    {
        _pause = pause;
        Shells--;
        if (Shells == MaxShells)
            return;
        // Each shot restarts reloading, with a delay of 5 seconds while shells are left.
        Progress = 0;
        IsLoading = true;
        _time = Shells > 0 ? -5 : 0;
    }

    public void Refill() => (Shells, Progress, _pause) = (MaxShells, 1, 0);

    public void StopLoading() => (IsLoading, _time) = (false, tank.CurrentAttributes.ReloadTime);
}
