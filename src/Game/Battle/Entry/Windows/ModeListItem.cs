/*
 * Shows one playable mode as a poster that grows when chosen. Setup fills it from the mode's data,
 * SetSelected only sets the size to reach, and OnFrame moves the zoom there step by step. A locked
 * mode tells how to open it instead of its goal.
 */
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// A mode that can be fought, as a poster.
public sealed class ModeListItem : Poster
{
    private const float Resting = 0.92f;

    /// Low ones have no room to give away.
    private const float RestingInRows = 0.97f;
    private const float Low = 400;

    private const float ChangeTime = 0.15f;

    private float _zoom = 1;

    public ModeListItem() : base(Picture.Missing, "")
    {
        Size = new(600, 603);
        Object.AddChild(new Button("?", Look.Icon) { Anchor = Anchor.TopRight, Position = new(-32, -26), Size = new(60), Clicked = ShowDescription }.Object);
    }

    public CurrentPlayingModes.PlayingMode? PlayingMode { get; private set; }

    public void Setup(CurrentPlayingModes.PlayingMode playingMode)
    {
        // Kept even if the mode has no data, so ShowDescription has to check for that again.
        PlayingMode = playingMode;
        if (playingMode.ModeData is not { } mode)
            return;
        Title = playingMode.PlayData is { } play ? $"{mode.Title}\n{play.Name}" : mode.Title;
        if (mode.Thumbnail is { } picture)
            Picture = picture;
        // Must be set before the note, which reads it.
        IsLocked = !playingMode.Unlocked;
        Note = IsLocked && mode.UnlockedLevel is { } level ? DescribeWay(level) : mode.Goal;
    }

    /// <summary>
    /// A poster 603 high rests at 0.92, one 300 high at 0.97.
    /// </summary>
    public void SetSelected(bool isSelected) => (IsChosen, _zoom) = (isSelected, isSelected ? 1 : Height < Low ? RestingInRows : Resting);

    protected override void OnFrame()
    {
        base.OnFrame();
        // The speed is fixed: 0.08 of zoom takes 0.15 seconds, so a low poster with only 0.03 to
        // go arrives in about 0.06.
        Zoom = Maths.MoveTowards(Zoom, _zoom, (1 - Resting) * Clock.UnscaledDelta / ChangeTime);
    }

    private static string DescribeWay(PlayerLevelData level)
    {
        // With 10 battles needed and 7 fought, 3 are named; at 1 or fewer only the level is.
        var battles = level.BattlesNeeded - (App.UserProfile?.Stats.Battles ?? 0);
        return battles > 1 ? Texts.OpensAfter.GetLocalized(level.Title, $"{battles}") : Texts.OpensAt.GetLocalized(level.Title);
    }

    private void ShowDescription()
    {
        if (PlayingMode?.ModeData is { } mode)
            PopUp.Build().WithOk(mode.Title, mode.DescriptContent, null).Show();
    }
}
