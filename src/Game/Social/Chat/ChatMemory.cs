using Duskroll.Players;

namespace Duskroll.Social.Chat;

/// <summary>The player's choices in the chat since the start of the game. The chat itself is created again after each battle.</summary>
internal sealed class ChatMemory : IPlayerState
{
    /// <summary>The tab that was open last.</summary>
    public ChatState.Type LastTab { get; set; } = ChatState.Type.NONE;

    /// <summary>When the player has cleared a room, by topic. Older messages stay hidden.</summary>
    public Dictionary<string, DateTime> ClearedAt { get; } = [];

    /// <summary>When the player last had a room open, by topic. Older messages aren't unread when its history is loaded again.</summary>
    public Dictionary<string, DateTime> SeenAt { get; } = [];
}
