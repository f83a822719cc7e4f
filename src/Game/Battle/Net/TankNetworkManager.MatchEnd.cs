using Duskroll.Battle.Net.Messages;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

// The end of a match for the player of this run: who won, what it brought, and who hears of it.
public sealed partial class TankNetworkManager
{
    /// <summary>Where a life is all one has, the match goes on so long after the last fight.</summary>
    private const int SecondsAfterDecision = 5;

    /// <summary>So many battles come before the one that brings the first crate.</summary>
    public const int BattlesBeforeTutorialChest = 3;

    /// <summary>Who fights alone earns a crate with one of these places.</summary>
    public const int PlacesWithChest = 3;
    private const int BattlesBeforePacks = 6;
    private const int FirstLevelOfChains = 5;

    /// <summary>Fewer team-mates of the own clan than this, and the last place is the player's own fault.</summary>
    public const int ClanMatesNeeded = 3;

    /// <summary>How the last match ended for the local player; none while one is played.</summary>
    public MatchResult? Result { get; internal set; }

    /// <summary>The clock or the rules ended the match that this run decides.</summary>
    public void NotifyBattleFinished(NetworkMessageList<PlayerScore> scores)
    {
        var (teamA, teamB) = (TeamScores.GetValueOrDefault(GameTeam.A), TeamScores.GetValueOrDefault(GameTeam.B));
        if (Server != null)
            FinishAsAuthority(teamA, teamB, scores);
        else
            NotifyTimeout(teamA, teamB, scores);
    }

    /// <summary>The final scores come best first.</summary>
    public void NotifyTimeout(int teamA, int teamB, NetworkMessageList<PlayerScore> scores)
    {
        var isTeams = GameRules is { IsTeams: true };
        var isLast = ChcekIsLastRank(scores);
        var rank = GetPlayerRank(scores);
        if (isLast && App.UserProfile is { } loser)
            CountLastPlace(loser);
        var victoryTeam = teamB < teamA ? GameTeam.A : teamA < teamB ? GameTeam.B : GameTeam.None;
        var winnerId = scores.Count > 0 ? scores[0].PlayerId : (short)-1;
        var (reward, victory, headsA, headsB) = (0, false, 0, 0);
        UserChestSlots.ChestPrize? prize = null;
        PlayerScore? own = null;
        for (var i = 0; i < scores.Count; i++)
        {
            if (TankControllerFromId(scores[i].PlayerId) is not { } tank)
                continue;
            if (tank.Team == GameTeam.A)
                headsA++;
            else
                headsB++;
            if (!tank.IsLocalPlayer)
                continue;
            own = scores[i];
            victory = isTeams ? tank.Team == victoryTeam : tank.UserId == winnerId;
            var hasEarnedChest = isTeams ? victory : i < PlacesWithChest;
            if (OfflineMode)
                ReportOffline(tank.UserProfile!, i + 1, victoryTeam, winnerId);
            else
                prize = WinChest(hasEarnedChest);
            // A cup counts who earns a chest, and not who gets one, as everybody does at first.
            if (Tournament != null)
                GameHud.ShowTournamentFeedback(Tournament.UniqueId, hasEarnedChest);
            reward = ApplyBattleRewardLocal(tank.UserProfile!.Stats, victory, prize, isLast);
            Result = new MatchResult(teamA, teamB, tank.UserProfile.Stats, scores);
        }
        if (App.UserProfile is { } user)
            CountChains(user, prize != null);
        App.CanShowFirstWithBattleResult = prize == null;
        MatchEndAnalytics(reward, teamA == teamB, victory, headsA, headsB, teamA, teamB, prize is { Succeeded: true } ? prize.Chest : null);
        Analytics.SendMatchEndThinkingLogEvent(GameRules?.Mode, victory, own, rank);
        GameHud.UpdateTeamsScore(teamA, teamB);
        GameHud.ShowTimeOut();
        if (OfflineMode)
        {
            ClearBattlefield();
            return;
        }
        // It ended well: there is no connection to take up again.
        ClientState = new ImmutableClientState();
        StopClient();
    }

    /// <summary>The place of the one who plays online on this run, in teams among the own; else 0.</summary>
    public int GetPlayerRank(NetworkMessageList<PlayerScore> scores)
    {
        var isTeams = GameRules is { IsTeams: true };
        var (inA, inB) = (0, 0);
        for (var i = 0; i < scores.Count; i++)
        {
            if (TankControllerFromId(scores[i].PlayerId) is not { } tank)
                continue;
            ref var place = ref tank.Team == GameTeam.A ? ref inA : ref inB;
            place++;
            if (tank.IsOwner)
                return isTeams ? place : i + 1;
        }
        return 0;
    }

