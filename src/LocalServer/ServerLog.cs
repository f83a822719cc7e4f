using Duskroll.Engine.Storage;

namespace Duskroll.LocalServer;

/// <summary>Shows the operator of servers what concerns him, on the console and in a file. What battles tell of their course is left
/// out.</summary>
internal sealed class ServerLog : IDisposable
{
    private readonly LogFile _file;

    /// <summary>Servers that share a folder need names of their own.</summary>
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
            Console.Error.WriteLine(LogFile.Format(level, text));
    }
}
