/*
 * Builds the detail view of one cup and fills it for the state the panel is in. Build creates the
 * widgets and keeps them in fields; ShowState then shows the counts of a run, the needs of a
 * locked cup or the rewards of an ended run, and leaves the details to ShowCup, PlaceCup,
 * ShowNeeds, ShowEnd and ShowButton. It reads _state and _userTournament, so both must be current
 * before the call. PlaceCup only sets where the cup should go, and OnFrame moves it there over the
 * following frames.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Models;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

public sealed partial class TournamentPanel
{
    private static readonly Color _cupGold = new(0xF2B92E);
    private static readonly Color _cupSteel = new(0x5F7686);

    private const float CupYaw = 168;
    private const float CupSpin = 45;
    /// <summary>
    /// Duration of the cup's move in seconds, since OnFrame divides the frame time by it.
    /// </summary>
    private const float CupWay = 0.6f;
    /// <summary>
    /// Value of the cup view's Fill at the centre; beside the texts it is 1.
    /// </summary>
    private const float FillInMiddle = 0.66f;

    private static readonly Vector2 _cupBeside = new(-10, -30);

    private readonly ModelView _cup = new()
    {
        Anchor = Anchor.TopRight, Position = _cupBeside, Size = new(440, 590), Yaw = CupYaw, Pitch = 6, StandsBelow = true,
    };
    /// <summary>
    /// The image passed to each row is the mark that ShowNeeds later turns into a tick or a lock.
    /// </summary>
    private readonly RowList<InfoRow> _needs = new(() => new InfoRow("", "", new Image { Size = new(48), StopsPointer = false }));
    private readonly RowList<CardTile> _cards = new(
        () => new CardTile(height: 190),
        new HorizontalLayout { Spacing = 16, Align = Anchor.Left, Stretch = false });
    /// <summary>
    /// The widgets from here on are assigned while Build creates its tree, so nothing may use them
    /// before Build has run.
    /// </summary>
    private CupPlate _plate = null!;
    private Label _tournamentTitle = null!;
    private Label _rules = null!;
    private Widget _tournamentPanel = null!;
    private Widget _lockPanel = null!;
    private Widget _prizes = null!;
    private Widget _rewardPanel = null!;
    private Label _tournamentProgress = null!;
    private Label _tournamentLoses = null!;
    private DynamicTournamentProgress _wins = null!;
    private DynamicTournamentProgress _loses = null!;
    private PrizeTag _currentPrize = null!;
    private PrizeTag _nextPrize = null!;
    private Label _youWonText = null!;
    private Label _rewardNote = null!;
    private HorizontalLayout _gains = null!;
    private GainTile _softPanel = null!;
    private GainTile _hardPanel = null!;
    private GainTile _cardsPanel = null!;
    private Countdown _nextResetLabel = null!;
    private MainButton _main = null!;
    /// <summary>
    /// Null until the first ShowCup, so that the first call makes a model whichever colour is asked
    /// for.
    /// </summary>
    private bool? _isGold;
    private bool _isCupInMiddle;
    /// <summary>
    /// Linear progress of the cup's move, from 0 beside the texts to 1 at the centre. The easing is
    /// applied on reading and not stored, so the move can turn round at any point.
    /// </summary>
    private float _cupWay;

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        (_needs.Anchor, _needs.Margins, _needs.Height) = (Anchor.TopEdge, new(0, 40, 0, 0), 180);
        (_cards.Anchor, _cards.Position, _cards.Size) = (Anchor.TopLeft, new(0, -250), new(960, 200));
        Children =
        [
            _plate = new CupPlate
            {
                Anchor = Anchor.Fill, Margins = new(528, 222, 39, 258), Children =
                [
                    _tournamentTitle = new Label(Look.Title with { Size = 44, Weight = 900 })
                    {
                        Anchor = Anchor.TopLeft, Position = new(40, -36), Wraps = false,
                    },
                    _rules = new Label(Look.Body) { Anchor = Anchor.TopLeft, Position = new(40, -92), Wraps = false },
                    _tournamentPanel = MakeRun(),
                    _prizes = new Widget
                    {
                        Anchor = Anchor.Fill, Children =
                        [
                            _currentPrize = new PrizeTag { Anchor = Anchor.TopLeft, Position = new(95, -402), Size = new(330, 126) },
                            _nextPrize = new PrizeTag { Anchor = Anchor.TopLeft, Position = new(450, -402), Size = new(458, 126) },
                        ],
                    },
                    _lockPanel = new Widget
                    {
                        Anchor = Anchor.TopLeft, Position = new(40, -156), Size = new(880, 230),
                        Children = [new Label(Texts.WhatItTakes, Look.Caption) { Anchor = Anchor.TopLeft, Wraps = false }, _needs],
                    },
                    _rewardPanel = new Widget
                    {
                        Anchor = Anchor.TopEdge, Margins = new(40, 150, 40, 0), Height = 440, Children =
                        [
                            _youWonText = new Label(Look.Title with { Size = 60, Weight = 900, Color = Look.Gold }) { Wraps = false },
                            _rewardNote = new Label(Look.Strong) { Anchor = Anchor.Top, Position = new(0, -230), Wraps = false },
                            _gains = new HorizontalLayout
                            {
                                Size = new(960, 118), Spacing = 18, Stretch = false,
                                Children =
                                [
                                    _softPanel = new GainTile(Icons.Get("silver"), Texts.Silver),
                                    _hardPanel = new GainTile(Icons.Get("gold"), Texts.Gold),
                                    _cardsPanel = new GainTile(new("cards/shield"), Texts.Cards),
                                ],
                            },
                            _cards,
                        ],
                    },
                ],
            },
            _cup,
            _nextResetLabel = new Countdown(Look.Strong with { Size = 22, Align = TextAlign.Centre })
            {
                Anchor = Anchor.BottomRight, Position = new(-40, 206), Size = new(450, 30), Words = Texts.FreeAgainIn,
                // The list shows free entries, too.
                Ended = static () => App.UserProfile?.Touch(),
            },
            _main = new MainButton("") { Run = ButtonPressed },
        ];
    }

    /// <summary>Moves the cup to the centre after a run, where it rotates above the rewards.</summary>
    protected override void OnFrame()
    {
        var way = _isCupInMiddle ? 1 : 0;
        // The exact comparison is reliable because the clamp below ends on exactly 0 or 1. The
        // last step still writes the final position, and later frames stop here.
        if (_cupWay == way)
            return;
        _cupWay = Math.Clamp(_cupWay + ((_isCupInMiddle ? 1 : -1) * Clock.UnscaledDelta / CupWay), 0, 1);
        // Smooth start and stop: progress 0.25 gives 0.25² × 2.5, about 0.16, while 0.5 gives 0.5
        // and 1 gives 1.
        var part = _cupWay * _cupWay * (3 - (2 * _cupWay));
        // The cup is anchored at the right, so its target is half the plate's width to the left,
        // shifted by 190: a plate 1000 wide gives X = -310.
        _cup.Position = Vector2.Lerp(_cupBeside, new(190 - (_plate.Rect.Width / 2), 14), part);
        // Shrinks along with the move: halfway, the fill is 1 - 0.34 × 0.5 = 0.83.
        _cup.Fill = 1 - ((1 - FillInMiddle) * part);
    }

    /// <summary>
    /// Also assigns the two count labels and both progress bars, which ShowState fills later.
    /// </summary>
    private Widget MakeRun() => new()
    {
        Anchor = Anchor.Fill, Children =
        [
            MakeCount(Texts.Wins, new(40, -196), _tournamentProgress = new Label(Look.Value) { Wraps = false }),
            _wins = new DynamicTournamentProgress { Anchor = Anchor.TopLeft, Position = new(40, -246), Size = new(882, 108) },
            MakeCount(Texts.Losses, new(1018, -410), _tournamentLoses = new Label(Look.Value) { Wraps = false }),
            _loses = new DynamicTournamentProgress(isLosses: true)
            {
                Anchor = Anchor.TopLeft, Position = new(1018, -462), Size = new(279, 66),
            },
        ],
    };

    private static HorizontalLayout MakeCount(string name, Vector2 place, Label number) => new()
    {
        Anchor = Anchor.TopLeft, Position = place, Spacing = 14, Align = Anchor.Left, Stretch = false,
        Children = [new Label(name, Look.Caption with { Size = 20 }) { Wraps = false }, number],
    };

    /// <summary>
    /// Sets the visibility and content of the whole panel on every call, so nothing from the
    /// previously shown cup or state may be left to chance: a widget added here needs a value for
    /// each state. When the state is RewardCollect or a run is going on, _userTournament must not
    /// be null.
    /// </summary>
    private void ShowState(TournamentData data)
    {
        var (run, isLocked, isOver) = (_userTournament, _state == TournamentState.Locked, _state == TournamentState.RewardCollect);
        var isRunning = _state is TournamentState.InTournament or TournamentState.RequiredTankNeeded;
        (_tournamentPanel.Active, _lockPanel.Active, _rewardPanel.Active, _prizes.Active) =
            (!isLocked && !isOver, isLocked, isOver, !isOver);
        // The cup is shown there then.
        _rules.Active = !isOver;
        (_tournamentTitle.Text, _rules.Text) = (data.Title, Texts.RulesOfCup.GetLocalized($"{data.WinsNeeded}", $"{data.MaxLoses}"));
        (_plate.Photo, _plate.IsGrey) = (ModeOf(data)?.Thumbnail, isLocked);
        ShowCup(!isLocked);
        // An ended run with fewer than MinWins wins gets the centred layout too, but without the
        // cup.
        PlaceCup(isOver, isOver && run!.currentWins < data.MinWins);
        // Counts are taken only from a run that is going on or waits to be acknowledged. A cup
        // that can be entered again shows 0, even if a record of an earlier run is still there.
        var (wins, losses) = isRunning || isOver ? (run!.currentWins, run.currentLoses) : (0, 0);
        _wins.Init(data.WinsNeeded, [data.MinWins, data.WinsNeeded], wins);
        _loses.Init(data.MaxLoses, [data.MaxLoses], losses);
        (_tournamentProgress.Text, _tournamentLoses.Text) =
            (RunTexts.Wins(wins, data.WinsNeeded), RunTexts.Losses(losses, data.MaxLoses, isRunning || isOver));
        (_currentPrize.PointsTo, _nextPrize.PointsTo) = (PlaceOf(data.MinWins, _currentPrize), PlaceOf(data.WinsNeeded, _nextPrize));
        // The first prize changes to owned as soon as MinWins is reached: with MinWins 3, it is
        // still a goal at 2 wins and owned at 3.
        _currentPrize.Show(
            wins >= data.MinWins ? Texts.YoursAlready : Texts.ForWins.GetLocalized($"{data.MinWins}"),
            data.MinRewardSoft, data.MinRewardCards, null, wins >= data.MinWins);
        _nextPrize.Show(Texts.ForWins.GetLocalized($"{data.WinsNeeded}"), data.RewardSoft, data.RewardCards, data.Medal, false);
        // Only a known run without free entry has something to count down to. In all other cases
        // null clears the time left by a cup shown before.
        _nextResetLabel.Until = _state == TournamentState.CanEnter && run is { IsFree: false }
            ? App.ServerTime + run.TimeUntilNextFree
            : null;
        // The needs and the rewards are filled only when their panel is visible. Their old content
        // may stay while hidden, since it is replaced before they are shown again.
        if (isLocked)
            ShowNeeds(data);
        if (isOver)
            ShowEnd(data, wins);
        ShowButton(data, run);
    }

    /// <summary>Horizontal centre of a step, relative to the tag below it.</summary>
    private float PlaceOf(int step, PrizeTag tag) =>
        _wins.Position.X + (_wins.StepWidth * (step - 0.5f)) - (DynamicTournamentProgress.Gap / 2) - tag.Position.X;

    private void ShowButton(TournamentData data, Players.Records.UserTournament? run)
    {
        // ShowPrice turns this off.
        _main.TakesEnter = true;
        // RewardCollect reaches the last case, which therefore relies on run being there. A cup
        // locked for its medal alone gets a verb that leads to the other cup, as a different tank
        // would not help.
        _main.Verb = _state switch
        {
            TournamentState.Locked when LacksOnlyMedal(data) => Garage.Texts.ShowTheWay,
            TournamentState.Locked or TournamentState.RequiredTankNeeded => Texts.ChooseTank,
            TournamentState.CanEnter => Texts.Enter,
            TournamentState.InTournament => Texts.Battle,
            _ => run!.currentWins >= data.MinWins ? Texts.Collect : Texts.GoOn,
        };
        // The entry price depends on earlier runs, which only the server knows.
        var isUnknown = _state == TournamentState.CanEnter && !AreRunsKnown;
        // Entry stays blocked until the runs are known, because a missing run would otherwise be
        // taken for a free entry.
        _main.Interactable = !isUnknown;
        // A price appears only if a run record says that entry is not free. With no record the
        // button shows "…" while the runs are unknown and free entry afterwards. The fuel note
        // needs a known mode and a player without free energy; otherwise a running cup falls
        // through to its title.
        if (_state == TournamentState.CanEnter && run is { IsFree: false })
            _main.ShowPrice(Store.Currency.Hard, data.GetEntryPrice(run.timesWonBeforeFreeEntry));
        else
            _main.Note = _state switch
            {
                TournamentState.CanEnter => isUnknown ? "…" : Texts.FreeEntry,
                TournamentState.InTournament when ModeOf(data) is { } mode
                    && App.UserProfile is { HasFreeEnergy: false } => Texts.ModeAndFuel.GetLocalized(data.Title, $"{mode.EnergyCost}"),
                TournamentState.Locked when LacksOnlyMedal(data) => Texts.NeedsMedal.GetLocalized($"{data.RequiredTournament!.Tier}"),
                TournamentState.Locked or TournamentState.RequiredTankNeeded => Texts.NeedsTier.GetLocalized($"{data.Tier}"),
                _ => data.Title,
            };
        _main.Style = _state == TournamentState.RewardCollect ? MainButton.Claim : MainButton.Amber;
    }

    private void ShowNeeds(TournamentData data)
    {
        List<(string Text, string Note, Picture? Icon, bool IsThere)> needs =
            [(Texts.TankOfTier.GetLocalized($"{data.Tier}"), Texts.TankOfTierMore, new("places/tanks"), HasAnyTankOfTier(data.Tier))];
        // A required cup without a medal adds no row, so the list has one or two needs.
        if (data.RequiredTournament is { Medal: { } medal } before)
            needs.Add((medal.Title, Texts.MedalOf.GetLocalized(before.Title), medal.Sprite, HasMedalBefore(data)));
        _needs.Show(needs, static (row, need) =>
        {
            (row.Title, row.Note, row.Icon) = (need.Text, need.Note, need.Icon);
            // Takes the last image below the row as the mark, so an image placed after it in the
            // row would be recoloured instead.
            var mark = row.GetAllBelow<Image>()[^1];
            (mark.Picture, mark.Color) = need.IsThere ? (Icons.Get("tick"), Look.Good) : (Icons.Get("lock"), Look.Muted);
        });
    }

    /// <summary>
    /// Rewards come in two grades. With MinWins 3 and WinsNeeded 5, 5 wins give the full reward, 3
    /// or 4 the smaller one, and 1 or 2 nothing but the note on how many wins it takes.
    /// </summary>
    private void ShowEnd(TournamentData data, int wins)
    {
        var (isComplete, hasPrize) = (wins >= data.WinsNeeded, wins >= data.MinWins);
        _youWonText.Text = isComplete ? Texts.CupWon : wins == 1 ? Texts.YouWonOnce : Texts.YouWon.GetLocalized($"{wins}");
        _rewardNote.Text = hasPrize ? "" : Texts.TooFewWins.GetLocalized($"{data.MinWins}");
        // Must come before the cards tile is set, since ShowGains turns that tile off. The empty
        // list also clears cards shown earlier.
        ShowGains(!hasPrize ? 0 : isComplete ? data.RewardSoft : data.MinRewardSoft, 0, []);
        (_cardsPanel.Active, _cardsPanel.Number.Value) = (hasPrize, isComplete ? data.RewardCards : data.MinRewardCards);
    }

    /// <summary>
    /// A tile is hidden when its amount is 0. The cards are shown one by one in _cards, so the tile
    /// that only counts them is switched off, and a caller that knows just the number has to turn
    /// it on again.
    /// </summary>
    private void ShowGains(int silver, int gold, IReadOnlyCollection<(Picture? Picture, int Count)> cards)
    {
        (_softPanel.Active, _softPanel.Number.Value) = (silver > 0, silver);
        (_hardPanel.Active, _hardPanel.Number.Value) = (gold > 0, gold);
        _cardsPanel.Active = false;
        _cards.Show(cards, static (tile, card) => (tile.Picture, tile.Count) = (card.Picture, card.Count));
    }

    private void ShowCup(bool isGold)
    {
        // Making a model is skipped while the colour stays the same, as ShowState asks for it on
        // each update.
        if (_isGold == isGold)
            return;
        _isGold = isGold;
        _cup.Model = Host.Get<ModelKit>().MakeCup(isGold ? _cupGold : _cupSteel);
    }

    /// <summary>Hidden when the run had too few wins.</summary>
    private void PlaceCup(bool isInMiddle, bool isHidden = false)
    {
        (_isCupInMiddle, _cup.Active, _cup.Spin) = (isInMiddle, !isHidden, isInMiddle ? CupSpin : 0);
        // Spinning leaves the cup at any angle, so it is turned back to its resting view when it
        // no longer belongs in the middle. The texts below jump to their places at once; only the
        // cup glides.
        if (!isInMiddle)
            _cup.Yaw = CupYaw;
        (_youWonText.Anchor, _youWonText.Position) = isInMiddle
            ? (Anchor.Top, new Vector2(0, isHidden ? -150 : -198))
            : (Anchor.TopLeft, Vector2.Zero);
        (_gains.Anchor, _gains.Position, _gains.Align) = isInMiddle
            ? (Anchor.Top, new Vector2(0, -290), Anchor.Centre)
            : (Anchor.TopLeft, new Vector2(0, -112), Anchor.Left);
    }

    /// <summary>Prize tag below a step of the run.</summary>
    private sealed class PrizeTag : Panel
    {
        private static readonly PanelStyle _owned = Look.Field with { BorderColor = Look.Good, Cut = Look.Cut };
        private static readonly PanelStyle _wanted = Look.Field with { BorderColor = Look.Gold, Cut = Look.Cut };

        /// <summary>
        /// Side of the square that forms the tip. Standing on its corner, it rises half its
        /// diagonal, about 12.7, above the tag.
        /// </summary>
        private const float TipSize = 18;

        private readonly Label _title = new(Look.Strong with { Size = 21 })
        {
            Anchor = Anchor.TopLeft, Position = new(22, -14), Wraps = false,
        };
        private readonly Label _silver = new(Look.Value) { Wraps = false };
        private readonly Label _cards = new(Look.Value) { Wraps = false };
        private readonly Label _medalName = new(Texts.Medal, Look.Strong with { Size = 22 }) { Wraps = false };
        private readonly Image _medal = new() { Size = new(48), StopsPointer = false };

        public PrizeTag() : base(_wanted) => Children =
        [
            _title,
            new HorizontalLayout
            {
                Anchor = Anchor.BottomEdge, Margins = new(18, 0, 18, 18), Height = 50, Spacing = 10, Align = Anchor.Left, Stretch = false,
                Children =
                [
                    new Image(Icons.Get("silver")) { Size = new(40), StopsPointer = false },
                    _silver,
                    new Image(new("cards/shield")) { Size = new(38, 50), StopsPointer = false },
                    _cards, _medal, _medalName,
                ],
            },
        ];

        /// <summary>Horizontal position of the tip, from the left edge.</summary>
        public float PointsTo { get; set => SetPainted(ref field, value); }

        /// <summary>
        /// Replaces everything the tag shows, so one tag can serve different cups. Without a medal
        /// both its picture and its name are hidden.
        /// </summary>
        public void Show(string title, int silver, int cards, MedalData? medal, bool isOwned)
        {
            Style = isOwned ? _owned : _wanted;
            (_title.Text, _title.Color) = (title, isOwned ? Look.Good : Look.Gold);
            (_silver.Text, _cards.Text, _medal.Picture) = ($"{silver:N0}", $"{cards}", medal?.Sprite);
            _medal.Active = _medalName.Active = medal != null;
        }

        /// <summary>
        /// The tip is painted first so that the panel covers its lower half. PointsTo is kept 36
        /// away from both ends, so in a tag 330 wide the tip stays between 36 and 294 even if the
        /// step lies further out.
        /// </summary>
        protected override void Paint(Painter painter)
        {
            // The tip is a rotated square, half covered by the tag.
            var (tip, half) =
                (new Vector2(
                    Rect.X + Math.Clamp(PointsTo, TipSize * 2, Rect.Width - (TipSize * 2)), Rect.Top), new Vector2(TipSize * 0.3536f));
            // A diagonal line as long as it is thick makes the square: half is 18 × 0.3536, about
            // 6.36 on each axis, so the length is 2 × 6.36 × 1.414, about 18.
            painter.Line(tip - half, tip + half, TipSize, Style.BorderColor);
            base.Paint(painter);
        }
    }

    /// <summary>Background of a cup: a darkened picture of its mode.</summary>
    private sealed class CupPlate() : Panel(Look.MarkedPlate)
    {
        private static readonly PanelStyle _shade = new(Look.Night.Fade(0.3f), Look.Night.Fade(0.85f)) { Cut = Look.Cut };

        public Picture? Photo { get; set => SetPainted(ref field, value); }

        public bool IsGrey { get; set => SetPainted(ref field, value); }

        /// <summary>
        /// Paints from back to front: the plate, the tinted picture, then the shade that keeps
        /// texts readable. Without a picture only the plate is painted.
        /// </summary>
        protected override void Paint(Painter painter)
        {
            base.Paint(painter);
            if (Photo is not { } photo)
                return;
            // Leaves 2 free at the left, right and bottom and 4 at the top, so the plate's edge
            // stays visible around the picture.
            var inner = Rect.Between(new(Rect.X + 2, Rect.Y + 2), new(Rect.Right - 2, Rect.Top - 4));
            painter.PictureInCut(inner, Look.Cut, photo, IsGrey ? new(0.4f, 0.5f, 0.6f) : new(0.8f, 0.8f, 0.8f));
            painter.Panel(inner, _shade);
        }
    }
}
