/*
 * Offers the friend invitation among the event banners. It has no invitation logic of its own:
 * opening, acting and the badge go through InviteNewPopUp.
 */
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Banner for inviting friends, while today's reward is available. Always sorted first.</summary>
[HomePart(HomeEdge.Event, 20)]
public sealed class InviteBanner() : EventBanner("legion-column", Texts.BringFriend)
{
    /// <summary>
    /// The reward and battle checks run first, so the profile is dereferenced only after both hold.
    /// </summary>
    public override bool IsThere => Activities.inviteReward != null && Battles >= FewBattles && App.UserProfile!.CanClaimInviteRewards;

    public override DateTime? Start => DateTime.MaxValue;

    public override string Words => Texts.BringFriendNote;

    public override string Verb => Texts.Invite;

    public override void Refresh(LocalProfile profile) => Badge.IsOn = InviteNewPopUp.HasNews;

    public override void GoOn() => InviteNewPopUp.Open();

    protected override void Open() => GoOn();
}
