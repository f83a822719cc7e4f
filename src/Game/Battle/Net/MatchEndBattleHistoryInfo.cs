using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Result of one participant, as it is reported to the account server.</summary>
[JsonDerivedType(typeof(MatchEndUserInfo), "player"), JsonDerivedType(typeof(MatchEndBotInfo), "bot")]
public abstract class MatchEndBattleHistoryInfo
{
    /// <summary>Private account id; empty for bots.</summary>
    public UniqueId UserId { get; set; }

    public UniqueId UserPublicId { get; set; }

    /// <summary>Equipped tech skill, or empty.</summary>
    public UniqueId SkillId { get; set; }

    /// <summary>Place in the final scores, from 1.</summary>
    public int BattlefieldRank { get; set; }

    public int BattleHistoryScore { get; set; }

    public int Kills { get; set; }

    public int Deaths { get; set; }

    public GameTeam Team { get; set; }

    public bool IsBot { get; set; }

    public string ClanName { get; set; } = "";

    public JsonObject CreatePlayerJson()
    {
        var results = new JsonObject
        {
            ["battlefieldRank"] = BattlefieldRank,
            ["battleHistoryScore"] = BattleHistoryScore,
            ["kills"] = Kills,
            ["deaths"] = Deaths,
            ["team"] = (int)Team,
            ["skillId"] = SkillId.ToString(),
        };
        if (ClanName.Length > 0)
            results["clanName"] = ClanName;
        AddResults(results);
        return new JsonObject
        {
            ["isBot"] = IsBot,
            ["playerId"] = UserId.ToString(),
            ["playerPublicId"] = UserPublicId.ToString(),
            ["results"] = results,
        };
    }

    /// <summary>Adds the properties of the derived type.</summary>
    protected abstract void AddResults(JsonObject results);
}
