namespace Duskroll.Battle.Net;

/// How this run is connected to the match it plays.
public class ClientState
{
    private StatusType _status;

    public enum StatusType
    {
        Connected = 0,
        Disconnected = 1,
        Reconnecting = 2,
    }

    /// The former status and the new one.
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

    /// The last error.
    public ClientError Error { get; set; }

    /// Answered by the last successful join.
    public string ReconnectionToken { get; set; } = "";

    /// The local player's tank has been there in this match.
    public bool Started { get; set; }

    public bool CanReconnect => Started && ReconnectionToken.Length > 0;
}
