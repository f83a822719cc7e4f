using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Text;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

public sealed partial class BattleResultsWindow
{
    private const float PanelWidth = 360;

    /// <summary>The plate of rank and level: by itself, with a word on doubling, and with its buttons.</summary>
    private const float ShortProgress = 318;
    private const float ProgressWithNote = 368;
    private const float ProgressWithDoubling = 490;
    private const float TileTop = 122;

    private static readonly TextStyle _headline =
        Look.Title with { Size = 100, Weight = 900, Spacing = 12, Align = TextAlign.Centre, Shadow = new(0, 5) };
    private static readonly TextStyle _scoreStyle = Look.Heading with { Size = 50, Weight = 900, Shadow = new(0, 3) };
    private static readonly PanelStyle _strip = new(Look.Night.Fade(0.86f)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Gold };
    private static readonly PanelStyle _filledStrip = Look.GoldPlate with { Cut = Look.CutSmall, Border = 3, BorderColor = Look.Gold };

    /// <summary>One that can't be taken home is grey.</summary>
    private static readonly CrateDesign _lostCrate = new(new(0x4A5157), new(0x8A9299));

    private readonly ModelView _tank = new() { Size = new(860, 456), Position = new(-170, 68), Yaw = 58, Pitch = 10, StandsBelow = true };
    private readonly ModelView _crate = new() { Size = new(290, 250), Position = new(280, -70), Yaw = 205, Pitch = 14, StandsBelow = true };
    private readonly List<(Widget Tile, Counter Number, Label Vip)> _gains = [];
    private bool _isHurried;
    private Image _ground = null!;
    private Widget _report = null!;
    private Label _title = null!;
    private Label _allies = null!;
    private Label _enemies = null!;
    private readonly BadgeItemUI _warBadge = new(40);
    private readonly Label _warLegion = new(Look.Strong with { Size = 24, Color = Look.Gold, Shadow = new(0, 2) })
    {
        HasMarkup = false, Wraps = false,
    };
    private readonly Label _warKills = new(Look.Value with { Size = 26, Color = Look.Ally }) { Wraps = false };
    private Label _where = null!;
    private HorizontalLayout _war = null!;
    private Widget _teams = null!;
    private Counter _score = null!;
    private Fact[] _facts = null!;
    private Label _silverNote = null!;
    private Panel _vipStrip = null!;
    private Image _badge = null!;
    private Label _rank = null!;
    private Label _nextRank = null!;
    private Panel _progress = null!;
    private Label _countedTwice = null!;
    private ProgressLine _rankLine = null!;
    private ProgressLine _levelLine = null!;
    private Widget _doubling = null!;
    private PriceButton _freeDouble = null!;
    private PriceButton _goldDouble = null!;
    private PriceButton _videoDouble = null!;
    private Panel _crateLabel = null!;
    private Label _crateName = null!;
    private Label _crateNote = null!;
    private Label _crateHelp = null!;
    private Panel _vipOffer = null!;
    private readonly BattleResultPack _dailyPacks = new() { Position = new(350, -12), Active = false };
    private readonly PellixPanel _otherGame = new();
    private Label _vipTitle = null!;
    private Label _vipBonus = null!;
    private Label _vipGold = null!;
    private PriceButton _vipPrice = null!;
    private MainButton _next = null!;
    private SmallButton _home = null!;
    private readonly PiggyBankBattleReward _piggyBank = new() { Position = new(-90, -196) };

    /// <summary>What the silver is for.</summary>
    private readonly NextTankLine _nextTank = new() { Position = new(-180, -202), StopsPointer = false, Active = false };
    private RankUpWindow _promotion = null!;

