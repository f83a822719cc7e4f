using System.Collections;
using System.Globalization;
using Duskroll.Engine.Web;

namespace Duskroll.Core.Clocks;

/// <summary>Asks the game's time server what time it is.</summary>
public sealed class HTTPClock
{
    /// <summary>Whether a time has come since the last question.</summary>
    public bool Ready { get; private set; }

    public DateTime ServerTime { get; private set; }

    /// <summary>A routine that lasts until the answer is there.</summary>
    public IEnumerator Sync()
    {
        Ready = false;
        var address = Host.Current.Get<TimeServers>().HttpAddress;
        if (address == "")
            yield break;
        using var request = new WebRequest(address).Send();
        yield return request;
        if (!request.IsSuccess)
            Log.Warning($"The time server gave no time: {(request.IsNetworkError ? request.Error : request.StatusCode)}");
        else if (long.TryParse(request.Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var seconds))
            (ServerTime, Ready) = (DateTimeExtensions.FromEpoch(seconds), true);
    }
}
