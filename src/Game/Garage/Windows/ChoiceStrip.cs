using Duskroll.Engine.Interface;
using Duskroll.Ui.Scrolling;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// Cards along the lower edge of a garage window. The chosen one comes to rest in the middle, whether it was pressed or the
/// strip was dragged there.
public sealed class ChoiceStrip<T> : Widget where T : ChoiceCard
{
    /// The chosen card's height.
    private const float Tall = 180;

    private readonly RowList<Place> _places;
    private readonly ScrollViewSelection _selection = new() { Momentum = true, ScrollSpeedOnClick = 4000, ScrollSpeedOnDrag = 1600 };
    private bool _isPlaced;

    public ChoiceStrip(Func<T> make, float width)
    {
        (Anchor, Position, Size) = (Anchor.BottomLeft, new(0, 40), new(width, Tall));
        _places = new RowList<Place>(() => new Place(Prepare(make())), new HorizontalLayout { Spacing = 14, Align = Anchor.BottomLeft, Stretch = false });
        Children =
        [
            new ScrollView { Anchor = Anchor.Fill, Horizontal = true, Vertical = false, HasBar = false, Content = _places, Components = { _selection } },
        ];
        _selection.EventTankSelected = Choose;
    }

    /// Told of every choice.
    public required Action<int> Chosen { get; init; }

    public int Choice { get; private set; } = -1;

    public IEnumerable<T> Cards => _places.Rows.Select(place => place.Card);

    /// One card for each thing.
    public void Show<TItem>(IReadOnlyCollection<TItem> items, Action<T, TItem> fill) => _places.Show(items, (place, item) => fill(place.Card, item));

    /// Chooses a card and brings it to the middle, at once when the strip is shown anew.
    public void Choose(int index, bool atOnce)
    {
        if (index < 0 || index >= _places.Count || (index == Choice && !atOnce))
            return;
        if (atOnce || !_isPlaced)
            _isPlaced = false;
        else
            _selection.SelectedOnClick(index);
        Choose(index);
    }

    /// The strip is laid out when it is first painted.
    protected override void OnAfterFrame()
    {
        if (_isPlaced || Choice < 0 || Choice >= _places.Count)
            return;
        _isPlaced = true;
        LayOut();
        _selection.SetUp([.. _places.Rows], Choice);
    }

    private void Choose(int index)
    {
        if (index == Choice)
            return;
        Choice = index;
        var place = 0;
        foreach (var card in Cards)
            card.IsChosen = place++ == index;
        Chosen(index);
    }

    private T Prepare(T card)
    {
        card.Clicked = () => Choose(Cards.ToList().IndexOf(card), atOnce: false);
        return card;
    }

    /// Keeps the room into which its card grows when it is chosen.
    private sealed class Place : Widget
    {
        public Place(T card)
        {
            (Card, Size) = (card, new(card.Width, Tall));
            card.Anchor = Anchor.Bottom;
            Object.AddChild(card.Object);
        }

        public T Card { get; }
    }
}
