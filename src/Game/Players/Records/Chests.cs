namespace Duskroll.Players.Records;

/// The order in which battles hand out their chests.
public sealed class Chests
{
    public List<UniqueId>? order;
    public Dictionary<string, UniqueId>? cycle, rigged;
}
