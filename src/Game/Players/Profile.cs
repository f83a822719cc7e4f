using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;

namespace Duskroll.Players;

/// <summary>What everybody can know of a player: for other players' eyes, and for a battle to show.</summary>
public partial class Profile
{
    private const int LongestNickname = 32;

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

    /// <summary>Another one after any change of what the player is or has: whoever shows that compares it.</summary>
    public virtual int Revision => _revision;

    protected IData Data { get; }

    public virtual UniqueId PublicId { get; set => Change(ref field, value); }

    /// <summary>The name that players see: trimmed, and never longer than 32 characters.</summary>
    public virtual string Nickname
    {
        get => _nickname;
        set => Change(ref _nickname, Utils.Truncate(value, LongestNickname).Trim());
    }

    /// <summary>The rank never falls, and a rank that the game does not know is ignored.</summary>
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

    /// <summary>The level never falls, and a level that the game does not know is ignored.</summary>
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

    /// <summary>The battles fought in this level, and how many it takes; whoever has reached the last has gone all the way.</summary>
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

    /// <summary>The group of the league in which the player competes this week.</summary>
    public virtual string? SubLeague { get; set => Change(ref field, value); }

    /// <summary>The week of the league, -1 without one.</summary>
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

    /// <summary>The player's dealings with clans; null when nothing was told of them.</summary>
    public PlayerClanData? PlayerClan { get; set => Change(ref field, value); }

    public bool HasClan => PlayerClan?.Clan != null;

    /// <summary>The clan the player belongs to; empty without one.</summary>
    public virtual UniqueId ClanId { get; set => Change(ref field, value); }

    [AllowNull]
    public string ClanName
    {
        get => _clanName ?? "";
        set => Change(ref _clanName, value);
    }

    /// <summary>The tank in use, with its upgrades and customs. Only a player whose last tank went away has none.</summary>
    public virtual TankData.Item? EquippedTank
    {
        get => _equippedTank;
        set
        {
            if (value != _equippedTank && (value == null || Data.Duroz.Contains(value.Data)))
                Change(ref _equippedTank, value);
        }
    }

    /// <summary>The three ammo slots; an empty one is null.</summary>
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

    /// <summary>The node of the equipped tank's tech tree whose skill goes into battle.</summary>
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

    /// <summary>The power-up cards by slot; an empty slot is null.</summary>
    public virtual List<PowerUpCardData?>? BattleDeck { get; set => Change(ref field, value); }

    [Unused]
    public bool HasBattleDeck => BattleDeck?.Exists(card => card != null) == true;

    public virtual Dictionary<AmmoData, int> Ammo { get; set => Change(ref field, value); } = [];

    public bool HasAmmo => Ammo.Values.Any(count => count > 0);

    public virtual Dictionary<TokenData, int> TankToken { get; set => Change(ref field, value); } = [];

    public List<MedalData>? Medals { get; set => Change(ref field, value); }

    public virtual BattleStats Stats { get; set => Change(ref field, value); }

    /// <summary>Counts a change inside of something that the profile holds.</summary>
    public void Touch() => _revision++;

    public virtual string GetFieldsString() =>
        $"PublicId={PublicId}, Nickname={Nickname}, Rank={Rank}, PlayerLevel={PlayerLevel}, League={League}, "
        + $"CountryFlag={CountryFlag}, EquippedTank={EquippedTank}, EquippedDecal={EquippedDecal}, EquippedPattern={EquippedPattern}, "
        + $"Stats={Stats}";

    public override string ToString() => $"{typeof(Profile).FullName} [{GetFieldsString()}]";

    protected static int WeekOf(string? subLeague) =>
        string.IsNullOrEmpty(subLeague) ? -1 : int.Parse(subLeague.Split(':', '_')[2], NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>Sets a field and answers whether its value is another one. A list or a record may have changed inside, and
    /// counts.</summary>
    protected bool Change<T>(ref T field, T value)
    {
        var isOther = !EqualityComparer<T>.Default.Equals(field, value);
        if (isOther || (!typeof(T).IsValueType && value is not (null or string)))
            Touch();
        field = value;
        return isOther;
    }
}
