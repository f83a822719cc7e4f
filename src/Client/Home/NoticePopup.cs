using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>News from the developers, with a link.</summary>
public sealed class NoticePopup : Window
{
    private Label _noticeContent = null!;
    private SmallButton _more = null!;

    /// <summary>The news in the player's language, in the default language, or in any other; empty when there is none.</summary>
    public static string Message => App.ActivityData.noticeActivity?.messages is not { } messages ? ""
        : messages.GetValueOrDefault(LocalizationManager.CurrentLanguage)
            ?? messages.GetValueOrDefault(LocalizationData.DefaultBaseLanguage) ?? messages.Values.FirstOrDefault() ?? "";

    public override void Show()
    {
        base.Show();
        _noticeContent.Text = Message;
        _more.Active = !string.IsNullOrEmpty(App.ActivityData.noticeActivity?.url);
    }

    protected override void Build() => Children =
    [
        new WindowFrame(
            this, Texts.News, _noticeContent = new Label(Look.Body), _more = new SmallButton(Texts.ReadMore) { Clicked = OnClickHandle }),
    ];

    private static void OnClickHandle() => GamePages.Visit(App.ActivityData.noticeActivity?.url ?? "");
}

/// <summary>Visible while there is news from the developers.</summary>
[HomePart(HomeEdge.EventStrip, 90)]
public sealed class NoticeButton() : HomeButton("news", Texts.News)
{
    public override bool IsThere => App.ActivityData.IsNoticeAvailable;

    protected override void Open(ScreenManager menus) => menus.AppendWindow(menus.Take<NoticePopup>());
}
