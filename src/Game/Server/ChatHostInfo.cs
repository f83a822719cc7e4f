namespace Duskroll.Server;

/// <summary>Addresses of the chat server.</summary>
public readonly record struct ChatHostInfo(string ChatServer, string HistoryServer, bool UseSsl)
{
    public bool IsValid => !string.IsNullOrEmpty(ChatServer);
}
