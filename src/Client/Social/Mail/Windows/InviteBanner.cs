using Duskroll.Core.Clocks;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Reminds of friends, while telling one of them pays today. It is always the newest.</summary>
[HomePart(HomeEdge.Event, 20)]
public sealed class InviteBanner() : EventBanner("legion-column", Texts.BringFriend)
{
    private static readonly DayMark _seen = new("InviteNew");

    public override bool IsThere => Activities.inviteReward != null && Battles >= FewBattles && App.UserProfile!.CanClaimInviteRewards;

    public override DateTime? Start => DateTime.MaxValue;

    public override string Words => Texts.BringFriendNote;

    public override string Verb => Texts.Invite;

    /// <summary>The dot is there until he has looked, once a day.</summary>
    public override void Refresh(LocalProfile profile) => Badge.IsOn = _seen.IsDue;

    public override void GoOn()
    {
        _seen.MarkDone();
        Badge.IsOn = false;
        InviteNewPopUp.Open();
    }

    protected override void Open() => GoOn();
}
