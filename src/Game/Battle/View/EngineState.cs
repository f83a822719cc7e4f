/*
 * Gives the three engine states fixed numbers, with Stopped as the default value.
 */
namespace Duskroll.Battle.View;

public enum EngineState
{
    Stopped = 0,
    Idle = 1,
    Accelerating = 2,
}
