using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Tests.Shop;

/// <summary>Offers for players who can't afford something, and buying ammo where it is missing.</summary>
public sealed class MissingMoneyTests : WindowTest
{
    /// <summary>Packs are sorted by price, the most expensive first, as in the store.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void TheSmallestPackThatIsEnoughIsOfferedAndTheNextLargerOne(int fromBottom)
    {
        var packs = StoreWindow.GetPacks(PackCategory.SoftCurrency);
        Assert.True(packs.Count > 3);
        var wanted = fromBottom == 2 ? packs[0] : packs[^(fromBottom + 1)];
        var (closest, greater, worth) = AlertPopupWindow.FindClosestPackIndex(
            fromBottom == 2 ? wanted.SoftCurrencyReward + 1 : wanted.SoftCurrencyReward, packs);
        Assert.Equal(wanted.Data, closest.Data);
        Assert.Equal(fromBottom == 2 ? null : packs[^(fromBottom + 2)].Data, greater?.Data);
        // The smallest pack is sold once a day, so it can't be compared.
        Assert.Equal(0, worth);
    }

    /// <summary>A large pack is compared with several small ones only if the player can buy as many of them.</summary>
    [Theory]
    [InlineData(0, "Small packs would get you 2,000 silver for that")]
    [InlineData(2, "Small packs would get you 2,000 silver for that")]
    [InlineData(1, null)]
    public void ALargerPackIsComparedWithWhatCanBeBought(int limit, string? comparison)
    {
        StoreWindow.GetPacks(PackCategory.SoftCurrency)[^1].Data.CycleLimit = limit;
        AlertPopupWindow.Open(Store.Currency.Soft, 1000);
        Frames(30, 0.02);
        var told = Manager.Take<AlertPopupWindow>().GetAllBelow<Label>()
            .Find(static label => label.ActiveInScene && label.Text.StartsWith("Small packs", StringComparison.Ordinal));
        Assert.Equal(comparison, told?.Text);
    }

    /// <summary>A pack without a price isn't sold. A free one is, but isn't used to compare values.</summary>
    [Theory]
    [InlineData(null, 3)]
    [InlineData(0, 4)]
    public void PacksWithoutAPriceStandInNobodysWay(int? price, int sold)
    {
        var cheapest = StoreWindow.GetPacks(PackCategory.SoftCurrency)[^1].Data;
        cheapest.BaseStoreInfo = new(null, price, null, null, TimeSpan.Zero);
        var packs = StoreWindow.GetPacks(PackCategory.SoftCurrency);
        Assert.Equal(sold, packs.Count);
        foreach (var missing in new[] { 1, 1500, 5000, 10000 })
        {
            var (_, greater, worth) = AlertPopupWindow.FindClosestPackIndex(missing, packs);
            Assert.InRange(worth, 0, greater?.SoftCurrencyReward ?? 0);
        }
        AlertPopupWindow.Open(Store.Currency.Soft, 1);
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<AlertPopupWindow>()));
    }

    /// <summary>The smallest pack of silver is sold once a day. Afterwards the next one is offered, but not in the window in which the
    /// player has just bought it.</summary>
    [Fact]
    public void ASoldOutPackIsNotOffered()
    {
        Change(static player => player.User.hardCurrency = 5000);
        Fetch();
        var packs = StoreWindow.GetPacks(PackCategory.SoftCurrency);
        var alert = Manager.Take<AlertPopupWindow>();
        AlertPopupWindow.Open(Store.Currency.Soft, 1);
        Frames(30, 0.02);
        Assert.Equal(packs[^1].Data, Offered());
        Press(alert.GetBelow<StoreListItem>()!.GetBelow<Duskroll.Ui.Widgets.PriceButton>()!);
        Assert.Equal(packs[^1].Data, Offered());
        Await(() => !Manager.IsOnTop(alert));
        AlertPopupWindow.Open(Store.Currency.Soft, 1);
        Frames(30, 0.02);
        Assert.Equal(packs[^2].Data, Offered());

        PackItemData Offered() => alert.GetBelow<StoreListItem>()!.Item.Data;
    }

    [Fact]
    public void ShellsAreBoughtUntilTheirPlaceIsFull()
    {
        var ammo = GameData.Current.Ammo.First(ammo => !ammo.Standard);
        Change(player => (player.User.softCurrency, player.Ammo[ammo.UniqueId]) = (90000, 0));
        Fetch();
        Assert.True(BuyAmmoPopup.Open(ammo));
        Frames(30, 0.02);
        var popup = Manager.Take<BuyAmmoPopup>();
        var (price, pack) = (popup.GetAllBelow<Duskroll.Ui.Widgets.PriceButton>().Single(), popup.AmmoAmount);
        Press(price);
        Assert.Equal((pack, pack), (Kept().ammoCollection![ammo.UniqueId], Profile.Inventory.GetAmount(ammo.CreateItem())));
        Assert.True(Kept().softCurrency < 90000);
        Change(player => player.Ammo[ammo.UniqueId] = ammo.Limit);
        Fetch();
        var silver = Profile.SoftCurrency;
        Assert.False(popup.HasStorageSpace());
        Press(price);
        Assert.Equal(silver, Kept().softCurrency);
    }
}
