using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>What a tank can do and what would change, in four rows beside the tank in use. It is a part of other windows.</summary>
public sealed class AttributesInfoWindow : Window
{
    private static readonly UIAttrType[] _types = [UIAttrType.Attack, UIAttrType.Armor, UIAttrType.FireSpeed, UIAttrType.Movement];

    private readonly StatRow[] _rows = [.. _types.Select(type => new StatRow(App.CommonLocalizedTexts.AttrKeys.Get(type)))];
    private readonly UIAttributes _most = FindMost();

    internal AttributesInfoWindow() => Children = [new VerticalLayout { Anchor = Anchor.Fill, Children = _rows }];

    /// <summary>A tank, as it is or with every part upgraded, in the paint that the player drives in; the marks tell what it can
    /// become.</summary>
    public void SetupTank(TankData.Item tank, bool isMaxed = false)
    {
        var comparing = Describe(tank, isMaxed);
        Show(
            App.UserProfile?.EquippedTank is { } own ? Describe(own, isMaxed: false) : comparing, comparing, Describe(tank, isMaxed: true));
    }

    /// <summary>The player's own tanks wear what he drives in now, as they do when he takes them.</summary>
    public static UIAttributes Describe(TankData.Item tank, bool isMaxed)
    {
        var worn = App.UserProfile is { EquippedTank: { } own } profile && profile.Inventory.Contains(tank) ? own : null;
        return Of(tank, tank.GetAttributesIn(worn?.EquippedPattern, worn?.EquippedDecal, isMaxed));
    }

    /// <summary>The tank in use, with a pattern or decal in the place of the one that it wears.</summary>
    public void SetupCustom(TankCustomsData.Item? custom, BuyButtonWindow.BuyRegionVeding vending)
    {
        if (App.UserProfile is not { EquippedTank: { } own } profile)
            return;
        var attributes = vending == BuyButtonWindow.BuyRegionVeding.Decal
            ? own.GetAttributesIn(profile.EquippedPattern, custom as TankDecalData.Item)
            : own.GetAttributesIn(custom as TankPatternData.Item, profile.EquippedDecal);
        Show(own, Of(own, attributes), null);
    }

    /// <summary>The tank in use after an upgrade; without one as it is.</summary>
    public void SetupUpgrade(TankData.Item.BuyablePartUpgrade? upgrade)
    {
        if (App.UserProfile?.EquippedTank is { } own)
            Show(
                own,
                Of(own, upgrade == null ? own.CurrentAttributes : own.GetAttributesForPartUpgrade(upgrade.PartName, upgrade.Level)),
                null);
    }

    /// <summary>One tank beside another.</summary>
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

    /// <summary>What fills the bars: the best that the player can get within two tiers. So also small steps are seen.</summary>
    private static UIAttributes FindMost()
    {
        var tier = (App.UserProfile?.MaxTankTier ?? 1) + 2;
        var tanks = GameData.Current.Tanks.Where(tank => tank.Tier <= tier).Select(tank => tank.CreateItem())
            .Select(tank => Of(tank, tank.MaxUpgradedAttributes)).ToList();
        return new(tanks.Max(a => a.Armor), tanks.Max(a => a.Attack), tanks.Max(a => a.FireSpeed), tanks.Max(a => a.Movement));
    }
}
