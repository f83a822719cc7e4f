using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>A battle that has just ended, for what is told of it at home.</summary>
public sealed record FoughtBattle(ModeData? Mode, string Map, int Kills, EndGameReward Reward)
{
    /// <summary>The player has been at home since.</summary>
    public bool IsKnown { get; set; }
}
