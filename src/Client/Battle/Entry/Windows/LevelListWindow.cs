using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>The modes that the server offers now, of which one is chosen.</summary>
public sealed class LevelListWindow : Widget
{
    private const int MostModes = 6;

    /// <summary>More than so many stand in two rows.</summary>
    private const int MostInRow = 3;

    private const float Gap = 21;
    private const float WidestItem = 600;

    private readonly RowList<ModeListItem> _items = new(
        () => new ModeListItem(),
        new GridLayout { Spacing = new(Gap), Align = Anchor.Centre });

    /// <summary>Told of every choice, also of none.</summary>
    public Action<CurrentPlayingModes.PlayingMode?>? Chosen { get; set; }

    public CurrentPlayingModes.PlayingMode? Selected { get; private set; }

    /// <summary>What can be played now, in a squad only what teams play.</summary>
    public static List<CurrentPlayingModes.PlayingMode> GetOffered(bool squad = false) =>
        [.. App.PlayingModes.PlayingModes.Where(
            mode => mode is { Playable: true, IsRotative: false, ModeData: not null } && (!squad || mode.AllowSquad))
            .OrderBy(mode => mode.Priority).Take(MostModes)];

    /// <summary>The wanted one, if it is there and open to the player, or else the first that is.</summary>
    public static CurrentPlayingModes.PlayingMode? Choose(
        List<CurrentPlayingModes.PlayingMode> offered, CurrentPlayingModes.PlayingMode? wanted)
    {
        var open = offered.FindAll(mode => mode.Unlocked);
        return open.Find(mode => IsSame(mode, wanted)) ?? open.FirstOrDefault();
    }

    /// <summary>Shows what is offered; what was chosen stays so as long as it is there. Alone one may choose what is locked, too: the
    /// way into the battle tells what opens it.</summary>
    public void RefreshItems(bool squad)
    {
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

    /// <summary>Chooses a mode that a mission asks for.</summary>
    public void LevelSelectFromMissionByMode(GameMode mode)
    {
        if (_items.Rows.FirstOrDefault(item => item.PlayingMode?.ModeData?.GameMode == mode) is { } item)
            LevelSelected(item);
    }

    /// <summary>Shows what somebody else has chosen.</summary>
    public void Follow(UniqueId modeId)
    {
        if (Selected?.ModeData?.UniqueId != modeId
            && _items.Rows.FirstOrDefault(item => item.PlayingMode?.ModeData?.UniqueId == modeId) is { } item)
            SetSelected(item.PlayingMode);
    }

    /// <summary>Keeps that the player has asked for this mode or map.</summary>
    public static void SetMapPlayedKey(UniqueId id)
    {
        var preferences = Host.Current.Get<Preferences>();
        preferences.Set($"{id}_{App.UserProfile?.PublicId ?? UniqueId.Empty}_played", 1);
        preferences.Save();
    }

    protected override void OnResized()
    {
        var rows = _items.Count > MostInRow ? 2 : 1;
        var grid = (GridLayout)_items.Layout;
        grid.Columns = Math.Max(1, (_items.Count + rows - 1) / rows);
        grid.CellSize = new(MathF.Min(WidestItem, ((Rect.Width + Gap) / grid.Columns) - Gap), ((Rect.Height + Gap) / rows) - Gap);
    }

    protected override void Build()
    {
        (_items.Anchor, _items.Margins) = (Anchor.Fill, default);
        Children = [_items];
    }

    /// <summary>The records are made anew with every sign-in.</summary>
    private static bool IsSame(CurrentPlayingModes.PlayingMode mode, CurrentPlayingModes.PlayingMode? other) =>
        mode.ModeData == other?.ModeData && mode.PlayData == other?.PlayData;

    /// <summary>Beginners fight what they are given.</summary>
    private void LevelSelected(ModeListItem item)
    {
        if (App.UserProfile is not { Stats.Battles: > 0 } player)
            return;
        if (player is { CurrentParty: not null, CurrentPartyMembership: not { leader: true } })
        {
            PopUp.Build().WithOk(Texts.SquadHeading, Texts.OnlyLeaderChooses, null).Show();
            return;
        }
        SetSelected(item.PlayingMode);
        // It is also what the home screen's button begins.
        if (!item.IsLocked)
            player.LastPlay = item.PlayingMode;
    }

    private void SetSelected(CurrentPlayingModes.PlayingMode? mode)
    {
        Selected = mode;
        foreach (var item in _items.Rows)
            item.SetSelected(item.PlayingMode == mode);
        Chosen?.Invoke(mode);
    }
}
