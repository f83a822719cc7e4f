namespace Duskroll.Battle.Net;

/// <summary>Why a connection ended, and the code that the network or the room server gave for it.</summary>
public readonly record struct ClientError(ClientError.ErrorType Type, int Code)
{
    public enum ErrorType
    {
        Unknown = 0,
        Disconnection = 1,
        Error = 2,
    }
}
