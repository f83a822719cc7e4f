/*
 * Lays out five reward tiles in a row, with a strip below that repeats each reward as the VIP
 * amount. A tile owns its VIP label but the strip holds it as a child, so the constructor places
 * the tiles and then hands their labels to the strip. Show pairs amounts with tiles by index, lets
 * each tile write its two numbers, and afterwards adds the notes and the strip's style. Pressing
 * the strip raises VipPressed.
 */
using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>The rewards of a battle by type, each with the amount for VIPs below.</summary>
public sealed class BattleGains : Widget
{
    private const float Gap = 15;

    private static readonly PanelStyle _strip = new(Look.Night.Fade(0.86f)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Gold };
    private static readonly PanelStyle _filledStrip = Look.GoldPlate with { Cut = Look.CutSmall, Border = 3, BorderColor = Look.Gold };

    /// <summary>
    /// The order is fixed: Show matches its amounts by index and takes the first tile for silver
    /// and the last for fuel. The first tile's word is empty because Show writes its note.
    /// </summary>
    private readonly Tile[] _tiles =
    [
        new("silver-heap", "", 420, isMain: true), new("tech-points", Garage.Texts.Tech, 220),
        new("global-tech-points", Texts.TechForAll, 220), new("gold", Texts.Gold, 218), new("fuel", Texts.Fuel, 218),
    ];
    private readonly Panel _vipStrip = new(_strip) { Anchor = Anchor.BottomEdge, Height = 74 };

    public BattleGains()
    {
        // Running left edge: the widths 420, 220, 220, 218 and 218 with gaps of 15 put the tiles
        // at 0, 435, 670, 905 and 1138, so the row ends at 1356.
        var left = 0f;
        foreach (var tile in _tiles)
        {
            tile.Left = left;
            left += tile.Size.X + Gap;
        }
        _vipStrip.Children =
        [
            new Label(Texts.WithVip, Look.Strong with { Size = 21, Color = Look.Gold })
            {
                Anchor = Anchor.Left, Position = new(28, 0), Wraps = false,
            },
            .. _tiles.Select(static tile => tile.Vip),
            new Image(Icons.Get("next"))
            {
                Anchor = Anchor.Right, Position = new(-22, 0), Size = new(36), Color = Look.Gold, StopsPointer = false,
            },
            new Button(new ButtonStyle(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill, Clicked = () => VipPressed?.Invoke() },
        ];
        Children = [.. _tiles, _vipStrip];
    }

    /// <summary>Called when the strip with the VIP amounts is pressed.</summary>
    public Action? VipPressed { get; set; }

    public void Show(EndGameReward reward, bool hasVip)
    {
        var (gold, fuel) = (reward.HardCurrency + reward.HardPacks, reward.GasPacks);
        (int Plain, int Vip)[] amounts =
        [
            (reward.GetSilver(hasVip: false), reward.GetSilver(hasVip: true)),
            (reward.GetTechPoints(hasVip: false), reward.GetTechPoints(hasVip: true)),
            (reward.GlobalTechPoints, reward.GlobalTechPointsPremium), (gold, gold), (fuel, fuel),
        ];
        for (var i = 0; i < _tiles.Length; i++)
        {
            // Declared inside the loop, so each delayed call keeps its own tile; the delays run
            // from 0.2 for the first to 0.52 for the fifth.
            var tile = _tiles[i];
            tile.Show(amounts[i].Plain, amounts[i].Vip, hasVip);
            tile.Alpha = 0;
            // The tiles appear from left to right.
            After(0.2f + (0.08f * i), () => tile.Alpha = 1);
        }
        // For VIPs the main numbers are greyed out: they are the amounts without VIP.
        _tiles[0].Note.Text = hasVip
            ? Texts.WithoutVip
            : Texts.SilverFrom.GetLocalized($"{reward.SoftCurrency:N0}", $"{reward.SoftPacks:N0}");
        // The texts appended below don't pile up on a second call, since tile.Show and the note
        // above have just replaced both of them.
        if (reward.SoftPacks > 0)
        {
            // The silver of the pickups is listed separately with VIP, too.
            _tiles[0].Vip.Text += $"   <size=20>{reward.SoftCurrencyPremium:N0} + {reward.SoftPacksPremium:N0}</size>";
            if (hasVip)
                _tiles[0].Note.Text += $" · {reward.SoftCurrency:N0} + {reward.SoftPacks:N0}";
        }
        _tiles[^1].Note.Text = reward.IsFuelLost ? Ui.Texts.IsFull.GetLocalized(Texts.Fuel.GetLocalized()) : Texts.Fuel;
        _vipStrip.Style = hasVip ? _filledStrip : _strip;
    }

    /// <summary>One type of reward; the amount for VIPs is shown in the strip below.</summary>
    private sealed class Tile : Panel
    {
        private readonly float _indent;
        private readonly Counter _number;

        public Tile(string icon, string word, float width, bool isMain = false) : base(isMain ? Look.MarkedPlate : Look.Plate)
        {
            (Anchor, Size, _indent) = (Anchor.TopLeft, new(width, 156), isMain ? 140 : 92);
            Children =
            [
                new Image(Icons.Get(icon))
                {
                    Anchor = Anchor.TopLeft, Position = isMain ? new(22, -26) : new(16, -32), Size = new(isMain ? 108 : 68),
                    StopsPointer = false,
                },
                _number = new Counter(Look.Value with { Size = isMain ? 64 : 46, Weight = 800 })
                {
                    Anchor = Anchor.TopLeft, Position = new(_indent, isMain ? -24 : -38), Wraps = false,
                },
                Note = new Label(word, Look.Small)
                {
                    Anchor = Anchor.BottomEdge, Margins = new(isMain ? _indent : 24, 0, 12, 20), Height = 28, Wraps = false,
                },
            ];
        }

        public Label Note { get; }

        public Label Vip { get; } = new(Look.Strong with { Size = 30, Weight = 700, Color = Look.Gold })
        {
            Anchor = Anchor.Left, Wraps = false,
        };

        /// <summary>
        /// Moves the tile and its VIP label together, because the label lies in the strip and
        /// doesn't follow the tile. A narrow tile at 435 gets its label at 435 + 92 = 527, in line
        /// with its number.
        /// </summary>
        public float Left
        {
            set => (Position, Vip.Position) = (new(value, 0), new(value + _indent, 0));
        }

        /// <summary>
        /// Without VIP, a VIP amount equal to the plain one is muted, as for gold and fuel, where
        /// the caller passes the same amount twice; with VIP it is gold in any case.
        /// </summary>
        public void Show(int plain, int vip, bool hasVip)
        {
            _number.Value = plain;
            _number.CountUp();
            _number.Color = hasVip ? Look.Muted : Look.Ink;
            (Vip.Text, Vip.Color) = ($"{vip:N0}", hasVip || vip > plain ? Look.Gold : Look.Muted);
        }
    }
}
