using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;

namespace Duskroll.Social.Legions.Windows;

/// <summary>A member of a legion's roster.</summary>
public sealed record LegionMember(UniqueId PublicId, string Name, int Level, UniqueId FlagId, UniqueId RankId, int Score)
{
    public Picture? Flag => (App.Flags.Get(FlagId) ?? App.Flags[0]).Sprite;

    public RankData? Rank => App.Ranks.Get(RankId);

    public bool IsPlayer => PublicId == App.UserProfile?.PublicId;

    /// <summary>Members by score, highest first. Ties keep the server's order, with the owner last.</summary>
    public static List<LegionMember> Of(Clan clan) =>
    [
        .. (clan.roster ?? []).Select(static member => Make(member.user, member.level)).Append(Make(clan.owner, ClanData.OwnerLevel))
            .OrderByDescending(static member => member.Score),
    ];

    /// <summary>Members by score, highest first. Ties are sorted by ascending level.</summary>
    public static List<LegionMember> Of(PlayerClanData.PlayerClan clan)
    {
        var owner = new LegionMember(
            clan.ownerPublicID, clan.ownerName ?? "", ClanData.OwnerLevel, clan.ownerCountryFlagId, clan.ownerRankId, clan.ownerTotalScore);
        return
        [
            .. (clan.members ?? []).Select(
                static member => new LegionMember(
                    member.publicId, member.name ?? "", member.level, member.countryFlagId, member.rankId, member.totalScore))
                .Append(owner).OrderByDescending(static member => member.Score).ThenBy(static member => member.Level),
        ];
    }

    /// <summary>True when a member of <paramref name="level"/> may promote, demote or remove this one.</summary>
    public bool CanBeEditedBy(int level, ClanData rules)
    {
        const int LevelToDemote = 3;
        var ahead = level - Level;
        return !IsPlayer && (level >= ClanData.OwnerLevel || (level >= LevelToDemote && ahead >= rules.MinLevelOffsetToDemoteMember)
            || ahead >= rules.MinLevelOffsetToPromoteMember
            || (level >= rules.MinLevelToRemoveMember && ahead >= rules.MinLevelOffsetToRemoveMember));
    }

    private static LegionMember Make(Player? player, int level) => new(
        player?.publicId ?? default, player?.name ?? "", level, player?.metadata?.countryFlagId ?? default,
        player?.metadata?.rankId ?? default, player?.metadata?.totalScore ?? 0);
}
