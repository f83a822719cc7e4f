/*
 * Checks on simulated matches that a flag's state, carrier and place follow the rules on the
 * server and look the same to the clients. Except in the last test, the bots are stopped and the
 * tanks moved by writing their positions on the server; the match must then be stepped before the
 * flag reacts and the clients hear of it. The clients' flags are separate objects, so the tests
 * look them up anew in the client's scene and wait until they exist. The last test lets the bots
 * play by themselves and counts what they achieve.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using static Duskroll.Battle.Net.Modes.FlagController;

namespace Duskroll.Tests.Rooms;

public sealed class FlagTests
{
    // Server and clients agree on the flag's state at each step.
    [Fact]
    public void AFlagIsStolenDroppedWonBackAndCaptured()
    {
        using var match = new RoomMatch("Capture the Flag at Harvest Ridge", seats: 3, isPlain: false);
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count >= 7);
        match.StopBots();
        var tanks = match.Match.SpawnedOnServer.Values.Select(client => client.TankController!).ToList();
        // Lines the tanks up 10 m apart, from x = -35 for the first to 35 for an eighth, so that
        // only the tanks moved later play a part.
        foreach (var (tank, i) in tanks.Select((tank, i) => (tank, i)))
            tank.Object.Position = new Vector3(-35 + (10 * i), 0, -30);
        var (thief, keeper) = (ada.TrueTank!, bob.TrueTank!);
        Assert.NotEqual(thief.Team, keeper.Team);
        var rules = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!;
        // Named from the thief's side: "stolen" belongs to the keeper's team and is the one to
        // take, "own" belongs to the thief's team.
        var (stolen, own) = (rules.FlagOf(keeper.Team)!, rules.FlagOf(thief.Team)!);
        match.StepUntil(() => Seen(ada) != null && Seen(bob) != null);

        // Only an enemy takes a flag from its base.
        Put(keeper, stolen.Spawn!.Position);
        // A flag's reach ends between 4.9 and 5.2 m. From here the thief gets nothing, though the
        // keeper stands right on the flag; 0.3 m closer, the flag is stolen.
        Put(thief, stolen.Spawn.Position + new Vector3(0, 0, -5.2f));
        Assert.Equal(FlagState.InSpawn, stolen.State);
        Put(keeper, new Vector3(0, 0, -40));
        Put(thief, stolen.Spawn.Position + new Vector3(0, 0, -4.9f));
        // Stealing pays 50 points. Comparing with the plain number works because the thief has
        // scored nothing before.
        Assert.Equal((FlagState.Stolen, thief, 50), (stolen.State, stolen.CapturedBy, thief.UserProfile!.Stats.Score));
        Assert.Equal(FlagState.Stolen, Seen(bob)!.State);
        Assert.Equal(thief.UserId, Seen(bob)!.CapturedBy!.UserId);

        // The flag drops where its carrier is destroyed, also for players who join later.
        Put(thief, new Vector3(9, 0, 8));
        // Damage equal to the remaining energy is just enough to destroy the tank. The flag has
        // followed it to (9, 0, 8) during the steps in Put.
        thief.InflictDamage(thief.Energy, keeper, null);
        match.Step(10);
        Assert.Equal((FlagState.Dropped, 0f), (stolen.State, stolen.Object.Position.Y));
        Assert.True(Vector3.Distance(Seen(ada)!.Object.Position, stolen.Object.Position) < 1);
        var late = match.Join(2);
        match.StepUntil(() => Seen(late) is { Spawn: not null });
        // The late player has never seen the carrier, so the position can only come from the state
        // sent on joining, and it has to match exactly. Ada's flag followed a moving tank and may
        // be up to 1 m off.
        Assert.Equal((FlagState.Dropped, stolen.Object.Position), (Seen(late)!.State, Seen(late)!.Object.Position));
        // Out of the way, or the new tank might touch the dropped flag before the keeper does.
        late.TrueTank!.Object.Position = new Vector3(20, 0, -40);
        var score = keeper.UserProfile!.Stats.Score;
        Put(keeper, stolen.Object.Position);
        Assert.Equal((FlagState.InSpawn, score + 50), (stolen.State, keeper.UserProfile.Stats.Score));
        Assert.Equal(stolen.Spawn.Position, Seen(ada)!.Object.Position);

        // A team can only capture while its own flag is at its base.
        var mate = tanks.First(tank => tank.Exists() && tank.Team == thief.Team && tank != thief);
        // The keeper steals the other team's flag and takes it away. The mate then brings the
        // keeper's flag home, but with its own flag gone this scores nothing: the flag stays
        // stolen and the team has 0 points.
        Put(keeper, own.Spawn!.Position);
        Put(keeper, new Vector3(0, 0, -40));
        Put(mate, stolen.Spawn.Position);
        Put(mate, own.Spawn.Position);
        Assert.Equal((FlagState.Stolen, 0), (stolen.State, match.Match.TeamScores[thief.Team]));
        // Makes the keeper drop the mate's flag, which the mate then wins back by touching it
        // while still carrying the other one.
        keeper.InflictDamage(keeper.Energy, mate, null);
        match.Step(3);
        Put(mate, own.Object.Position);
        // Read again only after the own flag is back, so that the reward for winning it back isn't
        // mistaken for a part of the 200 points for the capture.
        score = mate.UserProfile!.Stats.Score;
        Put(mate, own.Spawn.Position);
        Assert.Equal((FlagState.InSpawn, 1, score + 200), (stolen.State, match.Match.TeamScores[thief.Team], mate.UserProfile.Stats.Score));
        Assert.Equal(FlagState.InSpawn, Seen(bob)!.State);

        FlagController? Seen(RoomPlayer player) => player.Host.Scenes.Find<CaptureTheFlagController>()?.FlagOf(keeper.Team);

        // Moves a tank at once, without driving. The 8 steps let the server's flags react and the
        // news reach the clients, which the assertions right after a call rely on.
        void Put(TankController tank, Vector3 place)
        {
            tank.Object.Position = place;
            match.Step(8);
        }
    }

    /// <summary>With nitro, the other players see the carrier 9 m behind its position on the server, which is beyond a flag's
    /// reach.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheFlagOfAFastCarrierLiesWhereItCanBeTaken(bool leaves)
    {
        using var match = new RoomMatch("Capture the Flag at Harvest Ridge", seats: 2, isPlain: false);
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count >= 8);
        match.StopBots();
        // Bots near the flag could steal it or bring it home and spoil the result.
        foreach (var (tank, i) in match.Match.ValidBotControllers.Select((tank, i) => (tank, i)))
            tank.Object.Position = new Vector3(-35 + (10 * i), 0, -25);
        var (thief, keeper) = (ada.TrueTank!, bob.TrueTank!);
        keeper.Object.Position = new Vector3(0, 0, -40);
        var stolen = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!.FlagOf(keeper.Team)!;
        match.StepUntil(() => Seen() is { Spawn: not null });
        thief.Object.Position = stolen.Spawn!.Position;
        match.Step(12);
        // The two seconds here let the other client catch up with the jump, so that only the fast
        // drive that follows causes a lag.
        thief.Object.Position = new Vector3(-12, 0, 8);
        match.Step(60);
        using (match.Room.Host.Enter())
            match.Match.UsePowerUp(GameData.Current.Cards.First(card => card.Name == "Nitro"), thief);
        // The steering is repeated before each step, for 1.5 seconds in all, to bring the tank up
        // to speed.
        for (var step = 0; step < 45; step++)
        {
            ada.Steer(tank => tank.MoveDirection(Vector2.UnitY));
            match.Step();
        }
        // Guards the test itself: with a slow carrier there would be hardly any lag, and the
        // distance below would prove nothing.
        Assert.True(thief.Velocity > 15);
        if (leaves)
            ada.Do(ada.Manager.Leave);
        else
            thief.InflictDamage(thief.Energy, keeper, null);
        match.Step(12);
        Assert.Equal((FlagState.Dropped, FlagState.Dropped), (stolen.State, Seen()!.State));
        // Nothing more is sent about a tank that has left, which drove 2 m since its last state.
        Assert.InRange(Vector3.Distance(stolen.Object.Position, Seen()!.Object.Position), 0, leaves ? 3 : 1);

        // Looks through bob's client, as ada's has left the battle in one of the cases.
        FlagController? Seen() => bob.Host.Scenes.Find<CaptureTheFlagController>()?.FlagOf(keeper.Team);
    }

    /// <summary>After reconnecting, the client has new flag objects, and they need the current state. One flag was stolen meanwhile, and
    /// the other one brought home.</summary>
    [Fact]
    public void WhoComesBackFindsTheFlagsWhereTheyAre()
    {
        using var match = new RoomMatch("Capture the Flag at Harvest Ridge", seats: 1, isPlain: false);
        var ada = match.Join(0);
        // A client's flag can exist before it knows its spawn, so both are waited for.
        match.StepUntil(() => match.Match.Count == 8 && Seen(GameTeam.A) is { Spawn: not null } && Seen(GameTeam.B) is { Spawn: not null });
        match.StopBots();
        var rules = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!;
        var (stolen, returned) = (rules.FlagOf(GameTeam.A)!, rules.FlagOf(GameTeam.B)!);
        var (thief, former) = (FindBot(GameTeam.B), FindBot(GameTeam.A));
        // The flag of team B is taken while the player still watches. The display must therefore
        // change from carried to home after the return, and a state left over from before would be
        // noticed.
        former.Object.Position = returned.Object.Position;
        match.Step(10);
        Assert.Equal((false, true), Shown(GameTeam.B));
        match.Match.Server!.Connections.Single().Disconnect();
        match.StepUntil(() => ada.Manager.ClientState.Status == ClientState.StatusType.Disconnected);
        // The bot still stands where the flag belongs. Left there, it would take the flag again as
        // soon as it is back.
        former.Object.Position = new Vector3(0, 0, -40);
        // Ends the theft directly instead of driving the flag to a base. The call changes the
        // server's objects, so it needs the server's host.
        using (match.Room.Host.Enter())
            returned.FlagCaptured();
        thief.Object.Position = stolen.Object.Position;
        match.Step(10);
        ada.Do(ada.Manager.Reconnect);
        match.StepUntil(() => ada.Tank != null);
        match.Step(10);
        // The carrier is compared by its id, because the client has a tank object of its own.
        Assert.Equal((FlagState.Stolen, thief.UserId), (Seen(GameTeam.A)!.State, Seen(GameTeam.A)!.CapturedBy?.UserId));
        Assert.NotNull(Seen(GameTeam.B)!.Spawn);
        Assert.Equal(((false, true), (true, false)), (Shown(GameTeam.A), Shown(GameTeam.B)));

        TankController FindBot(GameTeam team) => match.Match.ValidBotControllers.First(bot => bot.Team == team);

        FlagController? Seen(GameTeam team) => ada.Host.Scenes.Find<CaptureTheFlagController>()?.FlagOf(team);

        // Below the clock, the player's own flag is on the left.
        (bool IsHome, bool IsCarried) Shown(GameTeam team)
        {
            var flags = ada.Host.Scenes.Find<GameHud>()!.GetBelow<FlagsPanel>(inactive: true)!.Children;
            // The panel's children come in pairs, first "at home", then "carried": 0 and 1 for the
            // player's own team, 2 and 3 for the enemy. A stolen flag of the own team thus gives
            // (false, true) from the first pair.
            var first = team == ada.Tank!.Team ? 0 : 2;
            return (flags[first].Active, flags[first + 1].Active);
        }
    }

    /// <summary>The flag's carrier is a bot that makes room for the player: his game gets a flag stolen by an unknown tank.</summary>
    [Fact]
    public void WhoTakesTheCarriersSeatFindsTheFlag()
    {
        using var match = new RoomMatch("Capture the Flag at Harvest Ridge", isPlain: false);
        match.AddScripted(0).Plays = false;
        match.StepUntil(() =>
        {
            // Destroyed ones would respawn later, with all their energy.
            match.StopBots();
            return match.Match.Count == 8;
        });
        // Must be of team B to steal flag A. It alone keeps its energy while the other bots are
        // set to 1, which makes it the one to go when the player joins.
        var thief = match.Match.ValidBotControllers.First(static bot => bot.Team == GameTeam.B);
        // The bot with the most energy goes.
        foreach (var bot in match.Match.ValidBotControllers.Where(bot => bot != thief))
            (bot.Object.Position, bot.Energy) = (new Vector3(0, 0, -40), 1);
        var flag = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!.FlagA!;
        thief.Object.Position = flag.Object.Position;
        match.Step();
        // The flag has to be found here, away from its spawn, so that a client that missed the
        // drop would show the wrong place.
        thief.Object.Position = new Vector3(10, 0, 10);
        match.Step();
        // The paused flag sends its drop only after the player's game has created it.
        flag.Enabled = false;
        var ada = match.Join(1);
        match.StepUntil(() => Seen() is { Spawn: not null });
        flag.Enabled = true;
        match.Step(10);
        // Confirms that the carrier was the bot that made room. Otherwise the flag would not have
        // been dropped for the reason tested here.
        Assert.True(thief.Destroyed);
        Assert.Equal((FlagState.Dropped, new Vector3(10, 0, 10)), (Seen()!.State, Seen()!.Object.Position));

        FlagController? Seen() => ada.Host.Scenes.Find<CaptureTheFlagController>()?.FlagA;
    }

    /// <summary>The accounts are updated before the players get the result. What they see meanwhile would be missing in it.</summary>
    [Fact]
    public void AfterTheEndNothingIsCapturedOrDestroyed()
    {
        using var match = new RoomMatch("Capture the Flag at Harvest Ridge", seats: 1, isPlain: false);
        match.Join(0);
        match.StepUntil(() => match.Match.Count == 8);
        match.StopBots();
        var (thief, victim) = (FindBot(GameTeam.B), FindBot(GameTeam.A));
        var rules = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!;
        thief.Object.Position = rules.FlagA!.Object.Position;
        match.Step(10);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        // Carrying the flag here would capture it in a running match, and the damage in the next
        // line would destroy the victim. Neither may have an effect once the game has ended.
        thief.Object.Position = rules.SpawnBPosition;
        victim.InflictDamage(victim.Energy, thief, null);
        match.Step();
        Assert.Equal((FlagState.Stolen, true), (rules.FlagA.State, victim.IsAlive));

        TankController FindBot(GameTeam team) => match.Match.ValidBotControllers.First(bot => bot.Team == team);
    }

    /// <summary>The guard joined the match before the thief, so the flag checks the guard first.</summary>
    [Fact]
    public void AGuardBesideItDoesntHideTheThief()
    {
        using var match = new RoomMatch("Capture the Flag at Harvest Ridge", seats: 1, isPlain: false);
        match.Join(0);
        match.StepUntil(() => match.Match.Count >= 7);
        match.StopBots();
        var tanks = match.Match.SpawnedOnServer.Values.Select(client => client.TankController!).ToList();
        // The tanks come in the order of joining. The first is the guard, and the last one of the
        // other team is certain to be checked after it.
        var (guard, thief) = (tanks[0], tanks.Last(tank => tank.Team != tanks[0].Team));
        var flag = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!.FlagOf(guard.Team)!;
        tanks.ForEach(static tank => tank.Object.Position = new Vector3(0, 0, -40));
        // Guard and thief stand 3 m from the flag on opposite sides, both within its reach, while
        // all others are far away.
        guard.Object.Position = flag.Spawn!.Position + new Vector3(0, 0, 3);
        thief.Object.Position = flag.Spawn.Position + new Vector3(0, 0, -3);
        match.Step(8);
        Assert.Equal((FlagState.Stolen, thief), (flag.State, flag.CapturedBy));
    }

    /// <summary>
    /// A captured flag and one won back both end up in their spawn, so the state alone can't tell
    /// them apart. The client's events have to name the right one.
    /// </summary>
    [Fact]
    public void AThiefWhoFallsBesideADefenderHasCapturedNothing()
    {
        using var match = new RoomMatch("Capture the Flag at Harvest Ridge", seats: 1, isPlain: false);
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count >= 7);
        match.StopBots();
        var (thief, tanks) = (ada.TrueTank!, match.Match.ValidBotControllers.ToList());
        foreach (var (tank, i) in tanks.Select((tank, i) => (tank, i)))
            tank.Object.Position = new Vector3(-35 + (10 * i), 0, -30);
        var keeper = tanks.First(tank => tank.Team != thief.Team);
        var stolen = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!.FlagOf(keeper.Team)!;
        match.StepUntil(() => Seen() is { Spawn: not null });
        var told = new List<string>();
        // The handlers are added to the client's flag before the theft, so nothing that follows is
        // missed.
        Seen()!.EventCaptured += (_, _) => told.Add("captured");
        Seen()!.EventRecovered += tank => told.Add($"won back by {tank?.UserId}");
        thief.Object.Position = stolen.Spawn!.Position;
        match.Step(8);
        // At 4 m the keeper is within reach of the flag the moment it drops. No step comes between
        // this move and the damage, so the thief is gone before anything else can happen.
        keeper.Object.Position = thief.Object.Position + new Vector3(4, 0, 0);
        thief.InflictDamage(thief.Energy, keeper, null);
        match.Step(12);
        Assert.Equal((FlagState.InSpawn, FlagState.InSpawn), (stolen.State, Seen()!.State));
        Assert.Equal([$"won back by {keeper.UserId}"], told);

        FlagController? Seen() => ada.Host.Scenes.Find<CaptureTheFlagController>()?.FlagOf(keeper.Team);
    }

    /// <summary>The carrier is destroyed in front of the base, and a mate inside takes the flag: that captures it.</summary>
    [Fact]
    public void AFlagTakenInTheBaseIsShownAsCaptured()
    {
        using var match = new RoomMatch("Capture the Flag at Harvest Ridge", seats: 1, isPlain: false);
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count >= 7);
        match.StopBots();
        var (mate, tanks) = (ada.TrueTank!, match.Match.ValidBotControllers.ToList());
        tanks.ForEach(static tank => tank.Object.Position = new Vector3(0, 0, -40));
        var (thief, keeper) = (tanks.First(tank => tank.Team == mate.Team), tanks.First(tank => tank.Team != mate.Team));
        var stolen = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!.FlagOf(keeper.Team)!;
        match.StepUntil(() => Seen() is { Spawn: not null });
        var told = new List<string>();
        Seen()!.EventStolen += tank => told.Add($"stolen by {tank.UserId}");
        Seen()!.EventCaptured += (_, tank) => told.Add($"captured by {tank.UserId}");
        Put(thief, stolen.Spawn!.Position);
        // 7 m from the objective is too far to capture, so the flag drops just outside. The mate
        // then stops 3 m from the objective, which is 4 m from the flag: close enough for both.
        Put(thief, stolen.Objective!.Position + new Vector3(0, 0, 7));
        thief.InflictDamage(thief.Energy, keeper, null);
        match.Step(8);
        Put(mate, stolen.Objective.Position + new Vector3(0, 0, 3));
        Assert.Equal(1, match.Match.TeamScores[mate.Team]);
        // Theft and capture follow each other closely here, yet the client must report both, in
        // this order.
        Assert.Equal([$"stolen by {thief.UserId}", $"stolen by {mate.UserId}", $"captured by {mate.UserId}"], told);

        FlagController? Seen() => ada.Host.Scenes.Find<CaptureTheFlagController>()?.FlagOf(keeper.Team);

        void Put(TankController tank, Vector3 place)
        {
            tank.Object.Position = place;
            match.Step(12);
        }
    }

    /// <summary>
    /// Bots decide for themselves here, so the test asks only for minimum results. Each map needs
    /// thefts and a capture, but flags won back are counted over all maps together, since a single
    /// battle may have none.
    /// </summary>
    [Fact]
    public void OnEveryMapBotsStealBringHomeWinBackAndHold()
    {
        string[] maps = ["Harvest Ridge", "Quarry Nine", "Saltmarsh Crossing", "Station Twelve", "Old Harbour"];
        // Leaves some of the cores to the other tests.
        var flags = maps.AsParallel().WithDegreeOfParallelism(2).Select(PlayForFlags).ToList();
        Assert.All(flags, battle => Assert.True(battle is { Stolen: >= 3, Captured: >= 1 }, $"{battle}"));
        Assert.True(flags.Sum(battle => battle.WonBack) >= 3, string.Join('\n', flags));
        var areas = maps.AsParallel().WithDegreeOfParallelism(2).Select(PlayForArea).ToList();
        Assert.All(areas, battle => Assert.True(battle.Points >= 20, $"{battle}"));
    }

    private static (string Map, int Stolen, int Captured, int WonBack) PlayForFlags(string map)
    {
        using var match = Begin($"Capture the Flag at {map}");
        var rules = match.Room.Host.Scenes.Find<CaptureTheFlagController>()!;
        var (stolen, wonBack) = (0, 0);
        foreach (var flag in new[] { rules.FlagA!, rules.FlagB! })
        {
            // Declared inside the loop, so each flag's handler remembers that flag's own last
            // state. Dropped to InSpawn counts as won back; Stolen to InSpawn is a capture and
            // doesn't.
            var before = flag.State;
            flag.EventStateChanged += () =>
            {
                stolen += flag.State == FlagState.Stolen ? 1 : 0;
                wonBack += (before, flag.State) == (FlagState.Dropped, FlagState.InSpawn) ? 1 : 0;
                before = flag.State;
            };
        }
        // 130 seconds at 30 steps each. Captures need no counter, as each adds one point to its
        // team's score.
        match.Step(30 * 130);
        return (map, stolen, match.Match.TeamScores.Values.Sum(), wonBack);
    }

    private static (string Map, int Points) PlayForArea(string map)
    {
        using var match = Begin($"Conquest at {map}");
        match.Step(30 * 60);
        return (map, match.Match.TeamScores.Values.Sum());
    }

    /// <summary>A match of one idle player and seven bots.</summary>
    private static RoomMatch Begin(string play)
    {
        // The caller has to dispose of the match. The player joins only to take a seat and is
        // never steered.
        var match = new RoomMatch(play, seats: 1, isPlain: false);
        match.Join(0);
        match.StepUntil(() => match.Match.Count == 8);
        return match;
    }
}
