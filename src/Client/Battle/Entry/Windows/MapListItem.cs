using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// One of the maps that a battle can be fought on.
public sealed class MapListItem : Poster
{
    private const float Chosen = 1.055f;

    /// It is looked at, not pressed.
    public MapListItem() : base(Picture.Missing, "") => (Size, StopsPointer, RestingLight) = (new(340, 480), false, new(0.42f, 0.58f, 0.78f));

    public MapSceneData? MapData { get; private set; }

    /// Whether the player can come here.
    public bool IsOpen => !IsLocked;

    public void Setup(MapSceneData map)
    {
        (MapData, Title) = (map, map.Name);
        if (map.Thumbnail is { } picture)
            Picture = picture;
        IsLocked = App.UserProfile?.IsPlayerLevelUnlocked(map) == false;
        Note = IsLocked ? Texts.OpensAt.GetLocalized(map.UnlockedLevel?.Title ?? "") : "";
        SetSelected(false);
    }

    public void SetSelected(bool isSelected) => (IsChosen, Zoom) = (isSelected, isSelected ? Chosen : 1);
}
