using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Garage;

/// <summary>What goes along into the next battle: cards and shells, each in its place.</summary>
public static class Loadout
{
    extension(LocalProfile profile)
    {
        /// <summary>How many of a card are left to take along.</summary>
        public int CountFree(PowerUpCardData card) =>
            profile.CountHeld(card) - (profile.BattleDeck?.Count(other => other?.UniqueId == card.UniqueId) ?? 0);

        public int CountHeld(PowerUpCardData card) => profile.Inventory.OfData(card).Sum(profile.Inventory.GetAmount);

        public int CountHeld(AmmoData ammo) => profile.Inventory.OfData(ammo).Sum(profile.Inventory.GetAmount);

        /// <summary>How many cards have a place in the next battle, and aren't in it.</summary>
        public int CountForgotten() =>
            Math.Min(
                profile.BattleDeck?.Count(card => card == null) ?? 0,
                GameData.Current.Cards.Sum(card => Math.Max(0, profile.CountFree(card))));

        /// <summary>The place that a card would take: the first empty one, or where it lies already when no further one is left; -1 for a
        /// card that he doesn't have.</summary>
        public int SuggestSlot(PowerUpCardData card, int lastClicked)
        {
            var deck = profile.BattleDeck ?? [];
            var (match, empty, free) =
                (deck.FindIndex(other => other?.UniqueId == card.UniqueId), deck.IndexOf(null), profile.CountFree(card));
            return free < 0 ? -1
                : free == 0 ? match
                : empty >= 0 ? lastClicked >= 1 && deck.ElementAtOrDefault(lastClicked) == null ? lastClicked : empty
                : match >= 0 ? match
                : Math.Max(0, lastClicked);
        }

        /// <summary>Where the shells lie already, else the first empty place, else the first one.</summary>
        public int SuggestSlot(AmmoData ammo)
        {
            var slots = profile.EquippedAmmoDatas ?? [];
            var match = slots.FindLastIndex(other => other?.UniqueId == ammo.UniqueId);
            return match >= 0 ? match : Math.Max(0, slots.IndexOf(null));
        }

        /// <summary>Puts a card into a place; one that lies there already is taken out. The last one of its kind that lies in another place
        /// changes places with what is here.</summary>
        public void EquipCard(PowerUpCardData card, int slot)
        {
            var former = profile.BattleDeck?[slot];
            var next = former?.UniqueId == card.UniqueId ? null : card;
            if (next != null && profile.CountFree(card) < 1)
            {
                if (profile.BattleDeck?.FindIndex(other => other?.UniqueId == card.UniqueId) is not (>= 0 and var from))
                    return;
                profile.SetPowerUpCardSlot(former, from, notifyServer: false);
            }
            Analytics.InventoryPowerUpEquipped(next, former, slot);
            profile.SetPowerUpCardSlot(next, slot, notifyServer: true);
        }

        /// <summary>The same with shells. Those that lie in another place change places with what is here.</summary>
        public void EquipAmmo(AmmoData ammo, int slot)
        {
            var ammos = (profile.EquippedAmmoDatas ?? []).Select(item => item?.Data).ToList();
            var from = ammos.FindIndex(other => other?.UniqueId == ammo.UniqueId);
            if (from < 0 || from == slot)
            {
                profile.SetAmmoDataSlot(from == slot ? null : ammo, slot, notifyServer: true);
                return;
            }
            (ammos[from], ammos[slot]) = (ammos[slot], ammos[from]);
            profile.SetAmmoDataSlot(ammos);
        }
    }
}
