/*
 * Plays manipulated clients against a running match and checks on the server's side that they gain
 * nothing. The constructor seats an honest player and halts the bots, so that little else moves.
 * Most cases are entries of one table that pairs what is sent in each step with a condition on the
 * outcome, and a single theory runs them by name. The remaining tests cover a client that doesn't
 * fetch its answers, the use of tickets, connections without a join, and shots at a disconnected
 * player's tank. They share the match and the liar's fields, which is possible because xUnit
 * creates a new instance for each case.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Server;
using Duskroll.Social.Chat;

namespace Duskroll.Tests.Rooms;

/// <summary>Manipulated clients: none gains an advantage or disturbs others.</summary>
public sealed class LiarTests : IDisposable
{
    private readonly RoomMatch _match = new();
    private readonly RoomPlayer _honest;

    public LiarTests()
    {
        // The honest player has to be in the battle before a test adds anyone to seat 1, because
        // the tests count players and compare against this tank.
        _honest = _match.Join(0);
        _match.StepUntil(() => _honest.TrueTank != null && _match.Match.Count == 7);
        _match.StopBots();
    }

    /// <summary>
    /// Hands xUnit only the names, and the test looks up the delegates itself. The getter runs
    /// after the static initializers, so it may read a field that is declared below it.
    /// </summary>
    public static TheoryData<string> Lies => [.. _lies.Keys];

    /// <summary>For each lie: what the client sends in each step, and what must hold afterwards. The liar's tank faces the honest
    /// player's.</summary>
    private static readonly Dictionary<string, (Action<LiarTests, NetworkConnection, int> Say, Func<LiarTests, bool> Holds)> _lies = new()
    {
        ["fires all the time"] = (
            static (_, line, step) => line.Send(BattleMessages.UserInputs, Inputs(new UserInput { Tick = step, Fire = true })),
            static test => test.Liar.UserProfile!.Stats.Shots <= 1
                + test.Liar.CurrentAttributes.Shells + (int)(4 / test.Liar.CurrentAttributes.ReloadTime)),
        ["drives at four times the speed"] = (
            static (_, line, step) => line.Send(
                BattleMessages.UserInputs,
                Inputs([.. Enumerable.Range(0, 4).Select(i => new UserInput { Tick = (step * 4) + i, Direction = new(0, 50) })])),
            static test => Vector3.Distance(test.Liar.Object.Position, test._start) < (test.Liar.MaxSpeed * 4) + 1),
        ["drives while it is frozen"] = (
            static (test, line, step) =>
            {
                // The freeze is registered before the first input goes out, so no step of driving
                // comes ahead of it.
                if (step == 1)
                    test.Liar.Effects.RegistFrozenAmmo(7);
                line.Send(BattleMessages.UserInputs, Inputs(new UserInput { Tick = step, Direction = Vector2.UnitY }));
            },
            // The tank rolls on for a moment after the last input.
            static test => Vector3.Distance(test.Liar.Object.Position, test._start) < test.Liar.MaxSpeed / 2),
        ["saves up two seconds of driving"] = (
            static (_, line, step) => SendSavedUp(line, step, inputsInMessage: 20, messagesInStep: 3),
            // The tank may catch up, but never so fast that others don't see it coming from behind a wall.
            static test => test._longestStep > 0 && test._longestStep < (test.Liar.MaxSpeed * 3 * Clock.PhysicsDelta) + 0.1f),
        ["saves up driving for the ice"] = (
            static (test, line, step) =>
            {
                // Step 61 is the first in which SendSavedUp sends driving inputs. The tank is thus
                // frozen just before inputs arrive whose ticks lie in the time before the freeze.
                if (step == 61)
                    test.Liar.Effects.RegistFrozenAmmo(7);
                SendSavedUp(line, step, inputsInMessage: 3);
            },
            static test => Vector3.Distance(test.Liar.Object.Position, test._start) < test.Liar.MaxSpeed / 2),
        ["is far ahead of its time, and drives on"] = (
            static (_, line, step) => line.Send(
                BattleMessages.UserInputs,
                Inputs(new UserInput { Tick = step == 1 ? 1_000_000 : 0 }, new UserInput { Tick = step, Direction = Vector2.UnitY })),
            // Some skills reward standing still, so a tank that moves must not count as idle.
            static test => test.Liar.IdleTime < 1 || Vector3.Distance(test.Liar.Object.Position, test._start) < 1),
        ["drives to nowhere"] = (
            static (_, line, step) => line.Send(
                BattleMessages.UserInputs,
                Inputs(new UserInput { Tick = step, Direction = new(float.NaN, 1), TurretAngle = float.PositiveInfinity })),
            static test => float.IsFinite(test.Liar.Object.Position.X + test.Liar.FireDirection.X)),
        ["drives very far"] = (
            static (_, line, step) => line.Send(
                BattleMessages.UserInputs, Inputs(new UserInput { Tick = step, Direction = new(1e30f, 1e30f), TurretAngle = 1e30f })),
            static test => float.IsFinite(test.Liar.Object.Position.X + test.Liar.FireDirection.X)),
        ["speaks for another"] = (
            static (test, line, _) => line.Send(
                BattleMessages.ChatFromPlayer,
                new InGameChatController.InGameChatMessage(test._honest.Tank!.UserId, InGameChatController.InGameChatMessageType.Sorry)),
            static test => test._said.Count is > 0 and <= 6 && test._said.TrueForAll(said => said.NetworkId == test.Liar.UserId)),
        ["greets without end"] = (
            static (_, line, _) =>
            {
                // 120 steps with 20 greetings make 2400 messages, of which the honest player may
                // hear 30 at most, bots included.
                for (var i = 0; i < 20; i++)
                    line.Send(
                        BattleMessages.ChatFromPlayer,
                        new InGameChatController.InGameChatMessage(0, InGameChatController.InGameChatMessageType.High));
            },
            // Some of the greetings are answers from bots.
            static test => test._said.Count is > 0 and <= 30),
        ["says what isn't a phrase"] = (
            static (_, line, _) => line.Send(
                BattleMessages.ChatFromPlayer,
                new InGameChatController.InGameChatMessage(0, (InGameChatController.InGameChatMessageType)99)),
            static test => test._said.Count == 0),
        ["brings another back"] = (
            static (test, line, _) => line.Send(BattleMessages.InstantRespawn, new NetworkUniqueIdMessage(test._match.Seats[0].PublicId)),
            static test => test._match.Payments.Count == 0),
        ["buys what isn't sold there, for another"] = (
            static (test, line, step) => line.Send(
                BattleMessages.PurchasePack,
                new PackPurchase(test._match.Seats[0].PublicId, test._match.Room.Host.Get<GameData>().Packs[step % 10].UniqueId)),
            static test => test._match.Payments.Count == 0),
        ["plays cards that it doesn't have"] = (
            static (test, line, step) => line.Send(
                BattleMessages.PlayPowerUpCard,
                new PowerUpCardEvent { WhoId = test._honest.Tank!.UserId, PowerUpSlot = (short)(step % 2 == 0 ? -step : step + 2) }),
            static test => test.Liar.UserProfile!.Stats.ConsumedCards.Count == 0),
        ["joins again and again"] = (
            static (test, line, _) =>
            {
                // Asks by both ways of joining in each step, for the seat that the liar already
                // holds. The count must stay at the honest player and the liar.
                line.Send(BattleMessages.Join, new JoinMessage { UserPublicId = test._match.Seats[1].PublicId });
                test._liar!.LocalClient!.AddPlayer();
            },
            static test => test._match.Match.PlayersCount == 2),
        ["joins as another"] = (
            static (test, line, _) => line.Send(BattleMessages.Join, new JoinMessage { UserPublicId = test._match.Seats[0].PublicId }),
            static test => test._liar!.Answer == TankNetworkManager.ErrorInvalidToken
                && test._honest.Manager.ClientState.Status == ClientState.StatusType.Connected),
        ["asks for the same thing without end"] = (
            static (test, line, _) =>
            {
                // The expected outcome is a lost connection with the tank kept. Once the
                // connection is gone, the test's loop has no line to send on and the flood ends by
                // itself.
                for (var i = 0; i < 100; i++)
                    line.Send(BattleMessages.Join, new JoinMessage { UserPublicId = test._match.Seats[1].PublicId });
            },
            static test => test.IsAwayWithATank),
        ["connects without end"] = (
            static (test, _, _) =>
            {
                // Opens up to 600 further connections over the test, none of which joins. The
                // condition looks at how many the server holds at the end.
                for (var i = 0; i < 5; i++)
                    test._match.AddScripted(1, joins: false);
            },
            static test => test._match.Match.Server!.Connections.Count < 20),
        ["sends more than one message may hold"] = (
            static (_, line, _) => line.Send(BattleMessages.UserInputs, new TooMany()),
            static test =>
                test._match.Logged.Count(static text => text.Contains("in one message", StringComparison.Ordinal)) is > 0 and < 10),
        ["says what nobody knows, and comes again"] = (
            static (test, line, step) =>
            {
                // A message number without a body. It is sent up to 120 times, yet the log may
                // mention it fewer than ten times.
                line.Send(7);
                if (step % 30 != 0)
                    return;
                // Restarts the client in steps 30, 60, 90 and 120, so the limit on log lines has
                // to hold across connections and not just within one.
                test._liar!.StopClient();
                test._liar.StartClient();
            },
            static test => test._match.Logged.Count(static text => text.Contains("message 7", StringComparison.Ordinal)) is > 0 and < 10),
        ["leaves another's battle"] = (
            static (_, line, _) => line.Send(38),
            static test => test._honest.TrueTank!.Exists()),
    };

    /// <summary>
    /// Chat messages that reached the honest player's client, in order of arrival. What is refused
    /// or held back on the way doesn't show up here.
    /// </summary>
    private readonly List<InGameChatController.InGameChatMessage> _said = [];
    private ScriptedPlayer? _liar;
    /// <summary>
    /// Position of the liar's tank before the first lie, from which the conditions measure how far
    /// it got.
    /// </summary>
    private Vector3 _start;
    /// <summary>
    /// Greatest distance that the liar's tank covered in a single step. A jump shows here even if
    /// the total distance is plausible.
    /// </summary>
    private float _longestStep;

    /// <summary>
    /// The server's controller of the tank in seat 1. Conditions read this one and not the client's
    /// copy, since a manipulated client may believe anything about itself. A test must set it
    /// before using it.
    /// </summary>
    private TankController Liar { get; set; } = null!;

    /// <summary>True while the liar is disconnected and the tank is kept for a reconnect.</summary>
    private bool IsAwayWithATank =>
        _match.Match.SpawnedOnServer.Values.Single(client => client.Seat == _match.Seats[1]) is { Disconnected: true, IsValid: true };

    public void Dispose() => _match.Dispose();

    /// <summary>
    /// Lets the liar join in seat 1, then repeats the lie for 120 steps, which are four seconds at
    /// 30 steps a second. The lie's own condition is checked at the end, and the honest player's
    /// tank must have survived in each case.
    /// </summary>
    [Theory]
    [MemberData(nameof(Lies))]
    public void GetsNothingByIt(string lie)
    {
        // Subscribed before the liar exists, so that no message is missed.
        _honest.Manager.ReceivedMessageEvent += _said.Add;
        _liar = _match.AddScripted(1);
        _match.StepUntil(() => _liar.IsIn && _match.Match.PlayersCount == 2);
        _liar.Plays = false;
        Liar = _match.Match.SpawnedOnServer.Values.First(client => client.Seat == _match.Seats[1]).TankController!;
        _start = Liar.Object.Position;
        for (var step = 1; step <= 120; step++)
        {
            // The connection is read anew in each step because some lies lose or replace it.
            // Without one nothing is sent, but the match still moves on.
            if (_liar.Connection is { } line)
                _lies[lie].Say(this, line, step);
            // Both positions are taken around exactly one step of the match, after the lie was
            // sent.
            var before = Liar.Object.Position;
            _match.Step();
            _longestStep = MathF.Max(_longestStep, Vector3.Distance(before, Liar.Object.Position));
        }
        Assert.True(_lies[lie].Holds(this), string.Join('\n', _match.Logged.TakeLast(10)));
        Assert.True(_honest.TrueTank!.IsAlive);
    }

    /// <summary>
    /// The client goes on asking while its answers pile up unread. The server must cut it off but
    /// keep the tank, and a new client in the same seat must get the very same controller back.
    /// </summary>
    [Fact]
    public void WhoAsksAndDoesNotFetchTheAnswersIsCutOff()
    {
        var deaf = _match.Join(1);
        _match.StepUntil(() => deaf.TrueTank != null);
        Liar = deaf.TrueTank!;
        var line = deaf.Manager.LocalClient!.Connection!;
        _match.Forget(deaf);
        // Gives the server at most 1200 steps, or 40 seconds, and stops as soon as the tank is
        // without its player.
        for (var step = 0; step < 1200 && !IsAwayWithATank; step++)
        {
            _match.Prolong();
            // Keeps the connection alive.
            deaf.Time.Advance(Clock.PhysicsDelta);
            // Each request names the client's own seat. With its clock still running the client
            // doesn't count as silent, so what cuts it off has to be the requests or their unread
            // answers.
            deaf.Do(() => line.Send(BattleMessages.InstantRespawn, new NetworkUniqueIdMessage(_match.Seats[1].PublicId)));
            _match.Step();
        }
        Assert.True(IsAwayWithATank);

        var again = _match.AddScripted(1);
        _match.StepUntil(() => again.IsIn && !IsAwayWithATank);
        // Compares references: an equal tank that was spawned anew would not do. Single also
        // demands that the seat has just one entry after the return.
        Assert.Same(Liar, _match.Match.SpawnedOnServer.Values.Single(client => client.Seat == _match.Seats[1]).TankController);
    }

    /// <summary>Others on the same network can read a ticket on its way. The player's next battle has another port.</summary>
    [Fact]
    public void ATicketIsValidOnceAndInOneBattle()
    {
        var (seat, port) = (_match.Seats[1], _match.Match.Port);
        // The port is part of what the ticket is made from, which ties it to this battle.
        var ticket = RoomTicket.Of(RoomTicket.Door.Battle, seat.PublicId, seat.AccessToken!, port).ToBytes();
        using var _ = _match.Room.Host.Enter();
        // The order matters. The wrong port comes first and is refused, the right one must then
        // still be admitted, and the repeat is refused. A ticket used up by the failed attempt
        // would turn the second result into false.
        Assert.Equal([false, true, false], new[] { port + 1, port, port }.Select(at => _match.Match.Seats.Admits(ticket, at)));
    }

    [Fact]
    public void WhoWasNotLetInIsToldNothing()
    {
        // With a wrong token the client must still be without a connection after two seconds.
        var stranger = _match.AddScripted(1, token: "guessed");
        _match.Step(60);
        Assert.Null(stranger.Connection);

        // The right player, who isn't ready to receive the battle's state yet.
        var silent = _match.AddScripted(1, joins: false);
        _match.StepUntil(() => silent.Connection != null);
        // Drops the lines logged so far, so that the check below sees only what the next two calls
        // cause.
        _match.Logged.Clear();
        // Reports ready and asks for a player without having sent a join message. The server must
        // neither try to spawn a tank nor count a second player.
        silent.LocalClient!.Ready();
        silent.LocalClient.AddPlayer();
        _match.Step(60);
        Assert.DoesNotContain(_match.Logged, line => line.Contains("can't be spawned", StringComparison.Ordinal));
        Assert.Equal(1, _match.Match.PlayersCount);
    }

    /// <summary>Lag compensation doesn't rewind a tank whose player is disconnected.</summary>
    [Fact]
    public void NobodyIsHitWhereHeWasLongAgo()
    {
        // The target has to move, since the line of fire is derived from the way it covers.
        // Without any movement the normalized vector below would be NaN.
        _honest.Steer(tank => tank.MoveDirection(Vector2.UnitY));
        _match.Step(60);
        var (target, past) = (_honest.TrueTank!, _honest.TrueTank!.Object.Position);
        // Drives on past the remembered point, then the player falls silent for two seconds.
        _match.Step(25);
        _match.Forget(_honest);
        _match.Step(60);

        _liar = _match.AddScripted(1);
        _liar.Plays = false;
        _match.StepUntil(() => _match.Match.PlayersCount == 2);
        Liar = _match.Match.SpawnedOnServer.Values.Single(client => client.Seat == _match.Seats[1]).TankController!;
        var way = target.Object.Position - past;
        // Swapping X and Z and negating one gives a horizontal vector at a right angle to the way.
        // For a way of (0, 0, 10) it is (1, 0, 0): the liar stands 15 units along X from the old
        // position and aims at -90 degrees, back towards it.
        var aside = Vector3.Normalize(new Vector3(way.Z, 0, -way.X));
        var aim = MathF.Atan2(-aside.X, -aside.Z) * Maths.ToDegrees;
        // Places the tank on the server with a shell ready, so that the first input can fire at
        // once.
        Liar.ForceState(new UserState { Position = past + (15 * aside), Rotation = aim, TurretRotation = aim, Shells = 1, Reload = 1 });
        _liar.Connection!.Send(BattleMessages.UserInputs, Inputs(new UserInput { Tick = 1, TurretAngle = aim, Fire = true }));
        _match.StepUntil(() => Liar.UserProfile!.Stats.Shots == 1);
        // The shot crosses the old position at a right angle to the way, so it passes the target
        // where it stands now. Damage would mean that the tank was moved back in time for it.
        Assert.Equal(target.MaxEnergy, target.Energy);
    }

    /// <summary>Sends nothing for two seconds, then inputs for all of that time at once.</summary>
    private static void SendSavedUp(NetworkConnection line, int step, int inputsInMessage, int messagesInStep = 1)
    {
        // One input without a direction starts the count of ticks. The saved ones follow from tick
        // 2.
        if (step == 1)
            line.Send(BattleMessages.UserInputs, Inputs(new UserInput { Tick = 1 }));
        for (var i = 0; i < messagesInStep && step > 60; i++)
        {
            // First tick of this message, without gaps or repeats. With 3 messages of 20 inputs,
            // step 61 sends ticks from 2, 22 and 42, and step 62 would start at 62 and sends
            // nothing. With one message of 3, steps 61 to 80 start at 2, 5 and so on to 59. Both
            // ways end at tick 61.
            var first = 2 + ((((step - 61) * messagesInStep) + i) * inputsInMessage);
            if (first < 60)
                line.Send(
                    BattleMessages.UserInputs,
                    Inputs([.. Enumerable.Range(first, inputsInMessage)
                        .Select(tick => new UserInput { Tick = tick, Direction = Vector2.UnitY })]));
        }
    }

    /// <summary>A list with as many inputs as the message's length field allows.</summary>
    private sealed class TooMany : INetworkRecord
    {
        public void Serialize(NetworkWriter writer)
        {
            // The count is true and that many inputs do follow, so the message is well formed and
            // only its length can be the reason to refuse it.
            writer.Write(1000);
            for (var i = 0; i < 1000; i++)
                default(UserInput).Serialize(writer);
        }

        /// <summary>
        /// The class is only ever written by the lying client; the server reads the bytes as an
        /// ordinary list of inputs.
        /// </summary>
        public void Deserialize(NetworkReader reader) => throw new NotSupportedException();
    }

    private static NetworkMessageList<UserInput> Inputs(params UserInput[] inputs)
    {
        var list = new NetworkMessageList<UserInput>();
        foreach (var input in inputs)
            list.Add(input);
        return list;
    }
}
