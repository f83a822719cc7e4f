/*
 * Shows up to MaxNames matching names while a mention is being typed. Open stores the field and
 * the people, subscribes Offer to the field's Changed event and runs it once for the text already
 * there. Offer filters the people, fits the panel to the result and binds the rows; a click hands
 * KelvoMentionsBinding the person and the completed text. Close ends the subscription.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Autocompletion of mentions: lists the players whose names begin with the text after the last "@".</summary>
public sealed class MentionSuggestions : Panel
{
    private const int MaxNames = 5;
    private const float RowHeight = 56;

    /// <summary>Opaque, since the list covers chat messages.</summary>
    private static readonly PanelStyle _ground = Look.Plate with { Top = Look.Raised, Bottom = Look.Steel, Shadow = 24 };
    private static readonly ButtonStyle _row = new(new(Color.Clear), Look.Ink);

    private readonly RowList<Button> _names;
    private IReadOnlyList<(UniqueId Id, string Name)> _people = [];
    private KelvoMentionsInputField? _field;

    public MentionSuggestions() : base(_ground)
    {
        Children = [_names = new RowList<Button>(static () => MakeRow(), new VerticalLayout()) { Anchor = Anchor.Fill, Margins = new(8) }];
        Active = false;
    }

    public void Open(KelvoMentionsInputField field, IReadOnlyList<(UniqueId Id, string Name)> people)
    {
        (_field, _people) = (field, people);
        // Removing the handler first keeps a single subscription when Open is called again for the
        // same field.
        _field.Changed -= Offer;
        _field.Changed += Offer;
        Offer(field.Text);
    }

    public void Close()
    {
        _field?.Changed -= Offer;
        _field = null;
        Active = false;
    }

    private static Button MakeRow()
    {
        var row = new Button("…", _row) { Height = RowHeight, CanFocus = false };
        row.Label!.Style = Look.Strong;
        (row.Label.Align, row.Label.HasMarkup, row.Label.Wraps) = (Anchor.Left, false, false);
        return row;
    }

    private void Offer(string text)
    {
        var at = text.LastIndexOf('@');
        var begun = at < 0 ? "" : text[(at + 1)..];
        var fitting = at < 0 ? [] : _people.Where(
            person => person.Name.StartsWith(begun, StringComparison.CurrentCultureIgnoreCase) && person.Name != begun)
                .Take(MaxNames).ToList();
        Active = fitting.Count > 0;
        // The 16 is the list's margin of 8 above and below, so three names give 3 * 56 + 16 = 184.
        Height = (fitting.Count * RowHeight) + 16;
        _names.Show(fitting, (row, person) =>
        {
            row.Text = $"@{person.Name}";
            row.Clicked = () => KelvoMentionsBinding.Instance!.AddMention(person.Id, person.Name, $"{text[..at]}@{person.Name} ");
        });
    }
}
