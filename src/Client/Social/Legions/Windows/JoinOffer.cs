/*
 * Works out whether a player can join a legion, and the sentence to show with the answer.
 * JoinOffer.Of tests the obstacles one after another and returns at the first that applies, so the
 * order of the tests decides which note is seen. An invitation is tested before level, rank and
 * free places, so an invited player gets Invited even where those would give Closed.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Whether and how a player can join a legion. The note explains it, or names the obstacle.</summary>
public readonly record struct JoinOffer(JoinOffer.Way How, string Note)
{
    public enum Way
    {
        /// <summary>The player has a legion already.</summary>
        None,
        Closed,
        Ask,
        Join,
        Invited,
    }

    public static JoinOffer Of(LocalProfile player, Clan clan, ClanData rules)
    {
        // A missing or unknown minimum rank counts as the first rank.
        var (type, rank) = (rules.GetType(clan.clanType), App.Ranks.Get(clan.metadata?.minimumRank ?? default) ?? App.Ranks[0]);
        if (player.HasClan || Has(clan.roster))
            return new(Way.None, "");
        if (Has(clan.memberships?.pendingInvites))
            return new(Way.Invited, Texts.TheyInvitedYou);
        // Skipped where joining is automatic, as no answer has to be awaited there.
        if (!type.autoJoin && Has(clan.memberships?.pendingApplications))
            return new(Way.Closed, Texts.YouHaveAsked);
        if (player.PlayerLevel.Level < rules.MinLevelToJoinClan)
            return new(Way.Closed, Texts.FromLevel.GetLocalized($"{rules.MinLevelToJoinClan}"));
        if (!type.allowApplication)
            return new(Way.Closed, Texts.LegionClosed);
        // The note counts ranks: index 5 needed and index 3 held gives 2.
        if (player.Stats.Score < rank.ScoreNeeded)
            return new(
                Way.Closed, Texts.FromRankToGo.GetLocalized(rank.Title, $"{App.Ranks.IndexOf(rank) - App.Ranks.IndexOf(player.Rank)}"));
        if (clan.membershipCount >= rules.MaxMembers)
            return new(Way.Closed, Texts.FullOf.GetLocalized($"{clan.membershipCount}", $"{rules.MaxMembers}"));
        // The latest end among refusals and bans counts; one in the past no longer blocks.
        if ((clan.memberships?.denied ?? []).Concat(clan.memberships?.banned ?? []).Where(IsHis).Max(static entry => entry.until) is { } end
            && end > App.ServerTime)
            return new(Way.Closed, Texts.WaitToAsk.GetLocalized(Utils.FormatTimeSpanInText(end - App.ServerTime)));
        return type.autoJoin ? new(Way.Join, Texts.InAtOnce) : new(Way.Ask, Texts.TheyAnswer);

        bool Has(List<Membership>? list) => list?.Exists(IsHis) == true;

        bool IsHis(Membership entry) => entry.user?.publicId == player.PublicId;
    }
}
