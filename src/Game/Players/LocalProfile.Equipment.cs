/*
 * Changes what the player has equipped and announces it. The setters for tank, decal and pattern
 * store the value through the base class, read it back and raise their events only if it differs
 * from the former one, first the plain event and then the one with old and new values. Cards and
 * ammo are kept in lists by slot, which Put extends as needed.
 */
using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    public event Action? EquippedTankChanged;

    /// <summary>Raised with the old and the new tank, after <see cref="EquippedTankChanged"/>.</summary>
    public event Action<TankData.Item?, TankData.Item?>? EquippedTankChangedLog;

    public event Action? DecalChanged;

    public event Action<TankDecalData.Item?, TankDecalData.Item?>? EquippedDecalChangedLog;

    public event Action? PatternChanged;

    public event Action<TankPatternData.Item?, TankPatternData.Item?>? EquippedPatternChangedLog;

    /// <summary>
    /// Raised by the BattleDeck setter when a slot has changed, and by SetPowerUpCardSlot on
    /// request.
    /// </summary>
    public event Action? EquippedPowerUpSlotChanged;

    /// <summary>
    /// Raised after each update, even when the ammo is the same as before.
    /// </summary>
    public event Action? EquippedAmmoDataSlotChanged;

    /// <summary>A new tank gets the pattern and decal of the former one.</summary>
    public override TankData.Item? EquippedTank
    {
        set
        {
            var former = EquippedTank;
            base.EquippedTank = value;
            var tank = EquippedTank;
            if (tank == former)
                return;
            if (tank != null && former != null)
            {
                // Copied before the events, so subscribers see the tank with its final look. An
                // empty pattern or decal is copied too, while a first tank, which has no former
                // one, keeps its own.
                tank.EquippedPattern = former.EquippedPattern;
                tank.EquippedDecal = former.EquippedDecal;
            }
            EquippedTankChanged?.Invoke();
            EquippedTankChangedLog?.Invoke(former, tank);
        }
    }

    public override TankDecalData.Item? EquippedDecal
    {
        set
        {
            var former = EquippedDecal;
            base.EquippedDecal = value;
            if (EquippedDecal == former)
                return;
            DecalChanged?.Invoke();
            EquippedDecalChangedLog?.Invoke(former, EquippedDecal);
        }
    }

    public override TankPatternData.Item? EquippedPattern
    {
        set
        {
            var former = EquippedPattern;
            base.EquippedPattern = value;
            if (EquippedPattern == former)
                return;
            PatternChanged?.Invoke();
            EquippedPatternChangedLog?.Invoke(former, EquippedPattern);
        }
    }

    public override List<PowerUpCardData?>? BattleDeck
    {
        set
        {
            var former = BattleDeck;
            base.BattleDeck = value;
            // Compares slot by slot: from A, B to A, C the second slot differs and the event is
            // raised. A null deck raises nothing.
            if (value != null && value.Where((card, slot) => former == null || slot >= former.Count || former[slot] != card).Any())
                EquippedPowerUpSlotChanged?.Invoke();
        }
    }

    public void SetPowerUpCardSlot(PowerUpCardData? card, int slot, bool notifyServer)
    {
        // Bypasses the setter above, so that notifyServer alone decides whether the event is
        // raised.
        base.BattleDeck = Put(BattleDeck, slot, card);
        if (notifyServer)
            EquippedPowerUpSlotChanged?.Invoke();
    }

    /// <summary>Always notifies the server, whatever <paramref name="notifyServer"/> says.</summary>
    public void SetAmmoDataSlot(AmmoData? ammo, int slot, bool notifyServer)
    {
        EquippedAmmoDatas = Put(EquippedAmmoDatas, slot, ammo?.CreateItem());
        UpdateEquippedAmmos();
    }

    public void SetAmmoDataSlot(IReadOnlyList<AmmoData?> ammos)
    {
        // Slots beyond the end of the given list keep their ammo, and the server gets one update
        // for all slots.
        for (var slot = 0; slot < ammos.Count; slot++)
            EquippedAmmoDatas = Put(EquippedAmmoDatas, slot, ammos[slot]?.CreateItem());
        UpdateEquippedAmmos();
    }

    /// <summary>Sends the equipped ammo to the server and raises <see cref="EquippedAmmoDataSlotChanged"/>.</summary>
    public void UpdateEquippedAmmos()
    {
        // Empty slots are sent as empty ids, so that each position in the list still matches its
        // slot.
        App.ProfileServer?.UpdateEquippedAmmos([.. (EquippedAmmoDatas ?? []).Select(ammo => ammo?.UniqueId ?? UniqueId.Empty)]);
        EquippedAmmoDataSlotChanged?.Invoke();
    }

    /// <summary>
    /// Changes the given list itself, or a new one for null, so callers have to store the result.
    /// Slot 2 in a list of one entry first adds two nulls. The slot must not be negative.
    /// </summary>
    private static List<T?> Put<T>(List<T?>? slots, int slot, T? value)
        where T : class
    {
        slots ??= [];
        while (slots.Count <= slot)
            slots.Add(null);
        slots[slot] = value;
        return slots;
    }
}
