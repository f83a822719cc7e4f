using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Duskroll.LocalServer;

/// <summary>Logs failures of work that needs another server, or disk space.</summary>
internal static class RemoteFault
{
    /// <summary>Writes one line, without a stack trace, when the other server is down or ends, and when the disk is full.</summary>
    public static void Write(string what, Exception e)
    {
        if (e is IOException or OperationCanceledException or SqliteException { SqliteErrorCode: raw.SQLITE_FULL })
            Log.Warning($"{what}: {e.Message}");
        else
            Log.Error(what, e);
    }
}
