namespace Duskroll.Events;

/// <summary>Windows that developers can open at any time.</summary>
public enum DebugUIType
{
    LeagueResetPopup = 0,
}
