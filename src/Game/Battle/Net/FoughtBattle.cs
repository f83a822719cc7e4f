using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>The last finished battle, for offers in the menus.</summary>
public sealed record FoughtBattle(ModeData? Mode, string Map, int Kills, EndGameReward Reward)
{
    /// <summary>True once the menus have reacted to it.</summary>
    public bool IsKnown { get; set; }
}
