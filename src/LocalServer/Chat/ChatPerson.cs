using Duskroll.LocalServer.Content;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.LocalServer.Chat;

/// <summary>Somebody as the chat knows him: what stands beside his messages, and where he may go.</summary>
public sealed record ChatPerson(UserInfo User)
{
    /// <summary>One for each language that the game speaks, and no others.</summary>
    private static readonly Lazy<Dictionary<string, string>> _languageRooms = new(
        static () => ServerTexts.Languages.ToDictionary(ChatRooms.OfLanguage));

    public ClanInfo? Clan { get; init; }

    /// <summary>The room of the war that his clan fights.</summary>
    public string? WarChat { get; init; }

    /// <summary>He may take his clan into a war, and out of it.</summary>
    public bool DecidesOnWar { get; init; }

    public DateTime? BannedUntil { get; init; }

    public UniqueId Id => User.publicID;

    public bool MayEnter(string room) =>
        room is ChatRooms.World or ChatRooms.Notices || IsOfLanguage(room) || IsOfClan(room)
            || (WarChat != null && room == ChatRooms.OfWar(WarChat));

    public bool IsOfClan(string room) => Clan != null && room == ChatRooms.OfClan(Clan.publicID);

    public static bool IsOfLanguage(string room) => LanguageOf(room) != null;

    /// <summary>Whose room it is, of those for one language.</summary>
    public static string? LanguageOf(string room) => _languageRooms.Value.GetValueOrDefault(room);
}
