namespace Duskroll.Players.Records;

/// <summary>Determines which crates are given for battles.</summary>
public sealed class Chests
{
    public List<UniqueId>? order;
    public Dictionary<string, UniqueId>? cycle, rigged;
}
