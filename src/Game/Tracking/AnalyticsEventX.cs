/*
 * Sorts players by how much they play and buy, and reports each group they reach to Analytics
 * once. Init loads a User from the Preferences and keeps it in the host's Tracker; the other
 * public methods go through Change, which updates that User and calls CheckAll. CheckAll tests
 * windows of 2, 4 and 7 days against three bands, and SendGroup reports a match, so one player can
 * land in several of the nine groups. Counts are held in the User and written to the Preferences
 * as they change; upgrades are counted from the inventory at Init.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Tracking;

/// <summary>Assigns new players to one of nine groups during their first week, based on their activity.</summary>
public static class AnalyticsEventX
{
    /// <summary>
    /// CheckAll pairs these with the rule arrays by position, so each array needs three entries, in
    /// the order 5, 10, 20.
    /// </summary>
    private static readonly int[] _bands = [5, 10, 20];

    private static Tracker State => Host.Current.Get<Tracker>();

    /// <summary>Starts counting a player's events; earlier ones are ignored.</summary>
    public static void Init(UniqueId userId)
    {
        var player = new User(userId);
        // Asked before the date is written below; afterwards the player would no longer look new.
        var isNew = ReadText(nameof(User.InstallDate)) == "";
        State.Current = player;
        if (isNew)
            Write(nameof(User.InstallDate), player.InstallDate.ToString("O", CultureInfo.InvariantCulture));
        // Init counts a session itself; StartSession adds a further one.
        player.CountSession();
        player.CountScore();
        player.CheckAll();
    }

    public static void StartSession() => Change(player => player.CountSession());

    public static void ScoreChanged() => Change(player => player.CountScore());

    public static void InstantRespawn() => Change(player => Write(nameof(User.NumRespawns), ++player.NumRespawns));

    public static void UpgradeBought() => Change(player => Write(nameof(User.NumUpgrades), ++player.NumUpgrades));

    /// <summary>
    /// Counts attempts, whatever comes of them; a completed Iap purchase shows in Converted
    /// instead.
    /// </summary>
    public static void AttemptBuyProduct() => Change(player => Write(nameof(User.NumBuyProduct), ++player.NumBuyProduct));

    /// <summary>
    /// Only Iap purchases convert a player. Converted satisfies every band, so a purchase three
    /// full days after the install sends all groups of the 4 and 7 day windows that are not yet
    /// reported.
    /// </summary>
    public static void BoughtProduct(Store.Currency currency)
    {
        if (currency != Store.Currency.Iap)
            return;
        Change(player =>
        {
            player.Converted = true;
            Write(nameof(User.Converted), 1);
        });
    }

    /// <summary>
    /// Checks the groups after the change, so that the rules see the new count.
    /// </summary>
    private static void Change(Action<User> change)
    {
        if (State.Current is not { } player)
            return;
        change(player);
        player.CheckAll();
    }

    private static string KeyOf(string name) => $"EventX_{Analytics.Environment.PublicGUID}_{name}";

    private static string ReadText(string name) => Host.Current.Get<Preferences>().GetText(KeyOf(name));

    private static int Read(string name) => Host.Current.Get<Preferences>().GetInt(KeyOf(name));

    private static void Write(string name, int value) => Host.Current.Get<Preferences>().Set(KeyOf(name), value);

    private static void Write(string name, string value) => Host.Current.Get<Preferences>().Set(KeyOf(name), value);

    private sealed class Tracker
    {
        public User? Current { get; set; }
    }

    private sealed class User(UniqueId id)
    {
        [Unused]
        public UniqueId Id { get; } = id;

        /// <summary>Date when the account was first used on this device.</summary>
        public DateTime InstallDate { get; } =
            DateTime.TryParse(ReadText(nameof(InstallDate)), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var date)
                ? date
                : App.ServerTime;

        public bool Converted { get; set; } = Read(nameof(Converted)) != 0;

        public int NumUpgrades { get; set; } = Tanks.Sum(tank => tank.PartsUpgrades.TotalUpgrades());

        public int NumRespawns { get; set; } = Read(nameof(NumRespawns));

        public int NumBuyProduct { get; set; } = Read(nameof(NumBuyProduct));

        private int NumSessionsDay0 { get; set; } = Read(nameof(NumSessionsDay0));

        private int NumPointsDay2 { get; set; } = Read(nameof(NumPointsDay2));

        private static IEnumerable<TankData.Item> Tanks => App.UserProfile?.Inventory.OfType<TankData.Item>() ?? [];

        private static int Score => App.UserProfile?.Stats.Score ?? 0;

        private static bool IsUnitedStates => Region.Id.Equals("us", StringComparison.OrdinalIgnoreCase);

        /// <summary>
        /// Midnights passed, not full days: a player who installed at 23:30 is at day 1 here by
        /// 00:30, while Elapsed.Days is still 0.
        /// </summary>
        private int DaysByCalendar => (App.ServerTime.Date - InstallDate.Date).Days;

        private TimeSpan Elapsed => App.ServerTime - InstallDate;

        public void CountSession()
        {
            if (DaysByCalendar == 0)
                Write(nameof(NumSessionsDay0), ++NumSessionsDay0);
        }

        public void CountScore()
        {
            // On day 2 each call overwrites the value, so the last score of that day stays. If it
            // is still 0 afterwards, a later day fills it in: a score of 300 on day 5 is stored
            // and then kept.
            if (DaysByCalendar == 2 || (DaysByCalendar > 2 && NumPointsDay2 == 0))
                Write(nameof(NumPointsDay2), NumPointsDay2 = Score);
        }

        public void CheckAll()
        {
            // Full 24-hour periods, rounded down, so the 2 day window stays open until 72 hours
            // have passed.
            var days = Elapsed.Days;
            foreach (var (window, rules) in new (int, bool[])[] { (2, TwoDays()), (4, FourDays()), (7, SevenDays()) })
            {
                for (var band = 0; days <= window && band < _bands.Length; band++)
                {
                    if (rules[band] || Converted)
                        SendGroup(window, _bands[band]);
                }
            }
        }

        /// <summary>
        /// Outside the US with 15 upgrades and 24 respawns, band 5 fails because 24 is not below
        /// 24, while ten is true and carries band 20 with it.
        /// </summary>
        private bool[] TwoDays()
        {
            var ten = NumUpgrades > 14 || (IsUnitedStates && NumBuyProduct > 0);
            return [NumUpgrades > 27 || (NumUpgrades > 14 && NumRespawns < 24), ten, ten
                || (!IsUnitedStates && (NumPointsDay2 > 596 || NumUpgrades > 6))];
        }

        /// <summary>
        /// Outside the US, a player with an attempt to buy needs a score of 590 for band 10, but
        /// only 6 upgrades for band 20.
        /// </summary>
        private bool[] FourDays()
        {
            var ten = NumUpgrades > 18 || (NumBuyProduct > 0 && (IsUnitedStates || Score > 589));
            return [NumUpgrades > 18, ten, ten || (NumBuyProduct > 0 && NumUpgrades > 5)];
        }

        /// <summary>
        /// Outside the US, an attempt to buy with one session on day 0 reaches band 20 even without
        /// upgrades or score.
        /// </summary>
        private bool[] SevenDays() =>
        [
            NumUpgrades > 28,
            NumUpgrades > 18 || (IsUnitedStates && NumBuyProduct > 0),
            NumUpgrades > 18 || (NumBuyProduct > 0 && (IsUnitedStates || Score > 809 || NumSessionsDay0 < 2)),
        ];

        private void SendGroup(int window, int band)
        {
            var group = $"dsi{window}_pop{band}";
            // The flag is written only after the report, so a group goes out once, and a report
            // that throws is tried again at the next check.
            if (Read($"LoggedEvents_{group}") != 0)
                return;
            Analytics.Report(
                $"eventx_{group}",
                ("converted", Converted),
                ("seconds_since_install", (int)Elapsed.TotalSeconds),
                ("num_upgrades", NumUpgrades),
                ("num_respawns", NumRespawns),
                ("num_points", Score),
                ("num_sessions_d0", NumSessionsDay0),
                ("num_points_d2", NumPointsDay2),
                ("highest_tank", Tanks.MaxBy(tank => tank.Data.Tier)?.Name ?? ""),
                ("model", $"tree_dsi{window}_prod_20170901"));
            Write($"LoggedEvents_{group}", 1);
        }
    }
}
