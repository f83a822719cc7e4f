using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Social.Legions.Windows;
using Duskroll.Ui;

namespace Duskroll.Social.Windows;

/// <summary>Rankings: the player's league, the week, all time, and legions. The top three have banners; the list opens at the player's own
/// place.</summary>
public sealed partial class LeaderboardsWindow : ProfileWindow
{
    private readonly Ranking[] _rankings =
    [
        new PlayerRanking(
            static (profile, last) => App.GetPlayerLeague(profile.SubLeague ?? "", 0, last),
            static profile => App.GetPlayerInLeague(profile.SubLeague ?? ""), UserProfileWindow.Open),
        new PlayerRanking(
            static (profile, last) => App.GetWeeklyTournament(0, last, profile.CurrentLeagueWeek),
            static profile => App.GetPlayerInWeeklyTournament(profile.CurrentLeagueWeek), UserProfileWindow.Open)
        {
            AsksToPlay = true,
        },
        new PlayerRanking(
            static (_, last) => App.GetBestPlayers(0, last),
            static _ => App.GetPlayerInBestPlayers(),
            UserProfileWindow.Open) { MarksPlayer = true },
        new LegionRanking(OpenClanWindow),
    ];

    private Ranking? _shown;

    public enum LeaderboardTabs { League, Weekly, BestPlayers, BestLegions }

    /// <summary>Called after each update of the lists, when the open tab's list has loaded.</summary>
    public Action? LoadedLeaderboards { get; set; }

    public LeaderboardTabs CurrentTab
    {
        get => (LeaderboardTabs)_tabs.Open;
        set => _tabs.Open = (int)value;
    }

    public bool CurrentFilledUpList => Current.IsFilled;

    [Unused]
    public bool FilledUpLists => Array.TrueForAll(_rankings, static ranking => ranking.IsFilled);

    /// <summary>Icon of the player's league.</summary>
    public Widget League => _league;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Ranking").Add(new UIScreen { Windows = { this } });

    private Ranking Current => _rankings[_tabs.Open];

    public static void Open(LeaderboardTabs tab = LeaderboardTabs.League)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<LeaderboardsWindow>();
        window.CurrentTab = tab;
        menus.ShowScreen(window.Screen);
    }

    protected override void OnEnabled()
    {
        App.ServerSyncDone += Init;
        Init();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        App.ServerSyncDone -= Init;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_shown != Current && CurrentFilledUpList)
            ShowList();
        else if (_shown != Current && _shown != null)
            ShowLoading();
        PlaceOwnRow();
    }

    /// <summary>Fetches all rankings, the open one first. Cancels requests that are still running.</summary>
    private void Init()
    {
        _own.StopRoutines();
        foreach (var ranking in _rankings)
            ranking.Forget();
        ShowLoading();
        if (App.UserProfile is { } profile)
            _own.StartRoutine(GetLeaderboardsFromServer(profile));
    }

    private IEnumerator GetLeaderboardsFromServer(LocalProfile profile)
    {
        var first = Current;
        yield return first.Fill(profile);
        foreach (var ranking in _rankings)
        {
            if (ranking != first)
                _own.StartRoutine(ranking.Fill(profile));
        }
        yield return null;
        LoadedLeaderboards.Raise();
    }

    /// <summary>Shows the list, scrolled to the player; the ranking of all time starts at the top.</summary>
    private void ShowList()
    {
        _shown = Current;
        (_loading.Active, _list.Active) = (false, true);
        _list.Source = Current;
        if (CurrentTab != LeaderboardTabs.BestPlayers)
            _list.ScrollTo(Math.Max(0, Current.OwnIndex - 1), atOnce: true);
        for (var i = 0; i < _best.Length; i++)
            Current.ShowBest(i + 1, _best[i]);
        foreach (var ranking in _rankings)
        {
            if (ranking.OwnRow is not { } row || row.Object.Parent == _own.Object)
                continue;
            _own.Object.AddChild(row.Object);
            (row.Anchor, row.Margins) = (Anchor.Fill, default);
        }
        Refresh();
    }

    private void ShowLoading()
    {
        _shown = null;
        (_loading.Active, _list.Active) = (true, false);
        foreach (var banner in _best)
            banner.RollUp();
        // A ranking may no longer have an own row, for example after the player has left his legion.
        foreach (var row in _own.GetAllBelow<RankingRow>())
            row.Active = false;
    }

    /// <summary>Shows the player's own row below the list while it isn't in the list or is further down.</summary>
    private void PlaceOwnRow()
    {
        foreach (var ranking in _rankings)
        {
            if (ranking.OwnRow is not { } row || row.Object.Parent != _own.Object)
                continue;
            var isThere = ranking == _shown
                && (ranking.OwnIndex < 0 || (_list.Rows.Count > 0 && ranking.OwnIndex > _list.Rows.Max(static shown => shown.Index)));
            if (row.Active != isThere)
                row.Active = isThere;
        }
    }

    /// <summary>Opens a legion; the player's own has another screen.</summary>
    private static IEnumerator? OpenClanWindow(UniqueId publicId) => LegionWindow.Open(publicId);
}
