/*
 * Lives through 2027 against the local server, one day per pass, with a client whose shop window
 * stays open. For each entry of _kinds it asks the client and the account the same questions,
 * compares the answers, looks for the banner and buys one item on the event's first day. Start
 * must run before the first day and again whenever the server's configuration changes, or the
 * client would answer from old values. Findings go into one list that is asserted at the end, so a
 * single run shows them all. Two smaller tests check that no planned event lacks an entry and that
 * the night shift lowers prices.
 */
using System.Globalization;
using System.Text;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Garage;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Tests.Ui;
using Xunit.Abstractions;

namespace Duskroll.Tests.Events;

/// <summary>Simulates a player through the whole year that content/server/year plans, at noon of each day.</summary>
public sealed class WholeYearTests(ITestOutputHelper output) : WindowTest
{
    /// <summary>
    /// The player starts with this much silver and as much gold; the purchases of the whole year
    /// are paid from it.
    /// </summary>
    private const int Purse = 10_000_000;

    /// <summary>All kinds of events, by the names of their files in server/year.</summary>
    private static readonly Kind[] _kinds =
    [
        new(
            "more gold",
            static a => a.IsDoubleActivity(DoubleActivityType.Hard),
            RatesOf("Gold 1", true), typeof(DoubleMoneyBanner),
            static () => PackOf("Gold 1")),
        new(
            "more silver",
            static a => a.IsDoubleActivity(DoubleActivityType.Soft),
            RatesOf("Silver 1"), typeof(DoubleMoneyBanner),
            static () => PackOf("Silver 1")),
        new("twin crates", static a => a.IsDoubleActivity(DoubleActivityType.Chest), RatesOf("Silver Crate"), typeof(DoubleChestBanner)),
        new(
            "twin shells",
            static a => a.IsDoubleActivity(DoubleActivityType.Ammo),
            RatesOf("Fire Shells"), typeof(DoubleAmmoBanner),
            static () => PackOf("Fire Shells")),
        new(
            "gold sale", IsSold(PackItemData.PackCategory.HardCurrency), CopyOf("Gold 2"), typeof(GoldSaleBanner),
            static () => PackOf("Gold 2")),
        new(
            "silver sale", IsSold(PackItemData.PackCategory.SoftCurrency), CopyOf("Silver 2"), typeof(SilverSaleBanner),
            static () => PackOf("Silver 2")),
        new("crate sale", IsSold(PackItemData.PackCategory.ChestPack), CopyOf("Gold Crate"), typeof(CrateSaleBanner)),
        new(
            "shell sale", IsSold(PackItemData.PackCategory.Ammo), CopyOf("Smoke Shells"), typeof(ShellSaleBanner),
            static () => PackOf("Smoke Shells")),
        new(
            "tank sale",
            static a => a.IsTankDiscountActivity(""),
            static a => a.FindSale(Tank)?.discount ?? 1,
            typeof(TankSaleBanner), FindTank),
        new(
            "paint sale",
            static a => a.IsCustomItemDiscountActivity(""),
            static a => a.FindSale(GameData.Current.Patterns[0])?.discount ?? 1,
            typeof(PaintSaleBanner),
            static () => (Store.IBuyable)GameData.Current.Patterns[0].CreateItem()),
        new(
            "workshop days",
            static a => a.IsUpgradeSoftDiscountActivity(-1),
            static a => a.FindSaleOfParts(3)?.discount ?? 1,
            typeof(WorkshopBanner), FindPart),
        new("night shift", static a => a.IsUpgradeDiscountActivity(-1), static a => a.PriceOfHaste(100, 7), typeof(NightShiftBanner)),
        new("recharge", static a => a.IsAccRechargeActivityInTime, null, typeof(RechargeBanner)),
        new("christmas", static a => a.IsChristmasActivity),
        new("snow", static a => a.IsChristmasSnowActivity),
        new("tech days", static a => a.IsTechPointsPackActivity),
        new("news", static a => a.IsNoticeAvailable, null, typeof(NoticeBanner)),
        new("draw sale", static a => a.IsLuckdrawSaleActivity, static a => a.LuckDrawTenHardCurrency),
        new("tower sale", static a => a.IsFortuneTowerSaleActivity, static a => a.FortuneTowerDeathCost(0)),
        new("fireworks", static a => a.IsBattlefieldVfxActivity, null, typeof(FestivalBanner)),
        new("season orders", static a => a.GetMilitaryMerit(Activity.MilitaryMeritCategory_1) != null),
    ];

