namespace Duskroll.Events;

/// What developers can have shown without waiting for its day.
public enum DebugUIType
{
    LeagueResetPopup = 0,
}
