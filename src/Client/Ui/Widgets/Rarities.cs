using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Colours and backgrounds of the rarities.</summary>
public static class Rarities
{
    private static readonly Color _rare = new(0x30A0E0);

    private static readonly PanelStyle[] _plates =
    [
        Look.Plate,
        new(new(0x1B3647), new(0x12222E)) { Cut = Look.Cut, Border = 2, BorderColor = _rare },
        Look.GoldPlate with { BorderColor = Look.Gold },
    ];

    extension(PowerUpCardData.Rarity rarity)
    {
        public Color Color =>
            rarity switch { PowerUpCardData.Rarity.Rare => _rare, PowerUpCardData.Rarity.Legendary => Look.Gold, _ => Look.Muted };
    }

    /// <summary>Background for a rarity number of a reward bundle; null for unknown ones.</summary>
    public static PanelStyle? GetPlate(int rarity) => rarity >= 0 && rarity < _plates.Length ? _plates[rarity] : null;
}
