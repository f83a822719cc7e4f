namespace Duskroll.Engine.Tests;

public class LogTests
{
    [Fact]
    public void EveryLineReachesTheListener()
    {
        var lines = new List<string>();
        void Keep(Log.Level level, string text) => lines.Add($"{level} {text}");
        Log.Written += Keep;
        Log.Warning("a tread is missing");
        Log.Written -= Keep;
        Assert.Contains("Warning a tread is missing", lines);
    }
}
