using System.Collections;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

// The client's connection to a room server: joining, leaving and reconnecting.
public sealed partial class TankNetworkManager
{
    private const float SecondsToConnect = 10;
    private const float SecondsForGoodbye = 1.5f;

    private static readonly TimeSpan _longestPause = TimeSpan.FromSeconds(10);

    private DelayedCall? _connectionTimeout;
    private DateTime? _pauseTime;
    private Routine? _onlineMatch;
    private bool _isLeaving;
    private bool _isPaid;

    /// <summary>Raised when a join has ended: true for success, else false with one of the error codes.</summary>
    public event Action<bool, short>? ConnectToServerResultEvent;

    /// <summary>True to join as a spectator.</summary>
    public bool SpectatorMode { get; set; }

    /// <summary>Authenticates the client at the room server. By default the token of the connection to the account server.</summary>
    public string AccessToken { get => field ?? App.GetMetagameHandlerClient().AccessToken; set; }

    /// <summary>Joins a match on a room server, after resetting the state of the last one. <paramref name="isBack"/> for a match whose
    /// entry cost is already paid.</summary>
    public void Connect(string host, int port, bool isBack = false)
    {
        if (_isLeaving)
            StopClient();
        if (IsActive)
        {
            Log.Error("Connecting to a room failed: a match is already running");
            return;
        }
        ResetMatch();
        (OfflineMode, ClientState) = (false, new ClientState());
        (Address, Port, _isPaid) = (host, port, isBack);
        StartClient();
    }

    /// <summary>Leaves an online match for good; the tank is removed, too.</summary>
    public void Leave()
    {
        if (LocalClient is not { } client)
            return;
        _isLeaving = true;
        // Leaving isn't a lost connection: nothing should be shown or reported.
        ClientState = new ImmutableClientState();
        client.RemovePlayer();
        After(SecondsForGoodbye, () =>
        {
            if (LocalClient == client)
                StopClient();
        });
    }

    /// <summary>Tries to rejoin the match after a lost connection.</summary>
    public void Reconnect()
    {
        if (OfflineMode || ClientState.Status != ClientState.StatusType.Disconnected)
            return;
        ClientState.Status = ClientState.StatusType.Reconnecting;
        StopClient();
        StartClient();
    }

    protected override void OnClientStarted()
    {
        Request = RoomTicket.Of(RoomTicket.Door.Battle, App.UserProfile?.PublicId ?? UniqueId.Empty, AccessToken, Port).ToBytes();
        var client = LocalClient!;
        client.Handle(
            BattleMessages.Join, message => OnClientAuthorizationResult(message.Read<NetworkResponseMessage<ConnectionResponse>>()));
        client.Handle(
            BattleMessages.Rejoin, message => OnClientReconnectionResult(message.Read<NetworkResponseMessage<ConnectionResponse>>()));
        RegisterEventHandlers(client);
        foreach (var tank in Duroz)
            client.RegisterSpawn(tank.PrefabAssetId, Spawn, Unspawn);
        client.RegisterSpawn(FlagController.TemplateId, SpawnFlag, Unspawn);
        foreach (var id in ItemTemplates.Ids)
            client.RegisterSpawn(id, ItemTemplates.Spawn);
        SpecialAmmoTemplates.Register(Host.Get<Templates>(), client);
        PowerUpTemplates.Register(Host.Get<Templates>(), client);
        _connectionTimeout = After(SecondsToConnect, OnConnectionTimeout);
    }

    protected override void OnClientConnected(NetworkConnection connection)
    {
        Log.Info("Connected to the room");
        var publicId = App.UserProfile?.PublicId ?? UniqueId.Empty;
        if (ClientState is { CanReconnect: true, Started: true } && MatchInfo != null)
        {
            Log.Info("Match already started, reconnecting client");
            var rejoin = new RejoinMessage
            {
                UserPublicId = publicId, BattleId = MatchInfo.BattleId, Token = ClientState.ReconnectionToken,
            };
            connection.Send(BattleMessages.Rejoin, rejoin);
            return;
        }
        Log.Info("Match started, registering new client");
        connection.Send(BattleMessages.Join, new JoinMessage { UserPublicId = publicId });
    }

    protected override void OnClientDisconnected(NetworkConnection connection)
    {
        // The disconnection was intended.
        if (_isLeaving)
        {
            StopClient();
            return;
        }
        LoseConnection(new ClientError(ClientError.ErrorType.Disconnection, 0));
        Analytics.OnClientDisconnect();
    }

    protected override void OnClientError(NetworkConnection connection, int errorCode)
    {
        Log.Warning($"Connecting to the room at {Address}:{Port} over UDP failed: error {errorCode}");
        LoseConnection(new ClientError(ClientError.ErrorType.Error, errorCode));
        Analytics.OnClientError(errorCode);
    }

    protected override void OnClientStopped()
    {
        _isLeaving = false;
        _connectionTimeout?.Cancel();
        ClientState.Status = ClientState.StatusType.Disconnected;
    }

