namespace Duskroll.Players.Records;

/// <summary>The order in which battles hand out their chests.</summary>
public sealed class Chests
{
    public List<UniqueId>? order;
    public Dictionary<string, UniqueId>? cycle, rigged;
}
