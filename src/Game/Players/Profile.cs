using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;

namespace Duskroll.Players;

/// <summary>A player's public profile, for other players and for battles.</summary>
public partial class Profile
{
    /// <summary>Number of cards that a player takes into battle, and of types of ammo.</summary>
    public const int LoadoutSlots = 3;

    private const int MaxNicknameLength = 32;

    private string _nickname = "";
    private FlagData? _countryFlag;
    private TankData.Item? _equippedTank;
    private RankData _rank;
    private PlayerLevelData? _playerLevel;
    private LeagueData _league;
    private LeagueData _previousLeague;
    private string? _clanName;
    private int _revision;

    public Profile(IData data, UniqueId publicId)
    {
        Data = data;
        PublicId = publicId;
        _rank = data.Ranks[0];
        _league = _previousLeague = data.Leagues[0];
    }

    /// <summary>Increases with every change, so that views can tell when to refresh.</summary>
    public virtual int Revision => _revision;

    protected IData Data { get; }

    public virtual UniqueId PublicId { get; set => Change(ref field, value); }

    /// <summary>Trimmed, and cut off after 32 characters.</summary>
    public virtual string Nickname
    {
        get => _nickname;
        set => Change(ref _nickname, Utils.Truncate(value, MaxNicknameLength).Trim());
    }

    /// <summary>Can only increase; unknown ranks are ignored.</summary>
    [AllowNull]
    public virtual RankData Rank
    {
        get => _rank;
        set
        {
            value ??= Data.Ranks[0];
            if (value >= _rank && Data.Ranks.Contains(value))
                Change(ref _rank, value);
        }
    }

    /// <summary>Can only increase; unknown levels are ignored.</summary>
    [AllowNull]
    public virtual PlayerLevelData PlayerLevel
    {
        get => _playerLevel ?? Data.PlayerLevels[0];
        set
        {
            value ??= Data.PlayerLevels[0];
            if (value >= PlayerLevel && Data.PlayerLevels.Contains(value))
                Change(ref _playerLevel, value);
        }
    }

    public PlayerLevelData? PreviousLevel => Data.PlayerLevels.GetPrev(PlayerLevel);

    public PlayerLevelData? NextLevel => Data.PlayerLevels.GetNext(PlayerLevel);

    /// <summary>Battles fought in the current level, and the number needed for the next one. Both are 1 at the last level.</summary>
    public (int Done, int Needed) LevelBattles =>
        NextLevel is { } next
            ? (Math.Max(0, Stats.Battles - PlayerLevel.BattlesNeeded), Math.Max(1, next.BattlesNeeded - PlayerLevel.BattlesNeeded))
            : (1, 1);

    [AllowNull]
    public virtual LeagueData League
    {
        get => _league;
        set => Change(ref _league, value ?? Data.Leagues[0]);
    }

    [AllowNull]
    public virtual LeagueData PreviousLeague
    {
        get => _previousLeague;
        set => Change(ref _previousLeague, value ?? Data.Leagues[0]);
    }

    /// <summary>Id of the league group in which the player competes this week.</summary>
    public virtual string? SubLeague { get; set => Change(ref field, value); }

    /// <summary>Week of the league; -1 without one.</summary>
    public int CurrentLeagueWeek => WeekOf(SubLeague);

    public int LeagueScore { get; set => Change(ref field, value); }

    public virtual FlagData? CountryFlag
    {
        get => _countryFlag;
        set
        {
            value ??= Data.Flags.FirstOrDefault();
            if (value != null && value != _countryFlag && Data.Flags.Contains(value))
                Change(ref _countryFlag, value);
        }
    }

    /// <summary>The player's clan, applications and invitations; null when they haven't been loaded.</summary>
    public PlayerClanData? PlayerClan { get; set => Change(ref field, value); }

    public bool HasClan => PlayerClan?.Clan != null;

