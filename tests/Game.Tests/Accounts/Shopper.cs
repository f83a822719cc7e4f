/*
 * Connects to an account server over its real protocol and turns the client's callbacks into
 * tasks, so that a test can have many requests under way at once. Enter prepares the account,
 * connects and greets, in that order, and only then hands out the shopper. BuyShells and Equip go
 * through Ask, and Count finally compares the silver spent with the shells received.
 */
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;
using Duskroll.Server.Pomelo;
using Duskroll.Server.Routes;
using Duskroll.Shop;
using Reply = System.Threading.Tasks.Task<System.Text.Json.Nodes.JsonObject?>;

namespace Duskroll.Tests.Accounts;

/// <summary>A connection without a game, whose player buys shells as fast as possible.</summary>
internal sealed class Shopper
{
    /// <summary>
    /// Silver at the start. Count works out the spending from it, so prepare must not change the
    /// silver.
    /// </summary>
    private const int Budget = 1000;

    private readonly PomeloClient _client;
    /// <summary>
    /// Chosen here and not by the server, so that the account can be filled before the connection
    /// signs in to it.
    /// </summary>
    private readonly UniqueId _id = UniqueId.Generate();
    private readonly AccountServer _server;
    private readonly PackItemData _shells;
    private readonly int _price;

    private Shopper(AccountServer server)
    {
        (_server, _shells) = (server, server.Data.Packs.First(pack => pack.Name == "Long Range Shells"));
        // With a clock of its own, the client would miss the server's heartbeats.
        _client = new(server.Time);
        // The price for a tank of tier 1. Count divides by it, so the player's purchases must be
        // charged at that tier.
        _price = (_shells.BaseStoreInfo with { TankTier = 1 }).SoftCurrency.Value;
    }

    /// <summary>Signs in a new player with some silver, and with what <paramref name="prepare"/> gives him.</summary>
    public static async ValueTask<Shopper> Enter(AccountServer server, Action<Player>? prepare = null)
    {
        var shopper = new Shopper(server);
        await server.Use(shopper._id, player =>
        {
            player.User.softCurrency = Budget;
            prepare?.Invoke(player);
            return true;
        });
        // Without this option, the code after the await could run inside the client's callback and
        // hold up its further messages.
        var connected = new TaskCompletionSource<NetWorkState>(TaskCreationOptions.RunContinuationsAsynchronously);
        shopper._client.initClient("127.0.0.1", server.Port, false, null, connected.SetResult);
        if (await connected.Task != NetWorkState.CONNECTED)
            throw new IOException("The server can't be reached");
        var greeted = new TaskCompletionSource<JsonObject?>(TaskCreationOptions.RunContinuationsAsynchronously);
        shopper._client.connect(
            new() { ["userId"] = shopper._id.ToString(), [ProtocolVersion.Key] = ProtocolVersion.Current }, greeted.SetResult);
        if (await greeted.Task == null)
            throw new IOException("The server doesn't greet");
        return shopper;
    }

    /// <summary>Returns null when the connection closes first.</summary>
    public Reply Ask(string route, JsonObject body)
    {
        // Each request has its own source, so several can wait for their answers together.
        var answer = new TaskCompletionSource<JsonObject?>(TaskCreationOptions.RunContinuationsAsynchronously);
        _client.request(route, body, answer.SetResult);
        return answer.Task;
    }

    /// <summary>
    /// Doesn't wait for the answer, so the caller can send the next purchase before this one is
    /// settled.
    /// </summary>
    public Reply BuyShells() => Ask(StoreHandler.BuyItem, new()
    {
        ["type"] = "pack",
        ["itemId"] = _shells.UniqueId.ToString(),
        ["currencyType"] = Store.GetCurrencyString(Store.Currency.Soft),
    });

    /// <summary>Equips other shells each turn.</summary>
    public Reply Equip(int turn) => Ask(UserHandler.SetEquippedAmmos, new()
    {
        ["equippedAmmosIds"] = new JsonArray(
            [.. _server.Data.Ammo.Skip(turn % 5).Take(3).Select(ammo => (JsonNode)ammo.UniqueId.ToString())]),
    });

    public void HangUp() => _client.disconnect();

    /// <summary>Number of packs that were paid for and received.</summary>
    public async ValueTask<(int Paid, int Got)> Count()
    {
        var user = (await _server.Use(_id, player => player)).User;
        var shells = ((AmmoFactoryData)_shells.ClaimablesFactories[0]).Ammo!.UniqueId;
        // Both divisions round down, and the second takes 20 shells for a pack. At a price of 100,
        // 700 silver left and 60 shells would give (3, 3). Different numbers mean that a pack was
        // paid for and not delivered, or the reverse.
        return ((Budget - user.softCurrency) / _price, user.ammoCollection!.GetValueOrDefault(shells) / 20);
    }
}
