/*
 * Works out which actions one player may take on another from their legions, their levels there
 * and the thresholds in the rules. Owning the legion replaces the tests of level offsets, while
 * the limits on the viewed player's own level still hold for an owner. Invite is decided apart
 * from the other legion actions, because it needs at least one of the two to be without a legion.
 */
using Duskroll.Data;
using Duskroll.Social.Legions;

namespace Duskroll.Players.Windows;

/// <summary>The actions that the player may take on another player, by both players' levels in their legions.</summary>
public readonly record struct MemberRights(bool Kick, bool Demote, bool Promote, bool ViewClan, bool Invite)
{
    public bool IsAny => Kick || Demote || Promote || ViewClan || Invite;

    public static MemberRights Of(LocalProfile player, Profile viewed, ClanData rules)
    {
        var (clans, own, theirs) = (player.PlayerClan, player.PlayerClan?.Clan, viewed.PlayerClan?.Clan);
        var isOwner = own != null && own.ownerPublicID == player.PublicId;
        var ownLevel = own == null ? -1 : clans!.GetPlayerLevel(player.PublicId);
        var isMember = own?.members?.Exists(member => member.publicId == viewed.PublicId) == true;
        var level = isMember ? clans!.GetPlayerLevel(viewed.PublicId) : -1;
        // Positive when the player has the higher level: levels 3 and 1 give 2. Someone outside
        // the player's legion gives -1, which the test of reach accepts only from the owner.
        var above = isMember ? ownLevel - level : -1;
        // Members one level above the player are out of reach.
        var isInReach = own != null && theirs != null && (above != -1 || isOwner) && own.ownerPublicID != viewed.PublicId;
        return new(
            Kick: isInReach && level >= rules.MinLevelToRemoveMember && (isOwner || above >= rules.MinLevelOffsetToRemoveMember),
            Demote: isInReach && level > ClanData.LowestLevel && (isOwner || above >= rules.MinLevelOffsetToDemoteMember),
            Promote: isInReach && level is not -1 and < ClanData.HighestMemberLevel
                && (isOwner || above >= rules.MinLevelOffsetToPromoteMember),
            ViewClan: theirs != null && theirs.publicId != own?.publicId,
            Invite: viewed.PlayerLevel.Level >= rules.MinLevelToJoinClan && (own == null || theirs == null)
                && own?.pendingInvites?.Exists(invited => invited.publicId == viewed.PublicId) != true
                && (isOwner || ownLevel >= rules.MinLevelToCreateInvitation));
    }
}
