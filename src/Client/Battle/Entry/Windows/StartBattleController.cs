using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Matchmaking on the client: requests a room from the account server, waits for its announcement and connects to it. Lives as
/// long as the menus.</summary>
public sealed class StartBattleController : Component
{
    /// <summary>Seconds until a search without a room counts as failed.</summary>
    private const float Timeout = 10;

    private const int SyncBattleSeconds = 5;

    private UniqueId _tournamentId;

    /// <summary>Restarts the current search, or null. The server drops a search when the connection is lost.</summary>
    private Action? _search;
    private CurrentPlayingModes.PlayingMode? _playMode;
    private AssetManager.BundlesLoadTask? _download;
    private Routine? _findTask;
    private Routine? _road;
    private DelayedCall? _timeout;

    /// <summary>The squad in whose battle the player is about to arrive; null without other members.</summary>
    private UniqueId? _arrivingSquad;

    private bool _isShowingLastBattle;

    /// <summary>True while the player may be asked whether to return to his battle, or told that it was aborted, and until he has answered.
    /// All else that opens by itself can wait, the battle doesn't.</summary>
    public bool IsShowingLastBattle => _isShowingLastBattle || BattleReconnectManager.Instance is { HasAnnounced: false };

    private static JoinMatchWindow? Connecting => App.ScreenManager?.JoinMatch;

    private static TankNetworkManager Network => App.NetworkManager;

    /// <summary>Starts the player's next battle, whichever is due: onboarding, first battle, squad or a search.</summary>
    public void NextBattle(bool takesAdvice = true)
    {
        if (App.UserProfile is not { } player)
            return;
        if (!player.TutorialDone)
            App.GoToOnboardingBattle();
        else if (player.Stats.Battles == 0)
        {
            // The first battle is offline, against bots.
            Analytics.TutorialFirstBattle();
            App.GoToOfflineBattle();
        }
        else if (player.HasParty)
            App.ScreenManager?.OpenSquad();
        else if (GetNext(player) is { } mode)
            Fight(mode, takesAdvice);
    }

    /// <summary>The mode that the player fought last, otherwise the first unlocked one.</summary>
    public static CurrentPlayingModes.PlayingMode? GetNext(LocalProfile player) =>
        LevelListWindow.Choose(LevelListWindow.GetOffered(), player.LastPlay);

    /// <summary>The squad's mode, or that of <see cref="GetNext"/>.</summary>
    public static ModeData? FindNextMode(LocalProfile player) =>
        player.CurrentParty is { } squad ? GameData.Current.Modes.Get(squad.modeId) : GetNext(player)?.ModeData;

    /// <summary>Describes the next battle: its mode, and its fuel cost or the size of the squad.</summary>
    public static string DescribeNext(LocalProfile player) => player.CurrentParty is { members: { } members }
        ? Texts.ModeOfSquad.GetLocalized(FindNextMode(player)?.Title ?? "", $"{members.Count}")
        : Describe(FindNextMode(player), player);

    public static string Describe(ModeData? mode, LocalProfile? player) =>
        mode == null ? ""
            : player is { HasFreeEnergy: true } ? mode.Title
            : Texts.ModeAndFuel.GetLocalized(mode.Title, $"{mode.EnergyCost}");

    /// <summary>Searches for a battle of a mode if the player has unlocked it and has enough fuel.</summary>
    public void Fight(CurrentPlayingModes.PlayingMode mode, bool takesAdvice = true)
    {
        if (App.UserProfile is not { } player || mode.ModeData is not { } data || App.ScreenManager is not { } menus
            || menus.IsOnTop(menus.JoinMatch))
            return;
        if (!player.IsPlayerLevelUnlocked(data) || (mode.PlayData is { } play && !player.IsPlayerLevelUnlocked(play)))
        {
            OfferVip(player.IsPlayerLevelUnlocked(data) ? mode.PlayData! : data);
            return;
        }
        // The battle starts after the advice was closed or ignored.
        if (takesAdvice && ImprovementsAdvisor.AdviseBeforeBattle(() => Fight(mode)))
            return;
        ABTest.DisableNewTests();
        if (!player.HasEnoughEnergy(data.EnergyCost))
        {
            Host.Get<Wallet>().GetFuel?.Invoke(data.EnergyCost);
            return;
        }
        this.StartTask(menus.LeaveClanClash()).Then(() =>
        {
            menus.JoinMatch.LookFor(data, mode.PlayData);
            menus.AppendWindow(menus.JoinMatch);
            player.LastPlay = mode;
            OnFindMatch(mode);
            Analytics.TrackBattleMode("Single", $"{data.GameMode}");
        });
    }

