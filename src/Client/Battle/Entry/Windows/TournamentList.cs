/*
 * Keeps a list of cups and the detail panel of the selected one in step with the profile. Refresh
 * fills the rows, picks a first selection when they were rebuilt, and then updates rows and panel.
 * Clicks, links from the panel and the first choice all go through the item's event into Select,
 * which is where _currentSelectedItem changes. While the widget is in the scene, Watch asks for
 * new run data at intervals.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>List of all cups, with the selected one beside it.</summary>
public sealed class TournamentList : ProfileWidget
{
    /// <summary>Seconds between updates: a battle that the player has left continues, and counts for the run when it ends.</summary>
    private const float SecondsBetweenLooks = 12;

    /// <summary>Seconds between updates until the server has sent the player's runs, for example after a battle.</summary>
    private const float SecondsWhileUnknown = 1;

    private readonly RowList<TournamentItem> _items = new(
        () => new TournamentItem(),
        new VerticalLayout { Spacing = 12, Align = Anchor.Left, Stretch = false });
    private readonly TournamentPanel _tournamentPanel = new();
    private TournamentItem? _currentSelectedItem;

    public TournamentPanel Panel => _tournamentPanel;

    private static bool IsUnknown => App.UserProfile is { Tournaments: null };

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        (_items.Anchor, _items.Position, _items.Size) = (Anchor.TopLeft, new(40, -222), new(480, 600));
        Children = [_tournamentPanel, _items];
        _tournamentPanel.EventTournamentAction += _ => _currentSelectedItem?.Refresh();
        // First throws if the cup has no row, so LeadsTo may only be called with a cup from the
        // list.
        _tournamentPanel.LeadsTo = cup => _items.Rows.First(item => item.Data == cup).TournamentSelected();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        StartRoutine(Watch());
    }

    protected override void Refresh(LocalProfile profile)
    {
        // Rows are rebuilt only when the number of cups differs, so an ordinary profile update
        // keeps the player's selection.
        if (_items.Count != App.Tournaments.Count)
        {
            _items.Show(App.Tournaments, (item, data) =>
            {
                // Removing the handler first keeps it attached once, even if this runs again for
                // the same row.
                item.EventItemSelected -= Select;
                item.EventItemSelected += Select;
                item.Setup(data);
            });
            ChooseFirst(profile);
        }
        foreach (var item in _items.Rows)
            item.Refresh();
        if (_currentSelectedItem != null)
            _tournamentPanel.Setup(_currentSelectedItem.Data.UniqueId);
    }

    /// <summary>Selects the cup of the last battle, otherwise the highest one with a prize to collect or a run.</summary>
    private void ChooseFirst(LocalProfile profile)
    {
        var runs = profile.Tournaments?.tournaments ?? [];
        var waiting = runs.FindAll(run => run.pendingAcknowledgeEnd);
        var best = App.NetworkManager.Tournament;
        if (best == null)
        {
            foreach (var run in waiting.Count > 0 ? waiting : runs)
            {
                // Starting from tier 0, each run of an equal or higher tier replaces the choice:
                // tiers 4, 6, 5 give 6. Runs whose cup is not found are passed over.
                if (App.Tournaments.Get(run.tournamentId) is { } data && data.Tier >= (best?.Tier ?? 0))
                    best = data;
            }
        }
        (_items.Rows.FirstOrDefault(item => item.Data == best) ?? _items.Rows.FirstOrDefault())?.TournamentSelected();
    }

    private IEnumerator Watch()
    {
        while (ActiveInScene)
        {
            var looked = Clock.Time;
            // The limit is read again at each check, so when the runs arrive during the short
            // wait, the same wait extends to 12 seconds from its start.
            yield return Wait.Until(() => Clock.Time - looked >= (IsUnknown ? SecondsWhileUnknown : SecondsBetweenLooks));
            if (IsUnknown || _tournamentPanel.State is TournamentPanel.TournamentState.InTournament
                or TournamentPanel.TournamentState.RequiredTankNeeded)
                App.UpdateTournaments();
        }
    }

    private void Select(TournamentItem chosen)
    {
        foreach (var item in _items.Rows)
            item.SetSelected(item == chosen);
        _currentSelectedItem = chosen;
        _tournamentPanel.Setup(chosen.Data.UniqueId);
    }
}
