namespace Duskroll.Core;

public static class BootTimePlugin
{
    /// When the device was started, going by its calendar and by how long it has been running. It moves when somebody
    /// changes the calendar.
    public static DateTime GetUtcBootTime()
    {
        var time = Host.Current.Clock.Source;
        return time.GetUtcNow().UtcDateTime - time.GetElapsedTime(0);
    }
}
