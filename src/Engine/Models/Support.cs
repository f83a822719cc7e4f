namespace Duskroll.Engine.Models;

/// What can be called onto the battlefield. Each looks along the z axis.
public enum Support
{
    /// 1.6 m wide, with four rotors.
    Drone,
    /// Stands on the ground; its gun is the object "Gun" and turns about y.
    Turret,
    /// 9 m long, with the rotors "Rotor" and "Tail rotor".
    Helicopter,
    Bomber,
    /// A plane without a pilot, 5 m wide; its "Propeller" turns about z.
    Scout,
    Missile,
    /// A small vehicle full of explosives.
    Seeker,
}
