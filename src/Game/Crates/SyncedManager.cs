using System.Collections;
using Duskroll.Core.Managers;
using Duskroll.Players;

namespace Duskroll.Crates;

/// <summary>Base class for a cache of server data. Loads it again after each sign-in and each return to the menus, with some
/// retries.</summary>
public abstract class SyncedManager<T> : AutoCreateManager<T> where T : Component, new()
{
    private const int MaxTries = 5;

    private bool _isSynced;
    private Routine? _asking;

    /// <summary>Loads the data unless it is known, or always when forced.</summary>
    public void Sync(bool force = false)
    {
        _isSynced &= !force;
        if (_asking is not { IsDone: false })
            _asking = StartRoutine(FetchWithRetries());
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        App.ServerSyncDone += SyncAnew;
        App.MenusLoaded += SyncAtHome;
    }

    protected override void OnDestroyed()
    {
        App.ServerSyncDone -= SyncAnew;
        App.MenusLoaded -= SyncAtHome;
    }

    /// <summary>Requests the data; must yield true or false for success last.</summary>
    protected abstract IEnumerator Fetch();

    /// <summary>Called when the data is loaded or all attempts have failed.</summary>
    protected virtual void Synced()
    {
    }

    private void SyncAnew() => Sync(force: true);

    private void SyncAtHome(App.MenusScreen _) => Sync(force: true);

    private IEnumerator FetchWithRetries()
    {
        for (var tries = 0; !_isSynced && tries < MaxTries; tries++)
        {
            if (tries > 0)
                yield return Wait.Seconds(1);
            var request = this.StartTask<bool>(Fetch());
            yield return request;
            _isSynced = request.Outcome;
        }
        Synced();
        App.UserProfile?.Touch();
    }
}
