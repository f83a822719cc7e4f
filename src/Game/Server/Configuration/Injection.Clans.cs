/*
 * Copies the limits, levels and rewards of clans and clan wars into the game's records. The
 * methods are static and look up no other record, so ids of crates stay plain ids. Run calls them
 * through Override, which skips an absent section and reports a record once it is written.
 */
using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

internal sealed partial class Injection
{
    /// <summary>
    /// The types are numbered by their place in the configuration, and their keys there are
    /// dropped: three types get 0, 1 and 2. A changed order would give existing clans another type.
    /// </summary>
    private static void Write(ClanData clans, Metagame.Clan told)
    {
        clans.MaxMembers = told.maxMembers;
        clans.MinLevelOffsetToDemoteMember = told.minLevelOffsetToDemoteMember;
        clans.MinLevelOffsetToPromoteMember = told.minLevelOffsetToPromoteMember;
        clans.MinLevelOffsetToRemoveMember = told.minLevelOffsetToRemoveMember;
        clans.MinLevelToAcceptApplication = told.minLevelToAcceptApplication;
        clans.MinLevelToCreateClan = told.minLevelToCreateClan;
        clans.MinLevelToCreateInvitation = told.minLevelToCreateInvitation;
        clans.MinLevelToJoinClan = told.minLevelToJoinClan;
        clans.MinLevelToRemoveMember = told.minLevelToRemoveMember;
        clans.CooldownAfterDelete = told.cooldownAfterDelete;
        clans.CooldownAfterDeny = told.cooldownAfterDeny;
        // Clans store the index of their type.
        clans.Types = [.. Required(told.types).Values.Select((type, place) => new ClanData.Type
        {
            key = place,
            allowApplication = type.allowApplication,
            autoJoin = type.autoJoin,
        })];
    }

    private static void Write(ClanWarData wars, Metagame.ClanWar told)
    {
        wars.LeavePenalty = Required(told.medals).optOutPenalty;
        wars.SyncBattleMaxBattles = told.syncBattleMaxBattles;
        wars.SyncBattleMinPlayersPerTeam = told.syncBattleMinPlayersPerTeam;
        wars.SyncBattleWinBonusPercentage = told.syncBattleWinBonusPercentage;
        // Replaces the whole list, so rewards that the server doesn't name are gone.
        wars.ChestRewards = [.. Required(told.chestRewards).Select(reward => new ClanWarData.ChestReward
        {
            level = reward.level,
            minScore = reward.minScore,
            bigChestId = reward.bigChestId,
            smallChestId = reward.smallChestId,
        })];
    }

    private static void Write(ClanWarRankRewardData reward, Metagame.ClanWarRankReward told)
    {
        reward.From = told.from;
        reward.To = told.to;
        reward.Amount = told.amount;
    }
}
