using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// What a driver wants in one tick.
public struct UserInput : INetworkRecord
{
    public int Tick { get; set; }

    /// The stick: x to the side, y ahead, as seen from the turret.
    public Vector2 Direction { get; set; }

    public bool Fire { get; set; }

    /// The yaw that the turret should reach.
    public float TurretAngle { get; set; }

    /// What to fire; travels only with a shot.
    public UniqueId AmmoId { get; set; }

    /// Empties all but the tick.
    public void Reset() => this = new UserInput { Tick = Tick };

    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(Tick);
        writer.Write(Direction);
        writer.Write(Fire);
        writer.Write(TurretAngle);
        if (Fire)
            writer.Write(AmmoId);
    }

    public void Deserialize(NetworkReader reader)
    {
        Tick = reader.ReadInt32();
        Direction = reader.ReadVector2();
        Fire = reader.ReadBool();
        TurretAngle = reader.ReadFloat();
        AmmoId = Fire ? reader.ReadUniqueId() : UniqueId.Empty;
    }
}
