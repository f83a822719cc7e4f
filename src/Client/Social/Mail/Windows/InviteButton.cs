/*
 * Puts an entry on the event strip that opens InviteNewPopUp, present while an invite reward is
 * configured, even after today's has been claimed.
 */
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Mail.Windows;

[HomePart(HomeEdge.EventStrip, 80)]
public sealed class InviteButton() : HomeButton("friends", Texts.BringFriend)
{
    public override bool IsThere => App.ActivityData.inviteReward != null;

    protected override void Open(ScreenManager menus) => InviteNewPopUp.Open();

    protected override void Refresh(LocalProfile profile) => Alert.IsOn = InviteNewPopUp.HasNews;
}
