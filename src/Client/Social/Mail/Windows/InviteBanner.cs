using System.Globalization;
using Duskroll.Engine.Storage;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Reminds of friends, while telling one of them pays today. It is always the newest.</summary>
[HomePart(HomeEdge.Event, 20)]
public sealed class InviteBanner() : EventBanner("legion-column", Texts.BringFriend)
{
    private const string SeenKey = "InviteNew";

    public override bool IsThere => Activities.inviteReward != null && Battles >= FewBattles && App.UserProfile!.CanClaimInviteRewards;

    public override DateTime? Start => DateTime.MaxValue;

    public override string Words => Texts.BringFriendNote;

    public override string Verb => Texts.Invite;

    private string Today => Clock.LocalNow.ToString("d", CultureInfo.InvariantCulture);

    /// <summary>The dot is there until he has looked, once a day.</summary>
    public override void Refresh(LocalProfile profile) => Badge.IsOn = Host.Get<Preferences>().GetText(SeenKey) != Today;

    public override void GoOn()
    {
        Host.Get<Preferences>().Set(SeenKey, Today);
        Badge.IsOn = false;
        InviteNewPopUp.Open();
    }

    protected override void Open() => GoOn();
}
