using System.Collections;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Data;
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

/// <summary>Leads from the menus into a battle: chooses the player's next one, searches for it, and connects to the room that the account
/// server announces. Lives as long as the menus.</summary>
public sealed class StartBattleController : Component
{
    private readonly BattleSearch _search;
    private readonly LastBattleNotice _lastBattle;

    /// <summary>Leads into the announced room. The next announcement replaces it: the player has a place only in the latest room.</summary>
    private Routine? _road;

    /// <summary>The squad in whose battle the player is about to arrive; null without other members.</summary>
    private UniqueId? _arrivingSquad;

    public StartBattleController() => (_search, _lastBattle) = (new BattleSearch(this), new LastBattleNotice(this));

    /// <summary>True while the player may be asked whether to return to his battle, or told that it was aborted, and until he has answered.
    /// All else that opens by itself can wait, the battle doesn't.</summary>
    public bool IsShowingLastBattle => _lastBattle.IsShowing;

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

    /// <summary>Tells why the game couldn't join a room, by the error code of the connection.</summary>
    internal static string DescribeFailure(short error) =>
        error == TankNetworkManager.ErrorMatchNotReady ? Texts.BattleIsOver : Texts.NoRoom;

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
        // Declining the advice starts the battle; closing it only returns to the menus.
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

    public void OnFindMatch(CurrentPlayingModes.PlayingMode mode) => _search.FindMatch(mode);

    /// <summary>Searches for a battle to join as a spectator.</summary>
    [Unused]
    public void OnSpectatorMode(CurrentPlayingModes.PlayingMode mode)
    {
        Network.SpectatorMode = true;
        _search.FindSingleMatch(mode);
    }

    /// <summary>Starts a battle for the whole squad, as its leader.</summary>
    public void FindPartyMatchNow() => _search.FindPartyMatch();

    public void FindTournamentMatchNow(UniqueId tournamentId) => _search.FindTournamentMatch(tournamentId);

    /// <summary>Cancels the search and the download of a map.</summary>
    public void CancelDownloadMap()
    {
        _search.Cancel();
        StopRoutines();
    }

    protected override void OnCreated()
    {
        App.BattleStart += StartBattle;
        App.SyncBattleStart += StartSyncBattle;
        App.ServerSyncDone += _search.Restart;
        Network.ConnectToServerResultEvent += ConnectToServerResult;
    }

    protected override void OnStart()
    {
        _lastBattle.Subscribe();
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
        _lastBattle.Unsubscribe();
        App.ServerSyncDone -= _search.Restart;
        if (!App.IsValid)
            return;
        App.BattleStart -= StartBattle;
        App.SyncBattleStart -= StartSyncBattle;
        Network.ConnectToServerResultEvent -= ConnectToServerResult;
        _search.CancelDownload();
    }

    /// <summary>Offers VIP, which unlocks content before its level.</summary>
    internal static void OfferVip(PlayerLevelData.IUnlockable locked) => SubscriptionOfferPopUp.OpenForPlace(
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

    /// <summary>Joins the next clan war battle. When there is none, shows the state of the war, and why.</summary>
    private static IEnumerator GoOnWithWar()
    {
        var joined = App.ScreenManager!.JoinClanClash();
        yield return joined;
        if (!joined.IsFaulted)
            yield break;
        LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion);
        if (Refusals.ShouldShow(joined.Failure))
            App.ShowWarningMessage(Refusals.Describe(joined.Failure));
    }

    /// <summary>Shows why the server refused a room. Squad members who didn't start the search have no window for it yet and get a
    /// pop-up.</summary>
    private void Refuse(Error refusal)
    {
        if (_search.TrySettle(refusal))
            return;
        string why = refusal.HasCustomError(HandlerErrorCode.LacksFuel) ? Texts.LacksFuel
            : refusal.HasCustomError(HandlerErrorCode.CupIsOver) ? Texts.RunIsOver : Texts.NotLetIn;
        if (_search.IsRunning)
        {
            _search.Fail(why);
            return;
        }
        _road?.Stop();
        ClashCountdown.CallOff();
        App.ScreenManager?.BattleInvites.ShowMissedBattle(App.UserProfile?.CurrentParty?.party, why);
    }

    /// <summary>False when the player has cancelled his search or left his squad. A squad's call is repeated after a new sign-in, for
    /// members who haven't received the first one.</summary>
    private bool IsExpected(MetagameHandlerClient.RoomInfo room) => room.PartyId != UniqueId.Empty
        ? App.UserProfile?.CurrentParty?.party == room.PartyId
        : _search.IsRunning || App.UserProfile is not { CurrentParty: null } || Connecting is { ActiveInScene: true };

    /// <summary>Handles the announced room, or the refusal.</summary>
    private void StartBattle(MetagameHandlerClient.RoomInfo room)
    {
        if (room is { IsValid: false, Error: { } refusal } && !refusal.Empty())
        {
            Refuse(refusal);
            return;
        }
        if (!IsExpected(room))
        {
            Log.Info($"Ignoring room {room.Host}:{room.Port}: the search was cancelled");
            return;
        }
        _search.End();
        _road?.Stop();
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
        _road = StartRoutine(_search.GoToRoom(room));
    }

    internal static void Play(MetagameHandlerClient.RoomInfo room)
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
        Connecting?.Fail(DescribeFailure(error));
        if (squad != null)
            App.ScreenManager?.BattleInvites.MissBattle(squad.Value);
    }

    /// <summary>Starts the countdown to the clan war battle, which begins at the same time for all players. A call that is repeated after a
    /// new sign-in is for players who still wait in the lobby: others have received the first one, or have left the battle.</summary>
    private void StartSyncBattle(JsonObject? push)
    {
        if (Json.Read<bool>(push?["isRepeated"] ?? false) && Host.Scenes.Find<SyncBattleLobbyWindow>() is not { IsBeginning: false })
            return;
        _road?.Stop();
        _road = StartRoutine(ClashCountdown.StartBattleInSeconds(new(push?["action"] as JsonObject)));
    }
}
