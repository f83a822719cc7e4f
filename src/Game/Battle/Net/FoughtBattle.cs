namespace Duskroll.Battle.Net;

/// <summary>A battle that has just ended, for what is told of it at home.</summary>
public sealed record FoughtBattle(string Mode, string Map, int Kills, EndGameReward Reward);
