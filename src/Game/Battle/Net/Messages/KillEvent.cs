using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>A tank was destroyed: who did it to whom, who helped, and what it was worth.</summary>
public struct KillEvent : INetworkRecord
{
    private WorldEvent _event;

    public KillEvent(short killerId, short victimId)
    {
        _event = new WorldEvent { Kind = WorldEvent.Type.TankKilled, WhoId = killerId, TargetId = victimId };
        AssistId = -1;
    }

    public readonly WorldEvent.Type Kind => _event.Kind;

    /// <summary>The killer.</summary>
    public readonly short WhoId => _event.WhoId;

    /// <summary>The victim.</summary>
    public readonly short TargetId => _event.TargetId;

    /// <summary>The shell that did it, or what burned after it; none for a card.</summary>
    public UniqueId Ammo { readonly get => _event.Ammo; set => _event.Ammo = value; }

    /// <summary>The side on which it struck.</summary>
    public short HitArea { readonly get => _event.HitArea; set => _event.HitArea = value; }

    /// <summary>Who helped, or -1.</summary>
    public short AssistId { get; set; }

    public int AssistScore { get; set; }

    public bool FirstKill { get; set; }

    public bool KillCam { get; set; }

    /// <summary>The killer's combo before this kill.</summary>
    public int ComboMultiplier { get; set; }

    public int Score { get; set; }

    public readonly void Serialize(NetworkWriter writer)
    {
        _event.Serialize(writer);
        writer.Write(AssistId);
        writer.Write(AssistScore);
        writer.Write(FirstKill);
        writer.Write(KillCam);
        writer.Write(ComboMultiplier);
        writer.Write(Score);
    }

    public void Deserialize(NetworkReader reader)
    {
        _event.Deserialize(reader);
        AssistId = reader.ReadInt16();
        AssistScore = reader.ReadInt32();
        FirstKill = reader.ReadBool();
        KillCam = reader.ReadBool();
        ComboMultiplier = reader.ReadInt32();
        Score = reader.ReadInt32();
    }
}
