using System.Collections;
using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Would tell a service of rooms how this one is doing. There is no such service: nothing is sent.</summary>
public sealed class Brisko : AutoCreateManager<Brisko>
{
    private bool _initialized;

    public delegate void OnTerminating();

    public enum Status
    {
        Ready = 0,
        Occupied = 1,
        Terminating = 2,
        Terminated = 3,
    }

    public static bool AutoPingEnable { get => Instance is { } client && client.AutoPing; set => Instance?.AutoPing = value; }

    public static bool IsInitialized
    {
        get
        {
            if (Instance is { _initialized: true })
                return true;
            Log.Error("The client of the room service is used before it was set up");
            return false;
        }
    }

    /// <summary>None while there is no client.</summary>
    public static string? Address => null;

    public float PingInterval { get; private set; } = 30;

    private bool AutoPing { get; set; } = true;

    public void Initialize(string apiUrl, string scheduler, string id, bool autoPing, int pingInterval, OnTerminating onTerminatingFunction)
    {
    }

    public void Ping()
    {
    }

    public void UpdateStatus(Status status)
    {
    }

    public IEnumerator PingCoroutine()
    {
        while (AutoPing)
        {
            yield return Wait.Seconds(PingInterval);
            Ping();
        }
    }
}
