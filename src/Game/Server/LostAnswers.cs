using System.Text.Json.Nodes;
using Duskroll.Players.Records;

namespace Duskroll.Server;

/// <summary>Requests whose responses were lost with a connection. The server may have carried them out, so the next profile is asked for the
/// rewards that they have granted.</summary>
public sealed class LostAnswers
{
    /// <summary>JSON key of a request's id.</summary>
    public const string RequestKey = "requestId";

    /// <summary>JSON key of the granted rewards, beside the profile.</summary>
    private const string GainsKey = "lostGains";
    private const int MaxRequests = 10;

    private readonly List<UniqueId> _requests = [];
    private List<Email.Annex> _gains = [];

    /// <summary>Requests to ask the server about; null when there are none.</summary>
    public IReadOnlyList<UniqueId>? Requests => _requests.Count == 0 ? null : [.. _requests];

    public void Add(UniqueId request)
    {
        _requests.Add(request);
        if (_requests.Count > MaxRequests)
            _requests.RemoveAt(0);
    }

    /// <summary>Returns the rewards that the current profile includes and no window has shown, once.</summary>
    public List<Email.Annex> TakeGains()
    {
        var gains = _gains;
        _gains = [];
        return gains;
    }

    /// <summary>Server: adds the rewards to the response that contains the profile.</summary>
    public static void Write(JsonObject reply, List<Email.Annex> gains)
    {
        if (gains.Count > 0)
            reply[GainsKey] = Json.Write(gains);
    }

    /// <summary>Reads the response that contains the profile. <paramref name="asked"/> are the requests that it was asked about.</summary>
    public void Read(JsonObject reply, IReadOnlyList<UniqueId>? asked)
    {
        _gains.AddRange(Json.Read<List<Email.Annex>>(reply[GainsKey]) ?? []);
        if (asked != null)
            _requests.RemoveAll(asked.Contains);
    }
}

/// <summary>The connection ended before a request's response: whether the server has carried it out is unknown.</summary>
public sealed class LostAnswerException() : TimeoutException("The connection ended before the response");
