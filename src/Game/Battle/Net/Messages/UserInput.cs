using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>A player's input for one tick.</summary>
public struct UserInput : INetworkRecord
{
    public int Tick { get; set; }

    /// <summary>Movement input: x sideways, y forwards, relative to the turret.</summary>
    public Vector2 Direction { get; set; }

    public bool Fire { get; set; }

    /// <summary>Yaw that the turret should turn to.</summary>
    public float TurretAngle { get; set; }

    /// <summary>Selected ammo; sent only when firing.</summary>
    public UniqueId AmmoId { get; set; }

    /// <summary>Clears everything but the tick.</summary>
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
