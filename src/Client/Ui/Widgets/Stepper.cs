/*
 * Keeps an index into a list of texts and shows the text at that index. Both arrows and outside
 * code go through the setter of Chosen, which writes the text and then raises Changed.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Selects one of several values with two arrows; wraps around at the ends.</summary>
public sealed class Stepper : Widget
{
    private readonly Label _value;
    private IReadOnlyList<string> _choices;

    public Stepper(params IReadOnlyList<string> choices)
    {
        _choices = choices;
        Size = new(360, Look.Touch);
        Children =
        [
            MakeArrow("back", Anchor.Left, -1),
            _value = new Label(Look.Strong) { Anchor = Anchor.Fill, Margins = new(62, 0), Align = Anchor.Centre, Wraps = false },
            MakeArrow("next", Anchor.Right, 1),
        ];
        Write();
    }

    /// <summary>Called after each change, also by code.</summary>
    public Action<int>? Changed { get; set; }

    public IReadOnlyList<string> Choices
    {
        get => _choices;
        set
        {
            // Chosen stays as it is and Changed isn't raised, even if the index now means another
            // text.
            _choices = value;
            Write();
        }
    }

    public int Chosen
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Write();
            Changed.Raise(value);
        }
    }

    /// <summary>
    /// Adding the count keeps the sum from going negative: with 3 choices, back from 0 gives (0 - 1
    /// + 3) % 3 = 2. Max prevents a division by zero for an empty list.
    /// </summary>
    private Button MakeArrow(string icon, Anchor anchor, int way) => new(Look.Icon)
    {
        Anchor = anchor, Size = new(Look.Touch), Clicked = () => Chosen = (Chosen + way + _choices.Count) % Math.Max(1, _choices.Count),
        Children = [new Image(Icons.Get(icon)) { Anchor = Anchor.Fill, StopsPointer = false }],
    };

    /// <summary>
    /// An index outside the list gives an empty text.
    /// </summary>
    private void Write() => _value.Text = _choices.ElementAtOrDefault(Chosen) ?? "";
}