    public void OnFindMatch(CurrentPlayingModes.PlayingMode mode)
    {
        if (App.UserProfile is not { TutorialDone: true })
        {
            App.GoToOnboardingBattle();
            return;
        }
        Network.SpectatorMode = false;
        FindSingleMatch(mode);
        if ((mode.PlayData?.UniqueId ?? mode.ModeData?.UniqueId) is { } played)
            LevelListWindow.SetMapPlayedKey(played);
    }

    /// <summary>Searches for a battle to join as a spectator.</summary>
    [Unused]
    public void OnSpectatorMode(CurrentPlayingModes.PlayingMode mode)
    {
        Network.SpectatorMode = true;
        FindSingleMatch(mode);
    }

    /// <summary>Starts a battle for the whole squad, as its leader.</summary>
    public void FindPartyMatchNow()
    {
        Analytics.StartedPartyBattle();
        if (App.UserProfile?.CurrentParty?.members is { } members)
            Analytics.FindMatch(members.Count, null);
        var task = new FindPartyMatchTask();
        task.OnMismatch += GiveUp;
        task.OnFailure += () => Fail(Texts.NobodyFound, App.UserProfile?.CurrentParty?.members?.Count ?? 0);
        Find(task, UniqueId.Empty, FindPartyMatchNow);
    }

    public void FindTournamentMatchNow(UniqueId tournamentId)
    {
        Analytics.FindMatch(0, App.Tournaments.Get(tournamentId));
        var task = new FindTournamentMatchTask(tournamentId);
        task.OnMismatch += GiveUp;
        task.OnFailure += () => Fail(Texts.NobodyFound);
        Find(task, tournamentId, () => FindTournamentMatchNow(tournamentId));
    }

    /// <summary>Cancels the search and the download of a map.</summary>
    public void CancelDownloadMap()
    {
        GiveUp();
        StopRoutines();
        _download?.Dispose();
        _download = null;
    }

    protected override void OnCreated()
    {
        App.BattleStart += StartBattle;
        App.SyncBattleStart += StartSyncBattle;
        App.ServerSyncDone += SearchAgain;
        Network.ConnectToServerResultEvent += ConnectToServerResult;
    }

    protected override void OnStart()
    {
        BattleReconnectManager.Instance?.BattleReconnectEvent += OfferReturn;
        BattleReconnectManager.Instance?.BattleBrokeOff += ShowBattleEnded;
        if (App.StartsNextBattle)
            StartRoutine(GoOnFighting());
    }

    protected override void OnFrame()
    {
        if (IsShowingLastBattle)
            App.ScreenManager?.DelayPopUps(1);
    }

    protected override void OnDestroyed()
    {
        BattleReconnectManager.Instance?.BattleReconnectEvent -= OfferReturn;
        BattleReconnectManager.Instance?.BattleBrokeOff -= ShowBattleEnded;
        App.ServerSyncDone -= SearchAgain;
        if (!App.IsValid)
            return;
        App.BattleStart -= StartBattle;
        App.SyncBattleStart -= StartSyncBattle;
        Network.ConnectToServerResultEvent -= ConnectToServerResult;
        _download?.Dispose();
    }

    /// <summary>Offers VIP, which unlocks content before its level.</summary>
    private static void OfferVip(PlayerLevelData.IUnlockable locked) => SubscriptionOfferPopUp.OpenForPlace(
        "LevelSelect", (locked as ITitled)?.Title ?? "", Texts.OpensAtOrVip.GetLocalized(locked.UnlockedLevel?.Title ?? ""));

