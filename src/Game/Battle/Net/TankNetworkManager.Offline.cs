using System.Collections;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

// Offline matches: the local player against bots, hosted by the game itself.
public sealed partial class TankNetworkManager
{
    /// <summary>Length of an offline match in seconds, whatever the mode says.</summary>
    private const int OfflineSeconds = 60;

    private Routine? _offlineMatch;

    /// <summary>Tracks survivors in modes without respawn; null in others.</summary>
    public PlayerStatsController? StatsController { get; internal set; }

    /// <summary>A map chosen instead of the play's own, or null.</summary>
    internal MapSceneData? Map { get; private set; }

    /// <summary>Starts an offline match.</summary>
    public void StartOfflineClient(MatchInfo matchInfo, MapSceneData? map = null)
    {
        StopClient();
        ResetMatch();
        Map = map;
        OfflineMode = true;
        ClientState = new ImmutableClientState();
        _offlineMatch = StartRoutine(StartOfflineMatch(matchInfo));
    }

    public void ResetTeamScores()
    {
        TeamScores[GameTeam.A] = 0;
        TeamScores[GameTeam.B] = 0;
    }

    private IEnumerator StartOfflineMatch(MatchInfo matchInfo)
    {
        var play = SetupMatch(matchInfo);
        yield return App.GoToBattle(play);
        matchInfo.Config = new MatchInfo.MatchConfig
        {
            BotsUpgradesExpMax = 2.5f,
            BotsUpgradesExpMin = 5.5f,
            BotsDecalChance = 0.1f,
            BotsPatternChance = 0.1f,
            EnhancedBotsChance = 0.1f,
            BotsNpcNameChance = 0.2f,
            BotsMaxSpawnInterval = 5,
            BotsAmmoChance = 0.2f,
            BotsAmmoMaxAmount = 5,
        };
        GameRules = new GameRulesInfo(play.Mode.GameMode, OfflineSeconds, play.Mode.WaitTimeSeconds);
        ShowRules(play);
        Log.Info($"Match started: {GameRules.Mode}, {GameRules.TimeSeconds} s");
        var isStaged = InitSceneDuroz();
        SpawnPoints.Find();
        if (isStaged)
            yield break;
        GameHud.ShowGameTime();
        if (SpawnOfflinePlayer() is not { } player)
        {
            // Without a player the battle ends at once.
            Log.Error($"{play} has no tank or spawn point for the player");
            Result = new MatchResult();
            GameHud.ShowTimeOut();
            yield break;
        }
        FirstClient = player;
        SpawnAllNetworkOffline();
        InitMatch();
        for (var bots = MaxCount - 1; bots > 0; bots--)
            ServerAddBot();
    }

    private Client? SpawnOfflinePlayer()
    {
        var user = App.UserProfile;
        var profile = GenerateBotUserProfile(user?.Nickname ?? "", "", GameTeam.A, user?.EquippedTank, user?.CountryFlag);
        profile.Profile.EquippedAmmoDatas = user?.EquippedAmmoDatas;
        // The player's league is needed to subtract the pickups' score later.
        profile.Profile.League = user?.League;
        if (InstantiateTank(profile, true) is not { } tank)
            return null;
        tank.OfflineLocalPlayer = true;
        return SetupOfflineTank(tank, false);
    }

    /// <summary>Registers a spawned tank as a participant of an offline match.</summary>
    private Client SetupOfflineTank(TankController tank, bool isBot)
    {
        var user = isBot ? null : App.UserProfile;
        var client = new Client(tank.UserProfile!, user?.Id ?? UniqueId.Empty, user?.PublicId ?? UniqueId.Empty, tank, isBot);
        SpawnedOnServer[client.PlayerId] = client;
        AddToClient(tank);
        LoadTankVisual(tank, tank.Tank!.Data);
        return client;
    }

    /// <summary>Activates the scenes' network objects, as a server would for its clients.</summary>
    private void SpawnAllNetworkOffline()
    {
        foreach (var item in Host.Scenes.FindAll<NetworkObject>(inactive: true))
        {
            if (item.SceneId != 0)
                item.Object.Active = true;
        }
    }
}
