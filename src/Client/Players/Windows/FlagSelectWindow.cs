/*
 * Offers a choice in two steps within one scrolling grid. Show starts with the continents; a click
 * on one refills the grid with its flags, and a click on a flag stores it in Chosen and raises
 * FlagSelected. Both steps go through Fill, which destroys the former items and makes new ones, so
 * marks have to be set again after each filling. The field _cancel remembers which step is open
 * and decides what Reset does.
 */
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>Choice of a country's flag: first the continent, then the country.</summary>
public sealed class FlagSelectWindow : Window
{
    private const float ContinentHeight = 92;

    /// <summary>
    /// The padding makes room for the border that a chosen item draws outside its flag. The scroll
    /// view's margins are smaller by the same amount, so the flags still start 32 from the left: a
    /// margin of 27 plus a padding of 5.
    /// </summary>
    private readonly GridLayout _cells = new()
    {
        Anchor = Anchor.TopEdge, CellSize = new(156, 140), Spacing = new(16, 8), Padding = new(FlagListItem.Frame),
    };
    private readonly List<FlagListItem> _items = [];
    private ScrollView _content = null!;
    private Label _continentText = null!;
    private Label _count = null!;
    private Button _back = null!;
    /// <summary>
    /// True while the continents are listed, when going back means leaving the selection.
    /// </summary>
    private bool _cancel;

    /// <summary>Called with the selected flag.</summary>
    public Action<FlagData>? FlagSelected { get; set; }

    /// <summary>Called when the player goes back from the continents.</summary>
    public Action? CancelSelection { get; set; }

    /// <summary>The highlighted flag.</summary>
    public FlagData? Chosen
    {
        get;
        set
        {
            field = value;
            // Marks only the items that are listed now. It neither changes the open continent nor
            // raises FlagSelected.
            MarkChosen();
        }
    }

    public IReadOnlyList<FlagListItem> Items => _items;

    public override void Show()
    {
        base.Show();
        // Has to be cleared before Reset. After a visit that ended on the continents it is still
        // true, and Reset would raise CancelSelection instead of filling the list.
        _cancel = false;
        Reset();
    }

    /// <summary>Goes back: from the flags to the continents, or out of the selection.</summary>
    public void Reset()
    {
        if (_cancel)
            CancelSelection.Raise();
        else
            FillContinents();
    }

    /// <summary>Not animated, since it is embedded in another window.</summary>
    protected override Animator? MakeMotion() => null;

    protected override void Build() => Children =
    [
        new Panel(Look.MarkedPlate)
        {
            Anchor = Anchor.Fill, Children =
            [
                _back = new Button(Look.Icon)
                {
                    Anchor = Anchor.TopLeft, Position = new(24, -20), Size = new(Look.Touch), Clicked = Reset,
                    Children = [new Image(Icons.Get("back")) { Anchor = Anchor.Fill, StopsPointer = false }],
                },
                _continentText = new Label(Look.Heading)
                {
                    Anchor = Anchor.TopLeft, Position = new(100, -26), Size = new(760, 44), Wraps = false,
                },
                _count = new Label(Look.Note with { Size = 22 })
                {
                    Anchor = Anchor.TopRight, Position = new(-28, -30), Size = new(240, 36), Align = Anchor.Right, Wraps = false,
                },
                _content = new ScrollView
                {
                    Anchor = Anchor.Fill, Margins = new(32 - FlagListItem.Frame, 96 - FlagListItem.Frame, 14, 8), Content = _cells,
                },
            ],
        },
    ];

    private void FillContinents()
    {
        _cancel = true;
        (_back.Active, _continentText.Text, _count.Text) = (false, Texts.WhereFrom, "");
        _continentText.Position = new(32, -26);
        (_cells.Columns, _cells.CellSize) = (1, new(1196, ContinentHeight));
        // Lists each value of the enum, in the order of the values, whether or not the continent
        // has flags.
        Fill(Enum.GetValues<FlagData.Continent>(), static (item, continent) => item.Setup(continent));
    }

    /// <summary>Sorts by the first letter only, and keeps the list's order within a letter.</summary>
    private void FillFlags(FlagData.Continent continent)
    {
        _cancel = false;
        // The slice needs a title of at least one character and throws on an empty one. OrderBy is
        // stable, which is what keeps the list's order within a letter.
        var flags = GameData.Current.Flags.OfContinent(continent).OrderBy(static flag => flag.Title[..1], StringComparer.CurrentCulture)
            .ToList();
        (_back.Active, _continentText.Text, _count.Text) =
            (true, FlagData.ContinentName(continent), Texts.FlagsOf.GetLocalized($"{flags.Count}"));
        // The heading moves right to clear the back button, which is shown in this step only.
        _continentText.Position = new(100, -26);
        (_cells.Columns, _cells.CellSize) = (7, new(156, 140));
        Fill(flags, static (item, flag) => item.Setup(flag));
        // Fill has just made new items, and none of them is marked yet.
        MarkChosen();
        if (_items.Find(static item => item.IsChosen) is { } chosen)
        {
            // The new items need their places before the view can scroll to one. If the chosen
            // flag belongs to another continent, no item is found and the list stays where Fill
            // put it.
            LayOut();
            _content.BringIntoView(chosen, atOnce: true);
        }
    }

    private void MarkChosen()
    {
        // The test of IsFlag matters while nothing is chosen: a continent's FlagData is null as
        // well, so without it null would equal null and each continent would be marked.
        foreach (var item in _items)
            item.IsChosen = item.IsFlag && item.FlagData == Chosen;
    }

    private void Fill<T>(IEnumerable<T> things, Action<FlagListItem, T> setup)
    {
        // Destroys the widgets before the list forgets them, since _items is what leads to them
        // here.
        foreach (var item in _items)
            item.Object.Destroy();
        _items.Clear();
        foreach (var thing in things)
        {
            var item = new FlagListItem { EventItemSelected = Selected };
            setup(item, thing);
            _items.Add(item);
            _cells.Object.AddChild(item.Object);
        }
        // The scroll view is reused for both steps, so the position of the former list must not
        // carry over.
        _content.ScrollPosition = new(0, 1);
    }

    private void Selected(FlagListItem item)
    {
        // An item without a flag is a continent. Opening it destroys this very item through Fill,
        // so nothing may use the item after that call.
        if (item.FlagData is not { } flag)
        {
            FillFlags(item.Continent);
            return;
        }
        // Stored before the event, so that a handler reading Chosen already gets the new flag.
        Chosen = flag;
        FlagSelected.Raise(flag);
    }
}
