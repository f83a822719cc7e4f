/*
 * Describes a mode that can be played: its kind of match, times, possible maps, energy price and
 * unlocking level. Price, maps, level and tournament can be replaced through their properties,
 * while identity, texts and picture are read-only here. Match times come from the nested ModeRules
 * until a time is set on the record itself. PlayData passes the kind of match and both times on to
 * GameRulesInfo.
 */
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Data;

/// <summary>A game mode that players can choose.</summary>
[RecordFolder("modes")]
public sealed class ModeData : DataRecord, PlayerLevelData.IUnlockable, IOverridable, IUniquelyIdentified, ITitled
{
    private UniqueId _uniqueId;
    private GameMode _gameMode;
    private ModeRules _rules = new();
    private Tunable<TournamentData?> _tournament;
    private Tunable<List<MapSceneData>> _possibleMaps = new([]);
    private Tunable<int> _energyCost;
    private Tunable<PlayerLevelData?> _unlockedLevel;
    private LocalizationKey? _title;
    private LocalizationKey? _goal;
    private LocalizationKey? _descriptTitle;
    private LocalizationKey? _descriptContent;
    private bool _clanWarSyncBattle;
    private Picture? _thumbnail;
    /// <summary>
    /// Null means that no time was set at runtime and the one in _rules applies. Not serialized, so
    /// a runtime value isn't stored with the record.
    /// </summary>
    [NonSerialized]
    private int? _battleTimeSeconds;
    [NonSerialized]
    private int? _waitTimeSeconds;

    public UniqueId UniqueId => _uniqueId;

    public GameMode GameMode => _gameMode;

    [Unused]
    public ModeRules Rules => _rules;

    /// <summary>
    /// Must list the same modes as GameRulesInfo.IsTeams, or menus and matches could disagree on
    /// whether a mode has teams.
    /// </summary>
    public bool IsTeam =>
        _gameMode is GameMode.DeathMatch or GameMode.Conquest or GameMode.CaptureTheFlag or GameMode.HardcoreDeathMatch;

    public string Title => TextOf(_title);

    public string Goal => TextOf(_goal);

    [Unused]
    public string DescriptTitle => TextOf(_descriptTitle);

    public string DescriptContent => TextOf(_descriptContent);

    /// <summary>True for the joint battle of a clan war.</summary>
    public bool ClanWarSyncBattle => _clanWarSyncBattle;

    public Picture? Thumbnail => _thumbnail;

    /// <summary>Energy for a battle, including the player's VIP discount. Never negative.</summary>
    public int EnergyCost
    {
        // The discount is capped at the cost: a cost of 5 with a discount of 2 gives 3, with a
        // discount of 8 it gives 0. The setter takes the cost before the discount, so writing back
        // a value read here would apply a VIP's discount twice.
        get
        {
            var cost = _energyCost.Value;
            return App.UserProfile is { HasVip: true } ? cost - Math.Min(cost, App.UserProfileData.EnergyDiscountPerBattle) : cost;
        }
        set => _energyCost.Value = value;
    }

    public PlayerLevelData? UnlockedLevel
    {
        get => _unlockedLevel.Value;
        set => _unlockedLevel.Replace(value);
    }

    public TournamentData? Tournament
    {
        get => _tournament.Value;
        set => _tournament.Replace(value);
    }

    public List<MapSceneData> PossibleMaps
    {
        get => _possibleMaps.Value;
        set => _possibleMaps.Replace(value);
    }

    public int BattleTimeSeconds
    {
        get => _battleTimeSeconds ?? _rules.BattleTimeSeconds;
        // Leaves _rules unchanged. Zero counts as a set value too, because only null falls back to
        // the rules.
        set => _battleTimeSeconds = value;
    }

    public int WaitTimeSeconds
    {
        get => _waitTimeSeconds ?? _rules.WaitTimeSeconds;
        set => _waitTimeSeconds = value;
    }

    public sealed class ModeRules
    {
        private int _battleTimeSeconds = 180;
        private int _waitTimeSeconds;

        public int BattleTimeSeconds
        {
            get => _battleTimeSeconds;
            set => _battleTimeSeconds = value;
        }

        public int WaitTimeSeconds
        {
            get => _waitTimeSeconds;
            set => _waitTimeSeconds = value;
        }
    }
}
