namespace Duskroll.LocalServer.Accounts.Legions;

/// What happened in a legion: to whom, and by whom.
public sealed record LegionNews(Legion Legion, LegionNews.Kind What, UniqueId Who, UniqueId By)
{
    public enum Kind
    {
        Joined,
        Left,
        SentAway,
        Promoted,
        Demoted,

        /// He leads it from now on.
        HandedOver,
        Applied,
        Denied,
    }
}
