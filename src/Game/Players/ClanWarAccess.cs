/*
 * Gives App the state of the clan war, held in one LegionWar object that the host supplies. Code
 * that fetches war data assigns the properties, and the setters for the war, the contributions,
 * the participation and the rewards then raise the matching event. The date and the fetched clan
 * change silently. Participation is the exception in storage: it lives in the clan record of the
 * user profile.
 */
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.Players;

public static class ClanWarAccess
{
    extension(App)
    {
        /// <summary>Current war of the player's clan; null without one.</summary>
        public static UserProfile.ClanWar? ClanWar
        {
            get => War.Current;
            set
            {
                // Stored before the event is raised, so that handlers reading ClanWar get the new
                // value. The event is raised even when the value is the same or null.
                War.Current = value;
                War.Updated.Raise();
            }
        }

        /// <summary>Clan for which <see cref="ClanWar"/> was last fetched, whether or not it has a war; empty without a clan.</summary>
        public static UniqueId ClanWarFetchedFor
        {
            get => War.FetchedFor;
            set => War.FetchedFor = value;
        }

        // Raises no event, so whoever shows the date has to read it again.
        public static ClanWarDate? ClanWarDate
        {
            get => War.Date;
            set => War.Date = value;
        }

        /// <summary>Members' contributions to the war, by clan id.</summary>
        public static Dictionary<UniqueId, ClanWarContributions> ClanWarContributionsDict
        {
            get => War.Contributions;
            set
            {
                // Only assigning a whole dictionary raises the event; changing an entry in place
                // goes unnoticed.
                War.Contributions = value;
                War.ContributionsUpdated.Raise();
            }
        }

        /// <summary>True when the player's clan takes part in the next war.</summary>
        public static bool ClanWarParticipation
        {
            get => App.UserProfile?.PlayerClan?.Clan is { participatingInClanWar: true };
            set
            {
                // Without a profile or a clan there is nothing to store the value in, so the call
                // is ignored and no event is raised.
                if (App.UserProfile?.PlayerClan?.Clan is not { } clan)
                    return;
                clan.participatingInClanWar = value;
                War.ParticipationUpdated.Raise();
                App.UserProfile?.Touch();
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

        // Subscribe with += and leave with -=. A plain assignment would drop the handlers of
        // everyone else.
        public static Action? ClanWarUpdated { get => War.Updated; set => War.Updated = value; }

        [Unused]
        public static Action? ClanWarContributionsUpdated { get => War.ContributionsUpdated; set => War.ContributionsUpdated = value; }

        [Unused]
        public static Action? ClanWarParticipationUpdated { get => War.ParticipationUpdated; set => War.ParticipationUpdated = value; }

        [Unused]
        public static Action? ClanWarRewardsUpdated { get => War.RewardsUpdated; set => War.RewardsUpdated = value; }
    }

    private static LegionWar War => Host.Current.Get<LegionWar>();

    private sealed class LegionWar
    {
        public UserProfile.ClanWar? Current { get; set; }

        public UniqueId FetchedFor { get; set; }

        public ClanWarDate? Date { get; set; }

        /// <summary>
        /// Starts empty rather than null, so it can be searched before the first fetch.
        /// </summary>
        public Dictionary<UniqueId, ClanWarContributions> Contributions { get; set; } = [];

        public ClanWarRewardsSummary? Rewards { get; set; }

        public Action? Updated { get; set; }

        public Action? ContributionsUpdated { get; set; }

        public Action? ParticipationUpdated { get; set; }

        public Action? RewardsUpdated { get; set; }
    }
}
