namespace Duskroll.Events;

/// <summary>What developers can have shown without waiting for its day.</summary>
public enum DebugUIType
{
    LeagueResetPopup = 0,
}
