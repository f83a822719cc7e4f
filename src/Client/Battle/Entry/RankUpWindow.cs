/*
 * Fills a window with a player's promotion and holds the calling routine until Continue is
 * pressed. The two public Celebrate methods turn a rank or a player level into the same texts,
 * pictures and Opened records, and the private Celebrate writes them into the widgets that Build
 * has made. Making the window active starts the clip of the two badges, while timers reveal the
 * unlocked items one after another. Celebrate must be run as a routine, as calling it alone shows
 * nothing.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.View;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>Celebrates a new rank or level: the old and the new badge, the reward, and what is unlocked.</summary>
public sealed class RankUpWindow : Widget
{
    /// <summary>
    /// Counted after items without a picture are dropped. Seven cells of CellWidth with six gaps
    /// take 7 * 190 + 6 * 15 = 1420, which fits into MaxWidth.
    /// </summary>
    private const int MaxUnlocks = 7;
    private const float Gap = 15;
    private const float CellWidth = 190;
    private const float TankWidth = 284;
    private const float MaxWidth = 1800;
    private const float OldPlace = -340;
    /// <summary>
    /// Celebrate uses it as the top margin and, negated, as the bottom margin, so the block moves
    /// down without changing its height.
    /// </summary>
    private const float MiddleDrop = 120;

    /// <summary>Seconds until the first unlocked item appears, and between two items.</summary>
    private const float UnlocksBegin = 1;
    /// <summary>
    /// The last of seven items appears after 1 + 6 * 0.14 = 1.84 seconds.
    /// </summary>
    private const float UnlockPause = 0.14f;

    private static readonly TextStyle _headline =
        Look.Title with { Size = 84, Weight = 900, Spacing = 6, Color = Look.Gold, Align = TextAlign.Centre, Shadow = new(0, 4) };
    /// <summary>
    /// The flash in Build has the same cut, so that its corners cover those of this plate; change
    /// both together.
    /// </summary>
    private static readonly PanelStyle _plate = new(Look.Raised, Look.Night)
    {
        Cut = Look.CutLarge + 14, Border = 5, BorderColor = Look.Gold, Shadow = 40,
    };

    private readonly RowList<UnlockCell> _unlocks = new(
        () => new UnlockCell(),
        new HorizontalLayout { Spacing = Gap, Align = Anchor.Centre, Stretch = false });
    /// <summary>
    /// This and the other widgets below are null until Build has run, and Celebrate writes to them
    /// without a check.
    /// </summary>
    private Label _title = null!;
    private Label _oldName = null!;
    private Label _newName = null!;
    private Image _oldBadge = null!;
    private Image _newBadge = null!;
    /// <summary>
    /// The numbers share their places with the badges. Levels fill them and pass no badges, while
    /// ranks pass empty texts here.
    /// </summary>
    private Label _oldNumber = null!;
    private Label _newNumber = null!;
    private Widget _promoted = null!;
    private Widget _old = null!;
    private Widget _new = null!;
    private Label _gold = null!;
    private Label _nowOpen = null!;
    private Panel _flash = null!;
    /// <summary>
    /// Set by the Continue button and polled by Celebrate, which resets it first so that the click
    /// for one promotion can't close the next.
    /// </summary>
    private bool _isSeen;

    /// <summary>Shows a new rank until the player continues.</summary>
    public IEnumerator Celebrate(RankData? before, RankData rank) => Celebrate(
        Texts.Promoted, before?.Title, rank.Title, before?.Sprite, rank.Sprite, "", "", rank.HardCurrencyReward,
        from item in App.AllRankUnlockablesDatas
        where item.UnlockedRank == rank
        orderby item is TankData descending
        select new Opened((item as IThumbnail)?.Thumbnail, (item as ITitled)?.Title ?? "", item is TankData, DescribeNeeds(item)),
        Texts.NowOpen);

    /// <summary>Higher levels unlock nothing; their gift is handed over at home.</summary>
    public IEnumerator Celebrate(PlayerLevelData? before, PlayerLevelData level)
    {
        // Decides both the list and its caption. Without a gift the cells come from LevelOpening.
        // With one they show its contents, and as the third argument of Opened is IsTank, a gift
        // with any duroz gives all its cells the tank width, not just one.
        var gift = LevelGifts.Of(level)?.rewards;
        return Celebrate(
            Texts.LevelUp, before?.Title, level.Title, null, null, $"{before?.Level}", $"{level.Level}", level.HardCurrencyReward,
            gift == null ? LevelOpening.Of(level).Select(static item => new Opened(item.Picture, item.Name))
                : BundleItem.Of(gift).Select(item => new Opened(item.Picture, item.Name, gift.duroz.Count > 0)),
            gift == null ? Texts.NowOpen : Texts.CrateWaits);
    }

    protected override void Build()
    {
        (Anchor, StopsPointer) = (Anchor.Fill, true);
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.7f))) { Anchor = Anchor.Fill, Margins = new(-400) },
            new Rays { Position = new(0, 200), Size = new(4000) },
            _title = new Label(_headline) { Anchor = Anchor.Top, Position = new(0, -50), Wraps = false },
            _promoted = new Widget
            {
                Anchor = Anchor.Fill, Children =
                [
                    _old = new Widget
                    {
                        Position = new(OldPlace, 190), Size = new(260, 190), Children =
                        [
                            new Panel(Look.Field)
                            {
                                Anchor = Anchor.Top, Size = new(118),
                                Children =
                                [
                                    _oldBadge = new Image { Anchor = Anchor.Fill, StopsPointer = false },
                                    _oldNumber = new Label(Look.Value with { Size = 64, Weight = 900, Color = Look.Muted })
                                    {
                                        Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
                                    },
                                ],
                            },
                            _oldName = new Label(Look.Small with { Align = TextAlign.Centre })
                            {
                                Anchor = Anchor.BottomEdge, Height = 40, Wraps = false,
                            },
                            new Chevrons { Anchor = Anchor.Right, Position = new(58, 36) },
                        ],
                    },
                    _new = new Panel(_plate)
                    {
                        Position = new(0, 198), Size = new(296), Children =
                        [
                            _newBadge = new Image { Anchor = Anchor.Fill, Margins = new(5), StopsPointer = false },
                            _newNumber = new Label(Look.Value with { Size = 160, Weight = 900, Color = Look.AmberLight })
                            {
                                Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
                            },
                            _flash = new Panel(new PanelStyle(Look.Ink) { Cut = Look.CutLarge + 14 })
                            {
                                Anchor = Anchor.Fill, StopsPointer = false, Alpha = 0,
                            },
                        ],
                    },
                    new HorizontalLayout
                    {
                        Position = new(350, 190), Spacing = 12, Stretch = false, Align = Anchor.Centre,
                        Children =
                        [
                            new Image(Icons.Get("gold")) { Size = new(100), StopsPointer = false },
                            _gold = new Label(Look.Value with { Size = 66, Weight = 800 }) { Wraps = false },
                        ],
                    },
                    new Label(Texts.Gold, Look.Strong with { Size = 21, Color = Look.Muted, Align = TextAlign.Centre })
                    {
                        Position = new(290, 118), Wraps = false,
                    },
                    _newName = new Label(Look.Title with { Size = 54, Weight = 900, Align = TextAlign.Centre })
                    {
                        Position = new(0, -12), Wraps = false,
                    },
                ],
            },
            _nowOpen = new Label(Texts.NowOpen, Look.Caption with { Size = 20, Align = TextAlign.Centre })
            {
                Position = new(0, -94), Wraps = false,
            },
            Place(_unlocks),
            new MainButton(Texts.Continue) { IsInMiddle = true, Clicked = () => _isSeen = true },
        ];
        // Starts when Celebrate makes the window active. The old badge waits enlarged in the
        // middle until 0.35, then shrinks from 2.2 to 1 while moving to OldPlace, where it arrives
        // at 0.7. The new one stays invisible until 0.5, so the two hardly overlap; it drops from
        // 2.4 to slightly below full size at 0.7 and settles at 0.8. The flash peaks at that same
        // 0.7 to mark the landing, so these keys must be moved together.
        Components.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips =
            {
                new("Come")
                {
                    // The old badge moves aside, and the new one lands in its place.
                    { Curve.Smooth((0, 0), (0.35f, 0), (0.7f, 1)), way =>
                        (_old.Position, _old.Zoom) = (new(OldPlace * way, 190), 2.2f - (1.2f * way)) },
                    { Curve.Smooth((0, 0), (0.5f, 0), (0.55f, 1)), alpha => _new.Alpha = alpha },
                    { Curve.Smooth((0, 2.4f), (0.5f, 2.4f), (0.7f, 0.94f), (0.8f, 1)), zoom => _new.Zoom = zoom },
                    { Curve.Smooth((0, 0), (0.68f, 0), (0.7f, 0.85f), (1.1f, 0)), alpha => _flash.Alpha = alpha },
                    { Curve.Ease(0, 1, 0.25f), alpha => Alpha = alpha },
                },
            },
        });
    }

    /// <summary>Some things need more than the new rank: a level for paint, VIP or a medal for a tank. Returns what the player lacks, or an
    /// empty text.</summary>
    private static string DescribeNeeds(RankData.IUnlockable item) => (item, App.UserProfile) switch
    {
        (TankCustomsData, { UnlockedCustoms: false, Data.CustomUnlockLevel: { } level }) => Texts.FromLevel.GetLocalized(level.Title),
        (TankData { RequiresPremium: true }, { HasVip: false }) => Texts.WithVip,
        (TankData tank, { } player) when tank.MedalsRequirements.Find(medal => !player.HasMedalRequirements([medal])) is { } medal =>
            Garage.Texts.Needs.GetLocalized(medal.Title),
        _ => "",
    };

    /// <summary>
    /// Returns the list it was given, so that Build can set the place of a readonly field's object
    /// in the middle of its Children expression.
    /// </summary>
    private static RowList<UnlockCell> Place(RowList<UnlockCell> cells)
    {
        (cells.Position, cells.Size) = (new(0, -225), new(MaxWidth, 210));
        return cells;
    }

    /// <summary>
    /// As an iterator, it runs its body only once the routine is stepped. The rank query is lazy as
    /// well, so the unlocked items and what the player lacks for them are worked out when the
    /// window opens, not when Celebrate is called.
    /// </summary>
    private IEnumerator Celebrate(
        string title, string? oldName, string newName, Picture? oldBadge, Picture? newBadge, string oldNumber, string newNumber, int gold,
        IEnumerable<Opened> opened, string opening)
    {
        (_title.Text, _oldName.Text, _newName.Text) = (title, oldName ?? "", newName);
        (_oldNumber.Text, _newNumber.Text) = (oldNumber, newNumber);
        // As a background the badge gets the cut corners of its plate.
        (_oldBadge.Picture, _newBadge.Picture) = (oldBadge?.AsGround(), newBadge?.AsGround());
        (_old.Active, _oldBadge.Active, _newBadge.Active) = (oldName != null, oldBadge != null, newBadge != null);
        _gold.Text = $"+{gold}";
        // Filtering comes before the limit, so items without a picture take up no place. The rank
        // query puts tanks first, so other items are cut first. The list is made once here because
        // it is counted and shown several times below.
        var cells = opened.Where(static item => item.Picture != null).Take(MaxUnlocks).ToList();
        (_nowOpen.Text, _nowOpen.Active) = (opening, cells.Count > 0);
        // Centred when nothing is unlocked.
        _promoted.Margins = cells.Count > 0 ? default : new(0, MiddleDrop, 0, -MiddleDrop);
        // Tanks get wider cells, as wide as their number allows.
        var tanks = cells.Count(static item => item.IsTank);
        // The other cells and their gaps are taken off first, and the tanks share the rest. With
        // five tanks and two others, (1800 - 2 * 205) / 5 - 15 = 263, below the limit of 284; with
        // three tanks and four others the share is about 312, so 284 is used. Without tanks the
        // divisor becomes 1 and the result isn't used.
        var tankWidth = MathF.Min(TankWidth, ((MaxWidth - ((cells.Count - tanks) * (CellWidth + Gap))) / Math.Max(1, tanks)) - Gap);
        _unlocks.Show(cells, (cell, item) =>
        {
            cell.Width = item.IsTank ? tankWidth : CellWidth;
            cell.Show(item.Picture, item.Name, item.Later);
        });
        (_isSeen, Active) = (false, true);
        // The cells keep their places in the row from the start and are only transparent, so the
        // row doesn't shift as they appear.
        for (var i = 0; i < _unlocks.Count; i++)
        {
            // Declared inside the loop, so each delayed callback holds its own cell.
            var cell = _unlocks[i];
            cell.Alpha = 0;
            After(UnlocksBegin + (UnlockPause * i), () => cell.Alpha = 1);
        }
        Host.Scenes.Find<BattleAudio>()?.PlayPromotion();
        // The caller's routine goes on only after the click, so several promotions can be shown in
        // turn.
        yield return Wait.Until(() => _isSeen);
        Active = false;
    }

    /// <summary>
    /// One cell's content, whether it comes from a rank, a level or a gift. Without a picture it is
    /// left out; IsTank only chooses the width, and Later is the text on what the player still
    /// lacks.
    /// </summary>
    private sealed record Opened(Picture? Picture, string Name, bool IsTank = false, string Later = "");

    /// <summary>One unlocked item.</summary>
    private sealed class UnlockCell : Panel
    {
        /// <summary>
        /// The bottom margin of 54 keeps the picture clear of the name, which takes up 14 + 30 = 44
        /// from the lower edge.
        /// </summary>
        private readonly Image _picture = new() { Anchor = Anchor.Fill, Margins = new(14, 14, 14, 54), StopsPointer = false };
        private readonly Label _name = new(Look.Strong with { Size = 20, Align = TextAlign.Centre })
        {
            Anchor = Anchor.BottomEdge, Margins = new(8, 0, 8, 14), Height = 30, Wraps = false,
        };

        private readonly Label _later = new(
            Look.Strong with { Size = 18, Weight = 700, Color = Look.Amber, Outline = 2, OutlineColor = Look.Night })
        {
            Anchor = Anchor.TopEdge, Margins = new(12, 10, 8, 0), Height = 28, Wraps = false,
        };

        public UnlockCell() : base(Look.Plate)
        {
            // The height fits into the 210 of the row; Celebrate replaces the width for each item.
            Size = new(CellWidth, 206);
            Children = [_picture, _name, _later];
        }

        public void Show(Picture? picture, string name, string later) =>
            (_picture.Picture, _name.Text, _later.Text) = (picture, name, later);
    }
}
