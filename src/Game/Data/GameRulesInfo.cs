using Duskroll.Engine.Multiplayer;

namespace Duskroll.Data;

/// <summary>The rules of one match.</summary>
public sealed class GameRulesInfo : INetworkRecord
{
    public GameRulesInfo()
    {
    }

    public GameRulesInfo(GameMode mode, int timeSeconds, int waitTimeSeconds)
    {
        Mode = mode;
        TimeSeconds = timeSeconds;
        WaitTimeSeconds = waitTimeSeconds;
    }

    public GameMode Mode { get; private set; }

    /// <summary>Length of the match in seconds, without the time before the start.</summary>
    public int TimeSeconds { get; private set; }

    public int WaitTimeSeconds { get; private set; }

    public bool IsTeams =>
        Mode is GameMode.DeathMatch or GameMode.Conquest or GameMode.CaptureTheFlag or GameMode.HardcoreDeathMatch;

    public bool CanRespawn => Mode is not (GameMode.LastManStanding or GameMode.HardcoreDeathMatch);

    [Unused]
    public bool CanResetEarly => CanRespawn;

    /// <summary>Range of a tank's radio, in metres.</summary>
    public float RadioSignal => Mode == GameMode.LastManStanding ? 200 : 1000;

    /// <summary>Time from a tank's destruction to its respawn, in seconds.</summary>
    public float RespawnTime => 10;

    public void Serialize(NetworkWriter writer)
    {
        writer.WriteEnum(Mode);
        writer.Write(TimeSeconds);
        writer.Write(WaitTimeSeconds);
    }

    public void Deserialize(NetworkReader reader)
    {
        Mode = reader.ReadEnum<GameMode>();
        TimeSeconds = reader.ReadInt32();
        WaitTimeSeconds = reader.ReadInt32();
    }
}
