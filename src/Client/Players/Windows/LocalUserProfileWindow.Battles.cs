/*
 * Fetches and lists the player's past battles. ShowBattlesWindow compares the id of the last
 * fetched history with the current profile and, if they differ, starts a routine that asks until
 * it gets an outcome. SetupBattlesInfo turns the outcome into _userBattlesInfos, from which the
 * recycling list draws its rows through IRowSource. The loading panel is more than decoration: the
 * routine only repeats a failed request while that panel is visible.
 */
using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Players.Windows.UserBattleHistorySummary;

namespace Duskroll.Players.Windows;

// The page with the player's past battles.
public sealed partial class LocalUserProfileWindow : IRowSource
{
    private const float BattleGap = 11;

    /// <summary>Seconds until a failed request is repeated.</summary>
    private const float RetryTime = 2;

    /// <summary>
    /// Row indexes refer to this list, so the recycling list must be reloaded whenever it is
    /// replaced.
    /// </summary>
    private List<UserBattleInfo> _userBattlesInfos = [];

    /// <summary>Id of the player whose battles have been fetched.</summary>
    private UniqueId _lastBattleHistoryLocalId;
    private RecyclingList _userBattles = null!;
    private VerticalLayout _userBattleLoadingPanel = null!;
    private EmptyNote _noUserBattleRecord = null!;
    /// <summary>
    /// Kept after it has finished; IsDone then allows the next request, while a running one blocks
    /// a second.
    /// </summary>
    private Routine? _historyRequest;

    int IRowSource.RowCount => _userBattlesInfos.Count;

    /// <summary>Rows grow with the height, so that the number of visible ones stays the same.</summary>
    float IRowSource.GetRowHeight(int index) => RowHeight * MathF.Max(1, Height / Canvas.Reference.Y);

    /// <summary>
    /// Rows come from the list's stock and may have shown another battle, so both the handler and
    /// the content are set each time. The handler is assigned, not added, or a reused row would
    /// open several windows.
    /// </summary>
    Widget IRowSource.GetRow(RecyclingList list, int index)
    {
        var row = list.Take(static () => new UserBattleHistorySummary());
        row.EventItemClicked = info => OpenUserBattleWindow(info, row);
        row.Setup(_userBattlesInfos[index]);
        return row;
    }

    /// <summary>
    /// The height of a row depends on the window's height, so the rows have to be measured again.
    /// </summary>
    protected override void OnResized() => _userBattles.Reload();

    /// <summary>
    /// Until the battles arrive, five empty plates stand in for rows and fade downwards, with
    /// opacities of 0.7, 0.58, 0.46, 0.34 and 0.22.
    /// </summary>
    private Widget MakeBattles() => new()
    {
        Anchor = Anchor.Fill, Margins = new(40, 200, 40, 30), Children =
        [
            _userBattles = new RecyclingList(this) { Anchor = Anchor.Fill, Spacing = BattleGap },
            _userBattleLoadingPanel = new VerticalLayout
            {
                Anchor = Anchor.TopEdge, Spacing = BattleGap, Active = false,
                Children =
                [
                    .. Enumerable.Range(0, 5)
                        .Select(
                            static i =>
                                new Panel(new PanelStyle(Look.Raised.Fade(0.7f - (0.12f * i))) { Cut = Look.Cut }) { Height = RowHeight }),
                ],
            },
            _noUserBattleRecord = new EmptyNote(
                Texts.NoBattles, Home.Texts.Battle, static () => App.ScreenManager?.OpenLevelSelect()) { Active = false },
        ],
    };

    private void ShowBattlesWindow()
    {
        // Comparing ids instead of keeping a flag makes the page load again after a change of
        // player.
        var isLoaded = _lastBattleHistoryLocalId == App.UserProfile?.PublicId;
        _userBattleLoadingPanel.Active = !isLoaded;
        _noUserBattleRecord.Active = isLoaded && _userBattlesInfos.Count == 0;
        // Started on the app, so that the request survives this window.
        if (!isLoaded && _historyRequest is not { IsDone: false } && App.UserProfile is { } profile)
            _historyRequest = App.Instance.StartRoutine(GetUserBattleHistoryInternal(profile.PublicId));
    }

    /// <summary>Repeats a failed request while the page is open: an empty list would tell the player that he hasn't fought.</summary>
    private IEnumerator GetUserBattleHistoryInternal(UniqueId publicId)
    {
        // The condition is tested after the wait, so at least one request is made. If the page is
        // closed meanwhile the routine ends, and the next visit can start another.
        do
        {
            var history = App.GetUserBattleHistory(publicId);
            yield return history;
            // An outcome that arrives after the window is gone is dropped, since there are no
            // widgets left to fill.
            if (history.Outcome is { } told && this.Exists())
            {
                SetupBattlesInfo(told, publicId);
                yield break;
            }
            yield return Wait.Seconds(RetryTime);
        }
        while (this.Exists() && _userBattleLoadingPanel.ActiveInScene);
    }

    /// <summary>Lists the battles, newest first. Battles on removed maps are skipped.</summary>
    private void SetupBattlesInfo(UserBattleHistory? history, UniqueId publicId)
    {
        _userBattleLoadingPanel.Active = false;
        _userBattlesInfos = [];
        foreach (var battle in history?.battleHistories?.OrderByDescending(static battle => battle.matchEndDate)
            ?? Enumerable.Empty<UserBattleHistory.Battle>())
        {
            // A battle without results is skipped as well, because a row needs both the map and
            // the result.
            if (App.NetworkManager.PlayDatas.Get(battle.mapId) is { } play && battle.matchResults is { } result)
                _userBattlesInfos.Add(new(result, play, battle.matchEndDate));
        }
        _noUserBattleRecord.Active = _userBattlesInfos.Count == 0;
        _userBattles.Reload(0);
        // An answer without a list shows the empty note but isn't recorded as fetched, so the next
        // visit asks again. An empty list does count as fetched.
        if (history?.battleHistories != null)
            _lastBattleHistoryLocalId = publicId;
    }

    private static void OpenUserBattleWindow(UserBattleInfo info, Widget row)
    {
        if (App.ScreenManager is not { } menus)
            return;
        // The content is set before the window is put on the screen; growing from the clicked row
        // comes last.
        var window = menus.Take<UserBattleHistoryScoreboard>();
        window.Setup(info);
        menus.AppendWindow(window);
        window.GrowFrom(row);
    }
}
