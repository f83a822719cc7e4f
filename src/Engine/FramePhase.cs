namespace Duskroll.Engine;

/// <summary>Phases of a frame in which parts of the engine run, in this order.</summary>
public enum FramePhase
{
    /// <summary>Input events.</summary>
    Input,
    /// <summary>Simulation and contact events, once per physics step.</summary>
    Physics,
    /// <summary>After coroutines, before the after-frame steps.</summary>
    Animation,
    /// <summary>Interface layout, after all component steps.</summary>
    Layout,
    Drawing,
}
