using System.Text.Json.Nodes;

namespace Duskroll.Server;

/// <summary>The server's answer to the handshake.</summary>
public sealed class ConnectorConnectionResult
{
    /// <summary>Throws an <see cref="InvalidCastException"/> when a value has the wrong type. Missing values become empty.</summary>
    public ConnectorConnectionResult(JsonObject reply)
    {
        ChatHostInfo = new(Text("chatUrl"), Text("chatHistoryUrl"), Json.Read<bool>(reply["chatSSL"] ?? false));
        Protocol = Json.Read<int>(reply[ProtocolVersion.Key] ?? 0);
        Status = Text("status") switch
        {
            ProtocolVersion.Refusal => ConnectionResult.WrongVersion,
            "newer" => ConnectionResult.Redirect,
            "maintenance" => ConnectionResult.Maintenance,
            _ => Protocol == ProtocolVersion.Current ? ConnectionResult.Success : ConnectionResult.WrongVersion,
        };
        AppleStoreUrl = Text("appleStoreUrl");
        GooglePlayUrl = Text("googlePlayUrl");
        OtherGamesUrl = Text("pellixUrl");
        RedirectUrl = Text("stagingConnector");
        AccessToken = Text("accessToken");
        MetagameHash = Text("metagameHash");
        HttpAddress = new(Text("httpHost"), Json.Read<int>(reply["httpPort"] ?? 0));
        ServerTime = reply["date"] is { } date ? Json.Read<DateTime>(date) : default;

        string Text(string key) => Json.Read<string>(reply[key]) ?? "";
    }

    public ChatHostInfo ChatHostInfo { get; }

    public ConnectionResult Status { get; }

    /// <summary>The server's <see cref="ProtocolVersion"/>; 0 when it sends none.</summary>
    public int Protocol { get; }

    public DateTime ServerTime { get; }

    public string RedirectUrl { get; }

    public string AccessToken { get; }

    public string MetagameHash { get; }

    public NetworkAddress HttpAddress { get; }

    public string AppleStoreUrl { get; }

    public string GooglePlayUrl { get; }

    /// <summary>Address of the list of recommended games; empty when there is none.</summary>
    public string OtherGamesUrl { get; }

    public bool HasRedirectUrl => RedirectUrl != "";

    [Unused]
    public bool HasMetagameHash => MetagameHash != "";
}
