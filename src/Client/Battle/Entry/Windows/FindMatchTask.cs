using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Asks the account server for a room, once. It only accepts the wish: the room comes as a push.</summary>
internal abstract class FindMatchTask() : RetriableTask<AsyncRoomResponse>(maxTries: 1)
{
    /// <summary>The server holds another state of the player; it is being fetched.</summary>
    public event Action? OnMismatch;

    /// <summary>The player has to prove that he is a person.</summary>
    public event Action? OnBotDetected;

    protected override bool IsValid(AsyncRoomResponse result) => result.Success;

    protected override bool HandleError(Task<AsyncRoomResponse> task)
    {
        // The next line begins the search anew.
        if (task.IsFaulted)
            return !App.IsMetagameConnected;
        var error = task.Result.Error;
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
