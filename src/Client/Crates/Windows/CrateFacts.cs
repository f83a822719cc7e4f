/*
 * Lists what a crate may contain, in rows that hide themselves when there is nothing to tell. The
 * public Show fills every row for a number of equal crates, using private overloads for the silver
 * and card rows and for rows with a single amount. FindTokens and FindPromised are static and
 * change no rows; they combine the crate's data with the open season, the player's rank and the
 * card list, so their results can change while the crate stays the same.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Possible contents of a crate, one line per kind.</summary>
public sealed class CrateFacts : VerticalLayout
{
    private readonly InfoRow _silver = MakeRow(Icons.Get("silver"));
    private readonly InfoRow _gold = MakeRow(Icons.Get("gold"));
    private readonly InfoRow _cards = MakeRow(new("cards/shield"));
    private readonly InfoRow _rare = MakeRow(new("cards/airstrike"));
    private readonly InfoRow _legendary = MakeRow(new("cards/cloak"));
    /// <summary>
    /// The icon is only a start value; Show replaces it with the token's own.
    /// </summary>
    private readonly InfoRow _tokens = MakeRow(Icons.Get("gold"));
    private readonly Label _special = new(Texts.SpecialPrizes, Look.Note);

    public CrateFacts()
    {
        Spacing = 10;
        Children = [new Label(Texts.Inside, Look.Caption), _silver, _gold, _cards, _rare, _legendary, _tokens, _special];
    }

    /// <summary>False hides gold and special prizes where there is no room.</summary>
    public bool ShowsPrizes { get; init; } = true;

    /// <summary>Season coins in the crate, while the season's shop is open.</summary>
    public static (TokenData? Kind, int Amount) FindTokens(ChestData chest)
    {
        // Takes the last matching entry and ignores tokens of other kinds. Without a match the
        // amount is 0, which hides the row in Show.
        var prize = App.IntegralShopManager is { IsUnlcokActive: true }
            ? chest.Tokens.FindLast(static prize => App.TankTokenDatas.Get(prize.id) is IntegralTokenData)
            : null;
        return prize == null ? default : (App.TankTokenDatas.Get(prize.id), prize.amount);
    }

    /// <summary>Minimum number of rare and legendary cards. Rarities that the player's rank hasn't unlocked are replaced by lower
    /// ones.</summary>
    public static (int Rare, int Legendary) FindPromised(ChestData chest)
    {
        var legendary = IsKnown(PowerUpCardData.Rarity.Legendary) ? chest.MinLegendaryCards : 0;
        // Legendary cards that are still locked count as rare ones. Minimums of 2 rare and 1
        // legendary give (2, 1) with both unlocked, (3, 0) without legendary and (0, 0) without
        // either.
        return (IsKnown(PowerUpCardData.Rarity.Rare) ? chest.MinRareCards + chest.MinLegendaryCards - legendary : 0, legendary);

        // One enabled, unlocked card is enough to make a rarity known; the respawn shield doesn't
        // count. Without a profile, both rarities are taken as known.
        static bool IsKnown(PowerUpCardData.Rarity rarity) =>
            App.UserProfile is not { } player
                || GameData.Current.Cards.Any(
                    card => card.CardRarity == rarity && !card.Disabled && card != GameData.Current.RespawnShield
                        && player.IsRankUnlocked(card));
    }

    /// <summary>Shows the contents of several equal crates.</summary>
    public void Show(ChestData chest, int count = 1)
    {
        // The tutorial's crate has a fixed amount of silver, passed as both bounds so that a
        // single number is shown. Its silver and cards aren't multiplied by the count.
        if (chest.Tutorial && App.UserProfileData is { } data)
            Show(data.TutorialChestSoftAmount, data.TutorialChestSoftAmount, data.TutorialCards.Count);
        else
            Show(chest.SoftReward.Min * count, chest.SoftReward.Max * count, chest.NCards * count);
        _gold.Active = ShowsPrizes && !chest.Tutorial && chest.HardReward.Max > 0;
        _gold.Title = Describe(Range(chest.HardReward.Min * count, chest.HardReward.Max * count), Shop.Texts.Gold);
        var (rare, legendary) = FindPromised(chest);
        Show(_rare, rare * count, Texts.RareCards.GetLocalized($"{rare * count}"));
        Show(_legendary, legendary * count, Texts.LegendaryCards.GetLocalized($"{legendary * count}"));
        var (token, amount) = FindTokens(chest);
        Show(_tokens, amount * count, token?.Title ?? "");
        _tokens.Icon = token?.Thumbnail;
        _special.Active = ShowsPrizes && chest.HasChanceToGetSpecialPrize;
    }

    private static InfoRow MakeRow(Picture icon) => new() { Icon = icon, Height = 64 };

    private void Show(float least, float most, int cards)
    {
        // Tests the upper bound, so a range that starts at 0 is still shown.
        _silver.Active = most > 0;
        _silver.Title = Describe(Range(least, most), Shop.Texts.Silver);
        Show(_cards, cards, Shop.Texts.Cards.GetLocalized($"{cards}"));
    }

    /// <summary>
    /// The text is set even when the row is hidden, so only the amount decides what is visible.
    /// </summary>
    private static void Show(InfoRow row, int amount, string word) =>
        (row.Active, row.Title) = (amount > 0, Describe($"{amount:N0}", word));

    /// <summary>The left-to-right mark keeps the lower number on the left in right-to-left texts, as where no word follows.</summary>
    private static string Range(float least, float most) => least == most ? $"{least:N0}" : $"\u200E{least:N0} – {most:N0}";

    private static string Describe(string amount, string word) =>
        $"<size=32>{amount}</size>  <size=22><color=#93A4AE>{word}</color></size>";
}
