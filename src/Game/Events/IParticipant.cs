using Duskroll.Players.Records;

namespace Duskroll.Events;

/// Whom activities are for: the player of a game, or the owner of an account on the server. Both ask the same rules.
public interface IParticipant
{
    DateTime Now { get; }

    /// Whether he has ever paid real money.
    bool Paying { get; }

    /// The week by which the weekly lists turn.
    int Week { get; }

    /// How much more a won battle pays him than in the first league. Silver among prizes grows with it.
    float SilverRate { get; }

    /// In which runs he takes part. None until the server has told them.
    ActivityLogs? ActivityLogs { get; }

    bool ActivityLogsChanged { set; }
}
