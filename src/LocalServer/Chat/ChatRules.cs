using System.Text;
using Duskroll.Social.Chat;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.LocalServer.Chat;

/// <summary>Validates messages. A player only provides the text: sender, legion and time are written by the server.</summary>
internal static class ChatRules
{
    private const int MaxMentions = 30;

    /// <summary>The message as it is sent to the room, or null when it is rejected. For an achievement it only says that the player wants
    /// it announced.</summary>
    public static ChatMessageObject? Admit(ChatPerson from, string room, ReadOnlySpan<byte> payload, DateTime now)
    {
        if (from.BannedUntil > now || room == ChatRooms.Notices || !from.MayEnter(room) || Read(payload) is not { } said)
            return null;
        switch (said.type)
        {
            case ChatMessageType.ClanWarOptIn or ChatMessageType.ClanWarOptOut when from.DecidesOnWar && from.IsOfClan(room):
                return Write(from, said.type, null);
            // Achievements are announced in the room of the player's language. The server writes them: players can't send notifications.
            case ChatMessageType.Normal when said.notification is { } told:
                return told.notificationType == NotificationType.PlayerEvent && ChatPerson.IsOfLanguage(room)
                    ? new() { notification = new() { notificationType = NotificationType.PlayerEvent } }
                    : null;
            case ChatMessageType.Normal when ChatText.Clean(said.message ?? "", ChatText.MaxMessageLength) is var text
                && !ChatText.IsBlank(text):
                var message = Write(from, said.type, text);
                message.mentions = said.mentions?.Distinct().Take(MaxMentions).ToList() is { Count: > 0 } called ? called : null;
                return message;
            default:
                return null;
        }
    }

    private static ChatMessageObject Write(ChatPerson from, ChatMessageType type, string? text) =>
        new() { type = type, message = text, requestor = from.User, clan = from.Clan };

    private static ChatMessageObject? Read(ReadOnlySpan<byte> payload)
    {
        try
        {
            return ParseMessageJson(Encoding.UTF8.GetString(payload));
        }
        catch (Exception e) when (e is System.Text.Json.JsonException or InvalidCastException)
        {
            return null;
        }
    }
}
