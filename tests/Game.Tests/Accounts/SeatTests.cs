/*
 * Puts players through the account server's matchmaking with ScriptedRooms in place of its rooms,
 * so that the tests can read from Opened who was given a seat and with what account. Players sign
 * in, their stored state is changed through Use or Change, and a search or a squad's fight
 * follows. Frames then run until a battle opens or is announced. Each test gives its players what
 * the mode demands before it takes something away, so that a refusal has a single cause.
 */
using System.Text.Json.Nodes;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tests.Rooms;

namespace Duskroll.Tests.Accounts;

/// <summary>Requirements for a seat in a battle, and what the player brings into it.</summary>
public sealed class SeatTests : AccountServerTest
{
    /// <summary>
    /// Each case of Lack but Level searches in this mode. Its tournament also supplies the tier of
    /// the tanks and the id that has to be entered.
    /// </summary>
    private static readonly ModeData _cup = Data.Modes.First(static mode => mode.Tournament != null);

    /// <summary>
    /// Stays null until OpenRooms runs, so it can be read only once the server has its rooms.
    /// </summary>
    private ScriptedRooms _rooms = null!;

    protected override IRooms OpenRooms(IRoomAccounts accounts) => _rooms = new ScriptedRooms();

    /// <summary>
    /// Spoil has one case for each value and no default. A value added here without a case there
    /// would spoil nothing, and the player would get his seat.
    /// </summary>
    public enum Lack
    {
        Fuel,
        Proof,
        Freedom,
        Level,
        Entry,
        Tank,
    }

    /// <summary>The requirements of all members are checked when the battle opens: only the leader's were checked before, and they may have
    /// changed. The others go without the player.</summary>
    [Theory]
    [InlineData(Lack.Fuel, "He lacks fuel", HandlerErrorCode.LacksFuel)]
    [InlineData(Lack.Proof, "He has to prove that he is a person", HandlerErrorCode.BotFlag)]
    [InlineData(Lack.Freedom, Refusal.Mismatch, null)]
    [InlineData(Lack.Level, "This mode isn't open to him", null)]
    [InlineData(Lack.Entry, "He has not entered this cup", null)]
    [InlineData(Lack.Tank, "His tank isn't let in", null)]
    public void WhoLacksSomethingStaysBehindAndHearsIt(Lack lack, string reason, HandlerErrorCode? code)
    {
        SignIn();
        // Spoil puts the player back to the first level, which only matters in a mode that opens
        // later. The pattern skips modes without an UnlockedLevel.
        var mode = lack == Lack.Level ? Data.Modes.First(static mode => mode.UnlockedLevel is { Level: > 3 }) : _cup;
        var ((one, _), (other, line)) = (SilentClient.Enter(Server), SilentClient.Enter(Server));
        foreach (var client in (Client[])[one, other])
        {
            // Both players get everything the cup asks for: a tank of its tier, the highest level
            // and an entry.
            Use(client, player =>
            {
                var tank = Data.Tanks.First(static tank => tank.Tier == _cup.Tournament!.Tier).UniqueId;
                player.AddTank(tank);
                (player.User.activeTankId, player.User.levelId) = (tank, Data.PlayerLevels[^1].UniqueId);
                player.Cups.Enter(_cup.Tournament!.UniqueId);
            });
        }
        // Has to follow the setup above, which would otherwise overwrite the spoiled level or tank
        // and enter the cup again.
        Use(other, player => Spoil(player, lack));
        Server.Matches.Search([one.AccountId, other.AccountId], mode, [.. Data.Plays.Where(play => play.Mode == mode).Take(1)]);
        FramesUntil(() => !_rooms.Opened.IsEmpty);
        // Checks two things at once: a single battle was opened, and it has a single seat, that of
        // the player who lacks nothing.
        Assert.Equal(one.AccountId, Assert.Single(_rooms.Opened.Single()).UserId);
        // Told and Bodies grow together, so the index of a route in one finds its body in the
        // other.
        var told =
            new MetagameHandlerClient.RoomInfo(JsonNode.Parse(line.Bodies[line.Told.IndexOf("battle.start")])!["action"]!.AsObject());
        // A null code is also matched by an error without a payload.
        Assert.Equal((reason, (long?)code), (told.Error!.error, told.Error.payload?.code));
    }

    /// <summary>
    /// The level of each member counts when a squad goes to fight, not only that of the leader who
    /// created it.
    /// </summary>
    [Fact]
    public void WhoCantFightAModeYetKeepsHisSquadFromIt()
    {
        SignIn();
        var (legion, (friend, _)) = (EnterLegion(), SilentClient.Enter(Server));
        var mode = Data.Modes.First(static mode => mode is { IsTeam: true, UnlockedLevel.Level: > 3 });
        // Changes nothing; the call is made for the public id that Use returns, which the
        // invitation needs.
        var publicId = Use(friend, static player => { });
        Change(player =>
        {
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
            Server.Legions.Invite(player, legion, publicId);
            Server.Parties.Create(player, player.Legion!, mode, default);
        });
        var squad = Server.Parties.Of(Server.Legions.Find(legion)!).parties!.Single().party;
        Use(friend, player =>
        {
            Server.Legions.AnswerInvitation(player, legion, isComing: true);
            Server.Parties.Join(player, player.Legion!, squad);
        });
        // The leader has the highest level, so this refusal is due to the friend. Once his level
        // is raised below, the same call goes through.
        Change(player => Assert.Throws<Refusal>(() => Server.Parties.Fight(player, squad, believedFuel: 10)));
        Use(friend, static player => player.User.levelId = Data.PlayerLevels[^1].UniqueId);
        Change(player => Server.Parties.Fight(player, squad, believedFuel: 10));
    }

