using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Horizontal list of cards at the bottom of a garage window. The selected card is centred if possible; cards are selected by a
/// press, the mouse wheel or dragging the strip.</summary>
public sealed class ChoiceStrip<T> : Widget where T : ChoiceCard
{
    /// <summary>Height of the selected card.</summary>
    private const float Tall = 180;

    private readonly RowList<Place> _places;
    private readonly Strip _strip;
    private bool _isPlaced;

    /// <summary><paramref name="panels"/> is the width that the panels cover on the right.</summary>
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

    /// <summary>Called for each selection, also when the selected card is pressed again.</summary>
    public required Action<int> Chosen { get; init; }

    public int Choice { get; private set; } = -1;

    public IEnumerable<T> Cards => _places.Rows.Select(place => place.Card);

    /// <summary>Shows a card for each item.</summary>
    public void Show<TItem>(IReadOnlyCollection<TItem> items, Action<T, TItem> fill) =>
        _places.Show(items, (place, item) => fill(place.Card, item));

    /// <summary>Selects a card and scrolls to it; <paramref name="atOnce"/> skips the animation.</summary>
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

    /// <summary>Scrolling has to wait for the layout.</summary>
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

    /// <summary>Selects the card nearest to the centre, shifted towards the ends so that the outer cards can be reached.</summary>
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

    /// <summary>Reserves space for the card's size when it is selected.</summary>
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

        /// <summary>Called when the strip has stopped after a drag.</summary>
        public required Action Released { get; init; }

        public required Action<int> Turned { get; init; }

        /// <summary>Horizontal centre of a card in the view.</summary>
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
