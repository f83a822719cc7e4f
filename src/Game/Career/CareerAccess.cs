/*
 * Adds shortcuts to App for the career tables and the missions manager; each is looked up anew on
 * access, so nothing is cached here.
 */
using Duskroll.Data;

namespace Duskroll.Career;

public static class CareerAccess
{
    extension(App)
    {
        public static RankDataCollection Ranks => GameData.Current.Ranks;

        public static PlayerLevelDataCollection PlayerLevels => GameData.Current.PlayerLevels;

        public static LeagueDataCollection Leagues => GameData.Current.Leagues;

        public static VipLevelDataCollection GetVipLevels => GameData.Current.VipLevels;

        public static UniquelyIdentifiedList<MissionData> Missions => GameData.Current.Missions;

        public static UniquelyIdentifiedList<ClanMissionData> ClanMissions => GameData.Current.ClanMissions;

        public static UniquelyIdentifiedList<TournamentRewardData> TournamentRewards => GameData.Current.TournamentRewards;

        // Null when the current host has no such manager, so callers must check before they use
        // it.
        public static IMissionsManager? MissionsManager => Host.Current.Find<IMissionsManager>();
    }
}
