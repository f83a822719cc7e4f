using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// One participant's battle, as the account server gets to know it.
[JsonDerivedType(typeof(MatchEndUserInfo), "player"), JsonDerivedType(typeof(MatchEndBotInfo), "bot")]
public abstract class MatchEndBattleHistoryInfo
{
    /// The account; empty for bots.
    public UniqueId UserId { get; set; }

    public UniqueId UserPublicId { get; set; }

    /// The equipped tech skill, or empty.
    public UniqueId SkillId { get; set; }

    /// The place in the final scores, from 1.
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

    /// Adds what only this kind of participant has.
    protected abstract void AddResults(JsonObject results);
}
