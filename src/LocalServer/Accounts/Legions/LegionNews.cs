namespace Duskroll.LocalServer.Accounts.Legions;

/// <summary>What happened in a legion: to whom, and by whom.</summary>
public sealed record LegionNews(Legion Legion, LegionNews.Kind What, UniqueId Who, UniqueId By)
{
    public enum Kind
    {
        Joined,
        Left,
        SentAway,
        Promoted,
        Demoted,

        /// <summary>He leads it from now on.</summary>
        HandedOver,
        Applied,
        Denied,
    }
}
