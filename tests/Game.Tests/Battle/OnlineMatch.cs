/*
 * Connects two hosts, a room and a client, through an in-memory network and one manual clock. The
 * constructor starts the server, then the client, steps both until the client is ready, and spawns
 * the tanks in the room so that they reach the client as network objects. After that only the
 * client's host stays entered, so tests see the match as that player does. End finishes it by
 * calling the client's manager directly.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Tests.Multiplayer;
using Duskroll.Players;

namespace Duskroll.Tests.Battle;

/// <summary>A client that has received a match's tanks from a room server, one of them as its own.</summary>
public sealed class OnlineMatch : IDisposable
{
    private readonly ManualTime _time = new();
    private readonly Host _room;
    private readonly Host.Scope _entered;

    /// <summary>Spawns a tank for each team and clan; the first one is the player's.</summary>
    public OnlineMatch(string play, params (GameTeam Team, string Clan)[] tanks)
    {
        var network = new MemoryNetwork();
        _room = new Host(_time);
        Host = new Host(_time);
        var server = Begin(_room, network, play);
        server.StartServer();
        var client = Begin(Host, network, play);
        client.StartClient();
        // Registered before Ready, so that the client knows how to create and remove tanks when
        // the room's spawns arrive.
        client.LocalClient!.RegisterSpawn(
            TankOf(Host).PrefabAssetId,
            (position, id) => Manager.Spawn(position, id),
            item => Manager.Unspawn(item));
        // A step lies between connecting, getting ready and spawning, so that each message is
        // handled before the next one depends on it. Connections.First() below needs the finished
        // connection.
        Step();
        client.LocalClient.Ready();
        Step();
        using (_room.Enter())
        {
            for (short id = 0; id < tanks.Length; id++)
            {
                var item = Make(id, tanks[id].Team, tanks[id].Clan);
                // The first tank is handed to the client's connection as its own; the others are
                // spawned without an owner.
                if (id == 0)
                    server.Server!.AddPlayer(server.Server.Connections.First(), item);
                else
                    server.Server!.Spawn(item);
            }
        }
        Step();
        // Entered only now, since Begin and the spawning each needed their own host entered.
        _entered = Host.Enter();
        App.UserProfile = User = new LocalProfile(App.UserProfileData, UniqueId.Generate(), UniqueId.Generate(), default, default);
    }

    public Host Host { get; }

    public LocalProfile User { get; }

    public TankNetworkManager Manager => App.NetworkManager;

    /// <summary>Ends the match with the given scores and the tanks' ids, best first.</summary>
    public void End(int teamA, int teamB, params short[] places)
    {
        // Keeps the order of the given ids as the ranking; the scores themselves are all zero.
        var scores = new NetworkMessageList<PlayerScore>();
        foreach (var id in places)
            scores.Add(new PlayerScore(id, 0, 0, 0));
        Manager.NotifyTimeout(teamA, teamB, scores);
    }

    public void Dispose()
    {
        _entered.Dispose();
        Host.Dispose();
        _room.Dispose();
    }

    private static TankData TankOf(Host host) => host.Get<GameData>().Tanks[0];

    private static NetworkManager Begin(Host host, MemoryNetwork network, string play)
    {
        // App and GameData.Current refer to the entered host, so each side sets up its own match.
        // The scope ends with the method.
        using var _ = host.Enter();
        var info = new MatchInfo(GameData.Current.Plays.First(p => ((DataRecord)p).Name == play).UniqueId);
        App.NetworkManager.SetupMatch(info);
        return host.Scenes.Lasting.Add(new NetworkManager { Transport = network.Open, Port = 1 });
    }

    private static NetworkObject Make(short id, GameTeam team, string clan)
    {
        var data = TankOf(Host.Current);
        var made = data.Prefab!.Make();
        // Tanks stand 10 apart along x, so that they don't overlap.
        made.Position = new Vector3(id * 10, 0, 0);
        var tank = made.Get<TankController>()!;
        // The tank's data and profile are set before Reset and before the tank joins the scene, so
        // that both work with the right equipment and team.
        tank.Tank = data.CreateItem();
        tank.UserProfile = new BattleProfile(
            id, new Profile(App.UserProfileData, UniqueId.Generate()) { ClanName = clan, EquippedTank = tank.Tank }, team);
        tank.Reset();
        Host.Current.Scenes.Current.Add(made);
        tank.Network.TemplateId = data.PrefabAssetId;
        return tank.Network;
    }

    private void Step()
    {
        // Moves the shared clock once, then runs the room before the client, so both see the same
        // time.
        _time.Advance(Clock.PhysicsDelta);
        _room.Step();
        Host.Step();
    }
}
