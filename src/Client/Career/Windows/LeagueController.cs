using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Social;
using Duskroll.Ui;

namespace Duskroll.Career.Windows;

/// <summary>Handles the end of a league's week: fetches the profile and shows the results.</summary>
public sealed class LeagueController : Component
{
    /// <summary>Preference for <see cref="HasResults"/>, also across restarts.</summary>
    private const string ReportKey = LocalProfile.LeagueReportKey;

    private const WindowPriority Priority = WindowPriority.Low2;

    private bool _resyncying = true;

    /// <summary>End of the last week for which the profile was requested, to request it only once.</summary>
    private DateTime _asked;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>True from the end of a league week until the player has seen the results.</summary>
    public static bool HasResults => Preferences.Has(ReportKey);

    /// <summary>Negative after the end.</summary>
    public static TimeSpan TimeToNextReset => (App.UserProfile?.NextLeagueReset ?? default) - App.ServerTime;

    public void LeagueChanged()
    {
        Preferences.Set(ReportKey, 1);
        StopRoutines();
        StartRoutine(ShowPopUp());
    }

    protected override void OnCreated()
    {
        App.ServerSyncDone += Synced;
        App.DebugUIEvt += ShowAsWished;
        if (App.UserProfile != null)
            Synced();
    }

    protected override void OnDestroyed()
    {
        App.ServerSyncDone -= Synced;
        if (App.IsValid)
            App.DebugUIEvt -= ShowAsWished;
    }

    protected override void OnFrame()
    {
        if (_resyncying || App.UserProfile is not { NextLeagueReset: var reset } || reset == _asked
            || TimeToNextReset > -App.ClockTolerance)
            return;
        (_asked, _resyncying) = (reset, true);
        App.ResyncServer();
    }

    private void ShowAsWished(DebugUIType type)
    {
        if (type == DebugUIType.LeagueResetPopup)
            LeagueChanged();
    }

    private void Synced()
    {
        if (App.UserProfile is { } profile && (profile.NewLeagueStarted || profile.LeagueChanged || HasResults))
            LeagueChanged();
        _resyncying = false;
    }

    private static IEnumerator ShowPopUp()
    {
        if (App.ScreenManager is not { } menus || App.UserProfile is not { CurrentLeagueWeek: var week } profile)
            yield break;
        var popup = menus.Take<LeagueResetPopUp>();
        // A player who was away gets the results of the last week with a battle, and the gold of those before. Known weeks may have been
        // paid but not shown yet.
        var known = profile.FormerLeagueWeeks.Where(former => former >= 0 && former < week).ToList();
        var (last, isOlder, earlierGold, isUnknown) = ((Place: 0, Score: 0), false, 0, false);
        foreach (var asked in known.Prepend(week - 1).Distinct())
        {
            var answer = App.GetPlayerInWeeklyTournament(asked);
            yield return answer;
            isUnknown |= answer.IsFaulted;
            var (place, score) = (ToNumber(answer.Outcome?.position), ToNumber(answer.Outcome?.score));
            if (score <= 0)
                continue;
            if (last.Score > 0)
                earlierGold += LeagueResetPopUp.GoldFor(place);
            else
                (last, isOlder) = ((place, score), asked < week - 1);
            // Unknown weeks were played on another device, which has shown the earlier results.
            if (!known.Contains(asked))
                break;
        }
        popup.Setup(last.Place, isUnknown && last.Score == 0 ? null : last.Score, isOlder, earlierGold);
        // Another window of the same priority may be waiting, like the free draw's.
        yield return Wait.While(() => menus.GetWindows().Keys.Any(waiting => waiting.Priority == Priority && waiting.Window != popup));
        menus.EnqueueWindow(popup, Priority, static _ => App.UserProfile?.MarkLeagueSeen());
    }

    private static int ToNumber(string? text) =>
        int.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0;
}
