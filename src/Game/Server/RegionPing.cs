using Duskroll.Engine.Web;

namespace Duskroll.Server;

/// <summary>Average ping of a region's room servers. Uses the first host that answers all measurements.</summary>
public sealed class RegionPing
{
    private readonly Queue<string> _hostnames;
    private readonly List<int> _measurements = [];
    private readonly int _nMeasures;

    /// <summary>Starts measuring.</summary>
    public RegionPing(string region, IReadOnlyList<string>? hostnames, int nMeasures)
    {
        (Region, _hostnames, _nMeasures) = (region, new(hostnames ?? []), nMeasures);
        UseNextHost();
    }

    public string Region { get; }

    /// <summary>Average ping in milliseconds.</summary>
    public double Time { get; private set; } = double.MaxValue;

    public bool IsDone { get; private set; }

    public bool Success { get; private set; }

    /// <summary>Tries the next host; the region has failed when none is left.</summary>
    private void UseNextHost()
    {
        _measurements.Clear();
        if (_hostnames.TryDequeue(out var host))
            Measure(host);
        else
            IsDone = true;
    }

    private void Measure(string host) => Host.Current.Get<Echo>().Ask(host, time =>
    {
        if (time == Echo.NoAnswer)
        {
            Log.Info($"Host {host} in region {Region} doesn't answer");
            UseNextHost();
            return;
        }
        _measurements.Add(time);
        if (_measurements.Count < _nMeasures)
            Measure(host);
        else
            (Time, Success, IsDone) = (_measurements.Average(), true, true);
    });
}
