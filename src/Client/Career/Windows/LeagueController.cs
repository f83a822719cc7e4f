using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Social;
using Duskroll.Ui;

namespace Duskroll.Career.Windows;

/// <summary>Ends the league's week for the player: it fetches his profile when the time is over, and then shows how the week
/// went.</summary>
public sealed class LeagueController : Component
{
    /// <summary>The clocks differ a little, and the server has to be there first.</summary>
    private static readonly TimeSpan _grace = TimeSpan.FromSeconds(2);

    /// <summary>Kept until the player has seen how his week went, also when he closes the game before.</summary>
    private const string ReportKey = LocalProfile.LeagueReportKey;

    private const WindowPriority Priority = WindowPriority.Low2;

    private bool _resyncying = true;

    /// <summary>A time that stays behind us is asked about once.</summary>
    private DateTime _asked;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>Negative once it is over.</summary>
    public static TimeSpan TimeToNextReset => (App.UserProfile?.NextLeagueReset ?? default) - App.ServerTime;

    public void LeagueChanged()
    {
        Preferences.Set(ReportKey, 1);
        Preferences.Save();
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
        if (_resyncying || App.UserProfile is not { NextLeagueReset: var reset } || reset == _asked || TimeToNextReset > -_grace)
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
        if (App.UserProfile is { } profile && (profile.NewLeagueStarted || profile.LeagueChanged || Preferences.Has(ReportKey)))
            LeagueChanged();
        _resyncying = false;
    }

    private static IEnumerator ShowPopUp()
    {
        if (App.ScreenManager is not { } menus || App.UserProfile is not { CurrentLeagueWeek: var week } profile)
            yield break;
        var popup = menus.Take<LeagueResetPopUp>();
        // Who was away for longer is paid for the week in which he fought; or he was paid, and closed the game before he was told.
        var known = profile.FormerLeagueWeeks.Where(former => former >= 0 && former < week).ToList();
        var (last, isOlder, earlierGold) = ((Place: 0, Score: 0), false, 0);
        foreach (var asked in known.Prepend(week - 1).Distinct())
        {
            var answer = App.GetPlayerInWeeklyTournament(asked);
            yield return answer;
            // Without an answer he counts as one who didn't fight.
            var (place, score) = (ToNumber(answer.Outcome?.position), ToNumber(answer.Outcome?.score));
            if (score <= 0)
                continue;
            if (last.Score > 0)
                earlierGold += LeagueResetPopUp.GoldFor(place);
            else
                (last, isOlder) = ((place, score), asked < week - 1);
            // Another device, on which he fought then, has told him what was before.
            if (!known.Contains(asked))
                break;
        }
        popup.Setup(last.Place, last.Score, isOlder, earlierGold);
        // The day's free draw may wait in its place.
        yield return Wait.While(() => menus.GetWindows().Keys.Any(waiting => waiting.Priority == Priority && waiting.Window != popup));
        menus.EnqueueWindow(popup, Priority, static _ => App.UserProfile?.MarkLeagueSeen());
    }

    private static int ToNumber(string? text) =>
        int.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0;
}
