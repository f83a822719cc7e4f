/*
 * Keeps one part of the equipped tank selected and shows its upgrade. Clicks, Show and the public
 * ShowPart lead to Select, which stores the index and calls the private ShowPart; Refresh updates
 * the cards first and then calls it too. Without an equipped tank nothing is drawn, but Select
 * still remembers the index.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage.Windows;

/// <summary>Upgrades for the parts of the equipped tank.</summary>
public sealed partial class UpgradeListWindow : StageWindow
{
    private int _currentUpgrade;

    /// <summary>The selected part.</summary>
    public TankData.PartName Part => _parts[_currentUpgrade].Part;

    public override void Show()
    {
        base.Show();
        if (App.UserProfile is not { EquippedTank: { } tank } profile)
            return;
        // Opens on a part of this tank that has an order. FindIndex gives -1 when there is none,
        // and then the previous selection stays; with several orders the leftmost card wins.
        var ordered = _parts.FindIndex(part => profile.Orders.Any(order =>
            order.Buyable is TankData.Item.BuyablePartUpgrade upgrade && upgrade.Tank == tank && upgrade.PartName == part.Part));
        Select(ordered >= 0 ? ordered : _currentUpgrade);
    }

    /// <summary>Selects a part.</summary>
    public void ShowPart(TankData.PartName part) => Select(_parts.FindIndex(card => card.Part == part));

    protected override void Refresh(LocalProfile profile)
    {
        if (profile.EquippedTank is not { } tank)
            return;
        _bar.ShowSubject(tank.Title, $"{Texts.Tier.GetLocalized($"{tank.Tier}")} · {tank.Data.Kind}");
        // Has to run before ShowPart, which takes the upgrade from the card and would otherwise
        // show the old one.
        foreach (var part in _parts)
            part.RefreshItem(profile, tank);
        ShowPart(tank);
    }

    /// <summary>Flashes the upgraded part.</summary>
    private void Celebrate(Store.Order order)
    {
        if (order.State == Store.OrderState.Claimed)
            Garage?.FlashPart();
    }

    private void Select(int index)
    {
        _currentUpgrade = index;
        if (App.UserProfile?.EquippedTank is { } tank)
            ShowPart(tank);
    }

    private void ShowPart(TankData.Item tank)
    {
        var current = _parts[_currentUpgrade];
        foreach (var part in _parts)
            part.Selected(part == current);
        // The stored level counts from zero: a stored 3 is shown as 4, with 5 as the next level.
        var (level, upgrade) = (tank.PartsUpgrades[current.Part] + 1, current.BuyableUpgrade);
        _part.Text = tank.Parts[current.Part].Title;
        _level.Text = (upgrade == null ? Texts.LastLevel : Texts.Level).GetLocalized($"{level}");
        _next.Active = upgrade != null;
        _nextLevel.Text = $"{level + 1}";
        Attributes.SetupUpgrade(upgrade);
        _gain.Text = upgrade == null ? "" : BattleGain.Describe(tank, upgrade);
        BuyRegion.Setup(upgrade, null, BuyButtonWindow.BuyRegionVeding.Upgrade);
        Garage?.SelectUpgrade(current.Part);
    }
}
