/*
 * Plays offline matches and checks the points, statistics, reports and results that kills lead to.
 * Begin starts a match in a given mode and stops the bots, so that scores change only through what
 * the test does. Kills go through match.Kill, with the killer first, or through direct damage and
 * real shots where the way of dying matters. Time passes only with match.Step, 30 steps to a
 * second. Expected scores are written as sums, one term for each reason to be paid.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Tests.Battle;

/// <summary>Scores, kills and the end of a match, as the server counts them. All tanks are of tier 1.</summary>
public sealed class KillTests
{
    [Fact]
    public void AKillIsWorthWhatItTook()
    {
        using var match = Begin();
        var (player, killer, victim) = (match.Player, Enemies(match)[0], Enemies(match)[1]);
        var stats = player.UserProfile!.Stats;

        // A kill with one hit: 10 points for the tier, 5 for the single shot.
        match.Kill(player, victim);
        Assert.Equal((15, 1, 1, 0), (stats.Score, stats.Kills, stats.OneShotKills, stats.Combos));
        Assert.Equal((15, 1, 0), (match.Manager.TeamScores[GameTeam.A], victim.UserProfile!.Stats.Deaths, victim.Energy));

        // A kill of a damaged tank, with a combo of one.
        killer.InflictDamage(1, player, null);
        // The point of damage before it rules out the bonus for a single shot, so the 15 are 10
        // for the tier and 5 for the combo.
        match.Kill(player, killer);
        Assert.Equal((15 + 15, 1), (stats.Score, stats.Combos));
        Assert.Equal(2, player.ComboMultiplier);

        // Dying ends the combo. Revenge on the killer is worth 5 more points, once.
        var avenger = Enemies(match)[2];
        // InflictDamage is called on the tank that is hurt. This scratch from the player keeps the
        // later revenge from also counting as a single shot, which would make it 20 points instead
        // of 15.
        avenger.InflictDamage(1, player, null);
        match.Kill(avenger, player);
        Assert.Equal(0, player.ComboMultiplier);
        // The player must live again before taking revenge, and the combo is still 0, so no combo
        // points mix into the sum.
        Revive(player);
        var hud = new Battlefield.RecordingHud();
        match.Manager.GameHud = hud;
        match.Kill(player, avenger);
        // WhoKilledMe is back at -1, which is how the revenge is used up and can't be paid twice.
        Assert.Equal((30 + 15, 1, -1), (stats.Score, stats.RevengeKills, player.WhoKilledMe));
        Assert.Contains("Revenge", hud.Told);
        Assert.False(stats.HasFirstKill);
    }

    /// <summary>Each kill is reported once, with the weapon; later hits on the wreck aren't.</summary>
    [Fact]
    public void AKillIsReportedWithWhatDidIt()
    {
        using var match = Begin();
        App.UserProfile = match.User;
        var told = new List<string>();
        // Only the second and fifth values are kept, which for these events are the ammo and the
        // side that was hit. Events with fewer values leave a blank.
        match.Host.Get<Duskroll.Tracking.Analytics.Reports>().Reported +=
            (name, values) => told.Add($"{name} {values.ElementAtOrDefault(1)} {values.ElementAtOrDefault(4)}");
        var (player, shot, burned, enemy) = (match.Player, Enemies(match)[0], Enemies(match)[1], Enemies(match)[2]);
        var fire = GameData.Current.Ammo.First(static ammo => ammo.Name == "Fire");
        // The damage kills, and the two received shots follow it. The second one names another
        // side, so a wrongly repeated report would show up as an extra line with Side.
        shot.InflictDamage(shot.Energy, player, new ShotDamageSource(fire, TankController.TankArea.Back));
        shot.ClientReceiveShot(player, fire, 0, Vector3.Zero, Vector3.UnitY, TankController.TankArea.Back);
        shot.ClientReceiveShot(player, fire, 0, Vector3.Zero, Vector3.UnitY, TankController.TankArea.Side);
        // A card's hit has no ammo and no side, so its report says none and None.
        match.Manager.PowerUpHit(player, burned, 99, 0);
        player.InflictDamage(player.Energy, enemy, new ShotDamageSource(fire, TankController.TankArea.Side));
        // The order counts too. Other events of the match are filtered out first.
        Assert.Equal(
            ["MatchKill Fire Back", "MatchKill none None", "MatchDeath Fire Side"],
            told.Where(
                static line => line.StartsWith("MatchKill", StringComparison.Ordinal)
                    || line.StartsWith("MatchDeath", StringComparison.Ordinal)));
    }

    [Fact]
    public void TheFirstKillAfterAnotherMatchCountsDouble()
    {
        using var match = Begin();
        match.Manager.MatchFirstBlood = true;
        match.Kill(match.Player, Enemies(match)[0]);
        // Only the 10 points for the tier are doubled: 20, and 5 for the single shot. The next
        // kill is paid normally, 10 + 5 + 5 for its combo.
        Assert.Equal((25, true), (match.Player.UserProfile!.Stats.Score, match.Player.UserProfile.Stats.HasFirstKill));
        match.Kill(match.Player, Enemies(match)[1]);
        Assert.Equal(25 + 20, match.Player.UserProfile.Stats.Score);
    }

    [Fact]
    public void WhoIsDestroyedByOneWhoLeftComesBackAllTheSame()
    {
        using var match = Begin();
        // The killer is kept in a variable, as it is no longer in the match when it kills.
        var (gone, victim) = (Enemies(match)[0], match.Player);
        match.Manager.RemoveBot(match.Manager.SpawnedOnServer[gone.UserId]);
        match.Kill(gone, victim);
        // The death counts for the victim, but the team of the one who left gets no point.
        Assert.Equal((true, 1, 0), (victim.IsDead, victim.UserProfile!.Stats.Deaths, match.Manager.TeamScores[GameTeam.B]));
        // A respawn takes 10 s, which is 300 steps: after 299 the tank is still dead, after 301 it
        // lives.
        match.Step(299);
        Assert.True(victim.IsDead);
        match.Step(2);
        Assert.True(victim.IsAlive);
    }

    [Fact]
    public void ShotsHurtOnlyTheOtherTeam()
    {
        using var match = Begin();
        var mate = match.Bots.First(bot => bot.Team == GameTeam.A);
        var enemy = Enemies(match)[0];
        var missed = 0;
        match.Player.EventMissedHit += () => missed++;
        Shoot(match, mate);
        // A shell that meets a team mate does no damage and counts as a miss. The later hit on the
        // enemy leaves the number of misses at one.
        Assert.Equal((true, 1), (mate.FullEnergy, missed));
        Shoot(match, enemy);
        Assert.Equal((false, 1), (enemy.FullEnergy, missed));
        var stats = match.Player.UserProfile!.Stats;
        Assert.Equal((2, 1, enemy.MaxEnergy - enemy.Energy), (stats.Shots, stats.Hits, stats.DamageInflicted));
    }

    [Fact]
    public void ACardHitsWithAMultipleOfItsCastersDamage()
    {
        using var match = Begin();
        var (player, enemy) = (match.Player, Enemies(match)[0]);
        // The armour has to be in place before the hit, as it takes half of the damage away.
        enemy.Effects.ArmorModifier.Put(1, 0.5f);
        match.Manager.PowerUpHit(player, enemy, 0.5f, 1);
        // Both steps round up. With a base damage of 49 the card does 25, the armour takes 13, and
        // the enemy loses 12. The player's statistics count the full 25.
        var damage = (int)MathF.Ceiling(player.CurrentAttributes.BaseDamage * 0.5f);
        Assert.Equal(
            (damage, damage - (int)MathF.Ceiling(damage * 0.5f)),
            (player.UserProfile!.Stats.DamageInflicted, enemy.MaxEnergy - enemy.Energy));
    }

    [Fact]
    public void TheLastOneStandingIsPaidForEveryOther()
    {
        using var match = Begin("Last Tank Standing at Quarry Nine");
        var victims = match.Bots.ToList();
        // The expected ranking has the survivor first and then the victims from the last killed to
        // the first, as the loop below kills them in list order.
        List<short> places = [match.Player.UserId, .. victims.AsEnumerable().Reverse().Select(bot => bot.UserId)];
        foreach (var victim in victims.SkipLast(1))
            match.Kill(match.Player, victim);
        // Two are left, the player and the last victim, so the next kill decides the match.
        Assert.Equal(2, match.Manager.Count - victims.Count(bot => bot.IsDead));
        var score = match.Player.UserProfile!.Stats.Score;
        match.Kill(match.Player, victims[^1]);
        // A kill with a combo of six, the single shot, and 50 points for the last tank standing.
        Assert.Equal(10 + 30 + 5 + 50, match.Player.UserProfile.Stats.Score - score);

        // The match ends 5 s after the deciding kill, and players are ranked by the order of their deaths.
        match.Step((5 * 30) - 2);
        Assert.False(match.Battle.IsOver);
        match.Step(4);
        Assert.Equal(places, match.Battle.Result!.FinalScores.Select(place => place.PlayerId));
    }

    /// <summary>In modes with one life, survivors and teams are rewarded for each death.</summary>
    [Theory]
    [InlineData("Last Tank Standing at Quarry Nine")]
    [InlineData("No Way Back at Quarry Nine")]
    public void AKillerIsToldAllHisPoints(string play)
    {
        using var match = Begin(play);
        var hud = new Battlefield.RecordingHud();
        // The display is put in place before the first kill, or it would miss points and show less
        // than the statistics hold.
        match.Manager.GameHud = hud;
        foreach (var enemy in match.Bots.Where(static bot => bot.Team != GameTeam.A).ToList())
            match.Kill(match.Player, enemy);
        Assert.Equal(match.Player.UserProfile!.Stats.Score, hud.ScoreShown);
    }

    [Fact]
    public void ATeamWinsByDestroyingTheOther()
    {
        using var match = Begin("No Way Back at Quarry Nine");
        var mate = match.Bots.First(bot => bot.Team == GameTeam.A).UserProfile!.Stats;
        var enemies = Enemies(match);
        match.Kill(match.Player, enemies[0]);
        // The mate did nothing itself; the 10 points are its share in the death of an enemy.
        Assert.Equal(10, mate.Score);
        match.Step();
        // In this mode the team scores are the tanks still alive, out of four a side. They are
        // brought up to date by the step before.
        Assert.Equal((4, 3), (match.Manager.TeamScores[GameTeam.A], match.Manager.TeamScores[GameTeam.B]));
        foreach (var enemy in enemies.Skip(1))
            match.Kill(match.Player, enemy);
        // Four dead enemies at 10 points each, and 100 for the victory.
        Assert.Equal((4 * 10) + 100, mate.Score);
        match.StepUntil(() => match.Battle.IsOver, 6);
        Assert.Equal((4, 0), (match.Battle.Result!.TeamA, match.Battle.Result.TeamB));
    }

    [Fact]
    public void OnlyTheKillThatDecidesIsShownOnceMore()
    {
        using var match = Begin("Last Tank Standing at Quarry Nine");
        // Records each replay it is asked for together with a callback, so the test itself can
        // decide when the shell arrives.
        var killCam = match.Host.Scenes.Current.Add(new FlightLog());
        var victims = match.Bots.ToList();
        var bursts = 0;
        // Subscribed before any kill, so that an explosion that came too early would be counted as
        // well.
        victims[^1].Exploded += () => bursts++;
        foreach (var victim in victims.SkipLast(1))
            match.Kill(match.Player, victim);
        Assert.Empty(killCam.Flights);
        match.Kill(match.Player, victims[^1]);
        var (follows, arrive) = Assert.Single(killCam.Flights);
        // The last tank explodes only when the replayed shell arrives.
        Assert.Equal((false, 0), (follows, bursts));
        arrive();
        Assert.Equal(1, bursts);
    }

    /// <summary>
    /// The bots are stopped at once, before a step runs, so none of them can shoot or score.
    /// </summary>
    private static OfflineMatch Begin(string play = "Offline Battle")
    {
        var match = new OfflineMatch(play: play);
        match.StopBots();
        return match;
    }

    /// <summary>
    /// Builds a new list with each call, in the order of match.Bots. The same index therefore means
    /// the same tank as long as no bot is removed.
    /// </summary>
    private static List<TankController> Enemies(OfflineMatch match) => [.. match.Bots.Where(bot => bot.Team == GameTeam.B)];

    /// <summary>
    /// Brings a tank back on the spot, without the 10 s wait for a respawn.
    /// </summary>
    private static void Revive(TankController tank)
    {
        tank.Reset();
        tank.Respawn(tank.Object.Position, tank.Object.Rotation);
    }

    /// <summary>Has the player shoot a tank 10 m ahead.</summary>
    private static void Shoot(OfflineMatch match, TankController target)
    {
        var player = match.Player;
        player.ForceState(new UserState { Position = new Vector3(0, 0, -30), Shells = 1, Reload = 1 });
        target.ForceState(new UserState { Position = new Vector3(0, 0, -20), Shells = 1, Reload = 1 });
        player.TurretAngle(0);
        // One second lets the turret reach angle 0 and the tanks settle before the trigger is
        // pulled for a single step.
        match.Step(30);
        player.FireButtonState(true);
        match.Step();
        player.FireButtonState(false);
        // The target leaves the line of fire so the next one can take its place. Adding the user's
        // id to Z keeps tanks that were moved aside from standing in each other.
        target.ForceState(new UserState { Position = new Vector3(50, 0, -20 + target.UserId), Shells = 1, Reload = 1 });
    }
}
