using Duskroll.Career;
using Duskroll.Core.Clocks;
using Duskroll.Core.Helpers;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// Crates and their contents.
public sealed partial class Player
{
    /// <summary>Number of shells in a crate that contains ammunition.</summary>
    private const int AmmoInCrate = 10;

    /// <summary>One of so many cards without promised rarity is rare. Legendary cards are only promised.</summary>
    private const int CommonForOneRare = 8;

    /// <summary>Maximum number of crates kept for a game that acknowledges none.</summary>
    private const int MaxUnseen = 100;

    /// <summary>The last slot is for VIPs.</summary>
    public List<UserProfile.ChestSlot?> CrateSlots => User.chestSlots ??= [.. new UserProfile.ChestSlot?[Data.Balance.ChestSlots]];

    /// <summary>Starts to open a crate; only one can be opened at a time.</summary>
    public UserProfile.ChestSlot StartOpening(int index)
    {
        var slot = RequireCrate(index);
        if (CrateSlots.Exists(other => other is { timeOpened: not null } && (other == slot || other.deliverTime > Now)))
            throw new Refusal("A crate is being opened already");
        var time = Data.Chests[slot.itemId].BaseStoreInfo.DeliveryTime;
        (slot.timeOpened, slot.deliverTimeNoVip) = (Now, Now + time);
        slot.deliverTime = Now + time.Times(HasVip ? 1.0 / VipLevel.ChestSpeedMultiplier : 1);
        return slot;
    }

    /// <summary>Opens a crate that is ready, or charges gold for the time that is left.</summary>
    public ChestRewards OpenSlot(int index, bool forGold)
    {
        var slot = RequireCrate(index);
        var crate = Data.Chests[slot.itemId];
        int? price = forGold ? PriceOfWaiting(slot.deliverTime ?? Now + crate.BaseStoreInfo.DeliveryTime) : null;
        if (price is { } gold)
            PayGold(gold);
        else if (slot.deliverTime is not { } end || end > Now + Grace)
            throw new Refusal("The crate isn't open yet");
        CrateSlots[index] = null;
        var contents = Open(crate);
        contents.paid = price;
        return contents;
    }

    /// <summary>Gives the reward crate for rating the game, once. Returns false when it was given before.</summary>
    public bool GiveReviewCrate(int index)
    {
        if (Account.HasReviewCrate)
            return false;
        if (index < 0 || index >= CrateSlots.Count - (HasVip ? 0 : 1) || CrateSlots[index] != null
            || Data.Chests.FirstOrDefault(crate => crate.Review) is not { } crate)
            throw new Refusal("There is no crate for him");
        CrateSlots[index] = new() { itemId = crate.UniqueId, rarity = crate.ChestType.ToString() };
        return Account.HasReviewCrate = true;
    }

    /// <summary>Draws and grants a crate's contents, twice with the bonus of a free second crate.</summary>
    public ChestRewards Open(ChestData crate, bool isDoubled = false)
    {
        var rewards = new ChestRewards
        {
            id = UniqueId.Generate(),
            chestId = crate.UniqueId,
            softCurrency = Draw(crate.SoftReward),
            hardCurrency = Draw(crate.HardReward),
            energy = Draw(crate.EnergyReward),
            cards = DrawCards(crate.NCards, crate.MinLegendaryCards, crate.MinRareCards),
            specialPrizes = new()
            {
                patternDecal = [], unlimitedEnergy = [], ammo = [], tokens = SeasonShop.IsOpen ? [.. crate.Tokens] : [],
            },
        };
        if (Random.Shared.NextDouble() < crate.ChanceCustoms
            && DrawOne([.. RentedFor(Data.Patterns), .. RentedFor(Data.Decals)]) is { } custom)
            rewards.specialPrizes.patternDecal.Add(custom.UniqueId);
        if (Random.Shared.NextDouble() < crate.ChanceEnergy
            && DrawOne(Data.UnlimitedEnergyPacks.Where(pack => HasReached(pack.UnlockedRank))) is { } freeEnergy)
            rewards.specialPrizes.unlimitedEnergy.Add(freeEnergy.UniqueId);
        if (Random.Shared.NextDouble() < crate.ChanceAmmo && DrawOne(Data.Ammo.Where(ammo => !ammo.Standard)) is { } shells)
            rewards.specialPrizes.ammo.Add(new() { id = shells.UniqueId, amount = AmmoInCrate });
        this.Gain(rewards);
        if (isDoubled)
            this.Gain(rewards, isSecond: true);
        Count(MissionData.Deed.Crate, isDoubled ? 2 : 1);
        Opened.Add(rewards);
        Account.ToldCrates.Add(rewards);
        if (Account.ToldCrates.Count > MaxUnseen)
            Account.ToldCrates.RemoveAt(0);
        return rewards;
    }

    /// <summary>Draws cards, so many of them legendary and rare.</summary>
    public Dictionary<UniqueId, CardAmount> DrawCards(int count, int legendary = 0, int rare = 0)
    {
        var cards = new Dictionary<UniqueId, CardAmount>();
        for (var i = 0; i < count; i++)
        {
            var rarity = i < legendary ? PowerUpCardData.Rarity.Legendary
                : i < legendary + rare || Random.Shared.Next(CommonForOneRare) == 0 ? PowerUpCardData.Rarity.Rare
                : PowerUpCardData.Rarity.Common;
            var card = DrawCard(rarity).UniqueId;
            if (cards.TryGetValue(card, out var more))
                more.amount++;
            else
                cards[card] = new CardAmount { amount = 1 };
        }
        return cards;
    }

    private UserProfile.ChestSlot RequireCrate(int index) =>
        CrateSlots.ElementAtOrDefault(index) ?? throw new Refusal("There is no crate in this slot");

    /// <summary>Takes a lower rarity when the player's rank has no cards of this one.</summary>
    private PowerUpCardData DrawCard(PowerUpCardData.Rarity rarity) =>
        DrawOne(Data.Cards.Where(
            card => card.CardRarity == rarity && !card.Disabled && card != Data.RespawnShield && HasReached(card.UnlockedRank)))
        ?? DrawCard(rarity - 1);

    /// <summary>A random whole number; both ends are inclusive.</summary>
    private static int Draw(Utils.Range range) => Random.Shared.Next((int)range.Min, (int)range.Max + 1);

    private static T? DrawOne<T>(IEnumerable<T> choice)
        where T : class
    {
        var all = choice.ToList();
        return all.Count == 0 ? null : all[Random.Shared.Next(all.Count)];
    }

    /// <summary>Decals or patterns that the player's rank could rent for silver.</summary>
    private IEnumerable<Garage.TankCustomsData> RentedFor(IEnumerable<Garage.TankCustomsData> customs) =>
        customs.Where(custom => HasReached(custom.UnlockedRank) && custom.BaseStoreInfo.Currency == Shop.Store.Currency.Soft);
}
