/*
 * Describes one player level: the battles it takes, its title and its reward. Level, BattlesNeeded
 * and HardCurrencyReward read an override first and fall back to the record's own field, while
 * their setters write only the override. Rewards and the ladder's order go through these
 * properties, so they follow overrides too.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Events;

/// A player level, reached by the number of battles played.
[RecordFolder("player-levels")]
public sealed class PlayerLevelData : LadderRecord<PlayerLevelData>, IUniquelyIdentified
{
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private int _level;
    private int _battlesNeeded;
    private int _hardCurrencyReward = 5;
    [NonSerialized]
    private Overrides _overrides;

    /// Whatever a player level unlocks.
    public interface IUnlockable
    {
        PlayerLevelData? UnlockedLevel { get; }
    }

    public UniqueId UniqueId => _uniqueId;

    public override string Title => TextOf(_title, Level.ToString(CultureInfo.CurrentCulture));

    public int Level
    {
        // Only null falls back, so an override of 0 counts. With _level at 3, setting 5 makes this
        // return 5 while _level remains 3.
        get => _overrides.Level ?? _level;
        set => _overrides.Level = value;
    }

    public int BattlesNeeded
    {
        get => _overrides.BattlesNeeded ?? _battlesNeeded;
        set => _overrides.BattlesNeeded = value;
    }

    public int HardCurrencyReward
    {
        get => _overrides.HardCurrencyReward ?? _hardCurrencyReward;
        set => _overrides.HardCurrencyReward = value;
    }

    /// What reaching the level grants.
    public IEnumerable<LocalProfile.IProfileChange> Rewards
    {
        get
        {
            // The first argument is soft currency, so a level pays only gold, besides filling up
            // the energy.
            yield return new LocalProfile.CurrencyChange(0, HardCurrencyReward);
            yield return new LocalProfile.EnergyChange(maxOut: true, 0);
        }
    }

    private protected override int Order => BattlesNeeded;

    public struct Overrides
    {
        public int? Level;
        public int? HardCurrencyReward;
        public int? BattlesNeeded;
    }
}
