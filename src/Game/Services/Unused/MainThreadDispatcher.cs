using System.Collections;
using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Runs actions of other threads on the game's thread, in the order of the calls.</summary>
public sealed class MainThreadDispatcher(Host host)
{
    public void Dispatch(Action? action)
    {
        if (action != null)
            host.Post(action);
    }

    /// <summary>Runs an action after a delay in seconds of game time.</summary>
    public void DispatchAfter(float seconds, Action? action)
    {
        if (action != null)
            Dispatch(() => host.Scenes.Lasting.Add(new Delay(seconds, action)));
    }

    private sealed class Delay(float seconds, Action action) : Component
    {
        protected override void OnCreated() => StartRoutine(Run());

        private IEnumerator Run()
        {
            yield return Wait.Seconds(seconds);
            Object.Destroy();
            action();
        }
    }
}
