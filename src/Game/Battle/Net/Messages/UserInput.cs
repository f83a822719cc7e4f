using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>What a driver wants in one tick.</summary>
public struct UserInput : INetworkRecord
{
    public int Tick { get; set; }

    /// <summary>The stick: x to the side, y ahead, as seen from the turret.</summary>
    public Vector2 Direction { get; set; }

    public bool Fire { get; set; }

    /// <summary>The yaw that the turret should reach.</summary>
    public float TurretAngle { get; set; }

    /// <summary>What to fire; travels only with a shot.</summary>
    public UniqueId AmmoId { get; set; }

    /// <summary>Empties all but the tick.</summary>
    [Unused]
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
