using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Requests a room from the account server, without retries. The answer only confirms the request; the room is announced by a
/// push.</summary>
internal abstract class FindMatchTask() : RetriableTask<AsyncRoomResponse>(maxTries: 1)
{
    /// <summary>Raised when client and server disagree about the player's data; a resync has been started.</summary>
    public event Action? OnMismatch;

    /// <summary>Raised when the player has to pass a bot check.</summary>
    public event Action? OnBotDetected;

    /// <summary>Why the server refused; null when it didn't.</summary>
    public Error? Refusal { get; private set; }

    protected override bool IsValid(AsyncRoomResponse result) => result.Success;

    protected override bool HandleError(Task<AsyncRoomResponse> task)
    {
        // After a lost connection the search is started again.
        if (task.IsFaulted)
            return !App.IsMetagameConnected;
        var error = Refusal = task.Result.Error;
        if (error.IsMismatch())
        {
            OnMismatch?.Invoke();
            App.ResyncServer();
            return true;
        }
        if (!error.HasCustomError(HandlerErrorCode.BotFlag))
            return false;
        OnBotDetected?.Invoke();
        return true;
    }
}

internal sealed class FindSingleMatchTask(CurrentPlayingModes.PlayingMode data) : FindMatchTask
{
    protected override Task<AsyncRoomResponse>? Attempt() => !App.IsMetagameConnected || data.ModeData is not { } mode ? null
        : App.FindMatch(mode.UniqueId, data.PlayData?.MapSceneId ?? UniqueId.Empty);
}

internal sealed class FindPartyMatchTask : FindMatchTask
{
    protected override Task<AsyncRoomResponse>? Attempt() => App.IsMetagameConnected
        && App.UserProfile is { CurrentParty: { } party } player
        ? App.FindPartyMatch(party.party, player.ClanId) : null;
}

internal sealed class FindTournamentMatchTask(UniqueId tournamentId) : FindMatchTask
{
    protected override Task<AsyncRoomResponse>? Attempt() => App.IsMetagameConnected ? App.FindTournamentMatch(tournamentId) : null;
}