    protected override void OnPaused() => _pauseTime = LocalClient == null ? null : Clock.UtcNow;

    protected override void OnResumed()
    {
        if (_pauseTime is { } begin && Clock.UtcNow - begin > _longestPause)
        {
            StopClient();
            // The game may have been paused while joining.
            ConnectToServerResultEvent?.Invoke(false, ErrorLostConnection);
        }
        _pauseTime = null;
    }

    private void LoseConnection(ClientError error)
    {
        ClientState.Error = error;
        ConnectToServerResultEvent?.Invoke(false, ErrorLostConnection);
        StopClient();
    }

    private void OnConnectionTimeout()
    {
        ClientState.Error = new ClientError(ClientError.ErrorType.Error, ErrorTimeout);
        StopClient();
        ConnectToServerResultEvent?.Invoke(false, ErrorTimeout);
        Analytics.ConnectionTimeout();
    }

    private void OnClientAuthorizationResult(NetworkResponseMessage<ConnectionResponse> answer)
    {
        _connectionTimeout?.Cancel();
        // Without match data there is nothing to join.
        var error = answer is { ErrorCode: < 1, Data.MatchInfo: null } ? ErrorMatchNotReady : answer.ErrorCode;
        if (error >= 1)
        {
            Log.Warning($"Joining the room failed: error {error}");
            (ClientState.Error, ClientState.ReconnectionToken) = (new ClientError(ClientError.ErrorType.Error, error), "");
            StopClient();
            // The listener reports the error.
            ConnectToServerResultEvent?.Invoke(false, error);
            return;
        }
        ConnectToServerResultEvent?.Invoke(true, ErrorNone);
        ClientState.ReconnectionToken = answer.Data!.ReconnectionToken ?? "";
        ClientState.Status = ClientState.StatusType.Connected;
        _onlineMatch?.Stop();
        _onlineMatch = StartRoutine(StartMatch(answer.Data.MatchInfo!));
    }

    private void OnClientReconnectionResult(NetworkResponseMessage<ConnectionResponse> answer)
    {
        _connectionTimeout?.Cancel();
        if (answer.ErrorCode >= 1 || answer.Data?.MatchInfo is not { } match)
        {
            Log.Warning($"Rejoining the room failed: error {answer.ErrorCode}");
            Analytics.ReconnectionMatchError(answer.ErrorCode);
            ClientState.Error = new ClientError(ClientError.ErrorType.Error, answer.ErrorCode);
            ClientState.ReconnectionToken = "";
            StopClient();
            return;
        }
        ClientState.Status = ClientState.StatusType.Connected;
        SetupMatch(match);
        // The HUD may still show a flag as carried that is at its base again.
        GameHud.SetGameRules(GameRules!);
        LocalClient!.Ready();
        LocalClient.AddPlayer(0, new RejoinMessage { Token = ClientState.ReconnectionToken });
    }

    private IEnumerator StartMatch(MatchInfo matchInfo)
    {
        var play = SetupMatch(matchInfo);
        yield return App.GoToBattle(play);
        // The connection may be lost while the scene loads.
        if (LocalClient is not { } client)
            yield break;
        (Tournament, ClanWarSyncBattle) = (play.Mode.Tournament, play.Mode.ClanWarSyncBattle);
        if (Tournament != null
            && App.UserProfile?.Tournaments?.tournaments?.Find(entered => entered.tournamentId == Tournament.UniqueId) is { } entry)
            entry.matchesStarted++;
        // Joining forfeits an unfinished battle of another cup, so the state of all cups is fetched again.
        if (Tournament != null && App.UserProfile != null)
            App.UpdateTournaments();
        ShowRules(play);
        if (play.Mode.WaitTimeSeconds > 0)
            GameHud.SetUpWaitingPanel(play.Mode);
        ShowMode();
        client.Ready();
        if (SpectatorMode)
            GameHud.SpectateGame();
        else
            client.AddPlayer();
        Log.Info($"Match started: {GameRules!.Mode}, {GameRules.TimeSeconds} s");
    }

    /// <summary>Shows the objects of the current mode to the local player.</summary>
    private void ShowMode()
    {
        ConquestController?.InitClient(this);
        Utils.FindTypeTag<CaptureTheFlagController>()?.ActivateClient();
    }

    private SceneObject SpawnFlag(Vector3 position, Guid templateId)
    {
        var flag = new FlagController { Object = { Position = position } };
        return Host.Scenes.Current.Add(flag).Object;
    }

    /// <summary>Passes the rules to the HUD of the loaded battle.</summary>
    private void ShowRules(PlayData play)
    {
        GameHud = Host.Scenes.Find<IGameHud>() ?? NullGameHud.Instance;
        GameHud.SetGameRules(GameRules!);
        if (Utils.FindTypeTag<BattleChat>() is { } chat)
            GameHud.SetupChat(chat);
        if (play.BattleObjectiveMessage is { Length: > 0 } objective)
            GameHud.ShowAccolade(KillAccolades.BattleObjective, 0, objective);
    }
}
