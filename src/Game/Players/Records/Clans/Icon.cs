namespace Duskroll.Players.Records.Clans;

/// A clan's badge.
public sealed class Icon
{
    public UniqueId pattern, background;
}
