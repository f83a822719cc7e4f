/*
 * Sends match analytics from two sources. ReportTime receives the remaining seconds and sends a
 * snapshot of the players at multiples of 30. Connection changes and application events produce or
 * clear interruption reports, which need the match from Context and are dropped while it returns
 * null. The connection handler is attached on creation and detached on destruction, both times on
 * the ClientState instance stored at creation.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Hud;

/// <summary>Analytics of a match: the players every 30 seconds, and interruptions.</summary>
public sealed class MatchReports : Component
{
    private const int HistoryStep = 30;

    private ClientState _clientState = null!;
    private int _lastHistoryTimeSent;

    /// <summary>Current state of the match; null until its rules are known.</summary>
    public required Func<MatchContext?> Context { get; init; }

    /// <summary>Called with the remaining seconds.</summary>
    public void ReportTime(int time)
    {
        // The full time is skipped, so a 300-second match gets its first snapshot at 270. Repeated
        // calls within the same second send nothing more.
        if (App.NetworkManager is not { GameRules: { } rules } battle || time % HistoryStep != 0 || time == rules.TimeSeconds
            || time == _lastHistoryTimeSent)
            return;
        // Stored before the tank check, so a step reached without a local tank is used up and not
        // tried again.
        _lastHistoryTimeSent = time;
        if (battle.LocalController is not { } tank)
            return;
        var allies = battle.SpawnedOnClient.Count(each => each.Team == tank.Team);
        // The step number counts upwards from the start: with 300 seconds in total and 240 left it
        // is (300 - 240) / 30 = 2. Opponents are all spawned tanks that aren't counted as allies.
        Analytics.MatchHistory(
            rules.IsTeams, allies, battle.SpawnedOnClient.Count - allies, tank, battle.MatchInfo, (rules.TimeSeconds - time) / HistoryStep,
            battle.PartyMembers, battle.AccountlessBots, battle.Tournament);
    }

    protected override void OnCreated()
    {
        _clientState = App.NetworkManager.ClientState;
        _clientState.StatusChanged += ReportConnection;
    }

    protected override void OnDestroyed() => _clientState.StatusChanged -= ReportConnection;

    /// <summary>Saves the interruption, to be reported on the next start if the game doesn't resume.</summary>
    protected override void OnPaused()
    {
        if (Context() is { } battle)
            Analytics.MatchInterrupted("ApplicationPause", battle);
    }

    protected override void OnResumed() => Analytics.ClearMatchInterrupted();

    protected override void OnFocus(bool focused)
    {
        if (focused)
            Analytics.ClearMatchInterrupted();
    }

    private void ReportConnection(ClientState.StatusType previous, ClientState.StatusType current)
    {
        if (Context() is not { } battle)
            return;
        // A loss is reported only from Connected and while the match is being played. A return is
        // reported only from Reconnecting, so the first connection isn't mistaken for one.
        if (previous == ClientState.StatusType.Connected && current == ClientState.StatusType.Disconnected && battle.Playing)
            Analytics.MatchDisconnected(_clientState.Error, App.UserKicked ? "Kicked" : "ConnectionLost", battle);
        else if (previous == ClientState.StatusType.Reconnecting && current == ClientState.StatusType.Connected)
            Analytics.MatchReconnected("ConnectionRestored", battle);
    }
}
