/*
 * Estimates what crates are worth by opening them in bulk for one player and averaging the prizes.
 * Run starts a server in a temporary folder, gives a new player the last rank and has Open fill
 * one row of averages per crate. From these rows it derives a typical won crate and a day's
 * income, which Write prints like the others. The rows share the column order of _columns.
 */
using Duskroll.Core.Helpers;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Benchmark;

/// <summary>Opens ten thousand crates of each kind on a real account server. Prints their average contents, and the resulting income per
/// day.</summary>
internal static class CrateReport
{
    public const string Name = "crates";

    private const int Opened = 10_000;

    /// <summary>Crates per day: nine battles, half of them won, one crate for each victory.</summary>
    private const double ADay = 4.5;

    /// <summary>
    /// Open sizes its rows by this array and fills them by position, so a new column needs a value
    /// at the same place there.
    /// </summary>
    private static readonly string[] _columns = ["silver", "gold", "fuel", "cards", "rare", "legendary", "paint", "free fuel", "shells"];

    public static void Run()
    {
        var (log, folder, data) = (Console.Error, Directory.CreateTempSubdirectory("duskroll"), GameContent.Read());
        Console.SetError(TextWriter.Null);
        using (var server = new AccountServer(
            data, new ManualTime(new(2026, 1, 5, 17, 0, 0, TimeSpan.Zero)), Path.Combine(folder.FullName, AccountServer.FileName)))
        {
            var averages = server.Use(UniqueId.Generate(), player =>
            {
                // With the last rank, all cards are unlocked.
                player.User.rankId = data.Ranks[^1].UniqueId;
                return data.Chests.ToDictionary(crate => crate, crate => Open(player, crate));
            }).AsTask().GetAwaiter().GetResult();
            Console.WriteLine($"{"",-18}{string.Concat(_columns.Select(column => $"{column,11}"))}");
            foreach (var (crate, average) in averages)
                Write(crate.Name, average);
            // Covers the crate order as often as the largest cycle says: 40 entries and a largest
            // cycle of 3 give victories 1 to 120. A crate that comes up twice counts twice in the
            // averages below.
            var cycle = data.Balance.ChestsOrder.Count * data.Balance.ChestCycles.Max(cycle => cycle.Cycle);
            var won = Enumerable.Range(1, cycle).Select(number => averages[LocalProfile.GetChest(number, data.Balance)!]).ToList();
            Write("a battle's crate", [.. _columns.Select((_, i) => won.Average(crate => crate[i]))]);
            Write("a day", [.. _columns.Select((_, i) => won.Average(crate => crate[i]) * ADay)]);
        }
        Console.SetError(log);
        // Comes after the using block, as the server has its file in this folder until it is
        // disposed of.
        folder.Delete(recursive: true);
    }

    private static double[] Open(Player player, ChestData crate)
    {
        var sums = new double[_columns.Length];
        for (var i = 0; i < Opened; i++)
        {
            // The counts are indexed by rarity, so a rarity above 2 would throw. The "cards"
            // column sums all three and thus includes the rare and legendary ones.
            var (held, cards) = (player.Open(crate), new int[3]);
            foreach (var (id, card) in held.cards!)
                cards[(int)player.Data.Cards[id].CardRarity] += card.amount;
            var special = held.specialPrizes!;
            double[] found =
            [
                held.softCurrency, held.hardCurrency, held.energy, cards.Sum(), cards[1], cards[2],
                special.patternDecal!.Count, special.unlimitedEnergy!.Count, special.ammo!.Count,
            ];
            // Dividing each addend makes the sums averages at the end: 250 silver in each crate
            // adds 0.025 ten thousand times.
            for (var column = 0; column < sums.Length; column++)
                sums[column] += found[column] / Opened;
            // Empties what the crate left with the player, so that nothing piles up over the
            // openings.
            player.Inventory.Clear();
            player.Opened.Clear();
        }
        return sums;
    }

    private static void Write(string name, double[] values) =>
        Console.WriteLine($"{name,-18}{string.Concat(values.Select(value => $"{value,11:0.##}"))}");
}
