using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>An event between tanks. Which fields are used depends on the kind.</summary>
public struct WorldEvent : INetworkRecord
{
    public enum Type
    {
        TankKilled = 0,
        TankShot = 1,
        TankFired = 2,
        PowerUpHit = 3,
        SkillActivation = 4,
    }

    public Type Kind { get; set; }

    public short WhoId { get; set; }

    public short TargetId { get; set; }

    public Vector3 HitPoint { get; set; }

    public Vector3 HitNormal { get; set; }

    /// <summary>The area of the tank that was hit; for a power-up's hit, the power-up's id.</summary>
    public short HitArea { get; set; }

    public int HitDamage { get; set; }

    /// <summary>True when a skill was activated, false when deactivated.</summary>
    public bool Active { get; set; }

    public UniqueId Ammo { get; set; }

    public readonly void Serialize(NetworkWriter writer)
    {
        writer.WriteEnum(Kind);
        writer.Write(WhoId);
        writer.Write(TargetId);
        writer.Write(HitPoint);
        writer.Write(HitNormal);
        writer.Write(HitArea);
        writer.Write(HitDamage);
        writer.Write(Active);
        writer.Write(Ammo);
    }

    public void Deserialize(NetworkReader reader)
    {
        Kind = reader.ReadEnum<Type>();
        WhoId = reader.ReadInt16();
        TargetId = reader.ReadInt16();
        HitPoint = reader.ReadVector3();
        HitNormal = reader.ReadVector3();
        HitArea = reader.ReadInt16();
        HitDamage = reader.ReadInt32();
        Active = reader.ReadBool();
        Ammo = reader.ReadUniqueId();
    }
}
