namespace Duskroll.Engine;

/// <summary>Where the parts of the engine take their turn in a frame.</summary>
public enum FramePhase
{
    /// <summary>The devices' events.</summary>
    Input,
    /// <summary>Moving bodies and reporting contacts, once a physics step.</summary>
    Physics,
    /// <summary>After the routines, before the after-frame steps.</summary>
    Animation,
    /// <summary>Interface layout, after all steps.</summary>
    Layout,
    Drawing,
}
