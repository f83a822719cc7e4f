namespace Duskroll.Battle.Sim;

/// <summary>The shells in a tank's gun, and the loading of the next one.</summary>
public sealed class Gun(TankController tank)
{
    private float _pause;
    private float _time;

    public int Shells
    {
        get;
        set => field = Math.Clamp(value, 0, MostShells);
    }

    public int MostShells => tank.CurrentAttributes.Shells;

    /// <summary>Progress of the shell being loaded, 0 to 1.</summary>
    public float Progress { get; set; }

    public bool IsLoading { get; private set; }

    public bool CanFire => Shells > 0 && _pause <= 0;

    /// <summary>One physics step of the pause after a shot.</summary>
    public void Rest() => _pause = MathF.Max(_pause - Clock.PhysicsDelta, 0);

    /// <summary>One physics step of loading. Only the side that decides loads.</summary>
    public void Load()
    {
        if (!IsLoading)
            return;
        var reloadTime = tank.CurrentAttributes.ReloadTime;
        _time += Clock.PhysicsDelta;
        if (_time >= reloadTime)
        {
            Shells++;
            IsLoading = Shells < MostShells;
            _time = IsLoading ? -1 : reloadTime;
        }
        Progress = Maths.Clamp01(_time / reloadTime);
    }

    /// <summary>Takes a shell; the next shot has to wait for so many seconds.</summary>
    public void Fire(float pause)
    {
        _pause = pause;
        Shells--;
        if (Shells == MostShells)
            return;
        // Firing starts the loading anew, and a gun that still has shells takes its time.
        Progress = 0;
        IsLoading = true;
        _time = Shells > 0 ? -5 : 0;
    }

    public void Fill() => (Shells, Progress, _pause) = (MostShells, 1, 0);

    public void StopLoading() => (IsLoading, _time) = (false, tank.CurrentAttributes.ReloadTime);
}
