/*
 * Plays whole matches between a room and windowless clients, and compares what the server, the
 * clients and the reports to the accounts say about them. A test usually creates a RoomMatch,
 * joins its seats, steps until the tanks exist, causes an event such as a kill, a broken line or
 * the end, and steps on until its effects show. Tank is a client's copy of a tank and TrueTank the
 * server's, so both sides can be checked. Client actions go through Do or Steer, which enter that
 * client's host. Thirty steps make one second, and StepUntilWorked is used where a report, a
 * payment or another task has to finish.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;
using Duskroll.Social.Chat;
using Duskroll.Tests.Battle;
using Duskroll.Tests.Players;
using HudTexts = Duskroll.Battle.Texts;

namespace Duskroll.Tests.Rooms;

public sealed class RoomTests
{
    /// <summary>Bots follow the player's upgrades: against a fresh tank they have few, against a fully upgraded one about half of
    /// them.</summary>
    [Theory]
    [InlineData(0, 0, 0.34)]
    [InlineData(9, 0.36, 0.7)]
    public void BotsHaveAsManyUpgradesAsThePlayers(int level, double least, double most)
    {
        // The account is changed through a host that exists only to look up a tank in the game
        // data. All five parts get the same level, so the player's degree of upgrading is plain.
        using var match = new RoomMatch(seats: 1, change: account =>
        {
            using var host = new Host(new ManualTime());
            account.activeTankId = host.Get<GameData>().Tanks.First(static tank => tank is { Tier: 6, RequiresPremium: false }).UniqueId;
            account.duroz = [new()
            {
                tankId = account.activeTankId,
                partsLevels = new() { muzzle = level, turret = level, chassis = level, track = level, engine = level },
            }];
        });
        match.Join(0);
        match.StepUntil(() => match.Match.Count == 8);
        var bots = match.Match.ValidBotControllers.Select(static bot => bot.Tank!.PartsUpgrades).ToList();
        // Averages the share of the highest level over a bot's parts, then over the bots: parts at
        // 2 of 10 and 4 of 10 make 0.3. The cast keeps the fraction. The ranges of the two cases
        // don't overlap, so bots that ignore the player's level fail one of them.
        Assert.InRange(bots.Average(static parts => parts.Average(part => (double)part.Level / parts.GetMaxLevel(part.Name))), least, most);
    }

    /// <summary>A newcomer who hasn't won more than he has lost gets good bots beside him and easy ones against him.</summary>
    [Theory]
    [InlineData("Team Battle", 0, 0, true)]
    [InlineData("Free for All", 0, 0, true)]
    [InlineData("Team Battle", 4, 3, false)]
    [InlineData("Team Battle", 20, 30, false)]
    public void BotsHelpNewcomersWhoLose(string mode, int won, int lost, bool help)
    {
        // No battles at all counts as not having won more. With 4 won and 3 lost the player needs
        // no help, and with 20 won and 30 lost he is no newcomer any more, although he loses.
        using var match = new RoomMatch(
            mode + " at Harvest Ridge", seats: 1, change: account => (account.totalWins, account.totalLoses) = (won, lost));
        match.Join(0);
        match.StepUntil(() => match.Match.Count == 8);
        var team = match.Match.FirstClient!.UserProfile.Team;
        // With help, bots in the player's team must be hard and the others easy. In Free for All
        // the team is None, which is nobody's side, so all bots must be easy. Without help, it is
        // enough that one bot differs from this pattern.
        Assert.Equal(help, match.Room.Host.Scenes.FindAll<AIController>().All(bot => bot.Difficulty
            == (bot.Get<TankController>()!.Team == team && team != GameTeam.None
                ? AIController.DifficultyLevel.Hard
                : AIController.DifficultyLevel.Easy)));
    }

    /// <summary>The first battles in the second tier are easier, but only for newcomers, and never when two people or legions
    /// meet.</summary>
    [Theory]
    [InlineData("Team Battle", 2, 10, 1, 8)]
    [InlineData("Team Battle", 2, 10, 2, 4)]
    [InlineData("Team Battle", 2, 50, 1, 4)]
    [InlineData("Team Battle", 1, 10, 1, 4)]
    [InlineData("Team Battle", 3, 10, 1, 4)]
    [InlineData("Clan Clash", 2, 10, 1, 4)]
    public void NewcomersMeetWeakerBotsInTheSecondTier(string mode, int tier, int battles, int seats, float exponent)
    {
        // Each further case changes one value of the first: a second seat, 50 battles instead of
        // 10, tier 1 or 3, or the mode. Only the first case may get the exponent 8. Nobody joins,
        // since the configuration is already there once the match is created.
        using var match = new RoomMatch(mode + " at Harvest Ridge", seats, change: account =>
        {
            using var host = new Host(new ManualTime());
            account.activeTankId = host.Get<GameData>().Tanks.First(tank => tank.Tier == tier).UniqueId;
            (account.totalWins, account.duroz) = (battles, []);
        });
        Assert.Equal(exponent, match.Match.MatchInfo!.Config!.BotsUpgradesExpMin);
    }

    [Fact]
    public void TwoPlayersFightOneBattleWithBotsInTheFreeSeats()
    {
        using var match = new RoomMatch();
        // Both clients join before the first wait, so the bots have six of the eight places to
        // fill.
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        Assert.True(ada.Host.RunsMinimised);
        match.StopBots();
        var said = new List<InGameChatController.InGameChatMessage>();
        // Bob listens before Ada posts. The message travels during the steps below and is checked
        // after the drive.
        bob.Manager.ReceivedMessageEvent += said.Add;
        ada.Do(
            () => ada.Host.Scenes.Find<BattleChat>()!.PostMessage(new(ada.Tank!.UserId, InGameChatController.InGameChatMessageType.High)));

        // Each client sees the other's movement.
        var start = ada.Tank!.Object.Position;
        // The control is pressed anew before each step, for two seconds. The five seconds of
        // standing still afterwards let both clients' views settle, or the distances below would
        // measure the delay of the network.
        for (var i = 0; i < 60; i++)
        {
            ada.Steer(tank => tank.MoveDirection(Vector2.UnitY));
            match.Step();
        }
        ada.Steer(tank => tank.MoveDirection(Vector2.Zero));
        match.Step(150);
        Assert.True(Vector3.Distance(start, ada.Tank.Object.Position) > 5);
        // Ada's own client has to agree closely with the server. Bob's view of her tank gets more
        // tolerance.
        Near(ada.TrueTank!, ada.Tank, 0.1f);
        Near(ada.TrueTank!, bob.Manager.TankControllerFromId(ada.Tank.UserId)!, 0.5f);
        Assert.Equal(ada.Tank.UserId, Assert.Single(said).NetworkId);

        // A kill with the player's own gun, the death, and the respawn.
        var (shooter, victim) = (ada.TrueTank!, bob.TrueTank!);
        // Positions are set on the server. The victim stands 12 units along the shooter's line of
        // fire, so firing without aiming hits, and one point of energy makes the first hit deadly.
        // The 15 steps bring the new places to the clients before anyone shoots.
        shooter.Object.Position = Vector3.Zero;
        victim.Object.Position = shooter.FireDirection * 12;
        victim.Energy = 1;
        match.Step(15);
        // Fires through the client's own controls for at most three seconds, so the shot takes the
        // whole way from the button to the server. Whether it worked is asserted after the loop.
        for (var i = 0; i < 90 && victim.IsAlive; i++)
        {
            ada.Do(() => ada.Tank.FireButtonState(true));
            match.Step();
        }
        match.Step(10);
        // The death must have reached the server, the victim's client and the killer's client.
        Assert.True(victim.IsDead && bob.Tank!.IsDead && ada.Manager.TankControllerFromId(victim.UserId)!.IsDead);
        Assert.Equal((1, 1), (shooter.UserProfile!.Stats.Kills, victim.UserProfile!.Stats.Deaths));
        match.Step(10 * 30);
        Assert.True(victim.IsAlive && bob.Tank.IsAlive);
        Near(victim, bob.Tank, 0.1f);

        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        // The clients' results are awaited first. The report can then be read without a further
        // wait.
        match.StepUntilWorked(() => ada.Manager.Result != null && bob.Manager.Result != null);
        var report = Assert.Single(match.Reports);
        Assert.Equal(6, report.Players.Count(player => player.Info.IsBot));
        // Both sides are sorted, because the order of players in the report doesn't matter.
        Assert.Equal(
            match.Seats.Select(seat => seat.UserId).Order(),
            report.Players.Where(player => !player.Info.IsBot).Select(player => player.Info.UserId).Order());
        foreach (var player in match.Players)
        {
            var result = player.Manager.Result!;
            Assert.Equal((report.TeamA, report.TeamB, 8), (result.TeamA, result.TeamB, result.FinalScores.Count));
            // Clients are still connected when they have the result; the room closes only
            // afterwards.
            Assert.Equal(ClientState.StatusType.Connected, player.Manager.ClientState.Status);
        }
        match.StepUntilWorked(() => match.Room.IsOver);
        Assert.False(ada.Host.RunsMinimised);
        Assert.DoesNotContain(match.Logged, line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    /// <summary>The killed client sends no disconnect, so the server still takes it for connected when the player returns.</summary>
    [Fact]
    public void AGameThatIsStartedAgainComesBackIntoItsTank()
    {
        using var match = new RoomMatch(seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        var tank = ada.TrueTank!;
        // The score marks this tank's profile: finding 70 again later shows that the player got
        // his old state back and not a fresh one.
        tank.UserProfile!.Stats.Score = 70;
        match.Forget(ada);
        match.Step(30);

        // The player returns before the server has noticed that the first client is dead.
        var again = match.Join(0);
        match.StepUntil(() => again.Tank != null);
        // Compares references: the second client must control the very tank of the first, not a
        // new one with the same values.
        Assert.Same(tank, again.TrueTank);
        // Ten seconds give the server time to notice the dead client. That must not take the tank
        // from the player who has returned, nor add a bot or a second player.
        match.Step(10 * 30);
        Assert.Equal((1, 8, 70), (match.Match.PlayersCount, match.Match.Count, again.Tank!.UserProfile!.Stats.Score));
        Drive(match, again);

        // The same client can also reconnect after a lost connection.
        var hud = new Battlefield.RecordingHud();
        again.Manager.GameHud = hud;
        // Single also checks that the dead client's connection is gone. The recording HUD is in
        // place before the cut, so it hears whatever the cut announces.
        match.Match.Server!.Connections.Single().Disconnect();
        match.StepUntil(() => again.Manager.ClientState.Status == ClientState.StatusType.Disconnected);
        // A client that loses its line drops its tanks, but must not tell the player that
        // everybody has left.
        Assert.Empty(again.Manager.SpawnedOnClient);
        Assert.DoesNotContain(hud.Told, static line => line.EndsWith(" left", StringComparison.Ordinal));
        again.Do(again.Manager.Reconnect);
        match.StepUntil(() => again.Tank != null);
        Assert.Same(tank, again.TrueTank);
        Drive(match, again);
    }

    /// <summary>The seat is taken, but there is no tank yet that the player could return to.</summary>
    [Fact]
    public void WhoLosesTheConnectionWhileTheBattleLoadsCanReconnect()
    {
        using var match = new RoomMatch(seats: 1);
        var ada = match.Join(0);
        // A result of connecting is there before the tank is, so the cut falls between taking the
        // seat and getting a tank.
        match.StepUntil(() => ada.Results.Count > 0);
        match.Match.Server!.Connections.Single().Disconnect();
        match.StepUntil(() => ada.Host.Scenes.Find<GameErrorPopup>() is { Active: true });
        var popup = ada.Host.Scenes.Find<GameErrorPopup>()!;
        // The label must be active in the scene, not merely exist, as the popup may hold labels
        // that are hidden.
        Assert.Contains(popup.GetAllBelow<Label>(), static label => label.ActiveInScene && label.Text == HudTexts.Reconnect);
        ada.Do(popup.Reconnect!);
        match.StepUntil(() => ada.TrueTank != null);
        match.Step(30);
        // The popup has to go away by itself once the battle is back; the test doesn't close it.
        Assert.Null(ada.Host.Scenes.Find<GameErrorPopup>());
        Drive(match, ada);
    }

    [Fact]
    public void WhoStaysAwayLosesTheTankButNotTheSeat()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        var (id, tank) = (bob.Tank!.UserId, bob.TrueTank!);
        tank.UserProfile!.Stats.Score = 70;
        match.Forget(bob);
        // After 50 seconds the tank must still stand there, since the player may return. The two
        // waits after that see it removed and its place filled again.
        match.Step(50 * 30);
        Assert.True(tank.Exists());
        match.StepUntil(() => !tank.Exists());
        match.StepUntil(() => match.Match.Count == 8);
        Assert.Null(ada.Manager.TankControllerFromId(id));

        var again = match.Join(1);
        match.StepUntil(() => again.TrueTank != null);
        match.Step(10);
        // The same user id and score come back although the tank was removed, so they belong to
        // the seat. The count stays at eight: the returning player takes a place and doesn't add
        // one.
        Assert.Equal((id, 70, 8), (again.Tank!.UserId, again.Tank.UserProfile!.Stats.Score, match.Match.Count));

        // When no player is left who could reconnect, the match ends at once and is reported once.
        match.Forget(again);
        // Nobody is connected now, but both could still return, so the end comes only when that
        // chance has passed, within 80 seconds. The report then counts both as having given up.
        match.Forget(ada);
        match.StepUntil(() => match.Reports.Count > 0, 80);
        match.StepUntilWorked(() => match.Room.IsOver);
        Assert.Equal(
            [true, true], Assert.Single(match.Reports).Players.Where(player => !player.Info.IsBot).Select(player => player.HasGivenUp));
    }

    [Fact]
    public void ARoomThatNobodyJoinsEndsByItself()
    {
        using var match = new RoomMatch();
        // After 30 seconds of waiting the room must still be open, so that slow players can come.
        // It closes later, and without a report, because nobody has played.
        match.Step(30 * 30);
        Assert.False(match.Room.IsOver);
        match.StepUntil(() => match.Room.IsOver);
        Assert.Empty(match.Reports);
    }

    [Fact]
    public void WhoGivesUpMakesRoomAtOnce()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        var id = bob.Tank!.UserId;
        bob.Do(bob.Host.Scenes.Find<GameHud>()!.GiveUp);
        // A third of a second is enough here, whereas a tank whose player merely lost the line
        // stays for more than 50 seconds. Giving up leaves no chance to return that would be worth
        // the wait.
        match.Step(10);
        Assert.Null(ada.Manager.TankControllerFromId(id));
        // Waits for both ends: the server has filled the place again, and Bob's client has stopped
        // and closed its HUD.
        match.StepUntil(() => match.Match.Count == 8 && !bob.Manager.IsActive && bob.Host.Scenes.Find<GameHud>() == null);
        Assert.Equal(1, match.Match.PlayersCount);
        Assert.DoesNotContain(match.Logged, line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    /// <summary>Without players, no result is needed.</summary>
    [Theory]
    [InlineData("Team Battle at Harvest Ridge")]
    [InlineData("Last Tank Standing at Harvest Ridge")]
    public void TheBattleEndsWhenTheLastPlayerHasGivenUp(string play)
    {
        using var match = new RoomMatch(play, seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        ada.Do(ada.Manager.Leave);
        // The limit of 20 seconds makes sure that the battle is cut short and doesn't run on among
        // the bots.
        match.StepUntil(() => match.Room.IsOver, seconds: 20);
        Assert.True(Assert.Single(match.Reports).Players.Single(static player => !player.Info.IsBot).HasGivenUp);
    }

    /// <summary>The battle goes on until the account server has the result.</summary>
    [Fact]
    public void AKillAfterTheEndIsInNoResult()
    {
        using var match = new RoomMatch(seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.Tank != null && match.Match.Count == match.Match.MaxCount);
        match.StopBots();
        var enemy = match.Match.ValidBotControllers.First(bot => bot.Team != ada.TrueTank!.Team);
        // The end and the kill happen in the room's host without a step between them, so the kill
        // comes as early after the end as it can. Damage equal to the remaining energy destroys
        // the tank.
        using (match.Room.Host.Enter())
        {
            match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
            enemy.InflictDamage(enemy.Energy, ada.TrueTank!, null);
        }
        match.StepUntilWorked(() => ada.Manager.Result != null);
        var (result, report) = (ada.Manager.Result!, match.Reports[0].Players.Single(static player => !player.Info.IsBot));
        // The kill must be missing from the client's own statistics, from the report and from the
        // final scores of all tanks.
        Assert.Equal((0, 0, 0), (result.Stats.Kills, report.Stats.Kills, result.FinalScores.Sum(static score => score.Kills)));
    }

    /// <summary>A burning tank can be destroyed by an enemy who has left the match: clients still see the death, and the victim
    /// respawns.</summary>
    [Fact]
    public void AKillByAPlayerWhoLeftIsShown()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        var (victim, killer) = (ada.TrueTank!, bob.TrueTank!);
        bob.Do(bob.Manager.Leave);
        // The killer's tank must be gone before the damage is done. The variable still holds it,
        // as a burn that outlasts its author would.
        match.StepUntil(() => !killer.Exists());
        var deaths = 0;
        // Counts on the client's copy of the tank, so the wait below ends only when the news of
        // the death has crossed the network.
        ada.Tank!.Died += () => deaths++;
        victim.InflictDamage(victim.Energy, killer, null);
        match.StepUntil(() => deaths == 1);
        match.StepUntil(() => victim.IsAlive && ada.Tank.IsAlive);
    }

    /// <summary>The result matches what the client asks before leaving: after losing the only life, a player gets the rewards without
    /// watching to the end.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoLostHisOnlyLifeMayLeaveWithoutGivingUp(bool hasDied)
    {
        using var match = new RoomMatch("Last Tank Standing at Harvest Ridge");
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        var hud = bob.Host.Scenes.Find<GameHud>()!;
        // The question is asked once before the death, too. The second call below has to replace
        // its text, not show the old answer again.
        bob.Do(hud.ShowGiveUp);
        if (hasDied)
            bob.TrueTank!.InflictDamage(bob.TrueTank.Energy, ada.TrueTank!, null);
        // Waits until the client itself knows of the death, since it chooses the question from its
        // own state. If nobody died, the condition holds at once.
        match.StepUntil(() => bob.Tank is { } tank && tank.IsDead == hasDied);
        bob.Do(hud.ShowGiveUp);
        string question = hasDied ? HudTexts.RewardsAfter : HudTexts.LoseRewards;
        Assert.Contains(bob.Host.Scenes.FindAll<Label>(), label => label.Text == question);
        bob.Do(hud.GiveUp);
        match.StepUntil(() => match.Match.Count == 8 && !bob.Manager.IsActive);

        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => match.Reports.Count > 0);
        // Only a player who still had his life has given up by leaving. The report must agree with
        // the question that he was shown.
        Assert.Equal(!hasDied, match.Reports[0].Players.Single(player => player.Info.UserId == match.Seats[1].UserId).HasGivenUp);
    }

    /// <summary>A lost connection removes the player's tank, but doesn't change what leaving costs.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ALostLineTellsWhatLeavingCosts(bool hasDied)
    {
        using var match = new RoomMatch("Last Tank Standing at Harvest Ridge");
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        if (hasDied)
            bob.TrueTank!.InflictDamage(bob.TrueTank.Energy, ada.TrueTank!, null);
        match.StepUntil(() => bob.Tank is { } tank && tank.IsDead == hasDied);
        // Cuts Bob's line from the server's side, found by his user id, and leaves Ada connected.
        match.Match.SpawnedOnServer[bob.Tank!.UserId].Connection!.Disconnect();
        match.StepUntil(() => bob.Host.Scenes.Find<GameErrorPopup>() is { ActiveInScene: true });
        string price = hasDied ? HudTexts.RewardsAfter : HudTexts.LoseRewards;
        Assert.Contains(bob.Host.Scenes.FindAll<Label>(), label => label.ActiveInScene && label.Text == price);

        // The player leaves, and looks for the next battle.
        _ = match.Room.GiveUp(match.Seats[1].UserId);
        match.Step(60);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => match.Reports.Count > 0);
        Assert.Equal(!hasDied, match.Reports[0].Players.Single(player => player.Info.UserId == match.Seats[1].UserId).HasGivenUp);
    }

    /// <summary>A report that fails is sent again when the player looks for the next battle; otherwise the player would be bound to this
    /// one until its end.</summary>
    [Fact]
    public void AFailedReportOfLeavingIsRepeatedBeforeTheNextBattle()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        // Set before Bob leaves, so that the first report of his leaving already fails.
        match.AreAccountsAway = true;
        var told = new System.Collections.Concurrent.ConcurrentQueue<string>();
        void Listen(Log.Level level, string text) => told.Enqueue(text);
        Log.Written += Listen;
        bob.Do(bob.Manager.Leave);
        var id = match.Seats[1].UserId;
        // Asks the room again on each look, but only once Bob's client has gone, as && stops
        // before that. The call steps the match itself until its task is complete. A faulted task
        // shows that the failure reaches whoever asks.
        match.StepUntil(() => bob.Manager.LocalClient == null && GiveUp().IsFaulted);
        match.AreAccountsAway = false;
        Log.Written -= Listen;
        // A short stop of the account server is no error in the log.
        Assert.DoesNotContain(told, static text => text.Contains("IOException: The accounts aren't there", StringComparison.Ordinal));
        Assert.True(GiveUp().IsCompletedSuccessfully);
        // One entry only: the failed attempts have left none, and the repeated report arrived
        // once. False means that the player can't return to the battle.
        Assert.Equal([(id, false)], match.Left);

        // Asks the room to let the player go, and steps until the answer is there. The finished
        // task is returned, not its outcome, so callers can look for failure as well as success.
        System.Threading.Tasks.Task GiveUp()
        {
            var told = match.Room.GiveUp(id);
            match.StepUntilWorked(() => told.IsCompleted);
            return told;
        }
    }

    /// <summary>A player who lost the connection may still return. Looking for another battle gives that up, and in a cup loses the
    /// battle.</summary>
    [Fact]
    public void WhoseLineBreaksHasLeftOnceHeLooksForTheNextBattle()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        match.Forget(bob);
        // The first entry comes when the server notices the broken line. Without this wait, GiveUp
        // could come before it, and the pair of entries would differ.
        match.StepUntilWorked(() => !match.Left.IsEmpty);
        var id = match.Seats[1].UserId;
        var told = match.Room.GiveUp(id);
        match.StepUntilWorked(() => told.IsCompleted);
        // First he has left but may return (true), then looking for another battle makes it final
        // (false).
        Assert.Equal([(id, true), (id, false)], match.Left);
    }

    /// <summary>A player who is disconnected at the end is paid, and learns the result from the account server instead of the
    /// room.</summary>
    [Fact]
    public void WhoIsAwayAtTheEndHearsOfItElsewhere()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        match.Forget(bob);
        // The server must have noticed the broken line before the end, or Bob would still count as
        // present.
        match.StepUntil(() => match.Match.Server!.Connections.Count == 1);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => match.Reports.Count > 0);
        // Puts the report's players in the order of the seats, so Ada's values come first. Being
        // away sets HasLeft but not HasGivenUp, which would cost Bob his pay.
        var players = match.Seats.Select(seat => match.Reports[0].Players.Single(player => player.Info.UserId == seat.UserId));
        Assert.Equal([(false, false), (false, true)], players.Select(static player => (player.HasGivenUp, player.HasLeft)));
    }

    /// <summary>A client that reconnects gets the battle's tanks anew, and needs them for the result. When the time is up, it reconnects by
    /// itself.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(1)]
    [InlineData(2)]
    public void WhoseLineBreaksShortlyBeforeTheEndSeesTheResult(int? stepsOnHisWayBack)
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        var status = match.Room.Host.Scenes.Find<GameStatus>()!;
        // Four seconds are left, and two of them pass before the cut. So the line breaks about two
        // seconds before the end.
        status.GameTime = 4;
        match.Step(60);
        match.Match.SpawnedOnServer[bob.Tank!.UserId].Connection!.Disconnect();
        match.StepUntil(() => !bob.Manager.IsActive);
        // With null, the client is left alone and has to return by itself when the time is up.
        // With 1 or 2, it is already on its way back, and the match ends in the middle of that,
        // before it can have received all the tanks.
        if (stepsOnHisWayBack is { } steps)
        {
            bob.Do(bob.Manager.Reconnect);
            match.Step(steps);
            status.EndGame(0);
        }
        match.StepUntil(() => bob.Manager.Result != null, 10);
    }

    /// <summary>Its state is sent once a second, and may be lost.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void ThePlayersClockSkipsNoSecond(float loss)
    {
        using var match = new RoomMatch();
        PoorLine? line = null;
        // The line is made when the client connects, so the variable is null until then. Keeping
        // it lets the test change the loss in the middle of the match.
        var ada = match.Join(0, real => line = new PoorLine(real, match.Time) { Delay = TimeSpan.Zero });
        match.StepUntil(() => ada.Tank != null);
        match.StopBots();
        var status = match.Room.Host.Scenes.Find<GameStatus>()!;
        status.GameTime = 40;
        // Three steps bring the new time to the client before the loss begins. With a loss of 1,
        // it has to count down from there on its own.
        match.Step(3);
        line!.Loss = loss;
        var clock = ada.Host.Scenes.Find<MatchClock>()!.GetAllBelow<Label>().First();
        var shown = new List<string>();
        // Looks at the label after each step and notes its text only when it has changed. A
        // skipped second is then missing from the list, and one that jumps back appears twice.
        while (status.GameTime > 0)
        {
            match.Step();
            if (shown.LastOrDefault() != clock.Text)
                shown.Add(clock.Text);
        }
        // The expected list runs from 00:39 to 00:01 with each second once. 00:40 is missing,
        // because the three steps before the loop have already used up part of it.
        Assert.Equal(Enumerable.Range(1, 39).Reverse().Select(static second => $"00:{second:d2}"), shown);
    }

    /// <summary>Players join at any time within a second.</summary>
    [Theory]
    [InlineData("Team Battle at Harvest Ridge", false)]
    [InlineData("Clan Clash at Harvest Ridge", true)]
    public void WhoJoinsSeesTheClockAndDrivesAtOnceUnlessTheMatchWaits(string play, bool waits)
    {
        using var match = new RoomMatch(play);
        // The second player joins after the first has his tank and so meets the clock at another
        // point of its second.
        for (var seat = 0; seat < 2; seat++)
        {
            var player = match.Join(seat);
            match.StepUntil(() => player.Tank != null);
            match.Step(2);
            Assert.Equal(waits, player.Manager.StopRegisteringInputs);
            // Inactive objects are searched as well, so a clock that is hidden is found and its
            // text checked, too.
            var clock = player.Host.Scenes.FindAll<MatchClock>(inactive: true).First();
            var time = TimeSpan.FromSeconds(match.Room.Host.Scenes.Find<GameStatus>()!.GameTime);
            // The format cuts fractions off: 299.9 seconds read 04:59.
            Assert.Equal($"{time:mm\\:ss}", clock.GetAllBelow<Label>(inactive: true).First().Text);
        }
    }

    /// <summary>The first attempt to fetch the result fails, since the line is still broken. When it comes back after the room has closed,
    /// the player reads that the battle is over.</summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(12, false)]
    public void TheResultIsFetchedUntilTheRoomCloses(int secondsAway, bool isSeen)
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        match.Room.Host.Scenes.Find<GameStatus>()!.GameTime = 4;
        match.Step(60);
        var port = bob.Manager.Port;
        // Nobody listens there.
        bob.Manager.Port = 1;
        match.Match.SpawnedOnServer[bob.Tank!.UserId].Connection!.Disconnect();
        match.StepUntil(() => match.Room.Host.Scenes.Find<GameStatus>()!.GameTime == 0);
        // The eight seconds begin once the accounts have the report.
        match.StepUntil(() => ada.Manager.Result != null);
        // Three seconds lie within the eight for which the room stays open, twelve lie beyond
        // them.
        match.Step(secondsAway * 30);
        bob.Manager.Port = port;
        // Ten more seconds let the client try again on the right port. In both cases it must have
        // stopped in the end, with the result or without it.
        match.Step(300);
        Assert.Equal((isSeen, false), (bob.Manager.Result != null, bob.Manager.IsActive));
        var popup = bob.Host.Scenes.Find<GameErrorPopup>();
        // A missing popup gives null, which the comparison with true turns into false. So a player
        // who saw the result may have no popup at all.
        Assert.Equal(
            !isSeen, popup?.GetAllBelow<Label>().Any(static label => label.ActiveInScene && label.Text == HudTexts.MatchOver) == true);
    }

    /// <summary>A player who has restarted his game and is still loading the battle at the end can't see the result, and learns it from the
    /// account server, too.</summary>
    [Fact]
    public void WhoLoadsTheBattleAgainAtTheEndHearsOfItElsewhere()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        // The server's entry for Bob is kept, since it stays the same when he returns: it is seen
        // disconnected and then connected again.
        var client = match.Match.SpawnedOnServer[bob.Tank!.UserId];
        match.Forget(bob);
        match.StepUntil(() => client.Disconnected);
        bob = match.Join(1);
        // Being connected comes before the battle is loaded. Ending the match right here catches
        // the client in between.
        match.StepUntil(() => client.Connected);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntil(() => Shows(HudTexts.MatchOver));
        Assert.False(Shows(HudTexts.LoseRewards));
        var own = match.Reports[0].Players.Single(player => player.Info.UserId == client.UserId);
        Assert.Equal((false, true), (own.HasGivenUp, own.HasLeft));

        // Reads the variable bob at the time of the call, so it looks at the second client and not
        // at the forgotten one. No popup counts as not showing the text.
        bool Shows(string text) => bob.Host.Scenes.Find<GameErrorPopup>() is { } popup
            && popup.GetAllBelow<Label>().Any(label => label.ActiveInScene && label.Text == text);
    }

    /// <summary>Floating-point rounding of the clock must not reject a new player's first inputs.</summary>
    [Fact]
    public void TheFirstInputsAlwaysCount()
    {
        // The time that three physics steps cover, as much as the three inputs below use up.
        const double Cost = 3 * 0.03333333;
        using var match = new RoomMatch(seats: 1);
        match.AddScripted(0).Plays = false;
        match.StepUntil(
            () => match.Match.Count == 8
                && match.Match.SpawnedOnServer.Values.Any(static client => client is { IsPlayer: true, IsValid: true }));
        var tank = match.Match.SpawnedOnServer.Values.First(static client => client.IsPlayer).TankController!;
        var clock = match.Room.Host.Clock;
        // On paper t - (t - Cost) equals Cost, but rounding can make it slightly smaller. The test
        // waits for a moment at which it does, since there a strict comparison would find too
        // little time for three inputs.
        match.StepUntil(() => clock.PhysicsTime - (clock.PhysicsTime - Cost) < Cost);
        var inputs = new NetworkMessageList<UserInput>();
        for (var tick = 1; tick <= 3; tick++)
            inputs.Add(new UserInput { Tick = tick, Direction = Vector2.UnitY });
        using (match.Room.Host.Enter())
            tank.ServerRegisterUserInput(inputs);
        match.Step();
        // The tank only moves if the inputs were accepted. No client steers it here, as they are
        // handed to the server directly.
        Assert.NotEqual(0, tank.Velocity);
    }

    /// <summary>The player may not see yet that the teammate has come between.</summary>
    [Theory]
    [InlineData(3, 1)]
    [InlineData(45, 0)]
    public void ATeammateCoversAnEnemyOnceHeHasStoodThere(int stepsBetween, int hits)
    {
        using var match = new RoomMatch(seats: 3);
        var players = match.Seats.Select((_, seat) => match.Join(seat)).ToList();
        match.StepUntil(() => players.TrueForAll(static player => player.TrueTank != null) && match.Match.Count == 8);
        match.StopBots();
        // Three players make a team of one and a team of two. Sorted by size, the first group is
        // the lone enemy and the second holds the shooter and his mate.
        var sides = players.GroupBy(static player => player.TrueTank!.Team).OrderBy(static side => side.Count()).ToList();
        var (enemy, shooter, mate) = (sides[0].First().TrueTank!, sides[1].First(), sides[1].Last().TrueTank!);
        var (tank, ahead) = (shooter.TrueTank!, shooter.TrueTank!.FireDirection);
        (tank.Object.Position, enemy.Object.Position) = (Vector3.Zero, 20 * ahead);
        // The enemy stands 20 units ahead for a second and a half, so that the shooter's client
        // surely sees him there before the mate is put halfway between them.
        match.Step(45);
        mate.Object.Position = 10 * ahead;
        match.Step(stepsBetween);
        // Fired through the client, as its view lags behind the server's. Three steps after the
        // mate has moved, the shot still hits the enemy; after 45 steps, the mate stops it.
        shooter.Do(() => shooter.Tank!.FireButtonState(true));
        match.Step(8);
        Assert.Equal((1, hits), (tank.UserProfile!.Stats.Shots, tank.UserProfile.Stats.Hits));
    }

    /// <summary>A regular disconnect isn't reported as a lost connection, so that the player may look for the next battle at
    /// once.</summary>
    [Fact]
    public void WhoLeavesOnPurposeIsNotToldAsLost()
    {
        using var match = new RoomMatch();
        var (ada, _) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        var told = new List<string>();
        ada.Do(() => ada.Host.Get<Duskroll.Tracking.Analytics.Reports>().Reported += (name, _) => told.Add(name));
        // Taken before leaving: the tank can't be looked up through the client afterwards, and the
        // number of results must not grow by leaving.
        var (results, tank) = (ada.Results.Count, ada.TrueTank!);
        ada.Do(ada.Manager.Leave);
        match.StepUntil(() => tank.Destroyed && ada.Manager.LocalClient == null);
        Assert.DoesNotContain("OnClientDisconnect", told);
        Assert.Equal(results, ada.Results.Count);
    }

    [Fact]
    public void TheRoomTakesTheGoldBeforeItGrantsAnything()
    {
        using var match = new RoomMatch(seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        var (tank, killer) = (ada.TrueTank!, match.Match.ValidBotControllers.First());
        tank.UserProfile!.Profile.Rank = null;
        var gold = 0;
        ada.Do(() => gold = App.UserProfile!.HardCurrency = 500);
        match.HasGold = false;
        tank.InflictDamage(tank.Energy, killer, null);
        // The room asks for the gold, as the payment is recorded, but gets none. So the tank stays
        // dead, and the client's own count of gold is unchanged.
        AskTwice(() => ada.Manager.SendServerInstantRespawn());
        Assert.True(tank.IsDead);
        ada.Do(() => Assert.Equal(gold, App.UserProfile!.HardCurrency));
        match.HasGold = true;
        AskTwice(() => ada.Manager.SendServerInstantRespawn());
        Assert.True(tank.IsAlive && ada.Tank!.IsAlive);
        // The client's gold sinks by the amount that the room has asked for, and only once
        // although the button was pressed twice.
        ada.Do(() => Assert.Equal(gold - match.Payments[0].Gold, App.UserProfile!.HardCurrency));
        Assert.All(match.Payments, paid => Assert.Equal((match.Seats[0].UserId, "InstantRespawn"), (paid.UserId, paid.What)));

        var price = match.Payments[0].Gold;
        match.Payments.Clear();
        var pack = match.Room.Host.Get<GameData>().Packs.First(pack => pack.Name == "Fire Shells in Battle");
        var ammo = ((AmmoFactoryData)pack.ClaimablesFactories[0]).Ammo!;
        // The amount before the purchase is subtracted below, since the tank may already carry
        // such shells.
        var before = tank.UserProfile.GetAmmoAmount(ammo);
        ada.Do(() => ada.Manager.SendServerPurchasePack(pack));
        match.StepUntilWorked(() => tank.UserProfile.GetAmmoAmount(ammo) > before);
        match.Step(5);
        Assert.Equal(tank.UserProfile.Stats.ConsumedAmmo[ammo.UniqueId].Purchased, tank.UserProfile.GetAmmoAmount(ammo) - before);
        Assert.Equal(3, Assert.Single(match.Payments).Gold);

        // An answer that comes after the respawn spends no gold.
        match.Payments.Clear();
        // The damage is repeated on each look, until one comes after the spawn protection and
        // destroys the tank.
        match.StepUntil(() =>
        {
            // Spawn protection ignores damage at first.
            tank.InflictDamage(tank.Energy, killer, null);
            return tank.IsDead;
        });
        // Holds back the accounts' answer until SetResult. Meanwhile the tank respawns in the
        // usual way, so the payment comes too late to be of use.
        match.Answering = new();
        ada.Do(() => ada.Manager.SendServerInstantRespawn());
        match.StepUntilWorked(() => match.Payments.Count == 1);
        match.StepUntil(() => tank.IsAlive);
        match.Answering.SetResult();
        // While IsPaying is set, the room is still busy with the late answer. Ending the match
        // before that could report the gold too early.
        match.StepUntilWorked(() => !match.Match.SpawnedOnServer[tank.UserProfile.PlayerId].IsPaying);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => match.Reports.Count > 0);
        // One granted respawn and the pack, at 3 gold, are counted. The refused respawn and the
        // late one are not.
        Assert.Equal(price + 3, match.Reports[0].Players.Single(player => player.Info.UserId == match.Seats[0].UserId).GoldSpent);

        // A double click pays only once.
        void AskTwice(Action ask)
        {
            var payments = match.Payments.Count;
            ada.Do(ask);
            ada.Do(ask);
            match.StepUntilWorked(() => match.Payments.Count > payments);
            match.Step(10);
            Assert.Equal(payments + 1, match.Payments.Count);
        }
    }

    [Fact]
    public void EverybodySeesThatATankWasCured()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        var id = ada.TrueTank!.UserId;
        // Hangs a burning and a frozen part on both clients' copies of Ada's tank, four in all.
        // ToList matters: it adds them before the cure is sent, and keeps the same parts for the
        // check.
        var ailments = match.Players.SelectMany(player => new[] { Ailment.Burning, Ailment.Frozen }.Select(kind =>
        {
            var part = new Ache(kind);
            player.Manager.TankControllerFromId(id)!.TankBody.AddChild(part.Object);
            return part;
        })).ToList();
        match.Match.BroadcastCured(ada.TrueTank, Ailment.Frozen);
        match.Step(5);
        // Curing one ailment must end it for both clients and leave the other one running.
        Assert.All(ailments, part => Assert.Equal(part.Kind == Ailment.Frozen, part.IsOver));
    }

    /// <summary>A player who could only watch isn't asked to return to the battle.</summary>
    [Theory]
    [InlineData("Last Tank Standing at Quarry Nine", true)]
    [InlineData("Team Battle at Harvest Ridge", false)]
    public void TheAccountsHearWhoHasLostHisLastLife(string play, bool isLast)
    {
        using var match = new RoomMatch(play);
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        bob.TrueTank!.InflictDamage(bob.TrueTank.Energy, ada.TrueTank!, null);
        match.StepUntil(() => bob.Tank!.IsDead);
        // Only the mode with a single life has something to wait for. In the other, the list must
        // still be empty once the victim's client has seen the death.
        if (isLast)
            match.StepUntilWorked(() => !match.Fallen.IsEmpty);
        Assert.Equal(isLast ? [match.Seats[1].UserId] : [], match.Fallen);
    }

    /// <summary>
    /// An ailment without any effect, which only remembers that it was ended.
    /// </summary>
    private sealed class Ache(Ailment kind) : Component, IAilment
    {
        public Ailment Kind { get; } = kind;

        public bool IsOver { get; private set; }

        public void End() => IsOver = true;
    }

    /// <summary>
    /// Shows that a client is in control again: it drives backwards for a second and a half through
    /// its own controls, and the distance is measured on the server. Needs a tank on both sides.
    /// The tanks are still moving when they are compared, so up to one unit of difference is
    /// allowed.
    /// </summary>
    private static void Drive(RoomMatch match, RoomPlayer player)
    {
        var start = player.TrueTank!.Object.Position;
        for (var i = 0; i < 45; i++)
        {
            player.Steer(tank => tank.MoveDirection(-Vector2.UnitY));
            match.Step();
        }
        Assert.True(Vector3.Distance(start, player.TrueTank.Object.Position) > 1);
        Near(player.TrueTank, player.Tank!, 1);
    }

    /// <summary>
    /// Compares positions only, not directions, and a difference of exactly the given distance
    /// still passes.
    /// </summary>
    private static void Near(TankController expected, TankController actual, float distance) =>
        Assert.InRange(Vector3.Distance(expected.Object.Position, actual.Object.Position), 0, distance);
}