    /// <summary>Whether the one who plays online on this run is the last one, in teams of the own. Among clan mates nobody is.</summary>
    public bool ChcekIsLastRank(NetworkMessageList<PlayerScore> scores)
    {
        var tanks = scores.Select(score => TankControllerFromId(score.PlayerId)).ToList();
        if (GameRules is not { IsTeams: true })
            return tanks.LastOrDefault() is { IsOwner: true };
        if (tanks.Contains(null) || tanks.Find(tank => tank!.IsOwner) is not { } own)
            return false;
        var mates = tanks.Where(tank => tank!.Team == GameTeam.A == (own.Team == GameTeam.A)).ToList();
        return mates[^1] == own && mates.Count(mate => mate!.UserProfile!.ClanName == own.UserProfile!.ClanName) < ClanMatesNeeded;
    }

    private static void CountLastPlace(LocalProfile user)
    {
        var now = App.ServerTime;
        user.NegativeBattleTimes = now.Date == user.LastBattleRewardedDate.Date ? user.NegativeBattleTimes + 1 : 1;
        user.LastBattleRewardedDate = now;
    }

    /// <summary>What the account server can't hear of an offline battle now, the next connection tells it.</summary>
    private void ReportOffline(BattleProfile profile, int rank, GameTeam victoryTeam, short winnerId)
    {
        ClampOfflineBattleResult(profile);
        if (!SpawnedOnServer.TryGetValue(profile.PlayerId, out var client))
            return;
        var result = GenerateUserInfo(client, rank, victoryTeam, winnerId, null);
        App.OfflineMatchEnd(result).OnFinished(task =>
        {
            if (task.IsFaulted)
                App.OfflineMatchEndResend(result);
        });
    }

    /// <summary>The first chest comes after a few battles, whatever they brought; from then on chests are earned.</summary>
    private static UserChestSlots.ChestPrize? WinChest(bool earned) => App.UserProfile switch
    {
        { ChestsTutorialDone: false, Stats.Battles: >= BattlesBeforeTutorialChest } user => user.RewardTutorialChest(),
        { ChestsTutorialDone: true } user when earned => user.RewardBattleChest(),
        _ => null,
    };

    private void CountChains(LocalProfile user, bool hasPrize)
    {
        if (user.PlayerLevel.Level >= FirstLevelOfChains)
        {
            if (Tournament == null)
                user.LoseChainCount = hasPrize ? 0 : user.LoseChainCount + 1;
            else
                user.LoseChainByPvpCount = hasPrize ? 0 : user.LoseChainByPvpCount + 1;
        }
        if (user.Stats.Battles >= BattlesBeforePacks)
            App.CanShowPack = !hasPrize;
    }

    private void MatchEndAnalytics(
        int reward, bool draw, bool victory, int headsA, int headsB, int scoreA, int scoreB, ChestData? gainedChest)
    {
        var isA = LocalController is not { Team: GameTeam.B };
        var (allies, enemies) = isA ? (headsA, headsB) : (headsB, headsA);
        var mode = GameRules?.Mode;
        if (mode == GameMode.FreeForAll)
            Analytics.MatchResultFFA(headsA + headsB, LocalController, MatchInfo, reward, gainedChest, Tournament);
        var name = mode switch
        {
            GameMode.DeathMatch => "Teams",
            GameMode.Conquest => "Conquest",
            GameMode.CaptureTheFlag => "Ctf",
            _ => null,
        };
        if (name != null)
        {
            var outcome = victory ? "Victory" : draw ? "Draw" : "Lost";
            var (own, other) = isA ? (scoreA, scoreB) : (scoreB, scoreA);
            Analytics.MatchResultTeams(name, outcome, own, other, allies, enemies, LocalController, MatchInfo, reward, gainedChest);
        }
        Analytics.MatchEnd(GameRules is { IsTeams: true }, allies, enemies, MatchInfo, mode, PartyMembers, AccountlessBots, Tournament);
    }

    private void ClearBattlefield()
    {
        foreach (var tank in SpawnedOnClient)
            tank.Object.Destroy();
        SpawnedOnClient.Clear();
        _pickups.End();
    }
}
