using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// Scoring of kills.
public sealed partial class TankNetworkManager
{
    /// <summary>True until the match's first kill. Never set in an offline match.</summary>
    internal bool MatchFirstBlood { get; set; }

    private void TankCheckKill(TankController target, Hit hit)
    {
        if (hit.Damage < 1 || !target.Exists() || target.IsAlive)
            return;
        if (hit.Attacker.Exists())
            ScoreKill(hit.Attacker, target, hit);
        else
            RecordDeathWithoutKiller(target);
    }

    private void ScoreKill(TankController killer, TankController victim, Hit hit)
    {
        var tier = victim.Tank!.Tier;
        var stats = killer.UserProfile!.Stats;
        var kill = new KillEvent(killer.UserId, victim.UserId)
        {
            ComboMultiplier = killer.ComboMultiplier, FirstKill = MatchFirstBlood, Ammo = hit.Source.Ammo?.UniqueId ?? UniqueId.Empty,
            HitArea = (short)(hit.Source is ShotDamageSource shot ? shot.Area : TankController.TankArea.None),
        };
        stats.HasFirstKill |= MatchFirstBlood;
        MatchFirstBlood = false;
        kill.Score = ScoresMath.KillScore(kill.FirstKill, tier) + ScoresMath.ComboScore(kill.ComboMultiplier);
        if (kill.ComboMultiplier > 0)
            stats.Combos++;
        if (killer.WhoKilledMe == victim.UserId)
        {
            stats.RevengeKills++;
            kill.Score += ScoresMath.Revenge;
            // A killer who plays on this process needs the value for his revenge accolade.
            if (!killer.IsLocalPlayer)
                killer.WhoKilledMe = -1;
        }
        if (hit.Damage >= victim.MaxEnergy)
        {
            stats.OneShotKills++;
            kill.Score += ScoresMath.OneShotKill;
        }
        stats.Kills++;
        AddScore(killer, killer.Team, kill.Score);
        victim.UserProfile!.Stats.Deaths++;
        victim.ServerRegisterUserKilled(killer);
        var assistant = victim.Assisted;
        if (assistant.Exists())
        {
            (kill.AssistId, kill.AssistScore) = (assistant.UserId, ScoresMath.KillScore(false, tier) / 2);
            AddScore(assistant, killer.Team, kill.AssistScore);
        }
        victim.ClearAssists();
        if (StatsController != null)
        {
            var isOver = CountLostLife(victim);
            var (killersScore, assistantsScore) = (stats.Score, ScoreOf(assistant));
            RewardSurvivors(killer.Team, tier, isOver);
            // The players who are told of their points see their share in the reward, too.
            kill.Score += stats.Score - killersScore;
            kill.AssistScore += ScoreOf(assistant) - assistantsScore;
            kill.KillCam = isOver && hit.Source.AllowKillCam;
        }
        if (!kill.KillCam)
            _pickups.SpawnLoot(victim.Object.Position, killer.Object.Position - victim.Object.Position);
        if (Server != null)
            Server.SendToAll(BattleMessages.Killed, kill, BattleMessages.EventChannel);
        else
            OnKilled(kill);
        killer.Killed(victim);

        static int ScoreOf(TankController? player) => player.Exists() ? player.UserProfile!.Stats.Score : 0;
    }

    /// <summary>Counts a death without a killer: one of the two has left the match. Nobody scores.</summary>
    private void RecordDeathWithoutKiller(TankController victim)
    {
        victim.UserProfile!.Stats.Deaths++;
        victim.ServerRegisterUserKilled(null);
        victim.ClearAssists();
        CountLostLife(victim);
        Server?.SendToAll(BattleMessages.Killed, new KillEvent(-1, victim.UserId), BattleMessages.EventChannel);
    }

    /// <summary>Adds to a player's score, and to the team's in team deathmatch.</summary>
    private void AddScore(TankController who, GameTeam team, int score)
    {
        who.UserProfile!.Stats.Score += score;
        UpdateServerTeamScore(GameMode.DeathMatch, team, score);
    }

    /// <summary>In modes without respawn, records the final death; returns true when it decided the match.</summary>
    private bool CountLostLife(TankController victim)
    {
        if (StatsController == null || !SpawnedOnServer.TryGetValue(victim.UserId, out var client) || !client.IsValid)
            return false;
        if (client.Seat is { } seat)
            MatchHost!.ReportEliminated(seat);
        return StatsController.PlayerDied(client);
    }

    /// <summary>Rewards survivors in last man standing, and the killer's whole team in hardcore team battles.</summary>
    private void RewardSurvivors(GameTeam team, int victimTier, bool isOver)
    {
        if (GameRules!.Mode == GameMode.LastManStanding)
        {
            var alive = SpawnedOnServer.Values.Where(client => client is { IsValid: true, TankController.IsAlive: true }).ToList();
            foreach (var client in alive)
                client.UserProfile.Stats.Score += ScoresMath.LastManStandingSurviveScore(alive.Count, victimTier);
            return;
        }
        foreach (var client in SpawnedOnServer.Values.Where(client => client.IsValid && client.TankController!.Team == team))
        {
            client.UserProfile.Stats.Score += ScoresMath.HardcoreDeathMatchKillScore(victimTier)
                + (isOver ? ScoresMath.HardcoreDeathMatchVictoryScore(client.TankController!.Tank!.Tier) : 0);
        }
    }
}
