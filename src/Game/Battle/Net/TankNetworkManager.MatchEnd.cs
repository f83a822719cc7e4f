using Duskroll.Battle.Net.Messages;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

// The end of a match for the local player: result, rewards and reports.
public sealed partial class TankNetworkManager
{
    /// <summary>Seconds until a match without respawn ends after it was decided.</summary>
    private const int SecondsAfterDecision = 5;

    /// <summary>Battles before the player gets the first crate, which belongs to the tutorial.</summary>
    public const int BattlesBeforeTutorialChest = 3;

    /// <summary>In modes without teams, places up to this one earn a crate.</summary>
    public const int PlacesWithChest = 3;
    private const int BattlesBeforePacks = 6;
    private const int FirstLevelOfChains = 5;

    /// <summary>With at least this many members of the player's legion in his team, himself included, the last place isn't counted. Those
    /// without a legion count as one legion.</summary>
    public const int ClanMatesNeeded = 3;

    /// <summary>The local player's result of the last match; null during a match.</summary>
    public MatchResult? Result { get; internal set; }

    /// <summary>Called on the authority when time is up or the match is decided.</summary>
    public void NotifyBattleFinished(NetworkMessageList<PlayerScore> scores)
    {
        if (_isMatchOver)
            return;
        _isMatchOver = true;
        var (teamA, teamB) = (TeamScores.GetValueOrDefault(GameTeam.A), TeamScores.GetValueOrDefault(GameTeam.B));
        if (Server != null)
            FinishAsAuthority(teamA, teamB, scores);
        else
            NotifyTimeout(teamA, teamB, scores);
    }

    /// <summary>Shows the result and credits the rewards. Scores are sorted, the best first.</summary>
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
            // In cups, an earned crate counts as a victory, even when the player can't get one yet.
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
        // The connection closes as intended: no reconnection is offered.
        ClientState = new ImmutableClientState();
        StopClient();
    }

    /// <summary>The local player's place, within the team in team modes; 0 offline.</summary>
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

    /// <summary>True when the local player came last, within the team in team modes. Offline, or among enough legion mates, always
    /// false.</summary>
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

    private void ReportOffline(BattleProfile profile, int rank, GameTeam victoryTeam, short winnerId)
    {
        ClampOfflineBattleResult(profile);
        if (SpawnedOnServer.TryGetValue(profile.PlayerId, out var client))
            App.OfflineMatchEnd(GenerateUserInfo(client, rank, victoryTeam, winnerId, null));
    }

    /// <summary>The first crate follows after a fixed number of battles, regardless of results; later ones must be earned.</summary>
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