    /// <summary>Events without an entry above, since they open a shop or run on other days for each player.</summary>
    private static readonly string[] _others = ["festivals", "level gifts", "season shop", "tank in parts"];

    /// <summary>
    /// The tank sale is judged by the price of this one tank, so it has to be among the reduced
    /// ones. Without a tank of this name, First throws.
    /// </summary>
    private static TankData Tank => GameData.Current.Tanks.First(static tank => tank.Name == "Gnat");

    /// <summary>
    /// Fails when somebody plans an event without adding it to _kinds or _others. It looks in this
    /// direction only: an entry whose file is gone passes here.
    /// </summary>
    [Fact]
    public void EachPlannedEventIsTried()
    {
        // A file's name without its extension, with hyphens as spaces, has to equal the name of a
        // kind: "more-gold" becomes "more gold".
        var planned = Directory.GetFiles(Path.Combine(ContentFolder.Find("server")!, "year"))
            .Select(static file => Path.GetFileNameWithoutExtension(file).Replace('-', ' '));
        var untried = planned.Except(_kinds.Select(static kind => kind.Name)).Except(_others).ToList();
        Assert.True(untried.Count == 0, $"{nameof(_kinds)} lacks a line for {string.Join(", ", untried)}");
    }

    /// <summary>Each event takes place, is announced, changes what it promises, and is the same in the client and in the account. The
    /// client is told of each new configuration. The test's output lists the days of all events.</summary>
    [Fact]
    public void SomethingIsAlwaysOn()
    {
        // Adds the difference to the present offset, so that the server's clock reads noon of 1
        // January whenever the test is run.
        Time.Offset += new DateTime(2027, 1, 1, 12, 0, 0, DateTimeKind.Utc) - Server.Now;
        Change(static player =>
        {
            (player.User.paying, player.User.softCurrency, player.User.hardCurrency) = (true, Purse, Purse);
            // Twice the shells need twice the room.
            player.Ammo.Clear();
        });
        TrialBilling.Open(Host, () => Server);
        Start();
        // Things are bought as early as the first day of the loop, so payments have to be possible
        // before it begins.
        FramesUntil(static () => App.Store.CanMakePayments);
        // Counts the pushes that announce a new configuration. The loop sets it back to 0 after
        // each change, so that every change needs a push of its own.
        var news = 0;
        Client.EventPushReceived += (route, _) => news += route == "game.newVersion" ? 1 : 0;
        ActivityPopUp.Open();
        var window = Manager.Take<ActivityPopUp>();
        // The days on which each kind was on, and for each kind the value last seen on a day when
        // it was off, which is what an event has to differ from.
        var (complaints, days, promises) =
            (new List<string>(), _kinds.ToDictionary(
                static kind => kind,
                static _ => new List<DateTime>()), new Dictionary<Kind, object>());
        // The configuration that the client was last given. A different hash on the server means
        // that the client is out of date.
        var hash = Server.Configuration.Hash;
        // The day and the clock advance together: the last line of the loop adds a day to the
        // offset, so it stays about noon while day holds midnight.
        for (var day = Server.Now.Date; day.Year == 2027; day = day.AddDays(1))
        {
            if (hash != Server.Configuration.Hash)
            {
                // Waits for the push before loading anything. Calling Start at once would hide a
                // server that changes its configuration without telling the client.
                FramesUntil(() => news > 0);
                (hash, news) = (Server.Configuration.Hash, 0);
                Start();
            }
            // Gives the open window a few frames to show the banners of the new day before they
            // are read.
            Frames(3, 0.02);
            // Banners are compared by type, so one active DoubleMoneyBanner answers for more gold
            // and for more silver.
            var banners = window.Object.GetAllBelow<EventBanner>().Where(static banner => banner.Active)
                .Select(static banner => banner.GetType()).ToHashSet();
            // The answers come in the order of _kinds, which is why the loop below uses an index.
            var account = AskAccount();
            for (var i = 0; i < _kinds.Length; i++)
            {
                var kind = _kinds[i];
                var (isOn, promise) = (kind.IsOn(App.ActivityData), kind.Promise?.Invoke(App.ActivityData));
                // Compares the promises as text, because the account delivers them so. A kind
                // without a promise gives an empty text on both sides.
                if (account[i] != (isOn, $"{promise}"))
                    complaints.Add($"{day:d MMM}: {kind.Name} is {isOn}, {promise} in the game and {account[i]} in the account");
                if (isOn && kind.Banner != null && !banners.Contains(kind.Banner))
                    complaints.Add($"{day:d MMM}: nothing announces {kind.Name}");
                // Keeps the value of a day without the event as the usual one. If haste costs 100
                // gold then, a night shift that also asks 100 is reported below, and one that asks
                // 70 is not.
                if (!isOn && promise != null)
                    promises[kind] = promise;
                // An event that is on from the first day has no usual value yet, so nothing is
                // compared until it has been off once.
                if (isOn && promise != null && promises.TryGetValue(kind, out var usual) && usual.Equals(promise))
                    complaints.Add($"{day:d MMM}: {kind.Name} changes nothing");
                // The list of days is still empty only on the event's first day, so each kind buys
                // at most once. This has to stay above the line that adds the day. A search that
                // finds nothing to buy returns null and skips the purchase.
                if (isOn && days[kind].Count == 0 && kind.Thing?.Invoke() is { } thing)
                    Buy(kind.Name, thing, complaints);
                if (isOn)
                    days[kind].Add(day);
            }
            Time.Offset += TimeSpan.FromDays(1);
        }
        // Written before the assertion, so that the table is there when the test fails, too.
        output.WriteLine(Describe(days));
        foreach (var (kind, on) in days)
        {
            // 2027 has 365 days. An event that is on for none or for all of them is no event.
            if (on.Count is 0 or 365)
                complaints.Add($"{kind.Name} is on for {on.Count} days");
        }
        // By ISO weeks, 1 to 3 January 2027 still belong to week 53 of the year before, and 31
        // December lies in week 52. Those first three days therefore count for no week here. Snow
        // alone doesn't fill a week.
        for (var week = 1; week <= 52; week++)
        {
            if (!days.Any(kind => kind.Key.Name != "snow" && kind.Value.Exists(day => ISOWeek.GetWeekOfYear(day) == week)))
                complaints.Add($"Week {week} is empty");
        }
        // These three kinds share one allowance of three days a month. Distinct counts a day once
        // even if two of them fall on it.
        var cheap = days.Where(static kind => kind.Key.Name is "tank sale" or "workshop days" or "night shift")
            .SelectMany(static kind => kind.Value).Distinct().GroupBy(static day => day.Month);
        complaints.AddRange(cheap.Where(static month => month.Count() > 3)
            .Select(static month => $"Tanks and parts are cheaper on {month.Count()} days of month {month.Key}"));
        Assert.True(complaints.Count == 0, string.Join('\n', complaints));
    }

