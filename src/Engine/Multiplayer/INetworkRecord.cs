namespace Duskroll.Engine.Multiplayer;

/// <summary>A record that knows its own wire layout: its fields in a fixed order, without tags or lengths.</summary>
public interface INetworkRecord
{
    void Serialize(NetworkWriter writer);

    void Deserialize(NetworkReader reader);
}
