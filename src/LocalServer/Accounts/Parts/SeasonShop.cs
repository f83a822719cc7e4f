using Duskroll.Crates;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>The season's shop, where season coins are spent.</summary>
public sealed class SeasonShop(Player player) : PlayerPart(player)
{
    public UniqueId Coin => Data.Tokens.OfType<IntegralTokenData>().First().UniqueId;

    /// <summary>Null between two seasons.</summary>
    public IntegralShopMetadata? Running => Config.tokenShop is { enable: true, packs: not null } shop
        && shop.StartDate < Now && Now < shop.EndDate ? shop : null;

    /// <summary>Whether the player can earn and spend coins now.</summary>
    public bool IsOpen => Running != null && !IsLocked;

    /// <summary>True while the shop runs and the player's level is too low for it.</summary>
    public bool IsLocked => Running is { } shop && !Player.IsOpenFrom(shop.levelUnlocked);

    /// <summary>Whether a gift from that time is worth something now: coins expire with their season.</summary>
    public bool HasUseFor(Email.Annex gift, DateTime since) => HasCoinsOf(since) || !IsCoinsAlone(gift);

    public bool HasCoinsOf(DateTime time) => Running?.StartDate <= time;

    public void Buy(UniqueId pack, int count)
    {
        if (!IsOpen || Running!.packs!.GetValueOrDefault(pack) is not { } goods || count < 1)
            throw new Refusal("It isn't on offer");
        // Checked before multiplying: an overflow could make the price negative.
        if (count > Player.Tokens.GetValueOrDefault(Coin) / Math.Max(1, goods.costTokenNum))
            throw new Refusal("He can't afford it");
        var bought = Account.Coins.Bought.GetValueOrDefault(pack) + count;
        if (goods.buyLimit > 0 && bought > goods.buyLimit)
            throw new Refusal("He has all of it");
        Player.PayTokens(Coin, goods.costTokenNum * count);
        Account.Coins.Bought[pack] = bought;
        for (var i = 0; i < count; i++)
            Player.Grant(goods.rewards ?? new());
    }

    /// <summary>Adds coins for a purchase with real money.</summary>
    public void AddCoinsOf(decimal dollars)
    {
        if (IsOpen)
            Player.AddTokens(Coin, (int)Math.Ceiling(dollars * Running!.proportion));
    }

    /// <summary>Removes the coins of a season that has ended, and resets the purchase limits.</summary>
    public void RollOver()
    {
        var season = Running?.startDate;
        if (season != null && season == Account.Coins.Start)
            return;
        foreach (var coin in Data.Tokens.OfType<IntegralTokenData>())
            Player.Tokens.Remove(coin.UniqueId);
        if (season != Account.Coins.Start)
            Account.Coins = new() { Start = season };
    }

    private bool IsCoinsAlone(Email.Annex gift) =>
        gift.tokens.Count > 0 && gift.tokens.TrueForAll(token => token.id == Coin)
            && Json.Text(gift) == Json.Text(new Email.Annex { tokens = gift.tokens });
}
