using Duskroll.Data;

namespace Duskroll.Ui.Widgets;

/// <summary>Won cards of one kind.</summary>
public sealed class PowerUpCardRewardItem : WonCard
{
    public void SetUp(PowerUpCardData card, int amount) =>
        Show(card.Thumbnail, card.Title, $"x{amount}", card.CardRarity.Color, isCard: true);
}
