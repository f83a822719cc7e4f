using System.Collections;

namespace Duskroll.Server;

/// <summary>A request to the account server. A lost connection is an expected failure: it is logged, but not reported as an unobserved
/// exception.</summary>
public sealed class NetworkCoroutineTask(Component owner, IEnumerator routine) : CoroutineTask(owner, routine)
{
    protected override bool ShouldObserveException(Exception error) => !IsDisconnection(error) && base.ShouldObserveException(error);

    internal static bool IsDisconnection(Exception error)
    {
        if (error is not (TimeoutException or ObjectDisposedException))
            return false;
        Log.Info($"The connection was lost during a request: {error.Message}");
        return true;
    }
}

/// <summary>Like <see cref="NetworkCoroutineTask"/>, with a result.</summary>
public sealed class NetworkCoroutineTask<T>(Component owner, IEnumerator routine) : CoroutineTask<T>(owner, routine)
{
    protected override bool ShouldObserveException(Exception error) =>
        !NetworkCoroutineTask.IsDisconnection(error) && base.ShouldObserveException(error);
}

public static class NetworkTaskExtensions
{
    public static NetworkCoroutineTask StartNetworkTask(this Component owner, IEnumerator routine) => new(owner, routine);

    public static NetworkCoroutineTask<T> StartNetworkTask<T>(this Component owner, IEnumerator routine) => new(owner, routine);
}
