using Duskroll.Events.Windows;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>Banner for news from the developers.</summary>
[HomePart(HomeEdge.Event, 30)]
public sealed class NoticeBanner : EventBanner
{
    /// <summary>The news itself is too long for a banner.</summary>
    public NoticeBanner() : base("legion-mission", Texts.News) => Note = Texts.ReadMore;

    public override bool IsThere => Battles >= FewBattles && Activities.IsNoticeAvailable;

    public override string Words => NoticePopup.Message;

    public override string Verb => Texts.ReadMore;

    public override void GoOn() => App.ScreenManager?.AppendWindow(App.ScreenManager!.Take<NoticePopup>());

    protected override void Open() => GoOn();
}