    protected override void Build()
    {
        Active = false;
        Children =
        [
            _ground = new Image { Size = new(2240, 1260), KeepsShape = false, StopsPointer = false },
            new Image(new("dusk/shade") { PointsAhead = true })
            {
                KeepsShape = false, Size = new(2600, 1500), Alpha = 0.55f, StopsPointer = false,
            },
            _report = new Widget
            {
                Anchor = Anchor.Fill, Children =
                [
                    // What stands there is a picture of its own, and would float without it.
                    new Panel(new PanelStyle(Look.Night.Fade(0.4f)) { Radius = 22, Shadow = 44 })
                    {
                        Position = new(-180, -112), Size = new(600, 44), StopsPointer = false,
                    },
                    // A touch anywhere ends the counting.
                    new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
                    {
                        Anchor = Anchor.Fill, Margins = new(-400), Shines = false, Clicked = Hurry,
                    },
                    _title = new Label(Battle.Texts.BattleOver, _headline) { Anchor = Anchor.Top, Position = new(0, -36), Wraps = false },
                    _teams = new Widget
                    {
                        Anchor = Anchor.Top, Position = new(0, -180), Active = false, Children =
                        [
                            _allies = new Label(_scoreStyle with { Color = Look.Ally })
                            {
                                Pivot = new(1, 0.5f), Position = new(-30, 0), Wraps = false,
                            },
                            new Label(":", _scoreStyle with { Color = Look.Muted }) { Wraps = false },
                            _enemies = new Label(_scoreStyle with { Color = Look.Enemy })
                            {
                                Pivot = new(0, 0.5f), Position = new(30, 0), Wraps = false,
                            },
                        ],
                    },
                    _where = new Label(Look.Caption with { Size = 21, Color = Look.Ink, Align = TextAlign.Centre })
                    {
                        Anchor = Anchor.Top, Position = new(0, -216), Wraps = false,
                    },
                    _war = new HorizontalLayout
                    {
                        Anchor = Anchor.Top, Position = new(0, -246), Height = 40, Spacing = 12, Align = Anchor.Centre,
                        Stretch = false, Active = false,
                        Children =
                        [
                            _warBadge, _warLegion,
                            new Image(Icons.Get("kills")) { Size = new(28), StopsPointer = false },
                            _warKills,
                        ],
                    },
                    _tank, _crate, _nextTank, _piggyBank, MakeCrateLabel(), MakeVipOffer(), _dailyPacks, _otherGame,
                    MakeStats(), MakeProgress(), MakeGains(),
                    _next = new MainButton(Texts.Continue) { Clicked = GoOn },
                    _home = new SmallButton(Texts.Home, Look.Quiet)
                    {
                        Anchor = Anchor.BottomRight, Position = new(-40, 216), Size = new(450, 66), Clicked = () => Continue?.Invoke(),
                    },
                ],
            },
            _promotion = new RankUpWindow { Active = false },
        ];
        Components.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips = { new("Come") { { Curve.Smooth((0, 1.9f), (0.14f, 0.96f), (0.2f, 1)), zoom => _title.Zoom = zoom } } },
        });
    }

    private Panel MakeStats() => new(Look.MarkedPlate)
    {
        Anchor = Anchor.TopLeft, Position = new(40, -262), Size = new(PanelWidth, 490), Children =
        [
            new Label(Texts.Score, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(28, -28) },
            _score = new Counter(Look.Value with { Size = 68, Weight = 800 })
            {
                Anchor = Anchor.TopLeft, Position = new(28, -48), Wraps = false,
            },
            new Divider { Anchor = Anchor.TopEdge, Margins = new(28, 140, 28, 0), Height = 2 },
            new GridLayout
            {
                Anchor = Anchor.Fill, Margins = new(28, 156, 20, 14), CellSize = new(156, 72), Spacing = new(0, 8),
                Columns = 2, Children = _facts =
                [
                    .. new[] { Texts.Kills, Texts.Deaths, Texts.Combos, Texts.OneShot, Texts.Revenges, Texts.PickedUp, Texts.Accuracy, Texts.Distance }.Select(
                        static word => new Fact(word, isNumberFirst: true)),
                ],
            },
        ],
    };

    private Panel MakeProgress() => _progress = new(Look.MarkedPlate)
    {
        Anchor = Anchor.TopRight, Position = new(-40, -262), Size = new(PanelWidth, ShortProgress), Children =
        [
            new Panel(Look.Field)
            {
                Anchor = Anchor.TopLeft, Position = new(28, -28), Size = new(80),
                Children = [_badge = new Image { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false }],
            },
            _rank = new Label(Look.Strong with { Weight = 700 })
            {
                Anchor = Anchor.TopEdge, Margins = new(126, 34, 16, 0), Height = 34, Wraps = false,
            },
            _nextRank = new Label(Look.Small) { Anchor = Anchor.TopEdge, Margins = new(126, 70, 16, 0), Height = 26, Wraps = false },
            _rankLine = new ProgressLine { Anchor = Anchor.TopEdge, Margins = new(28, 82, 28, 0), Height = 92 },
            _levelLine = new ProgressLine { Anchor = Anchor.TopEdge, Margins = new(28, 196, 28, 0), Height = 92 },
            _countedTwice = new Label(Texts.CountedTwice, Look.Strong with { Size = 21, Color = Look.Good })
            {
                Anchor = Anchor.BottomEdge, Margins = new(28, 0, 28, 20), Height = 30, Wraps = false, Active = false,
            },
            _doubling = new Widget
            {
                Anchor = Anchor.BottomEdge, Margins = new(28, 0, 28, 26), Height = 146, Active = false, Children =
                [
                    new Divider { Anchor = Anchor.TopEdge, Height = 2 },
                    new Label(Texts.CountTwice, Look.Caption)
                    {
                        Anchor = Anchor.TopEdge, Margins = new(0, 18, 0, 0), Height = 26, Wraps = false,
                    },
                    new HorizontalLayout
                    {
                        // They are gone before the bars have filled again: the window carries on with that.
                        Anchor = Anchor.BottomEdge, Height = 90, Spacing = 12, Children =
                        [
                            _freeDouble = new PriceButton("", Look.Claim)
                            {
                                Grow = 1, Height = 90, Run = () => this.StartTask(Double(FreeDoubling)),
                            },
                            _goldDouble = new PriceButton("", Look.Premium)
                            {
                                Grow = 1, Height = 90, Run = () => this.StartTask(Double(GoldDoubling)),
                            },
                            _videoDouble = new PriceButton { Grow = 1, Height = 90, Run = () => this.StartTask(DoubleForVideo()) },
                        ],
                    },
                ],
            },
        ],
    };

    private Widget MakeGains()
    {
        return new Widget
        {
            Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(1356, 245), Children =
            [
                Tile("silver-heap", "", 0, 420), Tile("tech-points", Texts.ForThisTank, 435, 220),
                Tile("global-tech-points", Texts.ForEveryTank, 670, 220),
                Tile("gold", Texts.Gold, 905, 218), Tile("fuel", Texts.Fuel, 1138, 218),
                _vipStrip = new Panel(_strip)
                {
                    Anchor = Anchor.BottomEdge, Height = 74, Children =
                    [
                        new Label(Texts.WithVip, Look.Strong with { Size = 21, Color = Look.Gold })
                        {
                            Anchor = Anchor.Left, Position = new(28, 0), Wraps = false,
                        },
                        .. _gains.Select(gain => gain.Vip),
                        new Image(Icons.Get("next"))
                        {
                            Anchor = Anchor.Right, Position = new(-22, 0), Size = new(36), Color = Look.Gold, StopsPointer = false,
                        },
                        new Button(new ButtonStyle(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill, Clicked = PressVip },
                    ],
                },
            ],
        };

        Panel Tile(string icon, string word, float left, float width)
        {
            var isWide = width > 300;
            var number = new Counter(Look.Value with { Size = isWide ? 64 : 46, Weight = 800 })
            {
                Anchor = Anchor.TopLeft, Position = new(isWide ? 140 : 92, isWide ? -24 : -38), Wraps = false,
            };
            var note = new Label(word, Look.Small) { Anchor = Anchor.BottomLeft, Position = new(isWide ? 140 : 24, 20), Wraps = false };
            if (isWide)
                _silverNote = note;
            var tile = new Panel(isWide ? Look.MarkedPlate : Look.Plate)
            {
                Anchor = Anchor.TopLeft, Position = new(left, 0), Size = new(width, 156),
                Children = [new Image(Icons.Get(icon))
                {
                    Anchor = Anchor.TopLeft, Position = new(isWide ? 22 : 16, isWide ? -26 : -32), Size = new(isWide ? 108 : 68),
                    StopsPointer = false,
                }, number, note],
            };
            var vip = new Label(Look.Strong with { Size = 30, Weight = 700, Color = Look.Gold })
            {
                Anchor = Anchor.Left, Position = new(left + (isWide ? 140 : 92), 0), Wraps = false,
            };
            _gains.Add((tile, number, vip));
            return tile;
        }
    }

    private Panel MakeCrateLabel() => _crateLabel = new Panel(
        new PanelStyle(Look.Night.Fade(0.94f)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Gold })
    {
        Pivot = new(0.5f, 0), Position = new(280, 63), Active = false, StopsPointer = false, Children =
        [
            _crateName = new Label(Look.Strong with { Weight = 800, Color = Look.Gold, Align = TextAlign.Centre })
            {
                Anchor = Anchor.TopEdge, Margins = new(8, 10, 8, 0), Height = 34, Wraps = false,
            },
            _crateNote = new Label(Look.Small with { Color = Look.Ink, Align = TextAlign.Centre })
            {
                Anchor = Anchor.TopEdge, Margins = new(8, 48, 8, 0), Height = 26, Wraps = false,
            },
            _crateHelp = new Label(Look.Small with { Align = TextAlign.Centre })
            {
                Anchor = Anchor.TopEdge, Margins = new(12, 78, 12, 0), Height = 52,
            },
        ],
    };

    private Panel MakeVipOffer() => _vipOffer = new Panel(
        new PanelStyle(Look.Night.Fade(0.94f)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Gold })
    {
        Position = new(350, -12), Size = new(PanelWidth, 400), Active = false, Children =
        [
            new Panel(Look.Field)
            {
                Anchor = Anchor.TopLeft, Position = new(28, -28), Size = new(88),
                Children = [new Image(Icons.Get("vip")) { Anchor = Anchor.Fill, Margins = new(12), StopsPointer = false }],
            },
            _vipTitle = new Label(Look.Strong with { Size = 28, Weight = 800, Color = Look.Gold })
            {
                Anchor = Anchor.TopEdge, Margins = new(134, 28, 16, 0), Height = 88,
            },
            Tick(140), _vipBonus = new Label(Look.Strong with { Size = 22 })
            {
                Anchor = Anchor.TopEdge, Margins = new(64, 136, 20, 0), Height = 64,
            },
            Tick(218), _vipGold = new Label(Look.Strong with { Size = 22 })
            {
                Anchor = Anchor.TopEdge, Margins = new(64, 214, 20, 0), Height = 32, Wraps = false,
            },
            _vipPrice = new PriceButton
            {
                Anchor = Anchor.BottomEdge, Margins = new(28, 0, 28, 28), Height = 88, Clicked = () => GetVip?.Invoke(),
            },
        ],
    };

    private static Image Tick(float top) => new(Icons.Get("tick"))
    {
        Anchor = Anchor.TopLeft, Position = new(28, -top), Size = new(24), Color = Look.Good, StopsPointer = false,
    };

    private void ShowStats()
    {
        _score.Value = Score;
        _score.CountUp();
        int[] counts = [_stats.Kills, _stats.Deaths, _stats.Combos, _stats.OneShotKills, _stats.RevengeKills, _stats.TotalPacks];
        // What he did stands out from what didn't happen. Not to be destroyed is a deed, too.
        for (var i = 0; i < counts.Length; i++)
            (_facts[i].Number.Text, _facts[i].Number.Color) = ($"{counts[i]}", counts[i] > 0 ? Look.Ink : i == 1 ? Look.Good : Look.Muted);
        (_facts[6].Number.Text, _facts[7].Number.Text) =
            (Wording.Percent(_stats.Accuracy, "F1"), Players.Texts.Kilometres.GetLocalized($"{_stats.DistanceDriven / 1000:F1}"));
    }

    private void ShowGains()
    {
        var (hasVip, reward) = (App.UserProfile is { HasVip: true }, _reward);
        var (gold, fuel) = (reward.HardCurrency + reward.HardPacks, reward.GasPacks);
        (int Plain, int Vip)[] amounts =
        [
            (reward.SoftCurrency + reward.SoftPacks, reward.SoftCurrencyPremium + reward.SoftPacksPremium),
            (reward.LocalTechPoints, reward.LocalTechPointsPremium),
            (reward.GlobalTechPoints, reward.GlobalTechPointsPremium), (gold, gold), (fuel, fuel),
        ];
        for (var i = 0; i < _gains.Count; i++)
        {
            var (tile, number, vip) = _gains[i];
            number.Value = amounts[i].Plain;
            number.CountUp();
            number.Color = hasVip ? Look.Muted : Look.Ink;
            (vip.Text, vip.Color) = ($"{amounts[i].Vip:N0}", hasVip || amounts[i].Vip > amounts[i].Plain ? Look.Gold : Look.Muted);
            tile.Alpha = 0;
            // From left to right, one after the other.
            After(0.2f + (0.08f * i), () => tile.Alpha = 1);
        }
        _silverNote.Text = Texts.SilverFrom.GetLocalized($"{reward.SoftCurrency:N0}", $"{reward.SoftPacks:N0}");
        _vipStrip.Style = hasVip ? _filledStrip : _strip;
    }

    /// <summary>How far it is to the next rank and level: as it was, and then with what this battle brought.</summary>
    private void ShowProgress(bool isBefore)
    {
        if (App.UserProfile is not { } player)
            return;
        var (rank, next, score) = (player.Rank, App.Ranks.GetNext(player.Rank), player.Stats.Score);
        (_badge.Picture, _rank.Text) = (rank.Sprite, rank.Title);
        _nextRank.Text = next == null ? Texts.HighestRank : Texts.NextRank.GetLocalized(next.Title);
        // All that this battle brought is one number, also when it counts twice.
        var times = isBefore ? _times - 1 : _times;
        _rankLine.Show(isBefore ? score - Score : score, next?.ScoreNeeded ?? score, times * Score);
        var (level, nextLevel, points) = (player.PlayerLevel, player.NextLevel, player.Stats.Battles * PlayerLevelData.PointsOfBattle);
        _levelLine.Title = level.Title;
        _levelLine.Show(
            isBefore ? points - PlayerLevelData.PointsOfBattle : points,
            nextLevel?.BattlesNeeded * PlayerLevelData.PointsOfBattle ?? points,
            times * PlayerLevelData.PointsOfBattle, level.BattlesNeeded * PlayerLevelData.PointsOfBattle);
    }

    /// <summary>It falls beside the tank. Without a place for it, it can't be taken home.</summary>
    private void ShowCrate(UserChestSlots.ChestPrize prize)
    {
        _crate.Model = Host.Get<ModelKit>().MakeCrate(prize.Succeeded ? prize.Chest.Design : _lostCrate);
        var rest = _crate.Position;
        Object.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips =
            {
                new("Fall")
                {
                    { Curve.Smooth(
                        (0, 700), (0.3f, 0), (0.38f, 26), (0.46f, 0)), height => _crate.Position = rest + new Vector2(0, height) },
                },
            },
        });
        (_crateName.Text, _crateNote.Text) = (prize.Chest.Title, prize.Succeeded ? Texts.CrateWaits : Texts.NoRoomForCrate);
        _crateHelp.Text = prize.Succeeded ? "" : App.UserProfile is { HasVip: true } ? Texts.MakeRoomForCrate : Texts.MakeRoomOrGetVip;
        _crateLabel.Size = prize.Succeeded ? new(270, 84) : new(340, 140);
        After(0.5f, () => _crateLabel.Active = true);
    }

    /// <summary>Stands where a crate would: VIP, or for who has it the packs of the day. Without a shop that takes money there is no VIP to
    /// offer.</summary>
    private void ShowVipOffer()
    {
        if (App.UserProfile is { HasVip: true } vip)
        {
            _dailyPacks.Show(vip);
            return;
        }
        var packs = App.Packs.Where(
            static pack => pack is { Category: PackItemData.PackCategory.Subscription
                or PackItemData.PackCategory.SubscriptionFreeTrial, BaseStoreInfo.IapId: not null })
            .OrderBy(static pack => pack.BaseStoreInfo.IapId!.ExpectedPriceTier).Select(static pack => pack.CreatePackItem()).ToList();
        if (packs.Count == 0 || !App.Store.CanMakePayments || App.UserProfile is not { } player)
            return;
        // Neither the dearest nor the shortest.
        var pack = packs[packs.Count / 2];
        _vipTitle.Text = pack.Title;
        _vipBonus.Text = Texts.VipBonus.GetLocalized($"{MathF.Round((player.VipLevel.BattleRewardMultiplier - 1) * 100):0}");
        _vipGold.Text = Texts.VipGold.GetLocalized($"{pack.HardCurrencyReward:N0}");
        _vipPrice.ShowMoney(App.Store.GetPrice(pack.StoreInfo.IapId));
        _vipOffer.Active = true;
    }
}
