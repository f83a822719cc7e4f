using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Storage;

namespace Duskroll.Players;

// What the device itself remembers, for whoever plays on it.
public sealed partial class LocalProfile
{
    public const string LastLevelKey = "LastLevelID";
    public const string LOSE_CHAIN_COUNT_KEY = "loseChainCount";
    public const string PVP_LOSE_CHAIN_COUNT_KEY = "loseChainByPvpCount";
    public const string LAST_RANKUP_DATE = "lastRankUpDate";
    public const string LAST_RANK_INDEX = "lastRankIndex";

    /// <summary>The medals that the player has touched, by their ids.</summary>
    public const string SeenMedalsKey = "SeenMedals";

    /// <summary>A new league waits to be told.</summary>
    public const string LeagueReportKey = "LeagueReportDue";

    private const string DateForm = "MM/dd/yyyy HH:mm:ss";
    private const int FirstLevelOfPacks = 5;

    private int? _loseChainCount;
    private int? _pvpLoseChainCount;
    private int? _lastRankIndex;
    private DateTime? _lastRankUpDate;

    /// <summary>The last battle gave too little; the next screen tells it.</summary>
    public bool IsNegativeBattle { get; set => Change(ref field, value); }

    /// <summary>How many last places this day were rewarded.</summary>
    public int NegativeBattleTimes { get; set => Change(ref field, value); }

    public DateTime LastBattleRewardedDate { get; set => Change(ref field, value); }

    /// <summary>Battles in a row that earned no chest, outside tournaments.</summary>
    public int LoseChainCount
    {
        get => Load(ref _loseChainCount, LOSE_CHAIN_COUNT_KEY);
        set => Keep(ref _loseChainCount, LOSE_CHAIN_COUNT_KEY, value);
    }

    /// <summary>The same for the matches of tournaments.</summary>
    public int LoseChainByPvpCount
    {
        get => Load(ref _pvpLoseChainCount, PVP_LOSE_CHAIN_COUNT_KEY);
        set => Keep(ref _pvpLoseChainCount, PVP_LOSE_CHAIN_COUNT_KEY, value);
    }

    /// <summary>The rank's place when the rank last rose.</summary>
    public int LastRankIndex
    {
        get => Load(ref _lastRankIndex, LAST_RANK_INDEX);
        set => Keep(ref _lastRankIndex, LAST_RANK_INDEX, value);
    }

    /// <summary>The battles that were begun today. Writing adds to them.</summary>
    public int TodayBattleTimes
    {
        get => Preferences.GetInt(TodayKey);
        set
        {
            Preferences.Set(TodayKey, TodayBattleTimes + value);
            Touch();
            Preferences.Save();
        }
    }

    /// <summary>On a device that knows of no rise it is long ago.</summary>
    public int DaysSinceLastRankUp => (App.ServerTime - (_lastRankUpDate ??= LoadLastRankUpDate())).Days;

    /// <summary>The mode that was played last, else the first ordinary one. Setting none forgets it.</summary>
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
            else
                return;
            Preferences.Save();
        }
    }

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    private static string TodayKey => App.ServerTime.ToString("d", CultureInfo.InvariantCulture) + "_battle";

    /// <summary>Somebody else plays here from now on, and nothing of this is his.</summary>
    public static void ForgetDevice()
    {
        string[] keys =
        [
            LastLevelKey, LOSE_CHAIN_COUNT_KEY, PVP_LOSE_CHAIN_COUNT_KEY, LAST_RANKUP_DATE, LAST_RANK_INDEX, SavedSubLeagueKey,
            FormerSubLeagueKey, SavedLeagueKey, LastLeagueKey, TodayKey, SeenMedalsKey, LeagueReportKey,
        ];
        foreach (var key in keys)
            Preferences.Delete(key);
        Preferences.Save();
    }

    /// <summary>Notes that the rank rose, for the packs that are offered by it.</summary>
    public void UpdatePackRankInfo()
    {
        if (PlayerLevel.Level < FirstLevelOfPacks || LastRankIndex == RankIndex)
            return;
        LastRankIndex = RankIndex;
        Preferences.Set(LAST_RANKUP_DATE, Text(App.ServerTime));
    }

    /// <summary>What he rose to elsewhere he brings along: that is no promotion here. An offline battle's may be new to the
    /// server.</summary>
    internal void TakeOverRank() => LastRankIndex = Math.Max(LastRankIndex, RankIndex);

    /// <summary>For trying things out.</summary>
    [Unused]
    public void CheatSetDaysSinceLastRankUp(int day)
    {
        _lastRankUpDate = App.ServerTime.AddDays(-day);
        Preferences.Set(LAST_RANKUP_DATE, Text(_lastRankUpDate.Value));
    }

    private static DateTime LoadLastRankUpDate()
    {
        if (!Preferences.Has(LAST_RANKUP_DATE))
            return default;
        return DateTime.TryParseExact(
            Preferences.GetText(LAST_RANKUP_DATE), DateForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date)
            ? date
            : App.ServerTime;
    }

    private static int Load(ref int? cached, string key) => cached ??= Preferences.GetInt(key);

    private void Keep(ref int? cached, string key, int value)
    {
        if (!Change(ref cached, value))
            return;
        Preferences.Set(key, value);
    }

    private static string Text(DateTime date) => date.ToString(DateForm, CultureInfo.InvariantCulture);
}
