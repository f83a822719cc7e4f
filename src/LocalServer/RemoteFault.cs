namespace Duskroll.LocalServer;

/// <summary>Logs failures of work that needs another server.</summary>
internal static class RemoteFault
{
    /// <summary>Writes one line, without a stack trace, when the other server is down or ends.</summary>
    public static void Write(string what, Exception e)
    {
        if (e is IOException or OperationCanceledException)
            Log.Warning($"{what}: {e.Message}");
        else
            Log.Error(what, e);
    }
}
