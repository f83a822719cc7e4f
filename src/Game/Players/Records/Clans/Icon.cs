namespace Duskroll.Players.Records.Clans;

/// <summary>A clan's badge.</summary>
public sealed class Icon
{
    public UniqueId pattern, background;
}
