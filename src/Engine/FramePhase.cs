namespace Duskroll.Engine;

/// Where the parts of the engine take their turn in a frame.
public enum FramePhase
{
    /// The devices' events.
    Input,
    /// Moving bodies and reporting contacts, once a physics step.
    Physics,
    /// After the routines, before the after-frame steps.
    Animation,
    /// Interface layout, after all steps.
    Layout,
    Drawing,
}
