namespace Duskroll.Shop;

/// <summary>Layouts for the window of a pack. The server chooses one by name.</summary>
public enum ConditionWindowType
{
    slot3Common,
    slot3WithMain,
    slot4Common,
    slot4WithMain,
}
