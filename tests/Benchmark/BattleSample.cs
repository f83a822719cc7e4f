using System.Text.Json;
using Duskroll.Battle.Net;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.Benchmark;

/// <summary>A battle of eight equal players, as the accounts heard of it: how many seconds it took, and for how many of them the average
/// player had his life. Those that were fought last lie beside the program, for whoever reckons with them.</summary>
internal sealed record BattleSample(string Mode, int Tier, float Seconds, float Life, MatchReport Report)
{
    private static readonly string _file = Path.Combine(AppContext.BaseDirectory, "battles.json");

    /// <summary>None when "modes" hasn't been run yet.</summary>
    public static List<BattleSample> ReadAll() =>
        File.Exists(_file) ? JsonSerializer.Deserialize<List<BattleSample>>(File.ReadAllBytes(_file), AccountFile.Form)! : [];

    public static void WriteAll(List<BattleSample> battles) =>
        File.WriteAllBytes(_file, JsonSerializer.SerializeToUtf8Bytes(battles, AccountFile.Form));
}
