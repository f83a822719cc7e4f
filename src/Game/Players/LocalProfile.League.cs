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

    /// <summary>Whether the player is in another league than this device last saw.</summary>
    public bool LeagueChanged { get; set => Change(ref field, value); }

    /// <summary>Whether the player is in another group of the league than this device last saw.</summary>
    public bool NewLeagueStarted { get; set => Change(ref field, value); }

    /// <summary>The weeks of the league in which this device saw the player before the present one, and of which he hasn't been told yet;
    /// the last one first.</summary>
    public IEnumerable<int> FormerLeagueWeeks =>
        Preferences.GetText(FormerSubLeagueKey).Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(WeekOf).Reverse();

    /// <summary>The league that is left stays known on the device.</summary>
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
            Preferences.Save();
        }
    }

    /// <summary>When the weekly league ends. Setting it compares league and group with what the device last saw.</summary>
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
            // The profile comes several times on the way home from a battle, and the next one finds nothing new.
            if (NewLeagueStarted || LeagueChanged)
                Preferences.Set(LeagueReportKey, 1);
            Preferences.Save();
            Change(ref _nextLeagueReset, value);
        }
    }

    /// <summary>He knows how his last week went.</summary>
    public void MarkLeagueSeen()
    {
        Preferences.Delete(LeagueReportKey);
        Preferences.Save();
        (LeagueChanged, NewLeagueStarted) = (false, false);
    }
}
