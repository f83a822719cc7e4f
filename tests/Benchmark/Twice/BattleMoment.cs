namespace Duskroll.Benchmark.Twice;

/// <summary>A battle at one time: what is true on the server, and what the player sees. Seen is null while he is away or has just
/// returned.</summary>
internal sealed record BattleMoment(int Seconds, string Truth, List<string>? Seen, bool IsEnd = false);
