/*
 * Describes one player level: its number, the battles it takes and what reaching it pays.
 * BattlesNeeded is both the threshold and the sort key by which PlayerLevelDataCollection finds
 * levels, while Level supplies the number for the title.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Career;

/// <summary>A player level, reached by a number of battles.</summary>
[RecordFolder("player-levels")]
public sealed class PlayerLevelData : LadderRecord<PlayerLevelData>, IUniquelyIdentified
{
    /// <summary>Level points per battle.</summary>
    public const int PointsOfBattle = 100;

    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private Tunable<int> _level;
    private Tunable<int> _battlesNeeded;
    /// <summary>
    /// Starts at 5, which holds until another value is set.
    /// </summary>
    private Tunable<int> _hardCurrencyReward = new(5);

    /// <summary>Something that a player level unlocks.</summary>
    public interface IUnlockable
    {
        PlayerLevelData? UnlockedLevel { get; }
    }

    public UniqueId UniqueId => _uniqueId;

    public override string Title => TextOf(_title, Level.ToString(CultureInfo.CurrentCulture));

    public int Level
    {
        get => _level.Value;
        set => _level.Value = value;
    }

    public int BattlesNeeded
    {
        get => _battlesNeeded.Value;
        set => _battlesNeeded.Value = value;
    }

    public int HardCurrencyReward
    {
        get => _hardCurrencyReward.Value;
        set => _hardCurrencyReward.Value = value;
    }

    /// <summary>Rewards for reaching the level.</summary>
    public IEnumerable<LocalProfile.IProfileChange> Rewards
    {
        // Runs anew for each enumeration, so a changed HardCurrencyReward appears in the next one.
        get
        {
            yield return new LocalProfile.CurrencyChange(0, HardCurrencyReward);
            yield return new LocalProfile.EnergyChange(maxOut: true, 0);
        }
    }

    /// <summary>
    /// Sorting goes by battles, not by Level, so the two must rise together for the numbers to
    /// appear in sequence.
    /// </summary>
    private protected override int Order => BattlesNeeded;
}
