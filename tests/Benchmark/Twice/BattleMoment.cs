namespace Duskroll.Benchmark.Twice;

/// <summary>A battle at one time: what is true on the server, what the player sees, and what another player sees, who stays. Seen is null
/// while the player is away or has just returned.</summary>
internal sealed record BattleMoment(int Seconds, string Truth, List<string>? Seen, List<string> SeenByOther, bool IsEnd);
