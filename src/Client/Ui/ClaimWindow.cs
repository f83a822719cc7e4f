using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>A window that hands out one thing after the other. What comes while something is still shown waits its turn; and however
/// the window goes, also with the menus or at the end of the run, what it held is the player's then, once.</summary>
public abstract class ClaimWindow<T> : Window where T : class
{
    private readonly Queue<(T Thing, int Recharged)> _waiting = [];

    /// <summary>How much fuel had come by itself when the server gave what is shown.</summary>
    private int _recharged;

    /// <summary>What is shown and has not been taken yet.</summary>
    protected T? Current { get; private set; }

    protected bool IsMoreWaiting => _waiting.Count > 0;

    /// <summary>Puts the window on top of the current screen, unless it is there.</summary>
    public void Append()
    {
        if (App.ScreenManager is { } manager && !manager.Screens.Any(screen => screen.Windows.Contains(this)))
            manager.AppendWindow(this);
    }

    public override void Show()
    {
        if (Current == null && _waiting.TryDequeue(out var next))
            Begin(next.Thing, next.Recharged);
        base.Show();
    }

    public override void Dismiss()
    {
        var (taken, recharged) = (Current, _recharged);
        Current = null;
        base.Dismiss();
        if (taken == null)
            return;
        Give(taken, recharged);
        Celebrate(taken);
    }

    protected void Offer(T thing)
    {
        var recharged = App.UserProfile?.EnergyRecharged ?? 0;
        if (Current == null)
            Begin(thing, recharged);
        else
            _waiting.Enqueue((thing, recharged));
    }

    /// <summary>Shows it.</summary>
    protected abstract void Fill(T thing);

    /// <summary>Gives it to the player. The menus may be gone by then.</summary>
    protected abstract void Claim(T thing);

    /// <summary>Shows that he has it now.</summary>
    protected virtual void Celebrate(T thing)
    {
    }

    protected override void DismissInternal()
    {
        base.DismissInternal();
        GoOn();
    }

    /// <summary>Comes back for what waits.</summary>
    protected virtual void GoOn()
    {
        if (IsMoreWaiting && App.ScreenManager is { ActiveInScene: true })
            Append();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // It may have been fading, with something still to come after what he had taken.
        GoOn();
        while (Current != null)
        {
            Give(Current, _recharged);
            GoOn();
            (Current, _recharged) = _waiting.TryDequeue(out var next) ? next : default;
        }
    }

    private void Begin(T thing, int recharged)
    {
        (Current, _recharged) = (thing, recharged);
        Fill(thing);
    }

    private void Give(T thing, int recharged)
    {
        if (App.UserProfile is { } player)
            player.GainLate(recharged, () => Claim(thing));
        else
            Claim(thing);
    }
}
