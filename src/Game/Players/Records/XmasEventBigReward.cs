namespace Duskroll.Players.Records;

/// A collected big reward of the Christmas calendar.
public sealed class XmasEventBigReward
{
    public XmasEventReward? reward;
    public string? key;
}
