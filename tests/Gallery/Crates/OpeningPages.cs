/*
 * Shows the window that opens crates, with made-up rewards. Each page passes its name, the time of
 * its screenshot and a function that lists the crates to the base class, and most of the contents
 * come from Fill. The function runs in Open and not in the constructor, since it reads the profile
 * and the game's data.
 */
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Gallery.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Gallery.Crates;

/// <summary>The opening of crates with various contents.</summary>
public abstract class OpeningPage(string name, float shotAfter, Func<UserLocalProfileData, List<ChestRewards>> open) : WindowPage
{
    public override string Name => $"crates/{name}";

    public override Type Window => typeof(ChestOpeningView);

    public override float ShotAfter => shotAfter;

    protected override void Open(ScreenManager manager) => ChestOpeningView.Open(open(App.UserProfileData));

    /// <summary>Creates a crate's content with this many kinds of cards.</summary>
    protected static ChestRewards Fill(int crate, int cards, ChestRewards.SpecialPrizes? special = null) => new()
    {
        chestId = App.Chests[crate].UniqueId,
        softCurrency = 436, hardCurrency = 3, energy = 15,
        cards = App.UserProfileData.PowerUpCards.OrderBy(card => -(int)card.CardRarity % 3).Where((_, i) => i % 3 == 0 || cards > 5)
            .Take(cards).Select((card, i) => (card.UniqueId, i))
            .ToDictionary(card => card.UniqueId, card => new CardAmount { amount = 1 + (card.i % 3) }),
        specialPrizes = special,
    };
}

/// <summary>
/// For five kinds or fewer, Fill takes every third card of its order by rarity: here those at 0, 3,
/// 6, 9 and 12, in amounts of 1, 2, 3, 1 and 2.
/// </summary>
public sealed class OneCratePage() : OpeningPage("opening", 5, static _ => [Fill(2, 5)]);

/// <summary>
/// More than five kinds, so Fill skips no cards and takes the first twelve of its order.
/// </summary>
public sealed class FullCratePage() : OpeningPage("opening-full", 6, static _ => [Fill(4, 12)]);

public sealed class SeveralCratesPage() : OpeningPage("opening-several", 1.4f, static _ => [Fill(9, 3), Fill(3, 6), Fill(0, 1)]);

public sealed class PaintCratePage() : OpeningPage("opening-paint", 4.4f, static data => [Fill(3, 4, new()
{
    patternDecal = [data.TankPatterns[5].UniqueId], unlimitedEnergy = [App.UnlimitedEnergyPacks[1].UniqueId],
    ammo = [new() { id = data.Ammo[2].UniqueId, amount = 10 }], tokens = [],
})]);
