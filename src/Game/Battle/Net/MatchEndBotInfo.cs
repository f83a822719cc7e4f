using System.Text.Json.Nodes;

namespace Duskroll.Battle.Net;

/// <summary>Result of a bot, with the identity that it showed.</summary>
public sealed class MatchEndBotInfo : MatchEndBattleHistoryInfo
{
    public UniqueId FlagId { get; set; }

    public UniqueId RankId { get; set; }

    public string Nickname { get; set; } = "";

    protected override void AddResults(JsonObject results)
    {
        results["flagId"] = FlagId.ToString();
        results["rankId"] = RankId.ToString();
        results["nickname"] = Nickname;
    }
}
