using Duskroll.Data;
using Duskroll.LocalServer.Content;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Read-only data that all rooms of a server share, because there may be a thousand of them.</summary>
public sealed class RoomContent
{
    private readonly GameData _data = GameContent.Read();

    public void Open(Host host)
    {
        _data.Open(host);
        ServerTexts.Open(host);
    }
}
