namespace Duskroll.Server;

/// Where this server's players chat.
public readonly record struct ChatHostInfo(string ChatServer, string HistoryServer, bool UseSsl)
{
    public bool IsValid => !string.IsNullOrEmpty(ChatServer);
}
