/*
 * Estimates what a lucky draw and a climb of the tower are worth in gold, by playing them many
 * times on an account server in a temporary folder. Run prepares one player and calls Draw, then
 * Climb; the order matters because Draw sets the value of a ticket, which Value needs for the
 * tower's prizes too. Prizes are collected in a Tally, divided by the number of rounds and printed
 * by Write. Each climb is played to the top once, with its mines and finds recorded by floor, so
 * that Follow can evaluate every strategy on the same climbs without playing again.
 */
using System.Globalization;
using Duskroll.Core.Helpers;
using Duskroll.Data;
using Duskroll.Events.Tower;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;

namespace Duskroll.Benchmark;

/// <summary>Simulates a hundred thousand draws and climbs of the tower on a real account server, and prints the average winnings: per day
/// for free ones, and per gold for paid ones. Prizes are valued at their lowest price in gold, for a player with a tank of tier 10 in the
/// highest league.</summary>
internal sealed class ChanceReport
{
    public const string Name = "chances";

    private const int Times = 100_000;
    private const int Tier = 10;

    /// <summary>Prices in the largest pack. A full tank has ten cans and costs 50 gold.</summary>
    private const double GoldOfSilver = 750.0 / 25_000;
    private const double GoldOfCan = 5;
    private const double GoldOfHour = 50;

    private readonly GameData _data;
    /// <summary>
    /// Worth of one ticket in gold, 0 until Draw has set it.
    /// </summary>
    private double _ticket;

    private ChanceReport(GameData data) => _data = data;

