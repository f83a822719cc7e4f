/*
 * Lists the announcements from AnnouncementController in a mail page: Build creates the scrolling
 * list, and Refresh then fills it with one row per announcement.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Social.Mail.Windows;

namespace Duskroll.Events.Windows;

/// <summary>Mail page with the announcements.</summary>
public sealed class NewsPage : MailPage
{
    private RowList<AnnouncementItem> _news = null!;

    public override string Caption => Texts.News;

    public override int Order => 30;

    /// <summary>
    /// Without announcements the count is 0 and the page reports itself as absent.
    /// </summary>
    public override bool IsThere => AnnouncementController.GetAnnouncements().Count > 0;

    /// <summary>
    /// Needs Build to have run, because _news is null until then.
    /// </summary>
    public override void Refresh(LocalProfile profile) =>
        _news.Show(AnnouncementController.GetAnnouncements(), static (row, news) => row.Setup(news));

    protected override void Build() => Children =
    [
        new ScrollView
        {
            Anchor = Anchor.Fill, Margins = new(40, 14, 40, 0),
            Content = _news = new RowList<AnnouncementItem>(
                static () => new AnnouncementItem(),
                new VerticalLayout { Spacing = 16, Padding = new(0, 0, 0, 40) }),
        },
    ];
}
