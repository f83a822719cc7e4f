namespace Duskroll.Players.Records;

/// <summary>A collected big reward of the Christmas calendar.</summary>
public sealed class XmasEventBigReward
{
    public XmasEventReward? reward;
    public string? key;
}
