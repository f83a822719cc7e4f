namespace Duskroll.Battle.Net;

/// <summary>Connection state of the player's game to its match.</summary>
public class ClientState
{
    private StatusType _status;

    public enum StatusType
    {
        Connected = 0,
        Disconnected = 1,
        Reconnecting = 2,
    }

    /// <summary>Passes the old status and the new one.</summary>
    public event Action<StatusType, StatusType>? StatusChanged;

    public virtual StatusType Status
    {
        get => _status;
        set
        {
            if (_status == value)
                return;
            var former = _status;
            _status = value;
            StatusChanged?.Invoke(former, value);
        }
    }

    public ClientError Error { get; set; }

    /// <summary>Token from the last successful join; needed to reconnect.</summary>
    public string ReconnectionToken { get; set; } = "";

    /// <summary>True once the local player's tank has spawned in this match.</summary>
    public bool Started { get; set; }

    /// <summary>True once the local player has lost his only life in this match.</summary>
    public bool IsOut { get; set; }

    public bool CanReconnect => ReconnectionToken.Length > 0;
}