    /// <summary>Short work costs so little that 30 % take nothing off.</summary>
    [Fact]
    public void ANightShiftMakesWorkOnAllItsTanksCheaper()
    {
        // The date has to lie within a night shift, since the activity is read below without a
        // check for null.
        Time.Offset += new DateTime(2027, 4, 17, 12, 0, 0, DateTimeKind.Utc) - Server.Now;
        Start();
        var tiers = App.ActivityData.upgradeDiscountActivity!.tiers!;
        foreach (var tier in tiers)
        {
            // Takes the last muzzle upgrade of every tank of the tier and keeps the longest
            // delivery, where a reduction has the most room to show after rounding.
            var longest = Data.Tanks.Where(tank => tank.Tier == tier).Select(static tank => tank.CreateItem())
                .Max(static tank => tank.GetBuyablePartUpgrade(
                    TankData.PartName.Muzzle, tank.PartsUpgrades.GetMaxLevel(TankData.PartName.Muzzle)).StoreInfo.DeliveryTime);
            // The ordinary price of skipping that delivery; the night shift has to go strictly
            // below it.
            var price = Store.GetSkipDeliveryCost(longest);
            Assert.True(App.ActivityData.PriceOfHaste(price, tier) < price, $"Tier {tier}: {price} gold");
        }
    }

    /// <summary>
    /// Returns a function instead of a value, because _kinds is filled when the class is first
    /// used. The pack is looked up at each call, in the game data that is current by then.
    /// </summary>
    private static Func<Activity, object> RatesOf(string pack, bool isForMoney = false) =>
        activity => activity.GetRates(Find(pack), isForMoney);

    /// <summary>
    /// When there is no reduced copy, the empty id takes its place. It isn't null, so the loop can
    /// store it as the usual value and notice when a sale brings a real copy.
    /// </summary>
    private static Func<Activity, object> CopyOf(string pack) => activity => activity.FindReduced(Find(pack)) ?? UniqueId.Empty;

    private static Func<Activity, bool> IsSold(PackItemData.PackCategory category) =>
        activity => activity.IsDiscountActiveByCategory(category);

    /// <summary>
    /// Throws if no pack has exactly this name, so a renamed pack fails the test instead of being
    /// left out.
    /// </summary>
    private static PackItemData Find(string name) => GameData.Current.Packs.First(pack => pack.Name == name);

