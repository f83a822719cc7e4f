/*
 * Fills a won card from a power-up card's data, showing an amount of 3 as "x3".
 */
using Duskroll.Data;

namespace Duskroll.Ui.Widgets;

/// <summary>Power-up cards that were won.</summary>
public sealed class PowerUpCardRewardItem : WonCard
{
    public void SetUp(PowerUpCardData card, int amount) =>
        Show(card.Thumbnail, card.Title, $"x{amount}", card.CardRarity.Color, isCard: true);
}
