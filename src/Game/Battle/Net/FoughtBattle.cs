namespace Duskroll.Battle.Net;

/// A battle that has just ended, for what is told of it at home.
public sealed record FoughtBattle(string Mode, string Map, int Kills, EndGameReward Reward);
