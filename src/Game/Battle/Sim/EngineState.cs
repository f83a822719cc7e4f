/*
 * Engine condition that DeadReckoning hands to a tank's visual: Accelerating while driven,
 * otherwise Idle.
 */
namespace Duskroll.Battle.Sim;

public enum EngineState
{
    Stopped = 0,
    Idle = 1,
    Accelerating = 2,
}
