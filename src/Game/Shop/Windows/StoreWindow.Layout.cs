/*
 * Lays out the store window: a tab bar with five pages of packs, the purse in the frame, and a
 * button for free gold that lies over the pages. Build creates the tabs from the shelves and sets
 * what happens when the player changes the tab.
 */
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui.Widgets;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Shop.Windows;

public sealed partial class StoreWindow
{
    /// <summary>
    /// Build takes the shelves by index: 0 gold, 1 silver, 2 VIP, 3 crates, 4 ammo. A shelf
    /// inserted in between would shift the later ones to wrong tabs.
    /// </summary>
    private readonly PackagesShelf[] _shelves =
    [
        new(PackCategory.HardCurrency, PackCategory.DailyHardCurrency), new(PackCategory.SoftCurrency),
        new(PackCategory.Subscription, PackCategory.SubscriptionFreeTrial, PackCategory.Premium), new(PackCategory.ChestPack) { Last = new BattlePackListItem() }, new(PackCategory.Ammo),
    ];

    private readonly PriceButton _freeGold = new("", Look.Claim) { Anchor = Anchor.TopRight, Position = new(-40, -130), Size = new(250, 72) };
    private readonly VipTerms _vipTerms = new();
    /// <summary>
    /// Null until Build has run.
    /// </summary>
    private TabBar _tabs = null!;

    protected override void Build()
    {
        _freeGold.Run = _freeGoldOffer.Watch;
        _tabs = new TabBar(new(Texts.TabGold, _shelves[0]), new(Texts.TabSilver, _shelves[1]), new(Texts.TabVip, new Widget { Anchor = Anchor.Fill, Children = [_shelves[2], _vipTerms] }), new(Texts.TabCrates, _shelves[3]), new(Texts.TabAmmo, _shelves[4]));
        _tabs.Changed = _ =>
        {
            ShowFreeGold();
            // The free gold button is updated even without a profile, but news can be told only
            // for one.
            if (App.UserProfile is { } profile)
                ShowNews(profile);
        };
        (_tabs.Anchor, _tabs.Position) = (Anchor.Top, new(0, -130));
        Children =
        [
            new ScreenFrame(this, Texts.Store, Purse.Fuel, Purse.Silver, Purse.Gold),
            _tabs, _freeGold,
            new Widget { Anchor = Anchor.Fill, Margins = new(40, 220, 40, 40), Children = [_tabs.Pages] },
        ];
    }
}
