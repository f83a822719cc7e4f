using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Garage;

/// <summary>The cards and ammo equipped for the next battle.</summary>
public static class Loadout
{
    extension(LocalProfile profile)
    {
        /// <summary>Number of a card that isn't in the deck.</summary>
        public int CountFree(PowerUpCardData card) =>
            profile.CountHeld(card) - (profile.BattleDeck?.Count(other => other?.UniqueId == card.UniqueId) ?? 0);

        public int CountHeld(PowerUpCardData card) => profile.Inventory.OfData(card).Sum(profile.Inventory.GetAmount);

        public int CountHeld(AmmoData ammo) => profile.Inventory.OfData(ammo).Sum(profile.Inventory.GetAmount);

        /// <summary>Number of empty deck slots that could be filled with cards the player has.</summary>
        public int CountForgotten() =>
            Math.Min(
                profile.BattleDeck?.Count(card => card == null) ?? 0,
                GameData.Current.Cards.Sum(card => Math.Max(0, profile.CountFree(card))));

        /// <summary>The slot in which a card should be equipped: an empty one, or its current one when no further card is left; -1 without
        /// the card.</summary>
        public int SuggestSlot(PowerUpCardData card, int lastClicked)
        {
            var deck = profile.BattleDeck ?? [];
            var (match, free) = (deck.FindIndex(other => other?.UniqueId == card.UniqueId), profile.CountFree(card));
            return free < 0 ? -1
                : free == 0 || (match >= 0 && !deck.Contains(null)) ? match
                : SuggestSlot(deck, lastClicked);
        }

        /// <summary>The slot in which ammo should be equipped: its current one, or else an empty one.</summary>
        public int SuggestSlot(AmmoData ammo, int lastClicked)
        {
            var slots = profile.EquippedAmmoDatas ?? [];
            var match = slots.FindLastIndex(other => other?.UniqueId == ammo.UniqueId);
            return match >= 0 ? match : SuggestSlot(slots, lastClicked);
        }

        /// <summary>Equips a card, or removes it when it is in the slot already. The last card of its kind swaps slots with the card that
        /// is here.</summary>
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

        /// <summary>Equips ammo, or removes it when it is in the slot already. Ammo from another slot swaps with the ammo that is
        /// here.</summary>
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

    /// <summary>The slot that was clicked last if it is empty or all are full, otherwise the first empty one.</summary>
    private static int SuggestSlot<T>(List<T?> slots, int lastClicked) where T : class
    {
        var empty = slots.IndexOf(null);
        return empty < 0 || (lastClicked >= 0 && slots.ElementAtOrDefault(lastClicked) == null) ? Math.Max(0, lastClicked) : empty;
    }
}
