/*
 * Acts on messages that the server sends unasked, by their route alone: a new version causes a
 * resync, any other route is only logged.
 */
using System.Text.Json.Nodes;

namespace Duskroll.Shell;

// What the account server tells by itself.
public sealed partial class ConnectionKeeper
{
    private void OnServerPushReceived(string route, JsonObject? body)
    {
        switch (route)
        {
            case "game.newVersion":
                Resync();
                break;
            default:
                Log.Error($"The server tells {route}, which nobody understands");
                break;
        }
    }
}
