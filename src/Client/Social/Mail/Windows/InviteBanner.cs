using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Banner for inviting friends, while today's reward is available. Always sorted first.</summary>
[HomePart(HomeEdge.Event, 20)]
public sealed class InviteBanner() : EventBanner("legion-column", Texts.BringFriend)
{
    private static readonly DayMark _seen = new("InviteNew");

    public override bool IsThere => Activities.inviteReward != null && Battles >= FewBattles && App.UserProfile!.CanClaimInviteRewards;

    public override DateTime? Start => DateTime.MaxValue;

    public override string Words => Texts.BringFriendNote;

    public override string Verb => Texts.Invite;

    /// <summary>Shows the badge until the first click of the day.</summary>
    public override void Refresh(LocalProfile profile) => Badge.IsOn = _seen.IsDue;

    public override void GoOn()
    {
        _seen.MarkDone();
        Badge.IsOn = false;
        InviteNewPopUp.Open();
    }

    protected override void Open() => GoOn();
}
