/*
 * Shows one play as a button with a thumbnail, a name and an outline, and reports clicks to its
 * owner. Build creates the children and then calls Setup, so an entry starts unselected. A click
 * runs OnSelected, which invokes the event or the party callback but leaves the highlight alone;
 * that changes through Selected.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows.Unused;

/// <summary>List entry for a mode on a map. Without a play it can't be selected.</summary>
public sealed class LevelListItem(PlayData? playData = null, Action? partyMemberChangingMap = null) : Button(Look.Plain)
{
    private const float Edge = 5;

    private Panel _outline = null!;
    private Image _thumbnail = null!;
    private Label _name = null!;

    public event Action<LevelListItem>? EventItemSelected;

    public PlayData? PlayData => playData;

    public void Setup() => Selected(false);

    public void Selected(bool isSelected)
    {
        // Without a play the entry keeps the look that Build gave it, with the outline hidden.
        if (playData == null)
            return;
        (_outline.Active, _thumbnail.Grey, _name.Color) = (isSelected, !isSelected, isSelected ? Look.Amber : Look.Muted);
    }

    /// <summary>Party members ask for another map instead of selecting it.</summary>
    public void OnSelected()
    {
        // A subscriber is needed in a party too: without one the click ends here.
        if (playData == null || EventItemSelected == null)
            return;
        if (App.UserProfile is { CurrentParty: not null })
            partyMemberChangingMap?.Invoke();
        else
            EventItemSelected(this);
    }

    /// <summary>
    /// In a party the party's unlocks decide, not the player's own; without a profile the result is
    /// false.
    /// </summary>
    public static bool CheckLevelUnlocked(PlayerLevelData.IUnlockable? unlockable) => App.UserProfile is { } player
        && (player.CurrentParty == null ? player.IsPlayerLevelUnlocked(unlockable) : player.IsPartyLevelUnlocked(unlockable));

    protected override void Build()
    {
        (Size, Clicked) = (new(340, 200), OnSelected);
        Children =
        [
            _outline = new Panel(new(Look.Amber)) { Anchor = Anchor.Fill, StopsPointer = false, Active = false },
            _thumbnail = new Image(playData?.Thumbnail)
            {
                Anchor = Anchor.Fill, Margins = new(Edge), Covers = true, StopsPointer = false,
            },
            _name = new Label(playData?.Name ?? "", Look.Heading)
            {
                Anchor = Anchor.BottomEdge, Margins = new(24, 0, 24, 18), Wraps = false,
            },
        ];
        // Must follow the assignment of Children, since Selected writes to fields that are null
        // until then.
        Setup();
    }
}
