/*
 * Draws a notification as a panel with a coloured bar, a title, a date and the text. MeasureHeight
 * and SetUp use the same text style and the same escaping, so the height measured beforehand fits
 * the text shown later. SetUp may run many times on one row and therefore sets the text, colours
 * and panel style anew each time.
 */
using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A notification from the game or about a player's achievement, in the chat.</summary>
public sealed class NotificationMessageItem : Panel, IMessageItem
{
    private const float Edge = 18;
    /// <summary>
    /// Space above the text in the measured height; the label itself starts 4 higher, so 18 remain
    /// below the text.
    /// </summary>
    private const float Above = 48;

    private static readonly NotificationFormat _notice = new(
        Texts.News, Look.Ally, new(new(0x12222B), new(0x101A21)) { Cut = Look.CutSmall });
    private static readonly NotificationFormat _playerEvent = new(
        Texts.WellDone, Look.Amber, new(new(0x221D15), new(0x191612)) { Cut = Look.CutSmall });
    private static readonly TextStyle _words = Look.Body with { Size = 23, Weight = 500 };

    private readonly Panel _header;
    private readonly Label _title;
    private readonly Label _date;
    private readonly Label _message;

    public NotificationMessageItem() : base(Look.Plate)
    {
        Children =
        [
            _header = new Panel(new(Color.White)) { Anchor = Anchor.LeftEdge, Width = 6, StopsPointer = false },
            _title = new Label(Look.Caption) { Anchor = Anchor.TopEdge, Margins = new(Edge + 6, 12, 180, 0), Height = 26, Wraps = false },
            _date = new Label(Look.Small with { Size = 18 })
            {
                Anchor = Anchor.TopRight, Position = new(-Edge, -12), Size = new(150, 26), Align = Anchor.Right, Wraps = false,
            },
            _message = new Label(_words)
            {
                Anchor = Anchor.Fill, Margins = new(Edge + 6, Above - 4, Edge, 0), Align = Anchor.TopLeft, Shrinks = false,
            },
        ];
    }

    public MessageInfo? Info { get; private set; }

    public static float MeasureHeight(Label ruler, MessageInfo info, float width)
    {
        (ruler.Style, ruler.Text) = (_words, Markup.Escape(info.Message));
        // The 6 is the width of the bar. At width 600 the text gets 600 - 36 - 6 = 558, and a
        // natural height of 30 gives 48 + 14 + 30 = 92.
        return Above + 14 + ruler.Placement.GetNaturalHeight(width - (2 * Edge) - 6);
    }

    public void SetUp(MessageInfo info)
    {
        Info = info;
        // Any type other than Notification gets the look of a player event, so a new type would
        // need its own case here.
        var format = info.NotificationType == NotificationType.Notification ? _notice : _playerEvent;
        (_title.Text, _title.Color, _header.Tint, Style) = (format.Title, format.Header, format.Header, format.Body);
        (_message.Text, _date.Text) = (Markup.Escape(info.Message), MessageDate.Of(info.Timestamp));
    }

    /// <summary>
    /// What differs between the two kinds; Header colours both the title and the bar.
    /// </summary>
    private sealed record NotificationFormat(LocalizationKey Title, Color Header, PanelStyle Body);
}
