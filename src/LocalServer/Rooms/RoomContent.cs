using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.LocalServer.Content;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Read-only data that all rooms of a server share, because there may be a thousand of them.</summary>
public sealed class RoomContent
{
    private readonly GameData _data = GameContent.Read();
    private readonly TextCatalogue _texts = new();

    public void Open(Host host)
    {
        _data.Open(host);
        host.Put(_texts);
    }
}
