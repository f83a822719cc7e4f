using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.Social.Legions;

public static class LegionAccess
{
    extension(App)
    {
        /// The rules of the legions.
        public static ClanData Clan => GameData.Current.Clans;

        public static ClanWarData ClanWarData => GameData.Current.ClanWars;

        public static UniquelyIdentifiedList<ClanWarRankRewardData> ClanWarRankRewards => GameData.Current.ClanWarRankRewards;

        public static UniquelyIdentifiedList<ClanBadgeBackgroundData> ClanBadgeBackgrounds => GameData.Current.ClanBadgeBackgrounds;

        public static UniquelyIdentifiedList<ClanBadgePatternData> ClanBadgePatterns => GameData.Current.ClanBadgePatterns;

        /// What a legion of this place wins more, or 0.
        public static float GetClanWarRankRewardMultiple(int rank) =>
            App.ClanWarRankRewards.FirstOrDefault(band => band.From <= rank && rank <= band.To)?.Amount ?? 0;

        /// The war that the player's clan fights, and its calendar.
        public static UserProfile.ClanWar? ClanWar
        {
            get => War.Current;
            set
            {
                War.Current = value;
                War.Updated.Raise();
            }
        }

        public static ClanWarDate? ClanWarDate
        {
            get => War.Date;
            set => War.Date = value;
        }

        /// Who gave how much, by clan.
        public static Dictionary<UniqueId, ClanWarContributions> ClanWarContributionsDict
        {
            get => War.Contributions;
            set
            {
                War.Contributions = value;
                War.ContributionsUpdated.Raise();
            }
        }

        /// Whether the player's clan takes part in the next war.
        public static bool ClanWarParticipation
        {
            get => App.UserProfile?.PlayerClan?.Clan is { participatingInClanWar: true };
            set
            {
                if (App.UserProfile?.PlayerClan?.Clan is not { } clan)
                    return;
                clan.participatingInClanWar = value;
                War.ParticipationUpdated.Raise();
            }
        }

        public static ClanWarRewardsSummary? ClanWarRewards
        {
            get => War.Rewards;
            set
            {
                War.Rewards = value;
                War.RewardsUpdated.Raise();
            }
        }

        public static Action? ClanWarUpdated { get => War.Updated; set => War.Updated = value; }

        public static Action? ClanWarContributionsUpdated { get => War.ContributionsUpdated; set => War.ContributionsUpdated = value; }

        public static Action? ClanWarParticipationUpdated { get => War.ParticipationUpdated; set => War.ParticipationUpdated = value; }

        public static Action? ClanWarRewardsUpdated { get => War.RewardsUpdated; set => War.RewardsUpdated = value; }

        /// Takes over what changed in the clans' common battle: who of both is ready, who waits, and how the last ones
        /// went.
        public static void ApplySyncBattleChanges(UserProfile.ClanWarSyncBattleState changes)
        {
            if (War.Current is not { } war)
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
            battle.lobby = changes.lobby;
            var hasEnded = changes.results != null && changes.results != battle.results;
            if (hasEnded)
            {
                battle.results = changes.results;
                (war.clanSyncBattleWins, war.opponentSyncBattleWins) = (changes.results!.Count('W'.Equals), changes.results!.Count('L'.Equals));
            }
            War.Updated.Raise();
            if (hasEnded)
                App.UserProfile?.Touch();
        }

        /// Fetches the player's clans, and his own one whole.
        public static void UpdatePlayerClan() => Host.Current.Get<ClanRefresh>().Start();
    }

    private static LegionWar War => Host.Current.Get<LegionWar>();

    private sealed class LegionWar
    {
        public UserProfile.ClanWar? Current { get; set; }

        public ClanWarDate? Date { get; set; }

        public Dictionary<UniqueId, ClanWarContributions> Contributions { get; set; } = [];

        public ClanWarRewardsSummary? Rewards { get; set; }

        public Action? Updated { get; set; }

        public Action? ContributionsUpdated { get; set; }

        public Action? ParticipationUpdated { get; set; }

        public Action? RewardsUpdated { get; set; }
    }
}
