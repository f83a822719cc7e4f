/*
 * Keeps a table of muted players with the UTC time at which each mute ends. The constructor loads
 * it from the preferences, Ban changes it only in memory, and Save writes it back as JSON. Entries
 * aren't removed when they run out: IsBanned compares the end with the clock at each call, and
 * Load leaves expired ones out.
 */
using Duskroll.Engine.Storage;

namespace Duskroll.Social.Chat;

/// <summary>Players whose messages are muted for some time, in all rooms. Stored on this device.</summary>
public sealed class PlayerBanList
{
    public const string BannedSaveKey = "BannedSaveKey";

    private readonly Preferences _preferences;
    private readonly TimeProvider _time;
    private readonly Dictionary<UniqueId, DateTime> _bannedPlayers = [];

    public PlayerBanList(Host host)
    {
        (_preferences, _time) = (host.Get<Preferences>(), host.Clock.Source);
        Load();
    }

    /// <summary>
    /// May still hold players whose time has run out since loading; IsBanned gives the current
    /// answer.
    /// </summary>
    public IReadOnlyCollection<UniqueId> BannedIds => _bannedPlayers.Keys;

    private DateTime Now => _time.GetUtcNow().UtcDateTime;

    /// <summary>Loads the list without expired entries.</summary>
    public void Load()
    {
        if (!_preferences.Has(BannedSaveKey))
            return;
        _bannedPlayers.Clear();
        try
        {
            // A stored JSON null counts as an empty list.
            foreach (var (id, until) in Json.Read<Dictionary<string, string>>(_preferences.GetText(BannedSaveKey)) ?? [])
            {
                // The end time arrives as bare text, so it is written as a JSON string again to
                // let the JSON reader parse it as a date. Ids that can't be parsed are skipped,
                // while an unreadable date throws and ends the loop; entries added before it stay.
                if (UniqueId.TryParse(id, out var player) && Json.Read<DateTime>(Json.Write(until)) is var end && end >= Now)
                    _bannedPlayers[player] = end;
            }
        }
        catch (Exception e) when (e is System.Text.Json.JsonException or InvalidCastException)
        {
            Log.Warning($"Loading the muted players failed: {e.Message}");
        }
    }

    public void Save()
    {
        // With nothing in memory the stored text is left as it is.
        if (_bannedPlayers.Count == 0)
            return;
        _preferences.Set(BannedSaveKey, Json.Text(_bannedPlayers));
    }

    /// <summary>Not stored until <see cref="Save"/> is called.</summary>
    public void Ban(UniqueId publicId, DateTime until) => _bannedPlayers[publicId] = until;

    public bool IsBanned(UniqueId publicId) => _bannedPlayers.TryGetValue(publicId, out var until) && until > Now;
}
