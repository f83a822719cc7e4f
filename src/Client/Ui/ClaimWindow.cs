using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>Base of windows that hand out rewards one by one. New rewards are queued, and each is granted exactly once, even if the menus
/// are closed or the game ends before it was shown.</summary>
public abstract class ClaimWindow<T> : Window where T : class
{
    private readonly Queue<(T Thing, int Recharged)> _waiting = [];

    /// <summary>Fuel that had recharged when the server granted the current reward, so that it isn't added twice.</summary>
    private int _recharged;

    /// <summary>The reward that is shown and not granted yet, or null.</summary>
    protected T? Current { get; private set; }

    protected bool IsMoreWaiting => _waiting.Count > 0;

    /// <summary>Adds the window to the top of the current screen, unless it is open.</summary>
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

    /// <summary>Fills the window with the reward.</summary>
    protected abstract void Fill(T thing);

    /// <summary>Grants the reward to the player; the menus may be closed by then.</summary>
    protected abstract void Claim(T thing);

    /// <summary>Called after the reward was granted, to show its effect.</summary>
    protected virtual void Celebrate(T thing)
    {
    }

    protected override void DismissInternal()
    {
        base.DismissInternal();
        GoOn();
    }

    /// <summary>Opens the window again for the next reward.</summary>
    protected virtual void GoOn()
    {
        if (IsMoreWaiting && App.ScreenManager is { ActiveInScene: true })
            Append();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The window may have been closing, with more rewards in the queue.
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
