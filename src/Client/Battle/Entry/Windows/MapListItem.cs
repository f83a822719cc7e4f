/*
 * Fills a poster from a map's data in Setup, which also clears the selection; SetSelected can then
 * change highlight and zoom without touching the map.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Poster of a map that a search can lead to.</summary>
public sealed class MapListItem : Poster
{
    private const float Chosen = 1.055f;

    /// <summary>Not interactive.</summary>
    public MapListItem() : base(Picture.Missing, "") =>
        (Size, StopsPointer, RestingLight) = (new(340, 480), false, new(0.42f, 0.58f, 0.78f));

    public MapSceneData? MapData { get; private set; }

    /// <summary>Whether the player has unlocked the map.</summary>
    public bool IsOpen => !IsLocked;

    public void Setup(MapSceneData map)
    {
        (MapData, Title) = (map, map.Name);
        // A map without a thumbnail keeps the picture already on the poster.
        if (map.Thumbnail is { } picture)
            Picture = picture;
        // Without a profile the comparison is null == false, which is false, so the map counts as
        // open.
        IsLocked = App.UserProfile?.IsPlayerLevelUnlocked(map) == false;
        Note = IsLocked ? Texts.OpensAt.GetLocalized(map.UnlockedLevel?.Title ?? "") : "";
        SetSelected(false);
    }

    public void SetSelected(bool isSelected) => (IsChosen, Zoom) = (isSelected, isSelected ? Chosen : 1);
}
