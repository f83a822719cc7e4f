using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.Social.Legions;

public static class LegionAccess
{
    extension(App)
    {
        public static ClanData Clan => GameData.Current.Clans;

        public static ClanWarData ClanWarData => GameData.Current.ClanWars;

        public static UniquelyIdentifiedList<ClanWarRankRewardData> ClanWarRankRewards => GameData.Current.ClanWarRankRewards;

        public static UniquelyIdentifiedList<ClanBadgeBackgroundData> ClanBadgeBackgrounds => GameData.Current.ClanBadgeBackgrounds;

        public static UniquelyIdentifiedList<ClanBadgePatternData> ClanBadgePatterns => GameData.Current.ClanBadgePatterns;

        /// <summary>True when the player's role lets him answer applications. False for legions that everybody can join.</summary>
        public static bool AnswersApplications => App.UserProfile is { PlayerClan: { Clan: { } clan } dealings } profile
            && !App.Clan.GetType(clan.clanType).autoJoin
            && dealings.GetPlayerLevel(profile.PublicId) >= App.Clan.MinLevelToAcceptApplication;

        /// <summary>Bonus factor for a legion's rank in the war, or 0.</summary>
        public static float GetClanWarRankRewardMultiple(int rank) =>
            App.ClanWarRankRewards.FirstOrDefault(band => band.From <= rank && rank <= band.To)?.Amount ?? 0;

        /// <summary>False for members who joined after the war began; they take part in the next one.</summary>
        public static bool FightsIn(UserProfile.ClanWar war, UniqueId publicId) =>
            App.ClanWarContributionsDict.GetValueOrDefault(
                war.clanId)?.contributions?.Find(member => member.publicId == publicId) is not { timeout: true };

        /// <summary>Applies changes of the legions' common battle: readiness, waiting players and results. Ignored once the war has
        /// ended.</summary>
        public static void ApplySyncBattleChanges(UserProfile.ClanWarSyncBattleState changes)
        {
            if (App.ClanWar is not { } war || war.endDate <= App.ServerTime)
                return;
            var battle = war.syncBattle ??= new();
            var known = battle.joinStates ??= [];
            foreach (var change in changes.joinStates ?? [])
            {
                if (known.Find(state => state.clanId == change.clanId) is { } state)
                    state.ready = change.ready;
                else
                    known.Add(change);
            }
            (battle.lobby, battle.isFought) = (changes.lobby, changes.isFought);
            if (changes.results != null && changes.results != battle.results)
            {
                battle.results = changes.results;
                (war.clanSyncBattleWins, war.opponentSyncBattleWins) =
                    (changes.results!.Count('W'.Equals), changes.results!.Count('L'.Equals));
            }
            App.ClanWarUpdated.Raise();
        }

        /// <summary>Loads the player's legion data.</summary>
        public static void UpdatePlayerClan() => Host.Current.Get<ClanRefresh>().Start();
    }
}