    /// <summary>Continues with the same kind of battle after "Again", once the connection to the account server is back.</summary>
    private IEnumerator GoOnFighting()
    {
        App.StartsNextBattle = false;
        yield return Wait.Until(
            static () => App.IsMetagameConnected && App.ScreenManager is { Count: > 0 } && !App.ScreenOverlay.IsFading());
        // Advice waits until the player is in the garage.
        var (mode, squad) = App.LastFight;
        if (Network.Tournament != null && App.ScreenManager is { } menus)
            yield return menus.LevelSelect.GoOnWithTournament();
        else if (GameData.Current.Modes.Get(mode) is { ClanWarSyncBattle: true })
            yield return GoOnWithWar();
        else if (squad != null && App.UserProfile?.PlayerClan?.Clan != null)
            yield return App.ScreenManager?.LevelSelect.GoOnWithSquad(mode, squad);
        else if (App.UserProfile is { } player && GetNext(player)?.ModeData?.UniqueId != mode
            && LevelListWindow.GetOffered().Find(offered => offered.Unlocked && offered.ModeData?.UniqueId == mode) is { } same)
            Fight(same, takesAdvice: false);
        else
            NextBattle(takesAdvice: false);
    }

    /// <summary>Joins the next clan war battle, or shows the state of the war when there is none.</summary>
    private static IEnumerator GoOnWithWar()
    {
        var joined = App.ScreenManager!.JoinClanClash();
        yield return joined;
        if (joined.IsFaulted)
            LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion);
    }

    /// <summary>Offers to rejoin the battle in which the game was closed, if the server says that it is still running.</summary>
    private void OfferReturn(string address) => StartRoutine(ShowLastBattle(LastBattleStatus.Running, () => PopUp.Build()
        .WithTitle(Texts.BattleGoesOn)
        .WithContent(Texts.BattleGoesOnMore)
        .WithButtons(
            new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, null).WithCaption(Texts.StayHere),
            new PopUpButtonData(PopUpButtonData.StyleType.OK, () => StartRoutine(Return(address))).WithCaption(Texts.BackIntoBattle))));

    /// <summary>Shows that the fuel is back, unless the battle was over when the game was closed.</summary>
    private void ShowBattleEnded() => StartRoutine(ShowLastBattle(
        LastBattleStatus.Refunded, static () => PopUp.Build().WithOk(Texts.BattleBrokeOff, Texts.BattleBrokeOffMore, null)));

    /// <summary>Shows a message about the last battle if that has the given status, and waits until it is closed.</summary>
    private IEnumerator ShowLastBattle(LastBattleStatus status, Func<IPopUpBuilder> build)
    {
        _isShowingLastBattle = true;
        try
        {
            yield return Wait.Until(static () => App.IsMetagameConnected);
            var battle = App.GetLastBattleStatus();
            yield return battle;
            if (battle.Outcome != status)
                yield break;
            var message = build();
            message.Show();
            yield return Wait.While(() => message.PopUp.Exists() && message.PopUp.Active);
        }
        finally
        {
            _isShowingLastBattle = false;
        }
    }

    private IEnumerator Return(string address)
    {
        if (App.ScreenManager is not { } menus)
            yield break;
        menus.JoinMatch.LookFor(null);
        menus.AppendWindow(menus.JoinMatch);
        // The question may have been open for long.
        var battle = App.GetLastBattleStatus();
        yield return battle;
        if (battle.Outcome != LastBattleStatus.Running)
        {
            menus.JoinMatch.Fail(battle.IsFaulted ? Texts.NoRoom : Texts.BattleIsOver);
            yield break;
        }
        var port = address.LastIndexOf(':');
        Network.SpectatorMode = false;
        BattleReconnectManager.RecallFight();
        Network.Connect(
            address[..port], int.Parse(address.AsSpan(port + 1), CultureInfo.InvariantCulture), isBack: BattleReconnectManager.IsPaid);
    }

    private void FindSingleMatch(CurrentPlayingModes.PlayingMode mode)
    {
        Analytics.FindMatch(0, null);
        _playMode = mode;
        var task = new FindSingleMatchTask(mode);
        task.OnMismatch += () => _timeout?.Cancel();
        task.OnFailure += () => Fail(Texts.NobodyFound);
        Find(task, UniqueId.Empty, () => OnFindMatch(mode));
    }

    /// <summary>Starts a search and cancels the former one.</summary>
    private void Find(FindMatchTask task, UniqueId tournamentId, Action again)
    {
        _findTask?.Stop();
        _timeout?.Cancel();
        (_tournamentId, _search) = (tournamentId, again);
        _timeout = After(Timeout, () => Fail(Texts.NobodyFound));
        task.OnRetry += Analytics.FindMatchRetry;
        task.OnBotDetected += AskWhetherPerson;
        _findTask = StartRoutine(Ask(task));
    }

    /// <summary>Requests the room once the account server is connected.</summary>
    private static IEnumerator Ask(FindMatchTask task)
    {
        yield return Wait.Until(static () => App.IsMetagameConnected);
        yield return task.GetEnumerator();
    }

    private void SearchAgain() => _search?.Invoke();

    /// <summary>Shows the bot check; passing it restarts the search.</summary>
    private void AskWhetherPerson()
    {
        _timeout?.Cancel();
        BotDetectorController.Instance?.VerifyPlayer(SearchAgain, GiveUp);
    }

    /// <summary>Shows why the server refused a room. Squad members who didn't start the search have no window for it yet and get a
    /// pop-up.</summary>
    private void Refuse(Error refusal)
    {
        if (refusal.HasCustomError(HandlerErrorCode.BotFlag))
        {
            AskWhetherPerson();
            return;
        }
        if (refusal.IsMismatch())
        {
            _timeout?.Cancel();
            App.ResyncServer();
            return;
        }
        string why = refusal.HasCustomError(HandlerErrorCode.LacksFuel) ? Texts.LacksFuel
            : refusal.HasCustomError(HandlerErrorCode.CupIsOver) ? Texts.RunIsOver : Texts.NotLetIn;
        if (_search != null)
        {
            Fail(why);
            return;
        }
        _road?.Stop();
        App.CallSyncBattleStartInSeconds(0);
        App.ScreenManager?.BattleInvites.ShowMissedBattle(App.UserProfile?.CurrentParty?.party, why);
    }

    /// <summary>Handles the announced room, or the refusal.</summary>
    private void StartBattle(MetagameHandlerClient.RoomInfo room)
    {
        if (room is { IsValid: false, Error: { } refusal } && !refusal.Empty())
        {
            Refuse(refusal);
            return;
        }
        if (_search == null && App.UserProfile is { CurrentParty: null } && Connecting is not { ActiveInScene: true })
        {
            Log.Info($"Ignoring room {room.Host}:{room.Port}: the search was cancelled");
            return;
        }
        _timeout?.Cancel();
        _road?.Stop();
        _search = null;
        App.LastFight = (room.ModeId, App.UserProfile?.CurrentParty);
        if (App.UserProfile is { CurrentParty: { } party } player)
        {
            // Only the leader's search has set the mode.
            if (player.CurrentPartyMembership is not { leader: true })
                Connecting?.LookFor(Network.Modes.FirstOrDefault(mode => mode.UniqueId == room.ModeId));
            App.ScreenManager?.AppendWindow(Connecting);
            Network.PartyMembers = party.members?.Count ?? 0;
            player.TodayBattleTimes = 1;
            Play(room);
            (_arrivingSquad, player.CurrentParty) = (party.members is { Count: > 1 } ? party.party : null, null);
            return;
        }
        _road = StartRoutine(GoToRoom(room, App.Tournaments.Get(_tournamentId)));
    }

    /// <summary>Shows the map and downloads it if necessary. Rooms don't wait for a download, so another one is requested after
    /// it.</summary>
    private IEnumerator GoToRoom(MetagameHandlerClient.RoomInfo room, TournamentData? tournament)
    {
        var play = Network.PlayDatas.FirstOrDefault(play => play.ModeId == room.ModeId && play.MapSceneId == room.MapId);
        if (play == null)
        {
            Log.Error($"Unknown combination of mode {room.ModeId} and map {room.MapId} for a room");
            Fail(Texts.NobodyFound);
            yield break;
        }
        BattleMaps.PaintAhead(play.MapSceneData);
        if (Connecting is { } window)
            yield return window.SortMap(play);
        if (!IsHere(play))
        {
            yield return DownloadMap(play);
            if (_download is not { IsFaulted: false })
                Fail(Texts.NoMap);
            else if (tournament != null || _playMode == null)
                GiveUp();
            else
            {
                Connecting?.DownloadFinished();
                FindSingleMatch(_playMode);
            }
            yield break;
        }
        Analytics.MatchFound(play.UniqueId, 0, tournament);
        if (tournament != null
            && App.UserProfile?.Tournaments?.tournaments?.Find(entry => entry.tournamentId == tournament.UniqueId) is { } entered)
            Analytics.StartedTournamentBattle(tournament, entered);
        Network.PartyMembers = 0;
        App.UserProfile?.TodayBattleTimes = 1;
        yield return Connecting?.Depart();
        Play(room);
    }

    /// <summary>Shipped maps can be played at once: they are updated while the battle is loaded.</summary>
    private static bool IsHere(PlayData play) => play.Ready || BattleMaps.IsInstalled(play.MapSceneData);

    private IEnumerator DownloadMap(PlayData play)
    {
        Connecting?.DownloadNeeded();
        _download?.Dispose();
        yield return Wait.Seconds(1);
        _download = AssetManager.LoadBundlesTask(play.SceneToDownload);
        while (!_download.IsFinished)
        {
            Connecting?.UpdateProgress(_download.DownloadedBytes, _download.DownloadSize);
            yield return null;
        }
        if (_download.IsFaulted)
            Log.Warning($"Downloading map {play.Name} failed: {_download.Exception!.Message}");
        else
            Connecting?.UpdateProgress(_download.DownloadSize, _download.DownloadSize);
    }

    private static void Play(MetagameHandlerClient.RoomInfo room)
    {
        Log.Info($"Connecting to room at {room.Host}:{room.Port}");
        // Closes the connection to a former room: the player has a place only in the latest one.
        Network.StopClient();
        Network.Connect(room.Host, room.Port);
    }

    private void ConnectToServerResult(bool success, short error)
    {
        var squad = _arrivingSquad;
        _arrivingSquad = null;
        if (success)
            return;
        Analytics.StartMatchError(error);
        // Rejoining is only offered after a timeout or a lost connection; other errors mean that the battle is over or refuses the player.
        if (error is not (TankNetworkManager.ErrorTimeout or TankNetworkManager.ErrorLostConnection))
            BattleReconnectManager.Instance?.OnPlayerWithdraw();
        Connecting?.Fail(error == TankNetworkManager.ErrorMatchNotReady ? Texts.BattleIsOver : Texts.NoRoom);
        if (squad != null)
            App.ScreenManager?.BattleInvites.MissBattle(squad.Value);
    }

    private void Fail(string why, int partyMembers = 0)
    {
        Analytics.FindMatchError(partyMembers, null);
        _timeout?.Cancel();
        _search = null;
        Connecting?.Fail(why);
    }

    private void GiveUp()
    {
        _timeout?.Cancel();
        _search = null;
        Connecting?.Leave();
    }

    /// <summary>Starts the countdown to the clan war battle, which begins at the same time for all players.</summary>
    private void StartSyncBattle(JsonObject? push)
    {
        // A new battle replaces the former one.
        _road?.Stop();
        _road = StartRoutine(StartBattleInSeconds(push));
    }

    private IEnumerator StartBattleInSeconds(JsonObject? push)
    {
        for (var seconds = SyncBattleSeconds; seconds >= 1; seconds--)
        {
            App.CallSyncBattleStartInSeconds(seconds);
            yield return Wait.Seconds(1);
        }
        App.ScreenManager?.AppendWindow(Connecting);
        var room = new MetagameHandlerClient.RoomInfo(push?["action"] as JsonObject);
        App.LastFight = (room.ModeId, null);
        Play(room);
    }
}
