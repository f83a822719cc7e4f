using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

[HomePart(HomeEdge.Bottom, 10)]
public sealed class TanksButton() : HomeButton("tanks", Texts.Tanks)
{
    protected override void Open(ScreenManager menus) => menus.OpenTanks();
}

[HomePart(HomeEdge.Bottom, 20)]
public sealed class UpgradeButton() : HomeButton("upgrade", Texts.Upgrade)
{
    protected override void Open(ScreenManager menus) => menus.OpenUpgrades();
}
