using Duskroll.Players.Records;

namespace Duskroll.Events;

/// <summary>The player for whom activities are evaluated: the local player in the game, or an account on the server.</summary>
public interface IParticipant
{
    DateTime Now { get; }

    /// <summary>True when the player has ever paid real money.</summary>
    bool Paying { get; }

    /// <summary>Week count, which selects from weekly lists.</summary>
    int Week { get; }

    /// <summary>Silver for a victory relative to the first league; scales silver prizes.</summary>
    float SilverRate { get; }

    /// <summary>Version of the player's game; excludes activities that need a newer one.</summary>
    string GameVersion { get; }

    /// <summary>Logged participations; null until the server has sent them.</summary>
    ActivityLogs? ActivityLogs { get; }

    bool ActivityLogsChanged { set; }
}
