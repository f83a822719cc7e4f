/*
 * Presents a playable mode as a poster with its title, a lock, an open mission and a button that
 * explains the mode. Setup derives all texts from the playing mode and the mission found for it.
 * SetSelected stores a target zoom, and OnFrame moves the visible zoom towards it.
 */
using Duskroll.Career;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Poster of a mode. A daily mission for the mode is shown in place of the description.</summary>
public sealed class ModeListItem : Poster
{
    private const float Resting = 0.92f;

    /// <summary>Zoom in two rows, where posters are low.</summary>
    private const float RestingInRows = 0.97f;
    private const float Low = 400;

    private const float ChangeTime = 0.15f;

    private readonly Amount _mission = new(Icons.Get("missions"), size: 24) { Spacing = 6 };
    private readonly Panel _missionField;
    /// <summary>
    /// Target that OnFrame approaches; the zoom on screen may still lag behind it.
    /// </summary>
    private float _zoom = 1;

    public ModeListItem() : base(Picture.Missing, "")
    {
        // Crops the picture towards its bottom, where the tanks are.
        (Size, Focus) = (new(600, 603), 0.22f);
        Object.AddChild(new Button("?", Look.Icon)
        {
            Anchor = Anchor.TopRight, Position = new(-32, -26), Size = new(60), Clicked = ShowDescription,
        }.Object);
        Object.AddChild((_missionField = new Panel(Look.Field)
        {
            Anchor = Anchor.TopLeft, Position = new(24, -26), Height = 46, StopsPointer = false, Components =
            {
                new HorizontalLayout { Padding = new(8, 0, 16, 0), Align = Anchor.Left, Stretch = false },
            }, Children = [_mission],
        }).Object);
    }

    public CurrentPlayingModes.PlayingMode? PlayingMode { get; private set; }

    public void Setup(CurrentPlayingModes.PlayingMode playingMode)
    {
        PlayingMode = playingMode;
        // Without mode data the poster keeps its former texts and picture, though PlayingMode has
        // already changed.
        if (playingMode.ModeData is not { } mode)
            return;
        Title = playingMode.PlayData is { } play ? $"{mode.Title}\n{play.Name}" : mode.Title;
        if (mode.Thumbnail is { } picture)
            Picture = picture;
        IsLocked = !playingMode.Unlocked;
        // A locked mode gets no mission, so the note below is free to tell how to unlock it.
        var mission = IsLocked ? null : MissionsManager.FindOpen(mode);
        _missionField.Active = mission != null;
        _mission.Text = $"{mission?.CurrentAttribute} / {mission?.GoalAttribute}";
        // The way to unlock comes first, then the mission's task, then the mode's goal. A locked
        // mode without an unlocking level also falls back to the goal.
        Note = IsLocked && mode.UnlockedLevel is { } level ? DescribeWay(level) : mission?.Task ?? mode.Goal;
    }

    /// <summary>
    /// Reads the current height, so size the poster first: at 603 it rests at 0.92, below 400 at
    /// 0.97.
    /// </summary>
    public void SetSelected(bool isSelected) => (IsChosen, _zoom) = (isSelected, isSelected ? 1 : Height < Low ? RestingInRows : Resting);

    protected override void OnFrame()
    {
        base.OnFrame();
        // The speed is 0.08 per 0.15 s, so growing from 0.92 to 1 takes 0.15 s, and from 0.97
        // about 0.06 s.
        Zoom = Maths.MoveTowards(Zoom, _zoom, (1 - Resting) * Clock.UnscaledDelta / ChangeTime);
    }

    private static string DescribeWay(PlayerLevelData level)
    {
        // With 10 battles needed and 7 fought, the text names the remaining 3. At 1 or less it
        // names just the level.
        var battles = level.BattlesNeeded - (App.UserProfile?.Stats.Battles ?? 0);
        return battles > 1 ? Texts.OpensAfter.GetLocalized(level.Title, $"{battles}") : Texts.OpensAt.GetLocalized(level.Title);
    }

    private void ShowDescription()
    {
        if (PlayingMode?.ModeData is { } mode)
            PopUp.Build().WithOk(mode.Title, mode.DescriptContent, null).Show();
    }
}
