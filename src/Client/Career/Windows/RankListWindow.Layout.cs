/*
 * Builds the rank window's widgets and fills them for one rank. MakePage creates the page and
 * stores the widgets that change later in fields, so it has to run before anything is shown.
 * Refresh then passes the chosen, next or own rank to ShowRank, and uses MakeStep to turn each
 * rank into a step of the ladder. A click on a step's badge or tile goes to Choose, which stores
 * the rank and refreshes, so control comes back to ShowRank.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

public sealed partial class RankListWindow
{
    /// <summary>Number of unlocked items that are named in the first line; the second line lists the others.</summary>
    private const int NamesInLine = 2;

    private static readonly ButtonStyle _clear = new(new(Color.Clear), Look.Ink);
    private static readonly PanelStyle _ring = new(Color.Clear) { Cut = Look.Cut, Border = 5, BorderColor = Look.Amber, Shadow = 0 };

    private Image _badge = null!;
    private Label _caption = null!;
    private Label _title = null!;
    private Label _score = null!;
    private Label _goal = null!;
    private Meter _meter = null!;
    private Label _opens = null!;
    private Label _opensToo = null!;
    private Widget _gains = null!;
    private Amount _gold = null!;
    private RowList<CardTile> _cards = null!;
    private Ladder _ranks = null!;

    protected override IEnumerable<Widget> MakePage() =>
    [
        _badge = new Image { Anchor = Anchor.TopLeft, Position = new(80, -232), Size = new(150), StopsPointer = false },
        _caption = new Label(Look.Caption with { Color = Look.AmberLight, Size = 22 })
        {
            Anchor = Anchor.TopLeft, Position = new(258, -227), Size = new(560, 32), Wraps = false,
        },
        _title = new Label(Headline) { Anchor = Anchor.TopLeft, Position = new(256, -262), Size = new(860, 104), Wraps = false },
        _score = new Label(Look.Value with { Size = 42, Weight = 800 })
        {
            Anchor = Anchor.TopLeft, Position = new(82, -408), Size = new(400, 52), Wraps = false,
        },
        _goal = new Label(Look.Value with { Color = Look.Muted })
        {
            Anchor = Anchor.TopLeft, Position = new(420, -416), Size = new(400, 42), Align = Anchor.Right, Wraps = false,
        },
        _meter = new Meter { Anchor = Anchor.TopLeft, Position = new(80, -470), Size = new(740, 20) },
        _opens = new Label(Look.Strong with { Size = 24 })
        {
            Anchor = Anchor.TopLeft, Position = new(80, -500), Size = new(470, 40), Wraps = false,
        },
        _opensToo = new Label(Look.Note)
        {
            Anchor = Anchor.TopLeft, Position = new(80, -540), Size = new(740, 34), Wraps = false,
        },
        _gains = new HorizontalLayout
        {
            Anchor = Anchor.TopLeft, Position = new(560, -500), Size = new(260, 40), Spacing = 28, Align = Anchor.Right, Stretch = false,
            Children = [_gold = new Amount(Icons.Get("gold"), size: 24), new Amount(Icons.Get("fuel"), Texts.FullTank, 24)],
        },
        PlaceCards(_cards = new RowList<CardTile>(
            static () => new CardTile(height: 390),
            new HorizontalLayout { Spacing = 24, Align = Anchor.Right, Stretch = false })),
        _ranks = new Ladder { Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 43), Height = 424 },
    ];

    private static RowList<CardTile> PlaceCards(RowList<CardTile> cards)
    {
        (cards.Anchor, cards.Position, cards.Size) = (Anchor.TopRight, new(-160, -168), new(900, 390));
        return cards;
    }

    /// <summary>
    /// Expects the rank to be shown, which need not be the player's own. Everything that depends on
    /// it is assigned on each call, so nothing stays from the rank shown before.
    /// </summary>
    private void ShowRank(LocalProfile profile, RankData rank)
    {
        var next = App.Ranks.GetNext(profile.Rank);
        (_badge.Picture, _title.Text, _gold.Text, _gains.Active) =
            (rank.Sprite, rank.Title, $"+{rank.HardCurrencyReward}", rank.ScoreNeeded > 0);
        // The cases are tested in order: the next rank, the player's own (the highest if no next
        // one exists), a lower one, and last a rank further ahead, which shows the points it
        // needs.
        _caption.Text = rank == next ? Texts.NextRank : rank == profile.Rank ? next == null ? Texts.HighestRank : Texts.YourRank
            : rank < profile.Rank ? Texts.YouHadIt : Texts.AtPoints.GetLocalized($"{rank.ScoreNeeded:N0}");
        var unlocked = FindUnlocked(rank);
        // FindUnlocked sorts tanks to the front, and the lines below rely on that when they skip
        // by count.
        var tanks = unlocked.OfType<TankData>().ToList();
        _opens.Text = tanks.Count > 1 ? Texts.OpensTanks.GetLocalized($"{tanks.Count}", $"{tanks[0].Tier}")
            : unlocked.Count > 0 ? Texts.Opens.GetLocalized(ListTitles(unlocked.Take(NamesInLine)))
            : "";
        // Leaves out what the first line already covers. Three tanks and a card skip 3, because
        // the tanks are summed up as a number, and the card is listed here. One tank and two cards
        // skip 2, because two titles were named, and the last card remains.
        var rest = unlocked.Skip(Math.Max(NamesInLine, tanks.Count)).ToList();
        _opensToo.Text = rest.Count > 0 ? $"+ {ListTitles(rest)}" : "";
        // Cards are shown only for a rank without tanks; otherwise the empty list clears the row
        // and the tanks are presented instead.
        var cards = tanks.Count > 0 ? [] : unlocked.OfType<PowerUpCardData>().ToList();
        _cards.Show(cards, static (tile, card) => tile.Picture = card.Thumbnail);
        if (cards.Count > 0)
            PresentEvening();
        else
            Present(profile, tanks, unlocked.OfType<TankCustomsData>().FirstOrDefault());
    }

    private static string ListTitles(IEnumerable<RankData.IUnlockable> items) =>
        Wording.List(items.OfType<ITitled>().Select(static item => item.Title));

    /// <summary>
    /// Refresh calls this only when the player's own rank has changed, so nothing here may depend
    /// on the chosen rank; Refresh marks that one on the finished steps.
    /// </summary>
    private Ladder.Step MakeStep(RankData rank, RankData own, RankData? next)
    {
        var mark = new Button(_clear)
        {
            Size = new(rank == own ? 118 : 92), Clicked = () => Choose(rank),
            Children = [new Image(rank.Sprite) { Anchor = Anchor.Fill, StopsPointer = false, Alpha = rank > own ? 0.75f : 1 }],
        };
        if (rank == own)
            mark.Object.AddChild(new Panel(_ring) { Anchor = Anchor.Fill, StopsPointer = false }.Object);
        // If the player holds the third rank, tiles one to three are open, the fourth is coming
        // and the fifth is closed.
        var tile = new RewardTile(Describe(rank))
        {
            Size = new(216, 198), Clicked = () => Choose(rank),
            State = rank <= own ? RewardTile.Stage.Open : rank == next ? RewardTile.Stage.Coming : RewardTile.Stage.Closed,
        };
        var score = Home.TopBar.MinifyLong(rank.ScoreNeeded);
        return new(mark, rank.Title, rank == own ? Texts.YouAt.GetLocalized(score) : score, tile) { IsOwn = rank == own };
    }
}
