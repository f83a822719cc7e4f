using Duskroll.Events;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

[HomePart(HomeEdge.Bottom, 10)]
public sealed class TanksButton() : HomeButton("tanks", Texts.Tanks)
{
    protected override float Discount => App.ActivityData is { tankDiscountActivity: { } sale } activity && activity.IsTankDiscountActivity("") ? 1 - sale.discount : 0;

    protected override void Open(ScreenManager menus) => menus.OpenTanks();

    protected override void Refresh(LocalProfile profile) => Icon = profile.EquippedTank?.Data.Thumbnail ?? Icon;
}

[HomePart(HomeEdge.Bottom, 20)]
public sealed class UpgradeButton() : HomeButton("upgrade", Texts.Upgrade)
{
    /// Less silver for a part counts before less gold for having it at once.
    protected override float Discount => App.UserProfile?.EquippedTank is not { Tier: var tier } || App.ActivityData is not { } activity ? 0
        : activity.IsUpgradeSoftDiscountActivity(tier) ? 1 - activity.upgradeSoftDiscountActivity!.discount
        : activity.IsUpgradeDiscountActivity(tier) ? 1 - activity.upgradeDiscountActivity!.discount
        : 0;

    protected override void Open(ScreenManager menus) => menus.OpenUpgrades();
}

[HomePart(HomeEdge.Bottom, 30)]
public sealed class PaintButton() : HomeButton("paint", Texts.Paint)
{
    public override bool IsThere => App.UserProfile is { UnlockedCustoms: true };

    protected override float Discount =>
        App.ActivityData is { customItemDiscountActivity: { } sale } activity && activity.IsCustomItemDiscountActivity("") ? 1 - sale.discount : 0;

    protected override void Open(ScreenManager menus) => menus.OpenCustoms();
}

[HomePart(HomeEdge.Bottom, 40)]
public sealed class TechButton() : HomeButton("tech", Texts.Tech)
{
    protected override void Open(ScreenManager menus) => menus.OpenTechTree();
}
