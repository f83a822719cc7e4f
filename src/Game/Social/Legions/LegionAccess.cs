using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.Social.Legions;

public static class LegionAccess
{
    extension(App)
    {
        /// <summary>The rules of the legions.</summary>
        public static ClanData Clan => GameData.Current.Clans;

        public static ClanWarData ClanWarData => GameData.Current.ClanWars;

        public static UniquelyIdentifiedList<ClanWarRankRewardData> ClanWarRankRewards => GameData.Current.ClanWarRankRewards;

        public static UniquelyIdentifiedList<ClanBadgeBackgroundData> ClanBadgeBackgrounds => GameData.Current.ClanBadgeBackgrounds;

        public static UniquelyIdentifiedList<ClanBadgePatternData> ClanBadgePatterns => GameData.Current.ClanBadgePatterns;

        /// <summary>Whether the player lets others into his legion, or declines. Nobody does where everybody comes in at once.</summary>
        public static bool AnswersApplications => App.UserProfile is { PlayerClan: { Clan: { } clan } dealings } profile
            && !App.Clan.GetType(clan.clanType).autoJoin
            && dealings.GetPlayerLevel(profile.PublicId) >= App.Clan.MinLevelToAcceptApplication;

        /// <summary>What a legion of this place wins more, or 0.</summary>
        public static float GetClanWarRankRewardMultiple(int rank) =>
            App.ClanWarRankRewards.FirstOrDefault(band => band.From <= rank && rank <= band.To)?.Amount ?? 0;

        /// <summary>Who came after the war had begun fights in the next one.</summary>
        public static bool FightsIn(UserProfile.ClanWar war, UniqueId publicId) =>
            App.ClanWarContributionsDict.GetValueOrDefault(
                war.clanId)?.contributions?.Find(member => member.publicId == publicId) is not { timeout: true };

        /// <summary>Takes over what changed in the clans' common battle: who of both is ready, who waits, and how the last ones went. It
        /// happens in the war that runs now, and not in one that has ended and is still looked at.</summary>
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

        /// <summary>Fetches the player's clans, and his own one whole.</summary>
        public static void UpdatePlayerClan() => Host.Current.Get<ClanRefresh>().Start();
    }
}
