using System.Text.Json;
using Duskroll.Server;

namespace Duskroll.LocalServer.Accounts;

/// <summary>What somebody said who was reported, for those who keep order.</summary>
public sealed record AbuseReport(UniqueId Offender, string Reason, string Message, DateTime Time)
{
    public const int LongestMessage = 500;
    public const int MostADay = 20;
    public const int MostKept = 100;

    /// <summary>As games write them. Some name none.</summary>
    public static IReadOnlySet<string> Reasons { get; } =
        Enum.GetNames<AbuseReason>().Select(JsonNamingPolicy.CamelCase.ConvertName).Append("").ToHashSet();
}
