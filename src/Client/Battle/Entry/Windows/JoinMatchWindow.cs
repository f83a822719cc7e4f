using System.Collections;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Covers the menus from the wish to fight until the battle is there: a light hops over the maps that can come, and comes to
/// rest on the one that it will be.</summary>
public sealed partial class JoinMatchWindow : Window
{
    private const float HopTime = 0.1f;
    private const float RestTime = 0.5f;

    /// <summary>A map that the light can't reach is not waited for any longer.</summary>
    private const float LongestRoll = 3;

    private const float TimeToRead = 2.2f;

    private ModeData? _mode;
    private PlayData? _play;
    private UniqueId _chosenMap;
    private bool _finishedSorting;
    private int _cursor;

    public JoinMatchWindow() => AllowEscape = false;

    /// <summary>What is looked for: decides which maps are shown.</summary>
    public void LookFor(ModeData? mode, PlayData? play = null) => (_mode, _play) = (mode, play);

    public override void Show()
    {
        ListMaps();
        base.Show();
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

    /// <summary>Lets the light hop, from now until a map is known.</summary>
    public void SortMaps(bool start)
    {
        if (!start)
            return;
        (_finishedSorting, _chosenMap) = (false, UniqueId.Empty);
        StartRoutine(Roll());
    }

    /// <summary>Lets the light come to rest on a play's map. It is over when it has.</summary>
    public IEnumerator SortMap(PlayData play)
    {
        yield return Wait.Seconds(1);
        _chosenMap = play.MapSceneId;
        var end = Clock.Time + LongestRoll;
        yield return Wait.Until(() => _finishedSorting || Clock.Time > end);
    }

    /// <summary>The way is free: off drives the tank, into the picture of the map. It is over when that fills the view.</summary>
    public IEnumerator Depart()
    {
        if (!_finishedSorting)
            yield break;
        _arrival.Begin(_maps[_cursor]);
        yield return Wait.Seconds(GrowingPicture.GrowTime);
    }

    /// <summary>The map isn't here yet: it alone stays in sight.</summary>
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

    /// <summary>Says why nothing comes of it, and goes back to where the player came from.</summary>
    public void Fail(string why) => End(why);

    public void Leave() => End(null);

    private bool IsOnTop => App.ScreenManager?.IsOnTop(this) == true;

    /// <summary>What the player has opened over it is left to him: he is told, and led back, when he has closed that.</summary>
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
            yield return Wait.Seconds(TimeToRead);
        }
        // By this the server knows that he stays: it tells nothing to who is on his way that would stop him.
        App.AskForLevelGifts();
        // While another window closes, nobody can go back.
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
