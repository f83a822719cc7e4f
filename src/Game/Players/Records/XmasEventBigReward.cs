namespace Duskroll.Players.Records;

/// <summary>A main reward of the Christmas calendar.</summary>
public sealed class XmasEventBigReward
{
    public XmasEventReward? reward;
    public string? key;
}
