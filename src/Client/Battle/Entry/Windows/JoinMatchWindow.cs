using System.Collections;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Covers the menus from the search for a battle until it is loaded: a highlight jumps between the possible maps and stops at the
/// chosen one.</summary>
public sealed partial class JoinMatchWindow : Window
{
    private const float HopTime = 0.1f;
    private const float RestTime = 0.5f;

    /// <summary>Maximum time in seconds to wait until the highlight reaches the chosen map.</summary>
    private const float MaxRollTime = 3;

    private const float TimeToRead = 2.2f;

    private ModeData? _mode;
    private PlayData? _play;
    private UniqueId _chosenMap;
    private bool _finishedSorting;
    private int _cursor;

    public JoinMatchWindow() => AllowEscape = false;

    /// <summary>Sets the mode and play to search for, which determine the maps shown.</summary>
    public void LookFor(ModeData? mode, PlayData? play = null) => (_mode, _play) = (mode, play);

    public override void Show()
    {
        ListMaps();
        base.Show();
        App.GarageAudio?.PlayBattleButtonSound();
        (_join.Active, _download.Active, _failure.Active, _arrival.Active) = (true, false, false, false);
        _title.Text = Texts.LookingForMatch;
        ShowMates(App.UserProfile);
        ShowTank();
        SortMaps(true);
    }

    public override void Dismiss()
    {
        base.Dismiss();
        _join.Active = _download.Active = false;
    }

    /// <summary>Starts the highlight, which moves until a map is chosen.</summary>
    public void SortMaps(bool start)
    {
        if (!start)
            return;
        (_finishedSorting, _chosenMap) = (false, UniqueId.Empty);
        StartRoutine(Roll());
    }

    /// <summary>Stops the highlight at the play's map; finishes when it is there.</summary>
    public IEnumerator SortMap(PlayData play)
    {
        yield return Wait.Seconds(1);
        _chosenMap = play.MapSceneId;
        var end = Clock.Time + MaxRollTime;
        yield return Wait.Until(() => _finishedSorting || Clock.Time > end);
    }

    /// <summary>Zooms into the map's picture while the tank drives off; finishes when the picture fills the window.</summary>
    public IEnumerator Depart()
    {
        if (!_finishedSorting)
            yield break;
        _arrival.Begin(_maps[_cursor]);
        yield return Wait.Seconds(GrowingPicture.GrowTime);
    }

    /// <summary>Shows only the chosen map, with the progress of its download.</summary>
    public void DownloadNeeded()
    {
        StopRoutines();
        UpdateProgress(0, 0);
        if (GameData.Current.Maps.FirstOrDefault(map => map.UniqueId == _chosenMap) is { } wanted)
            _wantedMap.Setup(wanted);
        _wantedMap.IsChosen = true;
        (_join.Active, _download.Active, _tank.Active, _title.Text) = (false, true, false, Texts.FetchingMap);
    }

    public void UpdateProgress(long downloaded, long toDownload)
    {
        _downloadStatus.Text = Utils.FormatBytes(downloaded, toDownload);
        _progressBar.Value = toDownload < 1 ? 1 : (float)((double)downloaded / toDownload);
    }

    public void DownloadFinished()
    {
        (_join.Active, _download.Active, _tank.Active, _title.Text) = (true, false, true, Texts.LookingForMatch);
        SortMaps(true);
    }

    /// <summary>Shows why the search has failed, then returns to the previous screen.</summary>
    public void Fail(string why) => End(why);

    public void Leave() => End(null);

    private bool IsOnTop => App.ScreenManager?.IsOnTop(this) == true;

    /// <summary>Waits until the player has closed windows above this one, then shows the reason and goes back.</summary>
    private void End(string? why)
    {
        if (!ActiveInScene || Dismissing)
            return;
        StopRoutines();
        StartRoutine(GoBack(why));
    }

    private IEnumerator GoBack(string? why)
    {
        if (!IsOnTop)
            yield return Wait.Until(() => IsOnTop);
        if (why != null)
        {
            (_failure.Text, _failure.Active, _arrival.Active, _join.Alpha) = (why, true, false, 0.35f);
            App.GarageAudio?.PlayRefused();
            yield return Wait.Seconds(TimeToRead);
        }
        // Any request tells the server that the player stays in the menus: it holds back notifications while a player is about to enter a
        // battle.
        App.AskForLevelGifts();
        // The screen manager ignores Back while another window closes.
        while (!Dismissing)
        {
            if (IsOnTop)
                App.ScreenManager!.Back();
            yield return null;
        }
    }

    private void ListMaps()
    {
        _join.Alpha = 1;
        IReadOnlyList<MapSceneData> maps = _play != null ? [_play.MapSceneData] : _mode?.PossibleMaps ?? [.. GameData.Current.Maps];
        _maps.Show(maps, static (item, map) =>
        {
            item.Setup(map);
            item.Alpha = 1;
        });
        Select(0);
    }

    private void Select(int cursor)
    {
        _cursor = cursor;
        for (var i = 0; i < _maps.Count; i++)
            _maps[i].SetSelected(i == cursor);
    }

    private IEnumerator Roll()
    {
        if (!_maps.Rows.Any(item => item.IsOpen))
        {
            Leave();
            yield break;
        }
        while (!_finishedSorting)
        {
            yield return Wait.Seconds(HopTime);
            var next = _cursor;
            do
                next = (next + 1) % _maps.Count;
            while (!_maps[next].IsOpen);
            Select(next);
            if (_maps[next].MapData?.UniqueId != _chosenMap)
            {
                App.GarageAudio?.PlayScrollLists();
                continue;
            }
            App.GarageAudio?.PlayBattleButtonSound();
            yield return Wait.Seconds(RestTime);
            _finishedSorting = true;
        }
    }
}
