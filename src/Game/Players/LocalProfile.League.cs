using System.Diagnostics.CodeAnalysis;
using Duskroll.Career;
using Duskroll.Events;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    public const string SavedSubLeagueKey = "savedSubLeague";
    public const string SavedLeagueKey = "savedLeagueId";
    public const string LastLeagueKey = "LastLeagueID";

    private const string FormerSubLeagueKey = "formerSubLeague";

    private DateTime _nextLeagueReset;

    /// <summary>True when the player's league has changed since the last visit on this device.</summary>
    public bool LeagueChanged { get; set => Change(ref field, value); }

    /// <summary>True when a new league week has begun since the last visit on this device.</summary>
    public bool NewLeagueStarted { get; set => Change(ref field, value); }

    /// <summary>Earlier league weeks whose results the player hasn't seen yet, the latest first.</summary>
    public IEnumerable<int> FormerLeagueWeeks =>
        Preferences.GetText(FormerSubLeagueKey).Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(WeekOf).Reverse();

    /// <summary>Stores the former league on the device.</summary>
    [AllowNull]
    public override LeagueData League
    {
        set
        {
            if (value == null)
                return;
            var former = League;
            base.League = value;
            if (League == former)
                return;
            Preferences.Set(LastLeagueKey, former.UniqueId.ToString());
        }
    }

    /// <summary>End of the league week. Setting it updates <see cref="LeagueChanged"/> and <see cref="NewLeagueStarted"/>.</summary>
    public DateTime NextLeagueReset
    {
        get => _nextLeagueReset;
        set
        {
            var savedSubLeague = Preferences.GetText(SavedSubLeagueKey);
            NewLeagueStarted = savedSubLeague != "" && savedSubLeague != SubLeague;
            if (NewLeagueStarted)
            {
                var untold = Preferences.Has(LeagueReportKey) ? Preferences.GetText(FormerSubLeagueKey) + ' ' : "";
                Preferences.Set(FormerSubLeagueKey, untold + savedSubLeague);
            }
            Preferences.Set(SavedSubLeagueKey, SubLeague ?? "");
            LeagueChanged = UniqueId.TryParse(Preferences.GetText(SavedLeagueKey), out var savedLeague) && savedLeague != League.UniqueId;
            Preferences.Set(SavedLeagueKey, League.UniqueId.ToString());
            // The profile is reloaded several times after a battle, and only the first time detects the change: remember it.
            if (NewLeagueStarted || LeagueChanged)
                Preferences.Set(LeagueReportKey, 1);
            Change(ref _nextLeagueReset, value);
        }
    }

    /// <summary>Marks the last week's results as seen.</summary>
    public void MarkLeagueSeen()
    {
        Preferences.Delete(LeagueReportKey);
        (LeagueChanged, NewLeagueStarted) = (false, false);
    }
}
