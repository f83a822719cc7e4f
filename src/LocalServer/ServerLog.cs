using Duskroll.Engine.Storage;

namespace Duskroll.LocalServer;

/// <summary>Log for the operator of servers, on the console and in a file. The course of battles is left out.</summary>
internal sealed class ServerLog : IDisposable
{
    private readonly LogFile _file;

    /// <summary>Servers that share a folder need different names.</summary>
    public ServerLog(string folder, string name)
    {
        _file = new LogFile(folder, name) { Filter = IsForOperator };
        Log.ConsoleLevel = null;
        Log.Written += Print;
    }

    public void Dispose()
    {
        Log.Written -= Print;
        _file.Dispose();
    }

    private static bool IsForOperator(Log.Level level) => level > Log.Level.Info || (level == Log.Level.Info && !Host.IsAnyCurrent);

    private static void Print(Log.Level level, string text)
    {
        if (IsForOperator(level))
            Log.Print(LogFile.Format(level, text));
    }
}
