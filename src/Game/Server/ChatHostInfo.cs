namespace Duskroll.Server;

/// <summary>Where this server's players chat.</summary>
public readonly record struct ChatHostInfo(string ChatServer, string HistoryServer, bool UseSsl)
{
    public bool IsValid => !string.IsNullOrEmpty(ChatServer);
}
