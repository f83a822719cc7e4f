namespace Duskroll.Social.Chat;

/// <summary>The rooms of the chat: the topics of its broker.</summary>
public static class ChatRooms
{
    /// <summary>The game, as its broker knows it.</summary>
    public const string Game = "quennard";

    /// <summary>Everybody's, whatever they speak.</summary>
    public const string World = Root + "general";

    /// <summary>What the game itself has to tell.</summary>
    public const string Notices = World + "/notification";

    private const string Root = $"chat/{Game}/room/";
    private const string War = Root + "clanwar/";

    public static string OfLanguage(string language) => $"{World}/{language}";

    public static string OfClan(UniqueId clanId) => $"{Root}{clanId}";

    public static string OfWar(string chatId) => War + chatId;
}
