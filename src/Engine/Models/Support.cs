namespace Duskroll.Engine.Models;

/// <summary>What can be called onto the battlefield. Each looks along the z axis.</summary>
public enum Support
{
    /// <summary>1.6 m wide, with four rotors.</summary>
    Drone,
    /// <summary>Stands on the ground; its gun is the object "Gun" and turns about y.</summary>
    Turret,
    /// <summary>9 m long, with the rotors "Rotor" and "Tail rotor".</summary>
    Helicopter,
    Bomber,
    /// <summary>A plane without a pilot, 5 m wide; its "Propeller" turns about z.</summary>
    Scout,
    Missile,
    /// <summary>A small vehicle full of explosives.</summary>
    Seeker,
}