    /// <summary>Another player who searched for the same battle fights it without the squad.</summary>
    [Fact]
    public void ASquadOfWhichNobodyMayGoStaysTogether()
    {
        SignIn();
        var (legion, (stranger, _)) = (EnterLegion(), SilentClient.Enter(Server));
        // A mode without a level or a tournament leaves fuel as the only thing the squad can lack.
        var mode = Data.Modes.First(static mode => mode is { GameMode: GameMode.DeathMatch, UnlockedLevel: null, Tournament: null });
        Change(player =>
        {
            Server.Parties.Create(player, player.Legion!, mode, default);
            Server.Parties.Fight(player, Server.Parties.Of(player.Legion!).parties!.Single().party, believedFuel: 10);
            // Comes after Fight, which would otherwise refuse at once. This way the squad is
            // already searching when its fuel disappears.
            Spoil(player, Lack.Fuel);
        });
        Server.Matches.Search([stranger.AccountId], mode, [.. Data.Plays.Where(play => play.Mode == mode).Take(1)]);
        FramesUntil(() => !_rooms.Opened.IsEmpty);
        Assert.Equal(stranger.AccountId, Assert.Single(_rooms.Opened.Single()).UserId);
        Settle();
        // The party is still listed, although the battle opened without its only member.
        Assert.Single(Server.Parties.Of(Server.Legions.Find(legion)!).parties!);
    }

    /// <summary>Whether the client leaves the former battle properly or not, items used there are gone, and the others come along into the
    /// next one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OneCardServesOneBattle(bool saysGoodbye)
    {
        SignIn();
        // The player below connects to a port, so this test needs a RoomServer that listens, not
        // just a record of opened rooms.
        using var real = Time.Await(new RoomServer(Server.Rooms, Time));
        _rooms.Real = real;
        var (card, ports) = (Data.Cards.First(static card => card.Name == "Drone").UniqueId, new List<int>());
        Client.EventPushReceived += (_, body) => ports.Add(new MetagameHandlerClient.RoomInfo(body!["action"]!.AsObject()).Port);
        Change(player =>
        {
            player.AddCards(card, 2);
            player.User.battleDeck = [card, card, null];
        });
        Seek();
        var player = Host.Scenes.Current.Add(new ScriptedPlayer(ports[0], Profile.PublicId, Client.AccessToken) { Plays = false });
        player.StartClient();
        // The request is repeated each frame until an answer says that the card was activated. The
        // |= keeps that success if a later answer, to a request already sent, says no.
        var isPlayed = false;
        player.LocalClient!.Handle(
            BattleMessages.PowerUpActivation, message => isPlayed |= message.Read<PowerUpActivationResponse>().Activated);
        FramesUntil(() =>
        {
            if (player.IsIn)
                player.Connection?.Send(
                    BattleMessages.PlayPowerUpCard, new PowerUpCardEvent { PowerUpSlot = 0 }, BattleMessages.EventChannel);
            return isPlayed;
        });
        // Without the goodbye the first battle still holds the player while he searches for the
        // next.
        if (saysGoodbye)
            player.LocalClient.RemovePlayer();
        Seek();
        var next = _rooms.Opened.Last()[0].Account;
        // Of two cards one was played from slot 0, so one is left in the collection, slot 0 is
        // empty and slot 1 still holds its card.
        Assert.Equal((1, null, card), (next.cardCollection![card], next.battleDeck![0], next.battleDeck[1]));
        // The first battle ends without the player, and charges nothing again.
        FramesUntil(() => real.Count == 1);
        Assert.Equal(1, Kept().cardCollection![card]);
        // OfType drops the empty slots, so this counts the slots that are still filled.
        Assert.Single(Kept().battleDeck!.OfType<UniqueId>());

        void Seek()
        {
            var mode = Data.Modes.First(static mode => mode is { GameMode: GameMode.DeathMatch, UnlockedLevel: null, Tournament: null });
            // Taken before the search, so that the port of an earlier battle doesn't end the wait.
            var count = ports.Count;
            Server.Matches.Search([Profile.Id], mode, [.. Data.Plays.Where(play => play.Mode == mode).Take(1)]);
            FramesUntil(() => ports.Count > count);
        }
    }

    private static void Spoil(Player player, Lack lack)
    {
        switch (lack)
        {
            // The next fuel is an hour away, so none arrives before the battle opens.
            case Lack.Fuel: (player.User.energy, player.User.nextEnergy) = (0, player.Now.AddHours(1)); break;
            case Lack.Proof: player.Account.IsTakenForBot = true; break;
            case Lack.Freedom: player.User.bannedUntil = player.Now.AddHours(1); break;
            case Lack.Level: player.User.levelId = Data.PlayerLevels[0].UniqueId; break;
            case Lack.Entry: player.Account.Cups.Clear(); break;
            // Goes back to the first of his tanks, which must be of another tier than the cup's
            // for this case to hold.
            case Lack.Tank: player.User.activeTankId = player.Tanks[0].tankId; break;
        }
    }

    /// <summary>
    /// Changes a player from outside his own connection and returns his public id. The wait blocks
    /// this thread, so the context is left first: a continuation that had to run on this thread
    /// would never finish.
    /// </summary>
    private UniqueId Use(Client client, Action<Player> change)
    {
        LeaveContext();
        return Server.Use(client.AccountId, player =>
        {
            change(player);
            return player.User.publicId;
        }).AsTask().GetAwaiter().GetResult();
    }
}
