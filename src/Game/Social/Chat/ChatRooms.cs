namespace Duskroll.Social.Chat;

/// <summary>MQTT topics of the chat.</summary>
public static class ChatRooms
{
    /// <summary>The game's name at the broker.</summary>
    public const string Game = "quennard";

    /// <summary>The room for all languages.</summary>
    public const string World = Root + "general";

    /// <summary>Announcements by the game.</summary>
    public const string Notices = World + "/notification";

    private const string Root = $"chat/{Game}/room/";
    private const string War = Root + "clanwar/";

    public static string OfLanguage(string language) => $"{World}/{language}";

    public static string OfClan(UniqueId clanId) => $"{Root}{clanId}";

    public static string OfWar(string chatId) => War + chatId;
}
