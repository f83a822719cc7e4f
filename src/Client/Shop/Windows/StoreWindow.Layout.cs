/*
 * Builds the store's widgets once, and the other half of the class fills them. Build makes one
 * shelf per group of pack categories and a tab for each shelf, then adds a last tab for cards,
 * which has no shelf. Refresh and ShowNews walk shelves and tabs with the same index, and treat
 * the first category of a shelf as the identity of its tab.
 */
using Duskroll.Crates.Shops.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui.Widgets;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Shop.Windows;

public sealed partial class StoreWindow
{
    private readonly FreeGoldCard _freeGold = new();
    private readonly VipTerms _vipTerms = new();
    private ScreenFrame _frame = null!;
    private PackagesShelf[] _shelves = null!;
    private TabBar _tabs = null!;

    protected override void Build()
    {
        // The order must match the tabs below. With five shelves, the cards tab has index 5, which
        // OpenCards and Refresh take from _shelves.Length.
        _shelves =
        [
            new(PackCategory.HardCurrency, PackCategory.DailyHardCurrency) { Last = _freeGold, IsLastThere = static () => HasFreeGold },
            new(PackCategory.SoftCurrency),
            new(PackCategory.Subscription, PackCategory.SubscriptionFreeTrial, PackCategory.Premium),
            new(PackCategory.ChestPack)
            {
                Last = new BattlePackListItem(), LastCells = 2, IsLastThere = static () => BattlePackListItem.IsThere,
            },
            new(PackCategory.Ammo),
        ];
        _tabs = new TabBar(
            new(Texts.TabGold, _shelves[0]), new(Texts.TabSilver, _shelves[1]),
            new(Texts.TabVip, new Widget { Anchor = Anchor.Fill, Children = [_shelves[2], _vipTerms] }),
            new(Texts.TabCrates, _shelves[3]), new(Texts.TabAmmo, _shelves[4]), new(Texts.TabCards, new PowerupShopStore()));
        _tabs.Changed = _ =>
        {
            // Without a profile there are no badges to clear or update.
            if (App.UserProfile is { } profile)
                ShowNews(profile);
        };
        (_tabs.Anchor, _tabs.Position) = (Anchor.Top, new(0, -130));
        Children =
        [
            _frame = new ScreenFrame(this, Texts.Store, Purse.Fuel, Purse.Silver, Purse.Gold),
            _tabs,
            new Widget { Anchor = Anchor.Fill, Margins = new(40, 220, 40, 40), Children = [_tabs.Pages] },
        ];
    }
}
