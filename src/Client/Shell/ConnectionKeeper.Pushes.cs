/*
 * Turns the account server's push messages into game events, state changes or a new connection,
 * chosen by their route. Values come from the body itself or from its action object. Where a
 * message makes the profile or the connection stale, Resync decides by the state of the game
 * whether to connect, to disconnect or to let the running loop go round again. An unknown route is
 * logged and otherwise ignored.
 */
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Social.Legions;
using ConnectingAfterBattleRecord = Duskroll.Players.Records.ConnectingAfterBattle;

namespace Duskroll.Shell;

// Dispatches the account server's push messages.
public sealed partial class ConnectionKeeper
{
    private void OnServerPushReceived(string route, JsonObject? body)
    {
        // Null when there is no body or its action isn't an object, so the cases below can't count
        // on it.
        var action = body?["action"] as JsonObject;
        switch (route)
        {
            case "party.update":
                // Squads are fetched after the sign-in. Before it, a player whose squad has gone to battle would ignore his repeated call.
                if (IsSignedIn)
                    App.PartyUpdated.Raise(body);
                break;
            case "party.awaited":
                App.GameEvents?.SquadAwaited(Json.Read<UniqueId>(body?["by"]), Json.Read<string>(body?["name"]) ?? "");
                break;
            case "game.newVersion":
                Resync();
                break;
            case "syncBattle.start":
                App.SyncBattleStart.Raise(body);
                break;
            case "battle.start":
                App.BattleStart.Raise(new MetagameHandlerClient.RoomInfo(action));
                break;
            case "clanwar.setParticipation":
                // A missing value counts as not participating.
                App.ClanWarParticipation = Json.Read<bool>(body?["participating"] ?? false);
                break;
            case "syncbattle.update":
                if (Json.Read<UserProfile.ClanWarSyncBattleState>(action) is { } changes)
                    App.ApplySyncBattleChanges(changes);
                break;
            case "singleLifeBattle.ended":
                // While the game is still connecting, the player isn't returning from a battle.
                if (!_isConnecting)
                    Screens.ShowBattleReturn(App.NetworkManager.PlayDatas.Get(Json.Read<ConnectingAfterBattleRecord>(action)?.mapId));
                // Has to follow the check of _isConnecting, because the loop that this may start
                // sets that field. A loop that is already running fetches the profile once more
                // instead.
                Resync();
                break;
            case "clan.update":
                App.UpdatePlayerClan();
                break;
            default:
                Log.Error($"Unknown push message: {route}");
                break;
        }
    }
}
