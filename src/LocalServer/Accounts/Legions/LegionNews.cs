namespace Duskroll.LocalServer.Accounts.Legions;

/// <summary>Something that has happened in a legion: to whom, and by whom.</summary>
public sealed record LegionNews(Legion Legion, LegionNews.Kind What, UniqueId Who, UniqueId By)
{
    public enum Kind
    {
        Joined,
        Left,
        Removed,
        Promoted,
        Demoted,

        /// <summary>The player is the new owner.</summary>
        HandedOver,
        Applied,
        Denied,
    }
}
