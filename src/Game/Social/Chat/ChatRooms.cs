namespace Duskroll.Social.Chat;

/// The rooms of the chat: the topics of its broker.
public static class ChatRooms
{
    /// The game, as its broker knows it.
    public const string Game = "quennard";

    /// Everybody's, whatever they speak.
    public const string World = Root + "general";

    /// What the game itself has to tell.
    public const string Notices = World + "/notification";

    private const string Root = $"chat/{Game}/room/";
    private const string War = Root + "clanwar/";

    public static string OfLanguage(string language) => $"{World}/{language}";

    public static string OfClan(UniqueId clanId) => $"{Root}{clanId}";

    public static string OfWar(string chatId) => War + chatId;
}
