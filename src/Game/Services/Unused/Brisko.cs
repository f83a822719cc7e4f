/*
 * Keeps the ping switch and interval of a room client whose Initialize, Ping and UpdateStatus have
 * empty bodies. The static members go through Instance and also cope with there being none.
 */
using System.Collections;
using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Client of a service that monitors rooms. There is no such service, so nothing is sent.</summary>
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

    /// <summary>
    /// Without an instance this reads false and an assignment is lost, although a new instance
    /// starts with true.
    /// </summary>
    public static bool AutoPingEnable { get => Instance is { } client && client.AutoPing; set => Instance?.AutoPing = value; }

    public static bool IsInitialized
    {
        // Reading this has a side effect: each false answer also logs an error.
        get
        {
            if (Instance is { _initialized: true })
                return true;
            Log.Error("The room service's client is used before its initialization");
            return false;
        }
    }

    /// <summary>Always null.</summary>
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
        // Checked only between waits: switched off during a wait, it still pings once more and
        // then ends for good.
        while (AutoPing)
        {
            yield return Wait.Seconds(PingInterval);
            Ping();
        }
    }
}
