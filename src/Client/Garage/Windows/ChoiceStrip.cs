using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Cards along the lower edge of a garage window. The chosen one lies in the middle as far as the strip reaches, whether it was
/// pressed, reached with the wheel, or the strip was dragged there.</summary>
public sealed class ChoiceStrip<T> : Widget where T : ChoiceCard
{
    /// <summary>The chosen card's height.</summary>
    private const float Tall = 180;

    private readonly RowList<Place> _places;
    private readonly Strip _strip;
    private bool _isPlaced;

    /// <summary>It reaches from the left edge to the panels, which take so much at the right.</summary>
    public ChoiceStrip(Func<T> make, float panels)
    {
        (Anchor, Margins, Height) = (Anchor.BottomEdge, new(0, 0, panels, 40), Tall);
        _places = new RowList<Place>(
            () => new Place(Prepare(make())),
            new HorizontalLayout { Spacing = 14, Padding = new(40, 0, 40, 0), Align = Anchor.BottomLeft, Stretch = false });
        Children = [_strip = new Strip
        {
            Anchor = Anchor.Fill, Margins = new(0, -Ribbon.Overhang, 0, 0), Content = _places, Released = ChooseMiddle,
            Turned = way => Choose(Choice + way, atOnce: false),
        }];
    }

    /// <summary>Told of every choice, also when the chosen card is pressed again.</summary>
    public required Action<int> Chosen { get; init; }

    public int Choice { get; private set; } = -1;

    public IEnumerable<T> Cards => _places.Rows.Select(place => place.Card);

    /// <summary>One card for each thing.</summary>
    public void Show<TItem>(IReadOnlyCollection<TItem> items, Action<T, TItem> fill) =>
        _places.Show(items, (place, item) => fill(place.Card, item));

    /// <summary>Chooses a card and brings it to the middle, at once when the strip is shown anew.</summary>
    public void Choose(int index, bool atOnce)
    {
        if (index < 0 || index >= _places.Count || (index == Choice && !atOnce))
            return;
        _isPlaced &= !atOnce;
        if (_isPlaced)
            _strip.ShowInMiddle(_places[index], atOnce: false);
        Choose(index);
    }

    protected override void OnResized() => _isPlaced = false;

    /// <summary>The strip has its size only once it is laid out.</summary>
    protected override void OnAfterFrame()
    {
        if (_isPlaced || Choice < 0 || Choice >= _places.Count)
            return;
        _isPlaced = true;
        LayOut();
        _strip.ShowInMiddle(_places[Choice], atOnce: true);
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

    /// <summary>Where the strip can go no further, the cards at its end are within reach, too.</summary>
    private void ChooseMiddle()
    {
        var middle = Maths.Lerp(_strip.Rect.X, _strip.Rect.Right, _strip.ScrollPosition.X);
        var nearest = _places.Rows.Select((place, index) => (Distance: MathF.Abs(_strip.Find(place) - middle), index))
            .MinBy(place => place.Distance).index;
        Choose(nearest, atOnce: false);
    }

    private T Prepare(T card)
    {
        card.Clicked = () =>
        {
            var index = Cards.ToList().IndexOf(card);
            if (index == Choice)
                Chosen(index);
            else
                Choose(index, atOnce: false);
        };
        return card;
    }

    /// <summary>Keeps the room into which its card grows when it is chosen.</summary>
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

    private sealed class Strip : ScrollView
    {
        private bool _isRolling;

        public Strip() => (Horizontal, Vertical, HasBar) = (true, false, false);

        /// <summary>The strip was dragged and has come to rest.</summary>
        public required Action Released { get; init; }

        public required Action<int> Turned { get; init; }

        /// <summary>Where the middle of a place is, in the view.</summary>
        public float Find(Widget place) => Placement.ToLocal(new(place.Object.Position.X, place.Object.Position.Y)).X;

        public void ShowInMiddle(Widget place, bool atOnce) => ShowArea(Rect with { X = Find(place) - (Rect.Width / 2) }, atOnce);

        public override void OnDragEnd(PointerEvent pointer)
        {
            base.OnDragEnd(pointer);
            _isRolling = true;
        }

        public override bool OnWheel(PointerEvent pointer)
        {
            Turned(-Math.Sign(pointer.Wheel.X + pointer.Wheel.Y));
            return true;
        }

        protected override void OnFrame()
        {
            if (!_isRolling || Velocity != default)
                return;
            _isRolling = false;
            Released();
        }
    }
}
