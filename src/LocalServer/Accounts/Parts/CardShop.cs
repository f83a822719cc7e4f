/*
 * Offers the player a daily choice of cards and sells them. Today keeps the choice on the account
 * and replaces it through Draw once it no longer holds, so purchase counts last as long as the
 * choice. Buy changes those stored entries directly.
 */
using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>Shop with a daily choice of cards for silver.</summary>
public sealed class CardShop(Player player) : PlayerPart(player)
{
    private const int CardsADay = 6;
    private const int RareCardsADay = 2;

    /// <summary>Today's choice; drawn on the first request of the day.</summary>
    public PowerupShop Today
    {
        get
        {
            // The end is the midnight after the draw, so more than a day left means the clock went
            // back: a choice ending on 11 May is redrawn at noon on 8 May.
            if (Account.CardShop is { } shop && Now < shop.updateDate && shop.updateDate - Now <= TimeSpan.FromDays(1))
                return shop;
            return Account.CardShop = new()
            {
                isNew = true,
                updateDate = Now.Date.AddDays(1),
                shop = new()
                {
                    powerups =
                    [
                        .. Draw()
                            .Select(card => new PowerupShopItem
                            {
                                id = card.UniqueId, name = card.Name, tier = Player.TankTier, rarity = card.CardRarity.ToString(),
                            }),
                    ],
                },
            };
        }
    }

    public void Buy(UniqueId id)
    {
        // Reading Today may redraw, so a card seen before midnight is refused unless it was drawn
        // again.
        if (Today.shop!.powerups!.Find(card => card.id == id) is not { } entry
            || entry.timesBought >= Data.PowerUpShop.FindByRarity(entry.rarity!).buyLimitation)
            throw new Refusal("It isn't on offer");
        var price = new Store.BuyableInfo(
            Data.PowerUpShop.GetPrice(entry.rarity!, entry.timesBought, Player.TankTier), null, null, null, TimeSpan.Zero);
        // Paying comes first, so a refusal here leaves count and grant untouched.
        Player.Pay(ref User.softCurrency, Store.Reduce(price, Player.FindDiscount("powerup", id), null).SoftCurrency.Value);
        entry.timesBought++;
        Player.Grant(new Email.Annex { powerUpCards = { [id] = new() { id = id, amount = 1 } } });
    }

    /// <summary>One legendary card, some rare ones, and common ones. When the player's rank has fewer of these, common ones fill
    /// up.</summary>
    private IEnumerable<PowerUpCardData> Draw()
    {
        var open = Data.Cards.Where(card => !card.Disabled && card != Data.RespawnShield && Player.HasReached(card.UnlockedRank))
            .OrderBy(_ => Random.Shared.Next()).ToList();
        List<PowerUpCardData> drawn =
        [
            .. open.Where(static card => card.CardRarity == PowerUpCardData.Rarity.Legendary).Take(1),
            .. open.Where(static card => card.CardRarity == PowerUpCardData.Rarity.Rare).Take(RareCardsADay),
        ];
        // One legendary and two rare cards leave room for three common ones; without a legendary,
        // four. The choice is shorter when common cards run out.
        return drawn.Concat(open.Where(static card => card.CardRarity == PowerUpCardData.Rarity.Common)).Take(CardsADay);
    }
}
