using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Data;

/// A game mode as the player chooses it.
[RecordFolder("modes")]
public sealed class ModeData : DataRecord, PlayerLevelData.IUnlockable, IOverridable, IUniquelyIdentified, ITitled
{
    private UniqueId _uniqueId;
    private GameMode _gameMode;
    private ModeRules _rules = new();
    private TournamentData? _tournament;
    private List<MapSceneData> _possibleMaps = [];
    private int _energyCost;
    private PlayerLevelData? _unlockedLevel;
    private LocalizationKey? _title;
    private LocalizationKey? _goal;
    private LocalizationKey? _descriptTitle;
    private LocalizationKey? _descriptContent;
    private bool _clanWarSyncBattle;
    private Picture? _thumbnail;
    [NonSerialized]
    private Overrides _overrides;

    public UniqueId UniqueId => _uniqueId;

    public GameMode GameMode => _gameMode;

    public ModeRules Rules => _rules;

    public bool IsTeam =>
        _gameMode is GameMode.DeathMatch or GameMode.Conquest or GameMode.CaptureTheFlag or GameMode.HardcoreDeathMatch;

    public string Title => TextOf(_title);

    public string Goal => TextOf(_goal);

    public string DescriptTitle => TextOf(_descriptTitle);

    public string DescriptContent => TextOf(_descriptContent);

    /// Whether it is the synchronised battle of a clan war.
    public bool ClanWarSyncBattle => _clanWarSyncBattle;

    public Picture? Thumbnail => _thumbnail;

    /// The energy that a battle costs this player: less for a VIP, but never below nothing.
    public int EnergyCost
    {
        get
        {
            var cost = _overrides.EnergyCost ?? _energyCost;
            return App.UserProfile is { HasVip: true } ? cost - Math.Min(cost, App.UserProfileData.EnergyDiscountPerBattle) : cost;
        }
        set => _overrides.EnergyCost = value;
    }

    public PlayerLevelData? UnlockedLevel
    {
        get => _overrides.UnlockedLevelOverriden ? _overrides.UnlockedLevel : _unlockedLevel;
        set => (_overrides.UnlockedLevel, _overrides.UnlockedLevelOverriden) = (value, true);
    }

    public TournamentData? Tournament
    {
        get => _overrides.TournamentOverriden ? _overrides.Tournament : _tournament;
        set => (_overrides.Tournament, _overrides.TournamentOverriden) = (value, true);
    }

    public List<MapSceneData> PossibleMaps
    {
        get => _overrides.PossibleMapsOverriden ? _overrides.PossibleMaps! : _possibleMaps;
        set => (_overrides.PossibleMaps, _overrides.PossibleMapsOverriden) = (value, true);
    }

    public int BattleTimeSeconds
    {
        get => _overrides.BattleTimeSeconds ?? _rules.BattleTimeSeconds;
        set => _overrides.BattleTimeSeconds = value;
    }

    public int WaitTimeSeconds
    {
        get => _overrides.WaitTimeSeconds ?? _rules.WaitTimeSeconds;
        set => _overrides.WaitTimeSeconds = value;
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

    public struct Overrides
    {
        public int? EnergyCost;
        public PlayerLevelData? UnlockedLevel;
        public TournamentData? Tournament;
        public List<MapSceneData>? PossibleMaps;
        public bool UnlockedLevelOverriden;
        public bool TournamentOverriden;
        public bool PossibleMapsOverriden;
        public int? BattleTimeSeconds;
        public int? WaitTimeSeconds;
    }
}
