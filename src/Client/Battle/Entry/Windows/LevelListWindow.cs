using System.Collections;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Selection of the modes that the server offers now.</summary>
public sealed class LevelListWindow : Widget
{
    private const int MaxModes = 6;

    /// <summary>More modes than this are shown in two rows.</summary>
    private const int MaxInRow = 3;

    private const float Gap = 21;
    private const float MaxItemWidth = 600;

    /// <summary>Time for which the list is shown before a mode is selected, in seconds.</summary>
    private const float SelectionDelay = 0.1f;

    private readonly RowList<ModeListItem> _items = new(
        () => new ModeListItem(),
        new GridLayout { Spacing = new(Gap), Align = Anchor.Centre });

    private bool _isForSquad;

    /// <summary>Called with the new selection, or with null.</summary>
    public Action<CurrentPlayingModes.PlayingMode?>? Chosen { get; set; }

    public CurrentPlayingModes.PlayingMode? Selected { get; private set; }

    /// <summary>Modes that can be played now; for squads only team modes.</summary>
    public static List<CurrentPlayingModes.PlayingMode> GetOffered(bool squad = false) =>
        [.. App.PlayingModes.PlayingModes.Where(
            mode => mode is { Playable: true, IsRotative: false, ModeData: not null } && (!squad || mode.AllowSquad))
            .OrderBy(mode => mode.Priority).Take(MaxModes)];

    /// <summary>Returns <paramref name="wanted"/> if it is offered and unlocked, otherwise the first unlocked mode.</summary>
    public static CurrentPlayingModes.PlayingMode? Choose(
        List<CurrentPlayingModes.PlayingMode> offered, CurrentPlayingModes.PlayingMode? wanted)
    {
        var open = offered.FindAll(mode => mode.Unlocked);
        return open.Find(mode => IsSame(mode, wanted)) ?? open.FirstOrDefault();
    }

    /// <summary>Shows the offered modes and keeps the selection if possible. Without a squad locked modes can be selected, too: starting
    /// the battle then tells how to unlock them.</summary>
    public void RefreshItems(bool squad)
    {
        // A squad may have played another mode than the player on his own.
        if (_isForSquad && !squad)
            Selected = null;
        _isForSquad = squad;
        var modes = GetOffered(squad);
        _items.Show(modes, (item, mode) =>
        {
            item.Setup(mode);
            item.Clicked = () => LevelSelected(item);
        });
        OnResized();
        var chosen = squad || Selected == null ? null : modes.Find(mode => IsSame(mode, Selected));
        SetSelected(chosen ?? Choose(modes, Selected ?? App.UserProfile?.LastPlay));
    }

    /// <summary>Selects the mode that a mission requires.</summary>
    public void LevelSelectFromMissionByMode(GameMode mode)
    {
        if (_items.Rows.FirstOrDefault(item => item.PlayingMode?.ModeData?.GameMode == mode) is { } item)
            LevelSelected(item);
    }

    /// <summary>Selects the mode at a position of the list, once there is one.</summary>
    [Unused]
    public void LevelSelectFromMission(int slot) => StartRoutine(SelectWhenShown(slot));

    /// <summary>Selects the mode that the squad's leader has chosen.</summary>
    public void SelectMode(UniqueId modeId)
    {
        if (Selected?.ModeData?.UniqueId != modeId
            && _items.Rows.FirstOrDefault(item => item.PlayingMode?.ModeData?.UniqueId == modeId) is { } item)
            SetSelected(item.PlayingMode);
    }

    /// <summary>Saves that the player has searched for this mode or map.</summary>
    public static void SetMapPlayedKey(UniqueId id) =>
        Host.Current.Get<Preferences>().Set($"{id}_{App.UserProfile?.PublicId ?? UniqueId.Empty}_played", 1);

    protected override void OnResized()
    {
        var rows = _items.Count > MaxInRow ? 2 : 1;
        var grid = (GridLayout)_items.Layout;
        grid.Columns = Math.Max(1, (_items.Count + rows - 1) / rows);
        grid.CellSize = new(MathF.Min(MaxItemWidth, ((Rect.Width + Gap) / grid.Columns) - Gap), ((Rect.Height + Gap) / rows) - Gap);
    }

    protected override void Build()
    {
        (_items.Anchor, _items.Margins) = (Anchor.Fill, default);
        Children = [_items];
    }

    /// <summary>Compares by mode and play, since the objects are replaced with every login.</summary>
    private static bool IsSame(CurrentPlayingModes.PlayingMode mode, CurrentPlayingModes.PlayingMode? other) =>
        mode.ModeData == other?.ModeData && mode.PlayData == other?.PlayData;

    /// <summary>Beginners can't change the mode.</summary>
    private void LevelSelected(ModeListItem item)
    {
        if (App.UserProfile is not { Stats.Battles: > 0 } player)
            return;
        if (player is { CurrentParty: not null, CurrentPartyMembership: not { leader: true } })
        {
            PopUp.Build().WithOk(Texts.SquadHeading, Texts.OnlyLeaderChooses, null).Show();
            return;
        }
        if (_isForSquad && item is { IsLocked: true, PlayingMode.ModeData: { } locked })
        {
            StartBattleController.OfferVip(locked);
            return;
        }
        SetSelected(item.PlayingMode);
        // Also used by the battle button of the home screen.
        if (!item.IsLocked)
            player.LastPlay = item.PlayingMode;
    }

    private IEnumerator SelectWhenShown(int slot)
    {
        yield return Wait.Until(() => _items.Count > 0);
        yield return Wait.Seconds(SelectionDelay);
        if (_items.Rows.ElementAtOrDefault(slot) is { } item)
            LevelSelected(item);
    }

    private void SetSelected(CurrentPlayingModes.PlayingMode? mode)
    {
        Selected = mode;
        foreach (var item in _items.Rows)
            item.SetSelected(item.PlayingMode == mode);
        Chosen?.Invoke(mode);
    }
}
