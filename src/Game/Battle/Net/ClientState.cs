namespace Duskroll.Battle.Net;

/// <summary>How this run is connected to the match it plays.</summary>
public class ClientState
{
    private StatusType _status;

    public enum StatusType
    {
        Connected = 0,
        Disconnected = 1,
        Reconnecting = 2,
    }

    /// <summary>The former status and the new one.</summary>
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

    /// <summary>The last error.</summary>
    public ClientError Error { get; set; }

    /// <summary>Answered by the last successful join.</summary>
    public string ReconnectionToken { get; set; } = "";

    /// <summary>The local player's tank has been there in this match.</summary>
    public bool Started { get; set; }

    public bool CanReconnect => Started && ReconnectionToken.Length > 0;
}
