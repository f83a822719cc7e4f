namespace Duskroll.Shop;

/// <summary>How the window of a pack lays out its contents. The server names it.</summary>
public enum ConditionWindowType
{
    slot3Common,
    slot3WithMain,
    slot4Common,
    slot4WithMain,
}
