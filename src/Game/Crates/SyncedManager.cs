using System.Collections;
using Duskroll.Core.Managers;
using Duskroll.Players;

namespace Duskroll.Crates;

/// <summary>Keeps what only the account server knows, and asks again whenever the player has signed in anew or comes home, where a battle
/// may have changed it: a few times, a second apart.</summary>
public abstract class SyncedManager<T> : AutoCreateManager<T> where T : Component, new()
{
    private const int MostTries = 5;

    private bool _isSynced;
    private Routine? _asking;

    /// <summary>Asks once more, unless it is known already.</summary>
    public void Sync(bool force = false)
    {
        _isSynced &= !force;
        if (_asking is not { IsDone: false })
            _asking = StartRoutine(Ask());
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

    /// <summary>Asks the server, and yields whether that went well as its last word.</summary>
    protected abstract IEnumerator Fetch();

    /// <summary>It is known now, or all tries were in vain.</summary>
    protected virtual void Synced()
    {
    }

    private void SyncAnew() => Sync(force: true);

    private void SyncAtHome(App.MenusScreen _) => Sync(force: true);

    private IEnumerator Ask()
    {
        for (var tries = 0; !_isSynced && tries < MostTries; tries++)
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
