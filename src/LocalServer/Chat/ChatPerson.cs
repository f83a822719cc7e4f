using Duskroll.LocalServer.Content;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.LocalServer.Chat;

/// <summary>A player in the chat: what is shown with his messages, and the rooms that he may enter.</summary>
public sealed record ChatPerson(UserInfo User)
{
    /// <summary>One room for each language of the game.</summary>
    private static readonly Lazy<Dictionary<string, string>> _languageRooms = new(
        static () => ServerTexts.Languages.ToDictionary(ChatRooms.OfLanguage));

    public ClanInfo? Clan { get; init; }

    /// <summary>The room of his legion's running war.</summary>
    public string? WarChat { get; init; }

    /// <summary>True when he may decide whether his legion takes part in wars.</summary>
    public bool DecidesOnWar { get; init; }

    public DateTime? BannedUntil { get; init; }

    public UniqueId Id => User.publicID;

    public bool MayEnter(string room) =>
        room is ChatRooms.World or ChatRooms.Notices || IsOfLanguage(room) || IsOfClan(room)
            || (WarChat != null && room == ChatRooms.OfWar(WarChat));

    public bool IsOfClan(string room) => Clan != null && room == ChatRooms.OfClan(Clan.publicID);

    public static bool IsOfLanguage(string room) => LanguageOf(room) != null;

    /// <summary>The language of a room, or null when it isn't a language's.</summary>
    public static string? LanguageOf(string room) => _languageRooms.Value.GetValueOrDefault(room);
}
