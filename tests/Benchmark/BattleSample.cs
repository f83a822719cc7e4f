using System.Text.Json;
using Duskroll.Battle.Net;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.Benchmark;

/// <summary>Result of a battle between eight equal players: its duration in seconds, the average lifetime of a player, and the report to
/// the account server. The latest samples are stored next to the program for other reports.</summary>
internal sealed record BattleSample(string Mode, int Tier, float Seconds, float Life, MatchReport Report)
{
    private static readonly string _file = Path.Combine(AppContext.BaseDirectory, "battles.json");

    /// <summary>Reads the stored samples; empty if the report "modes" hasn't been run yet.</summary>
    public static List<BattleSample> ReadAll() =>
        File.Exists(_file) ? JsonSerializer.Deserialize<List<BattleSample>>(File.ReadAllBytes(_file), AccountFile.Form)! : [];

    public static void WriteAll(List<BattleSample> battles) =>
        File.WriteAllBytes(_file, JsonSerializer.SerializeToUtf8Bytes(battles, AccountFile.Form));
}
