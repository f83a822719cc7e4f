/*
 * Stores blocked players as one text in the preferences, each entry as flag/rank/name/id followed
 * by a bar. Players parses that text when first asked and keeps the result; Add and Remove write a
 * new text through Write, which drops the parsed list so that the next access reads it again. The
 * stored text is thus the only source, and its order is the list's order.
 */
using Duskroll.Engine.Storage;

namespace Duskroll.Social.Chat;

/// <summary>Players blocked by the local player, newest first. Stored on this device.</summary>
public sealed class ShieldList(Host host)
{
    public const string Key = "Shield_List";
    public const int MaxPlayers = 50;

    private const char FieldEnd = '/';
    private const char EntryEnd = '|';

    private readonly Preferences _preferences = host.Get<Preferences>();
    private List<ShieldPlayerInfo>? _players;

    public IReadOnlyList<ShieldPlayerInfo> Players => _players ??= Read();

    /// <summary>
    /// Only reports the limit; Add doesn't check it, nor whether the player is already listed, so
    /// callers have to ask first.
    /// </summary>
    public bool IsFull => Players.Count >= MaxPlayers;

    public bool Has(UniqueId publicId)
    {
        foreach (var player in Players)
        {
            if (player.UserId == publicId)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Putting the new entry in front of the stored text is what keeps the newest first; the other
    /// entries needn't be parsed.
    /// </summary>
    public void Add(ShieldPlayerInfo player) => Write(player.ToString() + _preferences.GetText(Key));

    /// <summary>Removes all entries equal to this one.</summary>
    public void Remove(ShieldPlayerInfo player) => Write(string.Concat(Players.Where(other => other != player)));

    private void Write(string entries)
    {
        _preferences.Set(Key, entries);
        _players = null;
    }

    /// <summary>Skips entries that can't be parsed.</summary>
    private List<ShieldPlayerInfo> Read()
    {
        var players = new List<ShieldPlayerInfo>();
        foreach (var entry in _preferences.GetText(Key).Split(EntryEnd, StringSplitOptions.RemoveEmptyEntries))
        {
            // An entry needs exactly four fields, which holds for any name because Escape removes
            // the separators from it.
            if (entry.Split(FieldEnd) is [var flag, var rank, var name, var id]
                && UniqueId.TryParse(flag, out var flagId) && UniqueId.TryParse(rank, out var rankId)
                    && UniqueId.TryParse(id, out var userId))
                players.Add(new(flagId, rankId, Unescape(name), userId));
        }
        return players;
    }

    /// <summary>
    /// The percent sign goes first, or those of the inserted codes would be escaped again. The name
    /// "a/b%" becomes "a%2Fb%25".
    /// </summary>
    private static string Escape(string name) => name.Replace("%", "%25").Replace($"{FieldEnd}", "%2F").Replace($"{EntryEnd}", "%7C");

    /// <summary>
    /// Undoes Escape in reverse order, with the percent sign last: "%252F" has to become the typed
    /// text "%2F", not a slash.
    /// </summary>
    private static string Unescape(string name) => name.Replace("%7C", $"{EntryEnd}").Replace("%2F", $"{FieldEnd}").Replace("%25", "%");

    public sealed record ShieldPlayerInfo(UniqueId FlagId, UniqueId RankId, string Name, UniqueId UserId)
    {
        /// <summary>The stored format.</summary>
        public override string ToString() => $"{FlagId}{FieldEnd}{RankId}{FieldEnd}{Escape(Name)}{FieldEnd}{UserId}{EntryEnd}";
    }
}
