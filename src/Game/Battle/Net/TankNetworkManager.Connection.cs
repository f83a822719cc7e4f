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

// The player's way to a room server: into a match, out of it, and back when the line was lost.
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

    /// <summary>Whether the player is in, and else one of the error codes.</summary>
    public event Action<bool, short>? ConnectToServerResultEvent;

    /// <summary>Joins to watch.</summary>
    public bool SpectatorMode { get; set; }

    /// <summary>Proves to the room server who connects. It is that of the connection to the account server, unless another one is
    /// set.</summary>
    public string AccessToken { get => field ?? App.GetMetagameHandlerClient().AccessToken; set; }

    /// <summary>Begins a match on a room server, or comes back to one that is paid for already. What the last match left behind, offline or
    /// online, ends here.</summary>
    public void Connect(string host, int port, bool isBack = false)
    {
        if (_isLeaving)
            StopClient();
        if (IsActive)
        {
            Log.Error("A room is asked for while there is one already");
            return;
        }
        ForgetMatch();
        (OfflineMode, ClientState) = (false, new ClientState());
        (Address, Port, _isPaid) = (host, port, isBack);
        StartClient();
    }

    /// <summary>Leaves a match on a room server for good: the tank goes, too.</summary>
    public void Leave()
    {
        if (LocalClient is not { } client)
            return;
        _isLeaving = true;
        // Nobody is to hear of a lost connection.
        ClientState = new ImmutableClientState();
        client.RemovePlayer();
        After(SecondsForGoodbye, () =>
        {
            if (LocalClient == client)
                StopClient();
        });
    }

    /// <summary>Takes up a lost connection again.</summary>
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
        Request = RoomTicket.Of(RoomTicket.Door.Battle, App.UserProfile?.PublicId ?? UniqueId.Empty, AccessToken).ToBytes();
        var client = LocalClient!;
        client.Handle(
            BattleMessages.Join, message => OnClientAuthorizationResult(message.Read<NetworkResponseMessage<ConnectionResponse>>()));
        client.Handle(
            BattleMessages.Rejoin, message => OnClientReconnectionResult(message.Read<NetworkResponseMessage<ConnectionResponse>>()));
        HearReports(client);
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
        if (ClientState.CanReconnect && MatchInfo != null)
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
        // Who has said goodbye has lost nothing.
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
            // He may have been on his way in.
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
        // Without a match there is nothing to enter.
        var error = answer is { ErrorCode: < 1, Data.MatchInfo: null } ? ErrorMatchNotReady : answer.ErrorCode;
        if (error >= 1)
        {
            Log.Warning($"The room can't be reached: {error}");
            StopClient();
            // Whoever wanted to get in reports it.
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
            Log.Warning($"The room refuses to let the player back in: {answer.ErrorCode}");
            Analytics.ReconnectionMatchError(answer.ErrorCode);
            ClientState.Error = new ClientError(ClientError.ErrorType.Error, answer.ErrorCode);
            ClientState.ReconnectionToken = "";
            StopClient();
            return;
        }
        ClientState.Status = ClientState.StatusType.Connected;
        SetupMatch(match);
        LocalClient!.Ready();
        LocalClient.AddPlayer(0, new RejoinMessage { Token = ClientState.ReconnectionToken });
    }

    private IEnumerator StartMatch(MatchInfo matchInfo)
    {
        var play = SetupMatch(matchInfo);
        yield return App.GoToBattle(play);
        // The line may have been lost meanwhile.
        if (LocalClient is not { } client)
            yield break;
        (Tournament, ClanWarSyncBattle) = (play.Mode.Tournament, play.Mode.ClanWarSyncBattle);
        if (Tournament != null
            && App.UserProfile?.Tournaments?.tournaments?.Find(entered => entered.tournamentId == Tournament.UniqueId) is { } entry)
            entry.matchesStarted++;
        // He may have come straight back into this battle, or have left another one for it, which is lost now.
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
        Log.Info($"The match is {GameRules!.Mode} for {GameRules.TimeSeconds} s");
    }

    /// <summary>Shows the player of this run what a mode is about.</summary>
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

    /// <summary>Lets the overlay of the battle that was just loaded know what is played.</summary>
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