    /// <summary>Empty when the player is in no clan.</summary>
    public virtual UniqueId ClanId { get; set => Change(ref field, value); }

    [AllowNull]
    public string ClanName
    {
        get => _clanName ?? "";
        set => Change(ref _clanName, value);
    }

    /// <summary>The tank in use, with its upgrades. Null only when the player has lost his last tank.</summary>
    public virtual TankData.Item? EquippedTank
    {
        get => _equippedTank;
        set
        {
            if (value != _equippedTank && (value == null || Data.Duroz.Contains(value.Data)))
                Change(ref _equippedTank, value);
        }
    }

    /// <summary>Ammo by slot; an empty slot is null.</summary>
    public virtual List<AmmoData.Item?>? EquippedAmmoDatas { get; set => Change(ref field, value); }

    /// <summary>The decal on the equipped tank.</summary>
    public virtual TankDecalData.Item? EquippedDecal
    {
        get => EquippedTank?.EquippedDecal;
        set
        {
            if (EquippedTank is { } tank && value != tank.EquippedDecal && (value == null || Data.TankDecals.Contains(value.Data)))
            {
                tank.EquippedDecal = value;
                Touch();
            }
        }
    }

    /// <summary>The pattern on the equipped tank.</summary>
    public virtual TankPatternData.Item? EquippedPattern
    {
        get => EquippedTank?.EquippedPattern;
        set
        {
            if (EquippedTank is { } tank && value != tank.EquippedPattern && (value == null || Data.TankPatterns.Contains(value.Data)))
            {
                tank.EquippedPattern = value;
                Touch();
            }
        }
    }

    /// <summary>The node of the tech tree whose skill the equipped tank uses.</summary>
    public virtual TankData.TechTree.Node? EquippedTechNode
    {
        get => EquippedTank?.EquippedTechNode;
        set
        {
            if (EquippedTank is { } tank)
                tank.EquippedTechNode = value;
        }
    }

    public virtual SkillData? EquippedTechSkill => EquippedTank?.EquippedTechSkill;

    /// <summary>Power-up cards by slot; an empty slot is null.</summary>
    public virtual List<PowerUpCardData?>? BattleDeck { get; set => Change(ref field, value); }

    [Unused]
    public bool HasBattleDeck => BattleDeck?.Exists(card => card != null) == true;

    public virtual Dictionary<AmmoData, int> Ammo { get; set => Change(ref field, value); } = [];

    public bool HasAmmo => Ammo.Values.Any(count => count > 0);

    public virtual Dictionary<TokenData, int> TankToken { get; set => Change(ref field, value); } = [];

    public List<MedalData>? Medals { get; set => Change(ref field, value); }

    public virtual BattleStats Stats { get; set => Change(ref field, value); }

    /// <summary>Increases <see cref="Revision"/>, for changes within a value.</summary>
    public void Touch() => _revision++;

    public virtual string GetFieldsString() =>
        $"PublicId={PublicId}, Nickname={Nickname}, Rank={Rank}, PlayerLevel={PlayerLevel}, League={League}, "
        + $"CountryFlag={CountryFlag}, EquippedTank={EquippedTank}, EquippedDecal={EquippedDecal}, EquippedPattern={EquippedPattern}, "
        + $"Stats={Stats}";

    public override string ToString() => $"{typeof(Profile).FullName} [{GetFieldsString()}]";

    protected static int WeekOf(string? subLeague) =>
        string.IsNullOrEmpty(subLeague) ? -1 : int.Parse(subLeague.Split(':', '_')[2], NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>Sets a field and returns whether the value is another one. Setting the same object again counts as a change for
    /// <see cref="Revision"/>, since its contents may differ.</summary>
    protected bool Change<T>(ref T field, T value)
    {
        var isOther = !EqualityComparer<T>.Default.Equals(field, value);
        if (isOther || (!typeof(T).IsValueType && value is not (null or string)))
            Touch();
        field = value;
        return isOther;
    }
}