    private static Store.IBuyable PackOf(string name) => Find(name).CreatePackItem();

    /// <summary>The player drives what he has bought, and the night shift is only for the higher tiers.</summary>
    private static Store.IBuyable? FindTank() => GameData.Current.Tanks.Where(static tank => !Profile.HasTank(tank))
        .Select(static tank => tank.CreateItem()).LastOrDefault(static tank => App.Store.CanBuy(tank) == Store.OrderError.None);

    /// <summary>
    /// The first part that is below its highest level, belongs to a tank of the player and can be
    /// bought right now. Null if there is none.
    /// </summary>
    private static Store.IBuyable? FindPart() => Profile.Inventory.OfType<TankData.Item>()
        .SelectMany(
            static tank => tank.PartsUpgrades.Where(part => part.Level < tank.PartsUpgrades.GetMaxLevel(part.Name))
                .Select(part => tank.GetBuyablePartUpgrade(part.Name, 0)))
        .FirstOrDefault(static part => App.Store.CanBuy(part) == Store.OrderError.None);

    /// <summary>A table of all events with their first and last days.</summary>
    private static string Describe(Dictionary<Kind, List<DateTime>> days)
    {
        var table = new StringBuilder();
        foreach (var (kind, on) in days)
        {
            // A run begins on a day whose eve is missing and ends on the first day from there
            // whose morrow is missing. With 1, 2, 3 and 9 May, the runs are 1–3 May and 9–9 May.
            var runs = on.Where(day => !on.Contains(day.AddDays(-1)))
                .Select(first => (First: first, Last: on.First(day => day >= first && !on.Contains(day.AddDays(1)))));
            // The inner texts are finished before AppendLine sees them, so they need the invariant
            // culture themselves; otherwise the names of months would depend on the machine.
            table.AppendLine(
                CultureInfo.InvariantCulture,
                $"{kind.Name}: "
                + $"{string.Join(", ", runs.Select(static run => FormattableString.Invariant($"{run.First:d MMM}–{run.Last:d MMM}")))}");
        }
        return table.ToString();
    }

    /// <summary>
    /// Puts the questions of _kinds to the activities of the account, as the loop does to those of
    /// the client. The promises are turned into text inside the callback, while the host is
    /// entered.
    /// </summary>
    private (bool, string)[] AskAccount()
    {
        (bool, string)[] answers = [];
        Change(player =>
        {
            // This runs on another thread when the account is busy, so the host has to be entered there.
            using var _ = Host.Enter();
            answers = [.. _kinds.Select(kind => (kind.IsOn(player.Activities), $"{kind.Promise?.Invoke(player.Activities)}"))];
        });
        return answers;
    }

    /// <summary>A new configuration makes the client fetch everything again.</summary>
    private void Start()
    {
        // The new values go in first, so that the answers fetched after them meet the
        // configuration they belong to.
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Result(Client.GetActivityLogs());
        Result(Client.GetAccumulativeActivity(false));
    }

    /// <summary>
    /// Buys through the client's store, then compares silver and gold in the game with the account.
    /// A difference means that the two sides charged or credited different amounts.
    /// </summary>
    private void Buy(string kind, Store.IBuyable thing, List<string> complaints)
    {
        // The item is passed by reference and can be replaced here, so the currency and the
        // purchase below have to use it only after this call.
        Store.DiscountActivityCouponfy(ref thing);
        var purchase = App.Store.Purchase(thing, null, App.Store.GetSellingCurrency(thing));
        FramesUntil(() => purchase.IsFinished);
        // The purchase may be finished before both sides have booked it, so the balances are read
        // only after things have come to rest.
        Settle();
        Frames(100);
        var kept = Kept();
        // The message at the end stays empty when the purchase succeeded and only the balances
        // differ.
        if (purchase.IsFaulted || (Profile.SoftCurrency, Profile.HardCurrency) != (kept.softCurrency, kept.hardCurrency))
            complaints.Add(
                $"{kind}: {Profile.SoftCurrency} silver and {Profile.HardCurrency} gold in the game, "
                + $"{kept.softCurrency} and {kept.hardCurrency} in the account {purchase.Exception?.Message}");
    }

    /// <summary>An event: whether it is on, the value that it changes, the banner that announces it, and an item to buy during
    /// it.</summary>
    private sealed record Kind(string Name, Func<Activity, bool> IsOn, Func<Activity, object>? Promise =
        null, Type? Banner = null, Func<Store.IBuyable?>? Thing = null);
}
