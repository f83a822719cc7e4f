using System.Collections;
using System.Globalization;
using Duskroll.Engine.Web;

namespace Duskroll.Core.Clocks;

/// <summary>Queries the time from the game's own time server.</summary>
public sealed class HTTPClock
{
    /// <summary>True when the last query has been answered.</summary>
    public bool Ready { get; private set; }

    public DateTime ServerTime { get; private set; }

    /// <summary>Queries the time; the routine ends with the answer.</summary>
    public IEnumerator Sync()
    {
        Ready = false;
        var address = Host.Current.Get<TimeServers>().HttpAddress;
        if (address == "")
            yield break;
        using var request = new WebRequest(address).Send();
        yield return request;
        if (!request.IsSuccess)
            Log.Warning($"Querying the time server failed: {(request.IsNetworkError ? request.Error : request.StatusCode)}");
        else if (long.TryParse(request.Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var seconds))
            (ServerTime, Ready) = (DateTimeExtensions.FromEpoch(seconds), true);
    }
}
