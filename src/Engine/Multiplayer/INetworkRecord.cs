namespace Duskroll.Engine.Multiplayer;

/// <summary>A record with its own wire format: fields in a fixed order, without tags or lengths.</summary>
public interface INetworkRecord
{
    void Serialize(NetworkWriter writer);

    void Deserialize(NetworkReader reader);
}
