using System.Text.Json.Nodes;
using Duskroll.Engine.Storage;
using Duskroll.Players.Records;

namespace Duskroll.Server;

/// <summary>Requests whose responses were lost with a connection. The server may have carried them out, so the next profile is asked for
/// the rewards that they have granted. Kept until they are shown, also when the game is closed meanwhile.</summary>
public sealed class LostAnswers : IDisposable
{
    /// <summary>JSON key of a request's id.</summary>
    public const string RequestKey = "requestId";

    /// <summary>JSON key of the granted rewards, beside the profile.</summary>
    private const string GainsKey = "lostGains";
    private const string PreferencesKey = "LostRequests";
    private const int MaxRequests = 50;

    private readonly Preferences _preferences = Host.Current.Get<Preferences>();
    private readonly List<UniqueId> _requests;
    private readonly HashSet<UniqueId> _pending = [];
    private List<Email.Annex> _gains = [];

    /// <summary>Requests whose rewards, if any, are in <see cref="_gains"/>.</summary>
    private IReadOnlyList<UniqueId> _answered = [];

    public LostAnswers() => _requests =
    [
        .. _preferences.GetText(PreferencesKey).Split(' ').Select(static text => UniqueId.TryParse(text, out var id) ? id : default)
            .Where(static id => id != default),
    ];

    /// <summary>Requests to ask the server about; null when there are none.</summary>
    public IReadOnlyList<UniqueId>? Requests => _requests.Count == 0 ? null : [.. _requests];

    public void Begin(UniqueId request) => _pending.Add(request);

    /// <summary>Ends the wait for a response, which came or was lost.</summary>
    public void End(UniqueId request, bool isAnswered)
    {
        _pending.Remove(request);
        if (!isAnswered)
            Add(request);
    }

    /// <summary>The game ends: responses that it still waits for are lost.</summary>
    public void Dispose()
    {
        foreach (var request in _pending)
            Add(request);
        _pending.Clear();
    }

    /// <summary>Returns the rewards that the current profile includes and no window has shown, once.</summary>
    public List<Email.Annex> TakeGains()
    {
        var gains = _gains;
        _requests.RemoveAll(_answered.Contains);
        StoreRequests();
        (_gains, _answered) = ([], []);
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
        _gains = Json.Read<List<Email.Annex>>(reply[GainsKey]) ?? [];
        _answered = asked ?? [];
    }

    private void Add(UniqueId request)
    {
        _requests.Add(request);
        if (_requests.Count > MaxRequests)
            _requests.RemoveAt(0);
        StoreRequests();
    }

    private void StoreRequests() => _preferences.Set(PreferencesKey, string.Join(' ', _requests));
}

/// <summary>The connection ended before a request's response: whether the server has carried it out is unknown.</summary>
public sealed class LostAnswerException() : TimeoutException("The connection ended before the response")
{
    /// <summary>Returns null when the request failed for another reason.</summary>
    public static Exception? Of(Task request) => request.Failure as LostAnswerException;
}