    public static void Run()
    {
        var (log, folder, data) = (Console.Error, Directory.CreateTempSubdirectory("duskroll"), GameContent.Read());
        Console.SetError(TextWriter.Null);
        // The server is disposed at the end of this block, before the folder with its file is
        // deleted.
        using (var server = new AccountServer(
            data, new ManualTime(new(2026, 1, 5, 17, 0, 0, TimeSpan.Zero)), Path.Combine(folder.FullName, AccountServer.FileName)))
        {
            var report = new ChanceReport(data);
            server.Use(UniqueId.Generate(), player =>
            {
                player.User.rankId = data.Ranks[^1].UniqueId;
                player.User.leagueId = data.Leagues[^1].UniqueId;
                player.User.totalBattles = 100;
                report.Draw(player, server);
                report.Climb(player, server);
                return true;
            }).AsTask().GetAwaiter().GetResult();
        }
        Console.SetError(log);
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Taking a FormattableString leaves the formatting to this method, so numbers look the same
    /// whatever the system's culture.
    /// </summary>
    private static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    private void Draw(Player player, AccountServer server)
    {
        var config = server.Configuration.Values.luckDraw!;
        var sum = new Tally();
        // Enough draws in a week for all extra prizes.
        var week = (int)config.extraRewards!.Max(static gift => double.Parse(gift.target!, CultureInfo.InvariantCulture));
        var extra = new Tally();
        // Times counts single draws, so the counter advances by the size of a bundle: with ten
        // draws in each, the loop runs 10,000 times.
        for (var i = 0; i < Times; i += config.config!.tenTimesLuckDraw)
        {
            // Gold is refilled for the next bundle, and opened crates and the inventory are
            // emptied, so that rounds begin alike and no crate is counted twice.
            player.User.hardCurrency = 1000;
            player.Opened.Clear();
            player.Inventory.Clear();
            foreach (var prize in player.LuckyDraw.DrawTenTimes().rewards!)
                Add(sum, prize);
            player.Opened.ForEach(crate => Add(sum, crate));
        }
        sum.Divide(Times);
        // _ticket is still 0 here, so a ticket is worth whatever else a draw gives. If that is 4
        // gold, and a draw also yields 0.1 tickets on average, Value returns 4 now and 4.4 for the
        // line printed below.
        _ticket = Value(sum);
        // Adding a bundle leaves out its crates, so they are opened here for their content.
        // Dividing by the draws of a week then gives the share of one draw.
        foreach (var gift in config.extraRewards!)
        {
            Add(extra, gift.rewards!);
            foreach (var crate in gift.rewards!.chests)
                Add(extra, player.Open(_data.Chests[crate]));
        }
        extra.Divide(week);
        var price = (double)config.config!.tenTimesHardCurrency / config.config.tenTimesLuckDraw;
        Console.WriteLine($"{Times:N0} draws\n{"",-34}{Tally.Header}{"gold's worth",14}{"of its price",14}");
        Write("a draw", sum, price);
        Write($"extra prizes, with {week} a week", extra, price);
        Console.WriteLine(
            Text($"{"together",-34}{"",Tally.Width}{Value(sum) + Value(extra),14:0.##}{(Value(sum) + Value(extra)) / price,14:0%}"));
    }

    /// <summary>Plays each climb to the top at any cost, and evaluates from that what other strategies would have won.</summary>
    private void Climb(Player player, AccountServer server)
    {
        var plan = server.Configuration.Values.fortuneTower!;
        var (config, top) = (plan.config!, plan.config!.topLevel);
        var climbs = new List<(bool[] Mines, Tally[] Found)>();
        for (var i = 0; i < Times; i++)
            climbs.Add(Climb(player, plan));
        // Tries each last floor with each number of revivals, from none to one for each listed
        // cost: 10 floors and 3 costs would make 10 × 4 = 40 plans.
        var plans = (from last in Enumerable.Range(1, top)
                     from revivals in Enumerable.Range(0, config.deathCost!.Count + 1)
                     select Follow(climbs, last, revivals, config)).ToList();
        // Plans without revivals pay nothing, so there are always some to choose from.
        var free = plans.Where(static plan => plan.Paid == 0).MaxBy(plan => Value(plan.Won))!;
        // The best paid plan is the one with the most value for each gold spent, not the largest
        // profit. Follow counts only the revivals, so the entry fee is added here.
        var paid = plans.MaxBy(plan => Value(plan.Won) / (plan.Paid + config.entryFee))!;
        Console.WriteLine($"\n{Times:N0} climbs, by the best plan for each\n{"",-34}{Tally.Header}{"gold's worth",14}{"of its price",14}");
        Write($"free, until floor {free.Last}", free.Won, 0);
        Write($"paid, until {paid.Last}, with {paid.Revivals} revivals", paid.Won, paid.Paid + config.entryFee);
    }

    /// <summary>
    /// Turns random cards until no rewards are left, and pays to continue after each mine. Floors
    /// count from 1, so index 0 of both arrays stays unused.
    /// </summary>
    private (bool[] Mines, Tally[] Found) Climb(Player player, Metagame.FortuneTower plan)
    {
        var top = plan.config!.topLevel;
        var (mines, found) = (new bool[top + 1], new Tally[top + 1]);
        (player.User.hardCurrency, player.Account.FreeClimb) = (10_000, player.Now.Date);
        player.Opened.Clear();
        player.Inventory.Clear();
        var tower = player.Tower.Start(FortuneTowerManager.FortuneTower_Gold);
        while (tower.currentRewards!.Count > 0)
        {
            // Floor and cards are read before the turn, because TurnCard replaces the state they
            // belong to.
            var (floor, cards) = (tower.level, tower.currentRewards);
            var index = Random.Shared.Next(cards.Count);
            if (FortuneTowerManager.IsClearedMine(cards[index]))
                continue;
            var card = cards[index];
            tower = player.Tower.TurnCard(index);
            if (card.death)
            {
                mines[floor] = true;
                tower = player.Tower.Continue(FortuneTowerManager.FortuneTower_Gold);
                continue;
            }
            // Follow reads the finds of all floors up to its last one, so a floor with a mine
            // needs an entry here as well.
            found[floor] = new();
            Add(found[floor], card);
        }
        // Cleared so that only crates opened by Leave are counted. They and the final prize are
        // booked on the top floor, so they count only for plans that get there.
        player.Opened.Clear();
        player.Tower.Leave(FortuneTowerManager.FortuneTower_Claim);
        Add(found[top], plan.rewards!.finalRewards!);
        player.Opened.ForEach(crate => Add(found[top], crate));
        return (mines, found);
    }

    /// <summary>Result of a strategy: play up to floor <paramref name="last"/>, and pay for at most <paramref name="revivals"/>
    /// revivals.</summary>
    private static Plan Follow(List<(bool[] Mines, Tally[] Found)> climbs, int last, int revivals, Metagame.FortuneTowerConfig config)
    {
        var (sum, paid) = (new Tally(), 0.0);
        foreach (var (mines, found) in climbs)
        {
            // With mines on floors 2 and 5, last 6 and one revival, floor 2 costs the first price
            // and floor 5 ends the climb, with nothing won. With two revivals both prices are
            // paid, floor reaches 7, and the finds of floors 1 to 6 are added.
            var (deaths, floor) = (0, 1);
            for (; floor <= last; floor++)
            {
                if (!mines[floor])
                    continue;
                // Leaves floor at or below last, by which the sum below recognizes a lost climb.
                // Revivals paid before remain in the price.
                if (++deaths > revivals)
                    break;
                paid += config.deathCost![Math.Min(deaths, config.deathCost.Count) - 1];
            }
            for (var i = 1; floor > last && i <= last; i++)
                sum.Add(found[i]);
        }
        sum.Divide(climbs.Count);
        return new(last, revivals, sum, paid / climbs.Count);
    }

    /// <summary>
    /// The price is for one draw or climb, like the averages in the tally. At 0 it prints "free"
    /// instead of dividing.
    /// </summary>
    private void Write(string name, Tally tally, double price) =>
        Console.WriteLine(Text($"{name,-34}{tally}{Value(tally),14:0.##}{(price > 0 ? Text($"{Value(tally) / price:0%}") : "free"),14}"));

    /// <summary>
    /// Crates in the bundle are not added here. Callers add their content with the other overload
    /// once they are opened.
    /// </summary>
    private void Add(Tally tally, Email.Annex bundle)
    {
        tally.Silver += bundle.softCurrency;
        tally.Gold += bundle.hardCurrency;
        tally.Fuel += bundle.energy;
        tally.Points += bundle.techTreePoints;
        tally.Tickets += bundle.luckyTicket;
        tally.Hours += bundle.unlimitedEnergies.Count;
        foreach (var (id, card) in bundle.powerUpCards)
            AddCard(tally, id, card.amount);
        foreach (var id in (UniqueId[])[.. bundle.patterns, .. bundle.decals])
            AddPaint(tally, id);
    }

    private void Add(Tally tally, ChestRewards crate)
    {
        tally.Silver += crate.softCurrency;
        tally.Gold += crate.hardCurrency;
        tally.Fuel += crate.energy;
        tally.Hours += crate.specialPrizes!.unlimitedEnergy!.Count;
        foreach (var (id, card) in crate.cards!)
            AddCard(tally, id, card.amount);
        crate.specialPrizes.patternDecal!.ForEach(id => AddPaint(tally, id));
    }

    /// <summary>
    /// The shop's price is taken as silver and converted at 0.03 gold: two cards at 1,000 silver
    /// add 60 to the worth.
    /// </summary>
    private void AddCard(Tally tally, UniqueId id, int amount)
    {
        tally.Cards += amount;
        tally.Worth += amount * _data.PowerUpShop.GetPrice(_data.Cards[id].CardRarity.ToString(), 0, Tier) * GoldOfSilver;
    }

    /// <summary>
    /// An id that isn't a pattern must be a decal. The tier is set on a copy, so the game data
    /// stays unchanged, and a price in gold goes before one in silver.
    /// </summary>
    private void AddPaint(Tally tally, UniqueId id)
    {
        tally.Paint++;
        var price = (_data.Patterns.Get(id) ?? (Garage.TankCustomsData)_data.Decals[id]).BaseStoreInfo with { TankTier = Tier };
        tally.Worth += price.HardCurrency.HasValue ? price.HardCurrency.Value : price.SoftCurrency.Value * GoldOfSilver;
    }

    /// <summary>
    /// Tech points are printed in the table but add nothing to the value.
    /// </summary>
    private double Value(Tally tally) =>
        tally.Worth + tally.Gold + (tally.Silver * GoldOfSilver) + (tally.Fuel * GoldOfCan) + (tally.Hours * GoldOfHour)
            + (tally.Tickets * _ticket);

    private sealed record Plan(int Last, int Revivals, Tally Won, double Paid);

    /// <summary>A sum of prizes. The value already includes cards and paint.</summary>
    private sealed class Tally
    {
        /// <summary>
        /// Sum of the column widths in Header and ToString, 6 × 9 + 10 + 8. All three must agree,
        /// or the line "together" is out of place.
        /// </summary>
        public const int Width = 72;

        /// <summary>
        /// Fractions are needed because Divide turns the sums into averages in place. A new field
        /// must also go into Add, Divide and the printed columns.
        /// </summary>
        public double Silver, Gold, Fuel, Points, Tickets, Hours, Cards, Paint, Worth;

        public static string Header => $"{"silver",9}{"gold",9}{"fuel",9}{"tech",9}{"tickets",9}{"free fuel",10}{"cards",8}{"paint",9}";

        public void Add(Tally other)
        {
            Silver += other.Silver;
            Gold += other.Gold;
            Fuel += other.Fuel;
            Points += other.Points;
            Tickets += other.Tickets;
            Hours += other.Hours;
            Cards += other.Cards;
            Paint += other.Paint;
            Worth += other.Worth;
        }

        public void Divide(double by)
        {
            Silver /= by;
            Gold /= by;
            Fuel /= by;
            Points /= by;
            Tickets /= by;
            Hours /= by;
            Cards /= by;
            Paint /= by;
            Worth /= by;
        }

        public override string ToString() =>
            Text($"{Silver,9:0.##}{Gold,9:0.###}{Fuel,9:0.##}{Points,9:0.##}{Tickets,9:0.###}{Hours,10:0.###}{Cards,8:0.##}{Paint,9:0.##}");
    }
}
