/*
 * Shows one announcement as a panel with its picture on the left and title, date, text and link
 * buttons beside it. Setup fills the panel and can be called again for another announcement. A
 * picture that isn't downloaded yet is replaced by a default one until AnnouncementController
 * reports it, which the item hears only while enabled.
 */
using System.Globalization;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Services;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>An announcement with its picture and links.</summary>
public sealed class AnnouncementItem : Panel
{
    private static readonly Picture _defaultSprite = new("events/convoy");

    private readonly Image _img = new() { Size = new(480, 270), StopsPointer = false };
    /// <summary>
    /// Title and content come from the configuration and are shown literally, without markup.
    /// </summary>
    private readonly Label _title = new(Look.Heading) { Grow = 1, HasMarkup = false };
    private readonly Label _date = new(Look.Small) { Wraps = false };
    private readonly Label _content = new(Look.Body) { HasMarkup = false };
    private readonly SmallButton _fbLinkButton = new(Texts.Facebook, Look.Plain);
    private readonly SmallButton _genericLinkButton = new(Texts.ReadOn, Look.Plain);
    /// <summary>
    /// Address of the picture wanted now. UpdateImage compares each finished download with it.
    /// </summary>
    private string _imageUrl = "";

    public AnnouncementItem() : base(Look.Plate)
    {
        Components.Add(new HorizontalLayout { Padding = new(24), Spacing = 32, Align = Anchor.TopLeft, Stretch = false });
        Children =
        [
            _img,
            new VerticalLayout
            {
                Width = 200, Grow = 1, Spacing = 14, Children =
                [
                    new HorizontalLayout { Spacing = 20, Align = Anchor.Left, Stretch = false, Children = [_title, _date] },
                    _content,
                    new HorizontalLayout
                    {
                        Spacing = 14, Align = Anchor.Left, Stretch = false, Children = [_genericLinkButton, _fbLinkButton],
                    },
                ],
            },
        ];
    }

    private static string DateFormat => $"{Wording.DayForm()}/yyyy";

    public void Setup(Announcement news)
    {
        _imageUrl = news.ImageUrl;
        // Falls back to the default picture both when there is no controller and when the address
        // isn't in its dictionary.
        _img.Picture = Host.Scenes.Find<AnnouncementController>()?.TextureDict.GetValueOrDefault(_imageUrl) ?? _defaultSprite;
        (_title.Text, _content.Text) = (news.GetTitle(), news.GetContent());
        _date.Text = news.DisplayDate.ToWallClock().ToString(DateFormat, CultureInfo.CurrentCulture);
        Lead(_fbLinkButton, news.FacebookLink);
        Lead(_genericLinkButton, news.GenericLink);
    }

    /// <summary>
    /// Without a controller in the scenes nothing is subscribed.
    /// </summary>
    protected override void OnEnabled() => Host.Scenes.Find<AnnouncementController>()?.OnDownloadedTexture += UpdateImage;

    protected override void OnDisabled() => Host.Scenes.Find<AnnouncementController>()?.OnDownloadedTexture -= UpdateImage;

    /// <summary>The item may have been reused for another announcement meanwhile.</summary>
    private void UpdateImage(string address, Picture picture)
    {
        if (address == _imageUrl)
            _img.Picture = picture;
    }

    private static void Lead(SmallButton button, string address)
    {
        // An empty address hides the button.
        button.Active = address.Length > 0;
        // Assigned rather than added, so a reused item doesn't also open the link of its former
        // announcement.
        button.Clicked = () => GamePages.Visit(address);
    }
}
