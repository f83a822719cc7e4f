using System.Collections;
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Matchmaking on the client: requests a room from the account server, waits for its announcement, and downloads its map if
/// necessary. Only one search runs at a time, in routines of <paramref name="owner"/>.</summary>
internal sealed class BattleSearch(Component owner)
{
    /// <summary>Seconds until a search without a room counts as failed.</summary>
    private const float Timeout = 10;

    /// <summary>Restarts the current search; null when none is running. The server drops a search when the connection is lost.</summary>
    private Action? _restart;
    private UniqueId _tournamentId;
    private CurrentPlayingModes.PlayingMode? _playMode;
    private AssetManager.BundlesLoadTask? _download;
    private Routine? _findTask;
    private DelayedCall? _timeout;

    /// <summary>True until a room is announced.</summary>
    public bool IsRunning => _restart != null;

    private static JoinMatchWindow? Connecting => App.ScreenManager?.JoinMatch;

    private static TankNetworkManager Network => App.NetworkManager;

    /// <summary>Searches for a battle of a mode. A player in the tutorial continues with that instead.</summary>
    public void FindMatch(CurrentPlayingModes.PlayingMode mode)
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

    public void FindSingleMatch(CurrentPlayingModes.PlayingMode mode)
    {
        Analytics.FindMatch(0, null);
        _playMode = mode;
        var task = new FindSingleMatchTask(mode);
        task.OnMismatch += StopTimeout;
        task.OnFailure += () => Fail(Texts.NobodyFound);
        Find(task, UniqueId.Empty, () => FindMatch(mode));
    }

    /// <summary>Searches for a battle for the whole squad of the player.</summary>
    public void FindPartyMatch()
    {
        Analytics.StartedPartyBattle();
        if (App.UserProfile?.CurrentParty?.members is { } members)
            Analytics.FindMatch(members.Count, null);
        var task = new FindPartyMatchTask();
        task.OnMismatch += GiveUp;
        // After a refusal the server has updated the squad, if a member's VIP time has ended.
        task.OnFailure += () => Fail(
            App.ScreenManager?.LevelSelect.DescribeLockedMember() ?? Texts.NobodyFound, App.UserProfile?.CurrentParty?.members?.Count ?? 0);
        Find(task, UniqueId.Empty, FindPartyMatch);
    }

    public void FindTournamentMatch(UniqueId tournamentId)
    {
        Analytics.FindMatch(0, App.Tournaments.Get(tournamentId));
        var task = new FindTournamentMatchTask(tournamentId);
        task.OnMismatch += GiveUp;
        // A battle that the player gave up may have ended since the cup was shown.
        task.OnFailure += () => Fail(
            task.Refusal?.HasCustomError(HandlerErrorCode.CupIsOver) == true ? Texts.RunIsOver : Texts.NobodyFound);
        Find(task, tournamentId, () => FindTournamentMatch(tournamentId));
    }

    /// <summary>Requests a room again if a search is running.</summary>
    public void Restart() => _restart?.Invoke();

    /// <summary>Ends the search without a message, as when a room was announced.</summary>
    public void End()
    {
        _findTask?.Stop();
        StopTimeout();
        _restart = null;
    }

    /// <summary>Ends the search and shows why.</summary>
    public void Fail(string why, int partyMembers = 0)
    {
        Analytics.FindMatchError(partyMembers, null);
        End();
        Connecting?.Fail(why);
    }

    /// <summary>Ends the search and the download of a map.</summary>
    public void Cancel()
    {
        GiveUp();
        CancelDownload();
    }

    public void CancelDownload()
    {
        _download?.Dispose();
        _download = null;
    }

    /// <summary>Handles refusals that the player or a resync can settle; the search goes on after it. Returns false for all
    /// others.</summary>
    public bool TrySettle(Error refusal)
    {
        if (refusal.HasCustomError(HandlerErrorCode.BotFlag))
        {
            AskWhetherPerson();
            return true;
        }
        if (!refusal.IsMismatch())
            return false;
        StopTimeout();
        App.ResyncServer();
        return true;
    }

    /// <summary>Shows the map and downloads it if necessary. Rooms don't wait for a download, so another one is requested after
    /// it.</summary>
    public IEnumerator GoToRoom(MetagameHandlerClient.RoomInfo room)
    {
        var tournament = App.Tournaments.Get(_tournamentId);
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
        StartBattleController.Play(room);
    }

    /// <summary>Shipped maps can be played at once: they are updated while the battle is loaded.</summary>
    private static bool IsHere(PlayData play) => play.Ready || BattleMaps.IsInstalled(play.MapSceneData);

    /// <summary>Requests the room once the account server is connected.</summary>
    private static IEnumerator Ask(FindMatchTask task)
    {
        yield return Wait.Until(static () => App.IsMetagameConnected);
        yield return task.GetEnumerator();
    }

    /// <summary>Starts a search and cancels the former one.</summary>
    private void Find(FindMatchTask task, UniqueId tournamentId, Action restart)
    {
        _findTask?.Stop();
        StopTimeout();
        (_tournamentId, _restart) = (tournamentId, restart);
        _timeout = owner.After(Timeout, () => Fail(Texts.NobodyFound));
        task.OnRetry += Analytics.FindMatchRetry;
        task.OnBotDetected += AskWhetherPerson;
        _findTask = owner.StartRoutine(Ask(task));
    }

    private void StopTimeout() => _timeout?.Cancel();

    /// <summary>Shows the bot check; passing it restarts the search.</summary>
    private void AskWhetherPerson()
    {
        StopTimeout();
        BotDetectorController.Instance?.VerifyPlayer(Restart, GiveUp);
    }

    private void GiveUp()
    {
        End();
        Connecting?.Leave();
    }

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
}
