using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Attributes of a tank compared to the equipped one, in four rows. Embedded in other windows.</summary>
public sealed class AttributesInfoWindow : Window
{
    private static readonly UIAttrType[] _types = [UIAttrType.Attack, UIAttrType.Armor, UIAttrType.FireSpeed, UIAttrType.Movement];

    private readonly StatRow[] _rows = [.. _types.Select(type => new StatRow(App.CommonLocalizedTexts.AttrKeys.Get(type)))];
    private readonly UIAttributes _most = FindMost();

    internal AttributesInfoWindow() => Children = [new VerticalLayout { Anchor = Anchor.Fill, Children = _rows }];

    /// <summary>Shows a tank as it is or fully upgraded, with the current paint. The marks show its maximum.</summary>
    public void SetupTank(TankData.Item tank, bool isMaxed = false)
    {
        var comparing = Describe(tank, isMaxed);
        Show(
            App.UserProfile?.EquippedTank is { } own ? Describe(own, isMaxed: false) : comparing, comparing, Describe(tank, isMaxed: true));
    }

    /// <summary>Owned tanks are shown with the paint of the equipped one, which they take over when they are equipped.</summary>
    public static UIAttributes Describe(TankData.Item tank, bool isMaxed)
    {
        var worn = App.UserProfile is { EquippedTank: { } own } profile && profile.Inventory.Contains(tank) ? own : null;
        return Of(tank, tank.GetAttributesIn(worn?.EquippedPattern, worn?.EquippedDecal, isMaxed));
    }

    /// <summary>Shows the equipped tank with another pattern or decal.</summary>
    public void SetupCustom(TankCustomsData.Item? custom, BuyButtonWindow.BuyRegionVeding vending)
    {
        if (App.UserProfile is not { EquippedTank: { } own } profile)
            return;
        var attributes = vending == BuyButtonWindow.BuyRegionVeding.Decal
            ? own.GetAttributesIn(profile.EquippedPattern, custom as TankDecalData.Item)
            : own.GetAttributesIn(custom as TankPatternData.Item, profile.EquippedDecal);
        Show(own, Of(own, attributes), null);
    }

    /// <summary>Shows the equipped tank after an upgrade; null shows it as it is.</summary>
    public void SetupUpgrade(TankData.Item.BuyablePartUpgrade? upgrade)
    {
        if (App.UserProfile?.EquippedTank is { } own)
            Show(
                own,
                Of(own, upgrade == null ? own.CurrentAttributes : own.GetAttributesForPartUpgrade(upgrade.PartName, upgrade.Level)),
                null);
    }

    /// <summary>Compares two tanks.</summary>
    public void Show(TankData.Item? own, UIAttributes comparing, UIAttributes? comparingMaxed) =>
        Show(own == null ? comparing : Of(own, own.CurrentAttributes), comparing, comparingMaxed);

    public void Show(UIAttributes current, UIAttributes comparing, UIAttributes? comparingMaxed)
    {
        for (var i = 0; i < _rows.Length; i++)
        {
            var type = _types[i];
            var value = comparing.GetAttributeValue(type);
            _rows[i].Show(
                value, value - current.GetAttributeValue(type), _most.GetAttributeValue(type),
                type switch
                {
                    UIAttrType.FireSpeed => static x => x.ToString("F2"),
                    UIAttrType.Movement => static x => x.ToString("F1"),
                    _ => static x => x.ToString("N0"),
                },
                comparingMaxed?.GetAttributeValue(type) ?? -1);
        }
    }

    private static UIAttributes Of(TankData.Item tank, TankData.Attributes attributes) =>
        UIAttributes.FromTankAttributes(tank.Mass, attributes);

    /// <summary>Finds the values that fill the bars: the best ones up to two tiers above the player's, so that small changes stay
    /// visible.</summary>
    private static UIAttributes FindMost()
    {
        var tier = (App.UserProfile?.MaxTankTier ?? 1) + 2;
        var tanks = GameData.Current.Tanks.Where(tank => tank.Tier <= tier).Select(tank => tank.CreateItem())
            .Select(tank => Of(tank, tank.MaxUpgradedAttributes)).ToList();
        return new(tanks.Max(a => a.Armor), tanks.Max(a => a.Attack), tanks.Max(a => a.FireSpeed), tanks.Max(a => a.Movement));
    }
}
