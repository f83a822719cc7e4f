/*
 * Holds the motion, turret, energy, shells and timers of one tank for one tick. Serialize writes
 * all 13 fields each time, without names or markers between them, and Deserialize relies on the
 * same order and types. A field added, removed or moved in one method needs the same change in the
 * other.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>State of a tank after a tick, as the authority sends it.</summary>
public struct UserState : INetworkRecord
{
    public int Tick { get; set; }

    public Vector3 Position { get; set; }

    /// <summary>Yaw of the hull.</summary>
    public float Rotation { get; set; }

    public float Velocity { get; set; }

    public float TurnVelocity { get; set; }

    public float TurretRotation { get; set; }

    public float TurretTargetRotation { get; set; }

    public int Energy { get; set; }

    /// <summary>Progress of reloading, from 0 to 1.</summary>
    public float Reload { get; set; }

    public int Shells { get; set; }

    public float IdleTime { get; set; }

    public float TimeWithoutDamage { get; set; }

    /// <summary>Seconds since the death.</summary>
    public float RespawnTime { get; set; }

    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(Tick);
        writer.Write(Position);
        writer.Write(Rotation);
        writer.Write(Velocity);
        writer.Write(TurnVelocity);
        writer.Write(TurretRotation);
        writer.Write(TurretTargetRotation);
        writer.Write(Energy);
        writer.Write(Reload);
        writer.Write(Shells);
        writer.Write(IdleTime);
        writer.Write(TimeWithoutDamage);
        writer.Write(RespawnTime);
    }

    public void Deserialize(NetworkReader reader)
    {
        // Many neighbouring fields are floats, so two swapped reads would raise no error and show
        // only as wrong values, such as a hull turned by the turret's angle. A read of another
        // size would also shift every field after it.
        Tick = reader.ReadInt32();
        Position = reader.ReadVector3();
        Rotation = reader.ReadFloat();
        Velocity = reader.ReadFloat();
        TurnVelocity = reader.ReadFloat();
        TurretRotation = reader.ReadFloat();
        TurretTargetRotation = reader.ReadFloat();
        Energy = reader.ReadInt32();
        Reload = reader.ReadFloat();
        Shells = reader.ReadInt32();
        IdleTime = reader.ReadFloat();
        TimeWithoutDamage = reader.ReadFloat();
        RespawnTime = reader.ReadFloat();
    }
}
