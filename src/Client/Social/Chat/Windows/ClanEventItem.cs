/*
 * Shows a legion event as one centred text, and measures that text with a label supplied by the
 * caller. SetUp and MeasureHeight must keep using the same words and style, or the measured height
 * won't fit.
 */
using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A legion event in the chat, as a line without a frame.</summary>
public sealed class ClanEventItem : Label, IMessageItem
{
    private static readonly TextStyle _style = Look.Small with { Size = 20, Align = TextAlign.Centre };

    public ClanEventItem() : base(_style) => (Align, Shrinks) = (Anchor.Centre, false);

    public MessageInfo? Info { get; private set; }

    public static float MeasureHeight(Label ruler, MessageInfo info, float width)
    {
        (ruler.Style, ruler.Text) = (_style, WordsOf(info));
        // Adds 12 to the text's height, so 40 becomes 52.
        return 12 + ruler.Placement.GetNaturalHeight(width);
    }

    public void SetUp(MessageInfo info) => (Info, Text) = (info, WordsOf(info));

    /// <summary>
    /// Name and message are escaped, so only the colour tag written here acts as markup.
    /// </summary>
    private static string WordsOf(MessageInfo info) =>
        Wording.Format(
            "<color=#EAF0F2>{0}</color> {1}  ·  {2}",
            Markup.Escape(info.PlayerName), Markup.Escape(info.Message), MessageDate.Of(info.Timestamp));
}
