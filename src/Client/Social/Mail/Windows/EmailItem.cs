/*
 * Shows a letter as a clickable row. Setup stores the letter with the callback for clicks, and
 * Refresh draws the row from it. The status properties read the letter each time, so after its
 * status has changed a call to Refresh is enough.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

/// <summary>A letter in the list. Unread ones are highlighted; attachments have small icons.</summary>
public sealed class EmailItem : Button
{
    /// <summary>
    /// Four icons of 40 with three gaps of 10 take 190 of the 200 units reserved for them.
    /// </summary>
    private const int MaxPictures = 4;

    private static readonly ButtonStyle _plain = new(Look.Plate, Look.Ink);
    private static readonly ButtonStyle _chosen = new(Look.ChosenPlate, Look.Ink);

    private readonly Image _readIcon;
    private readonly Label _title;
    private readonly Label _date;
    private readonly Image _received;
    private readonly RowList<Image> _rewards;
    private Action<Email.UserEmail>? _select;

    public EmailItem() : base(_plain)
    {
        Height = 102;
        Children =
        [
            _readIcon = new Image { Anchor = Anchor.Left, Position = new(22, 0), Size = new(54), StopsPointer = false },
            _title = new Label(Look.Strong with { Weight = 700 })
            {
                Anchor = Anchor.TopEdge, Margins = new(98, 16, 200, 0), Height = 36, HasMarkup = false, Wraps = false,
            },
            _date = new Label(Look.Small) { Anchor = Anchor.TopEdge, Margins = new(98, 54, 200, 0), Height = 28, Wraps = false },
            _rewards = new RowList<Image>(
                static () => new Image { Size = new(40), StopsPointer = false },
                new HorizontalLayout { Spacing = 10, Align = Anchor.Right, Stretch = false })
            {
                Anchor = Anchor.RightEdge, Margins = new(0, 0, 24, 0), Width = 200,
            },
            _received = new Image(Icons.Get("tick"))
            {
                Anchor = Anchor.Right, Position = new(-24, 0), Size = new(34), Color = Look.Good, StopsPointer = false,
            },
        ];
        // Setup sets the letter and the callback together, so EmailData can't be null when there
        // is a callback; before Setup a click does nothing.
        Clicked = () => _select?.Invoke(EmailData!);
    }

    public Email.UserEmail? EmailData { get; private set; }

    public bool IsAvailableReward => EmailData?.status == Email.EMAIL_AVAILABLE_REWARD;

    public bool IsReceivedReward => EmailData?.status == Email.EMAIL_RECEIVED_REWARD;

    /// <summary>
    /// Anything but unread counts, so a letter with a waiting reward is read too, and so is a row
    /// without a letter.
    /// </summary>
    public bool IsReaded => EmailData?.status != Email.EMAIL_UNREAD;

    public bool IsChosen
    {
        set => Style = value ? _chosen : _plain;
    }

    public void Setup(Email.UserEmail email, Action<Email.UserEmail> select)
    {
        (EmailData, _select) = (email, select);
        Refresh();
    }

    public void Refresh()
    {
        if (EmailData is not { } letter)
            return;
        (_title.Text, _date.Text) = (letter.Title ?? "", MailDate.Of(letter.startTime));
        _readIcon.Picture = new(IsReaded ? "mail/open" : "mail/closed");
        // A read letter keeps the bright colour while its reward is waiting, although its icon is
        // already the open one.
        _title.Color = IsReaded && !IsAvailableReward ? Look.Muted : Look.Ink;
        _received.Active = IsReceivedReward;
        // The list is empty once the reward is received, which clears the icons and leaves the
        // right edge to the tick.
        var waiting = letter.annex != null && !IsReceivedReward ? BundleItem.Of(letter.annex).Take(MaxPictures).ToList() : [];
        _rewards.Show(waiting, static (picture, item) => picture.Picture = item.Picture);
    }
}
