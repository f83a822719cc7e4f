using Duskroll.Players.Records;

namespace Duskroll.Events;

/// <summary>Whom activities are for: the player of a game, or the owner of an account on the server. Both ask the same rules.</summary>
public interface IParticipant
{
    DateTime Now { get; }

    /// <summary>Whether he has ever paid real money.</summary>
    bool Paying { get; }

    /// <summary>The week by which the weekly lists turn.</summary>
    int Week { get; }

    /// <summary>How much more a won battle pays him than in the first league. Silver among prizes grows with it.</summary>
    float SilverRate { get; }

    /// <summary>The version of the game that he plays. What needs a newer one isn't for him.</summary>
    string GameVersion { get; }

    /// <summary>In which runs he takes part. None until the server has told them.</summary>
    ActivityLogs? ActivityLogs { get; }

    bool ActivityLogsChanged { set; }
}
