using Duskroll.Crates;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>The season's goods for its coins.</summary>
public sealed class SeasonShop(Player player) : PlayerPart(player)
{
    public UniqueId Coin => Data.Tokens.OfType<IntegralTokenData>().First().UniqueId;

    /// <summary>None between two seasons.</summary>
    public IntegralShopMetadata? Running => Told.tokenShop is { enable: true, packs: not null } shop
        && shop.StartDate < Now && Now < shop.EndDate ? shop : null;

    /// <summary>Whether there are coins for him to be had.</summary>
    public bool IsOpen => Running is { } shop && Player.IsOpenFrom(shop.levelUnlocked);

    /// <summary>Whether a gift from that time is worth something now: coins are only until their season ends.</summary>
    public bool HasUseFor(Email.Annex gift, DateTime since) => HasCoinsOf(since) || !IsCoinsAlone(gift);

    public bool HasCoinsOf(DateTime time) => Running?.StartDate <= time;

    public void Buy(UniqueId pack, int count)
    {
        if (!IsOpen || Running!.packs!.GetValueOrDefault(pack) is not { } goods || count < 1)
            throw new Refusal("It isn't on offer");
        // Before anything is multiplied: no number of them may become a price that pays the buyer.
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

    /// <summary>Real money brings coins, too.</summary>
    public void AddCoinsOf(decimal dollars)
    {
        if (IsOpen)
            Player.AddTokens(Coin, (int)Math.Ceiling(dollars * Running!.proportion));
    }

    /// <summary>With a season its coins are gone, and what was bought for them is counted anew.</summary>
    public void Turn()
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
