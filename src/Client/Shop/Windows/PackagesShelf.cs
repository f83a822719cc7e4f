using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>The packs on a page of the store: the largest one on the left, the others in two rows that scroll horizontally if
/// needed.</summary>
public sealed class PackagesShelf : Widget
{
    private const float LargeWidth = 572;
    private const float Gap = 20;

    /// <summary>Number of packs beside the largest one that fit without scrolling.</summary>
    private const int Beside = 6;

    private readonly StoreListItem _greatest;
    private readonly RowList<StoreListItem> _dearer;
    private readonly GridLayout _wideGrid = new() { Spacing = new(Gap), Align = Anchor.TopLeft };
    private readonly ScrollView _others;
    private readonly RowList<StoreListItem> _packs;
    private readonly GridLayout _grid;

    public PackagesShelf(params PackItemData.PackCategory[] categories)
    {
        Categories = categories;
        Anchor = Anchor.Fill;
        _grid = new GridLayout { Spacing = new(Gap), Align = Anchor.TopLeft, Padding = new(0, Ribbon.Overhang, 0, 0) };
        Children =
        [
            _greatest = new StoreListItem(isLarge: true) { Anchor = Anchor.LeftEdge, Width = LargeWidth },
            _others = new ScrollView
            {
                Anchor = Anchor.Fill, Margins = new(LargeWidth + Gap, 0, 0, 0), Horizontal = true, Vertical = false, HasBar = false,
                Content = _packs = new RowList<StoreListItem>(static () => new StoreListItem(), _grid),
            },
            _dearer = new RowList<StoreListItem>(static () => new StoreListItem(), _wideGrid) { Anchor = Anchor.TopEdge },
        ];
    }

    /// <summary>Categories on the page; the first one identifies it.</summary>
    public PackItemData.PackCategory[] Categories { get; }

    /// <summary>An additional widget at the end of the second row, visible while <see cref="IsLastThere"/> is true.</summary>
    public Widget? Last
    {
        get;
        init
        {
            field = value;
            Object.AddChild(value!.Object);
        }
    }

    /// <summary>Width of <see cref="Last"/>, in cells.</summary>
    public int LastCells { get; init; } = 1;

    public Func<bool> IsLastThere { get; init; } = static () => false;

    public int Count { get; private set; }

    private int Others => Count - 1;

    /// <summary>Number of cells in the two rows without a pack.</summary>
    private int FreeCells => Math.Max(LastCells, (2 * Columns) - Others);

    private bool HasLast => Last is { Active: true };

    private int Columns =>
        HasLast && Others <= Beside ? Math.Max(3, (Others + LastCells + 1) / 2) : Others is 3 or 4 ? 2 : Math.Clamp(Others, 1, Beside / 2);

    /// <summary>Number of packs in a first row of wider cards, when the number of packs is odd.</summary>
    private int Wide => !HasLast && Others is 3 or 5 ? Others / 2 : 0;

    /// <summary>All cards, by falling price.</summary>
    private IEnumerable<StoreListItem> Cards => [_greatest, .. _dearer.Rows, .. _packs.Rows];

    public void Show(IReadOnlyList<PackItemData.Item> packs, LocalProfile profile)
    {
        Last?.Active = IsLastThere();
        Count = packs.Count;
        if (Count == 0)
            return;
        _greatest.Show(packs[0], profile);
        // Fills the grid by rows while everything is visible, and by columns when it scrolls.
        (_grid.Columns, _grid.Rows) = Others <= Beside ? (Columns, 0) : (0, 2);
        FitCells();
        _dearer.Show(packs.Skip(1).Take(Wide).ToList(), (card, pack) => card.Show(pack, profile));
        _packs.Show(packs.Skip(1 + Wide).ToList(), (card, pack) => card.Show(pack, profile));
    }

    /// <summary>Highlights the smallest pack with at least <paramref name="amount"/> of its currency; 0 highlights none.</summary>
    public void HighlightPackFor(int amount)
    {
        var enough = amount <= 0 ? null : Cards.LastOrDefault(card => card.Brings >= amount) ?? _greatest;
        foreach (var card in Cards)
            card.IsWanted = card == enough;
    }

    protected override void OnResized() => FitCells();

    /// <summary>Fits the cells to the available size; fewer packs are larger.</summary>
    private void FitCells()
    {
        _grid.CellSize = new((Width - LargeWidth - (Columns * Gap)) / Columns, Others <= 2 && !HasLast ? Height : (Height - Gap) / 2);
        _others.Margins = new(LargeWidth + Gap, (Wide > 0 ? _grid.CellSize.Y + Gap : 0) - Ribbon.Overhang, 0, 0);
        (_wideGrid.Columns, _wideGrid.CellSize) = (Wide, new((Width - LargeWidth - (Wide * Gap)) / Math.Max(1, Wide), _grid.CellSize.Y));
        (_dearer.Margins, _dearer.Height) = (new(LargeWidth + Gap, 0, 0, 0), _grid.CellSize.Y);
        if (HasLast)
            (Last!.Anchor, Last.Position, Last.Size) =
                (Anchor.BottomRight, default, new((FreeCells * (_grid.CellSize.X + Gap)) - Gap, _grid.CellSize.Y));
    }
}
