using Duskroll.Players;
using Duskroll.Social.Legions;

namespace Duskroll.Social.Chat;

/// <summary>Players who can be mentioned in a message.</summary>
public static class MentionController
{
    private const int Placeholders = 6;

    /// <summary>Returns null for an empty list.</summary>
    public static List<UniqueId>? GetMentionsList(IReadOnlyCollection<UniqueId>? mentions) =>
        mentions is { Count: > 0 } ? [.. mentions] : null;

    /// <summary>Members of the player's legion, the owner first, without the player.</summary>
    public static List<Mentionable> GetClanMemberMentionablesList()
    {
        if (App.UserProfile is not { PlayerClan.Clan: { } clan } profile)
            return [];
        var owner = new PlayerClanData.PlayerClan.Member { publicId = clan.ownerPublicID, name = clan.ownerName };
        return [.. (clan.members ?? []).Prepend(owner).Where(member => member.publicId != profile.PublicId)];
    }

    public static List<Mentionable> GetMockedList() =>
        [.. Enumerable.Range(0, Placeholders).Select(static _ => new MockMention(UniqueId.Generate(), "Rookie"))];

    /// <summary>Names by public id. A player without a legion gets placeholder names.</summary>
    public static Dictionary<string, object> GetClanMemberMentionablesDictionary() =>
        Names().ToDictionary(static entry => entry.Key, static entry => (object)entry.Value);

    /// <summary>Like <see cref="GetClanMemberMentionablesDictionary"/>, but null when there is nobody to mention.</summary>
    public static Dictionary<string, string>? GetClanMemberMentionablesStringDictionary() => Names() is { Count: > 0 } names ? names : null;

    private static Dictionary<string, string> Names()
    {
        var names = new Dictionary<string, string>();
        foreach (var person in App.UserProfile is { PlayerClan.Clan: not null } ? GetClanMemberMentionablesList() : GetMockedList())
            names[person.PublicId.ToString()] = person.Name ?? "";
        return names;
    }

    public sealed record MockMention(UniqueId PublicId, string Name) : Mentionable;
}
