namespace Duskroll.Engine.Models;

/// <summary>Units that players can call onto the battlefield. All face along z.</summary>
public enum Support
{
    /// <summary>1.6 m wide, with four rotors.</summary>
    Drone,
    /// <summary>Stands on the ground; its child "Gun" rotates about y.</summary>
    Turret,
    /// <summary>9 m long, with the children "Rotor" and "Tail rotor".</summary>
    Helicopter,
    Bomber,
    /// <summary>An unmanned plane, 5 m wide; its child "Propeller" rotates about z.</summary>
    Scout,
    Missile,
    /// <summary>A small vehicle full of explosives.</summary>
    Seeker,
}
