using System.Collections;
using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Has work of other threads done on the game's own, in the order in which it was handed over.</summary>
public sealed class MainThreadDispatcher(Host host)
{
    public void Dispatch(Action? action)
    {
        if (action != null)
            host.Post(action);
    }

    /// <summary>After some seconds of game time.</summary>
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
