using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Storage;

namespace Duskroll.Players;

// Counters and dates that are stored on the device, not in the account.
public sealed partial class LocalProfile
{
    public const string LastLevelKey = "LastLevelID";
    public const string LOSE_CHAIN_COUNT_KEY = "loseChainCount";
    public const string PVP_LOSE_CHAIN_COUNT_KEY = "loseChainByPvpCount";
    public const string LAST_RANKUP_DATE = "lastRankUpDate";
    public const string LAST_RANK_INDEX = "lastRankIndex";

    /// <summary>Ids of the medals that the player has looked at.</summary>
    public const string SeenMedalsKey = "SeenMedals";

    /// <summary>Set while the player hasn't been told about his new league.</summary>
    public const string LeagueReportKey = "LeagueReportDue";

    private const string TodaySuffix = "_battle";
    private const int FirstLevelOfPacks = 5;

    private int? _loseChainCount;
    private int? _pvpLoseChainCount;
    private int? _lastRankIndex;
    private DateTime? _lastRankUpDate;

    /// <summary>True when the last battle earned nothing because of too many last places, until the next screen has said so.</summary>
    public bool IsNegativeBattle { get; set => Change(ref field, value); }

    /// <summary>Number of last places today.</summary>
    public int NegativeBattleTimes { get; set => Change(ref field, value); }

    public DateTime LastBattleRewardedDate { get; set => Change(ref field, value); }

    /// <summary>Battles in a row without a chest, except tournaments.</summary>
    public int LoseChainCount
    {
        get => Load(ref _loseChainCount, LOSE_CHAIN_COUNT_KEY);
        set => Save(ref _loseChainCount, LOSE_CHAIN_COUNT_KEY, value);
    }

    /// <summary>Like <see cref="LoseChainCount"/>, for tournament matches.</summary>
    public int LoseChainByPvpCount
    {
        get => Load(ref _pvpLoseChainCount, PVP_LOSE_CHAIN_COUNT_KEY);
        set => Save(ref _pvpLoseChainCount, PVP_LOSE_CHAIN_COUNT_KEY, value);
    }

    /// <summary>Index of the rank at the last promotion.</summary>
    public int LastRankIndex
    {
        get => Load(ref _lastRankIndex, LAST_RANK_INDEX);
        set => Save(ref _lastRankIndex, LAST_RANK_INDEX, value);
    }

    /// <summary>Number of battles started today. Setting it adds to the number.</summary>
    public int TodayBattleTimes
    {
        get => Preferences.GetInt(TodayKey);
        set
        {
            var battles = TodayBattleTimes + value;
            // Each day has a key of its own.
            Preferences.DeleteBySuffix(TodaySuffix);
            Preferences.Set(TodayKey, battles);
            Touch();
        }
    }

    /// <summary>Very large when this device has seen no promotion.</summary>
    public int DaysSinceLastRankUp => (App.ServerTime - (_lastRankUpDate ??= LoadLastRankUpDate())).Days;

    /// <summary>The game mode played last, otherwise the first free-for-all mode. Null clears it.</summary>
    public CurrentPlayingModes.PlayingMode? LastPlay
    {
        get
        {
            var modes = App.PlayingModes.PlayingModes;
            if (!UniqueId.TryParse(Preferences.GetText(LastLevelKey), out var id))
                id = modes.Find(mode => mode.ModeData is { GameMode: GameMode.FreeForAll })?.ModeData!.UniqueId ?? UniqueId.Empty;
            return modes.Find(mode => mode.PlayData?.UniqueId == id) ?? modes.Find(mode => mode.ModeData?.UniqueId == id);
        }
        set
        {
            if (value == null)
                Preferences.Delete(LastLevelKey);
            else if (value.PlayData is { } play && GameData.Current.Plays.Contains(play))
                Preferences.Set(LastLevelKey, play.UniqueId.ToString());
            else if (value.ModeData is { } mode && GameData.Current.Modes.Contains(mode))
                Preferences.Set(LastLevelKey, mode.UniqueId.ToString());
        }
    }

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    private static string TodayKey => App.ServerTime.ToString("d", CultureInfo.InvariantCulture) + TodaySuffix;

    /// <summary>Deletes these values when another player signs in on the device.</summary>
    public static void ClearDeviceCounters()
    {
        string[] keys =
        [
            LastLevelKey, LOSE_CHAIN_COUNT_KEY, PVP_LOSE_CHAIN_COUNT_KEY, LAST_RANKUP_DATE, LAST_RANK_INDEX, SavedSubLeagueKey,
            FormerSubLeagueKey, SavedLeagueKey, LastLeagueKey, TodayKey, SeenMedalsKey, LeagueReportKey,
        ];
        foreach (var key in keys)
            Preferences.Delete(key);
    }

    /// <summary>Returns the preference key of a value that each player of this machine has.</summary>
    public string KeyOf(string name) => $"{name}_{PublicId.ToGuid():N}";

    /// <summary>Stores the date of a promotion, which determines pack offers.</summary>
    public void UpdatePackRankInfo()
    {
        if (PlayerLevel.Level < FirstLevelOfPacks || LastRankIndex == RankIndex)
            return;
        LastRankIndex = RankIndex;
        Preferences.Set(LAST_RANKUP_DATE, App.ServerTime);
    }

    /// <summary>Stores the current rank, so that promotions on another device or by the server aren't taken for one here. The local value
    /// is kept when it is higher, since the server may not know an offline battle yet.</summary>
    internal void SyncLastRank() => LastRankIndex = Math.Max(LastRankIndex, RankIndex);

    /// <summary>Changes the date for testing.</summary>
    [Unused]
    public void CheatSetDaysSinceLastRankUp(int day)
    {
        _lastRankUpDate = App.ServerTime.AddDays(-day);
        Preferences.Set(LAST_RANKUP_DATE, _lastRankUpDate.Value);
    }

    private static DateTime LoadLastRankUpDate() =>
        Preferences.Has(LAST_RANKUP_DATE) ? Preferences.GetDate(LAST_RANKUP_DATE) ?? App.ServerTime : default;

    private static int Load(ref int? cached, string key) => cached ??= Preferences.GetInt(key);

    private void Save(ref int? cached, string key, int value)
    {
        if (!Change(ref cached, value))
            return;
        Preferences.Set(key, value);
    }
}
