using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>A tank was destroyed, with the scores for killer and assistant.</summary>
public struct KillEvent : INetworkRecord
{
    private WorldEvent _event;

    public KillEvent(short killerId, short victimId)
    {
        _event = new WorldEvent { Kind = WorldEvent.Type.TankKilled, WhoId = killerId, TargetId = victimId };
        AssistId = -1;
    }

    public readonly WorldEvent.Type Kind => _event.Kind;

    /// <summary>Player id of the killer, or -1.</summary>
    public readonly short WhoId => _event.WhoId;

    /// <summary>Player id of the victim.</summary>
    public readonly short TargetId => _event.TargetId;

    /// <summary>The ammo that dealt the last damage, also by burning; empty for a card and for the standard shell.</summary>
    public UniqueId Ammo { readonly get => _event.Ammo; set => _event.Ammo = value; }

    /// <summary>The area of the tank that was hit, see <see cref="TankController.TankArea"/>.</summary>
    public short HitArea { readonly get => _event.HitArea; set => _event.HitArea = value; }

    /// <summary>Player id of the assistant, or -1.</summary>
    public short AssistId { get; set; }

    public int AssistScore { get; set; }

    public bool FirstKill { get; set; }

    public bool KillCam { get; set; }

    /// <summary>The killer's combo multiplier before this kill.</summary>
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
