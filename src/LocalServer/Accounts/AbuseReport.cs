using System.Text.Json;
using Duskroll.Server;

namespace Duskroll.LocalServer.Accounts;

/// <summary>A player's report of another player, kept for moderators.</summary>
public sealed record AbuseReport(UniqueId Offender, string Reason, string Message, DateTime Time)
{
    public const int MaxMessageLength = 500;
    public const int MaxPerDay = 20;
    public const int MaxKept = 100;

    /// <summary>Reasons as games send them; empty when none was chosen.</summary>
    public static IReadOnlySet<string> Reasons { get; } =
        Enum.GetNames<AbuseReason>().Select(JsonNamingPolicy.CamelCase.ConvertName).Append("").ToHashSet();
}
