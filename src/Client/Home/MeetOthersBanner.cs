/*
 * Leads from the home screen's event carousel to XsollaBannerPopup, once the player has enough
 * battles and the profile allows it.
 */
using Duskroll.Events.Windows;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>Banner for the game's communities outside the game.</summary>
[HomePart(HomeEdge.Event, 200)]
public sealed class MeetOthersBanner() : EventBanner("legion-mission", Texts.MeetOthers)
{
    /// <summary>
    /// The battles are compared first, so below FewBattles the profile is not read; from there on
    /// it must exist.
    /// </summary>
    public override bool IsThere => Battles >= FewBattles && App.UserProfile!.CanShowXsollaPurchase;

    public override string Words => Texts.MeetOthersNote;

    public override string Verb => Texts.ReadMore;

    public override void GoOn() => App.ScreenManager?.AppendWindow(App.ScreenManager!.Take<XsollaBannerPopup>());

    protected override void Open() => GoOn();
}
