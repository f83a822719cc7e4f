/*
 * Checks how plans with yearly runs become the configuration that clients receive. PlanOf writes
 * plan files to a temporary folder and builds a ConfigurationDocument from them, and At on that
 * document gives the one for a later moment. Building or advancing a document also changes the
 * GameData that was passed in, so the tests read prices from both and take a fresh GameData where
 * an independent result is needed.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.LocalServer.Configuration;
using Duskroll.LocalServer.Content;

namespace Duskroll.Tests.Accounts;

/// <summary>The configuration that the server serves on different days.</summary>
public sealed class YearTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    [Fact]
    public void TheServerPlaysByWhatItTells()
    {
        var data = GameContent.Read();
        var document = PlanOf(data, "2026-12-23", ("configuration/powerupShop", """{ "priceMultiplier": 3 }"""));
        // The multiplier must reach the game data as well as the document, or the server would
        // charge another price than it tells.
        Assert.Equal((3, 3), (data.PowerUpShop.PriceMultiplier, document.Values.powerupShop!.priceMultiplier));
    }

    [Fact]
    public void TheDocumentStaysUntilARunHasEndedAndThenTellsTheNext()
    {
        var data = GameContent.Read();
        // The cards run from December 20 to January 3, and for three days from the Friday of week
        // 7, which is 2027-02-19. The gold runs for the week from Monday, 2027-03-08. What a run
        // sets itself goes before what its plan sets, so the multiplier is 4 in December and 3 in
        // February. The silver has no runs, and its end becomes 2099-12-31.
        var document = PlanOf(
            data,
            "2026-12-23",
            ("year/cards", """
                {
                  "sets": {
                    "powerupShop": { "priceMultiplier": 3 }, "activity": { "noticeActivity": { "startDate": "@start", "endDate": "@end" } }
                  },
                  "runs": [
                    { "from": "12-20", "days": 14, "sets": { "powerupShop": { "priceMultiplier": 4 } } }, { "from": "W07-5", "days": 3 }
                  ]
                }
                """),
            ("year/gold", """
                {
                  "sets": { "activity": { "discountActivity": [{ "category": "HardCurrency", "endDate": "@end" }] } },
                  "runs": [ { "from": "W10-1", "days": 7 } ]
                }
                """),
            ("year/silver", """{ "sets": { "activity": { "discountActivity": [{ "category": "SoftCurrency", "endDate": "@end" }] } } }"""));
        var told = new List<string>();
        // Four steps a day are enough to meet each change on the day it happens. A line is added
        // only when a new document appears, so the list also proves that nothing changes in
        // between.
        for (var day = At("2026-12-23"); day < At("2028-01-01"); day = day.AddHours(6))
        {
            var next = document.At(day);
            if (next != document || told.Count == 0)
                told.Add(
                    $"{day:yyyy-MM-dd}: {next.Values.activity!.noticeActivity!.startDate} {data.PowerUpShop.PriceMultiplier} "
                    + $"{string.Join(' ', next.Values.activity.discountActivity!.Select(kind => kind.endDate![..10]))}");
            // The hash must change exactly when the document does.
            Assert.Equal(next != document, next.Hash != document.Hash);
            document = next;
        }
        // A document changes when a run ends, not when one begins. On 2027-01-03, the end of
        // December's 14 days, it already tells the run of February 19, and on February 22 that of
        // next December, with its price.
        Assert.Equal(
            [
                "2026-12-23: 2026-12-20 00:00:00 4 2027-03-15 2099-12-31",
                "2027-01-03: 2027-02-19 00:00:00 3 2027-03-15 2099-12-31",
                "2027-02-22: 2027-12-20 00:00:00 4 2027-03-15 2099-12-31",
                "2027-03-15: 2027-12-20 00:00:00 4 2028-03-13 2099-12-31",
            ],
            told);
        // A server that starts now serves the same configuration as one that has run for a year.
        Assert.Equal(document.Hash, new ConfigurationDocument(GameContent.Read(), At("2028-01-01"), _folder.FullName).Hash);
    }

    /// <summary>A misspelt name would be sent to all clients, and ignored by them.</summary>
    [Fact]
    public void EveryNameInThePlansIsKnown()
    {
        var document = new ConfigurationDocument(GameContent.Read(), At("2027-01-01"));
        var unknown = new List<string>();
        // The text is compared with what is left after reading it into typed values and writing
        // these again. A name that no type knows is lost on that way.
        Compare(Json.Parse(document.Text)!["metagameJson"]!, Json.Write(document.Values), "");
        Assert.Empty(unknown);

        // Walks both trees together and notes the path of each name that is missing from the
        // second. It doesn't go below an unknown name or a null, and expects lists to have the
        // same length.
        void Compare(JsonNode told, JsonNode? read, string path)
        {
            if (told is JsonObject names)
            {
                foreach (var (name, value) in names)
                {
                    if (read is not JsonObject known || !known.ContainsKey(name))
                        unknown.Add($"{path}/{name}");
                    else if (value != null)
                        Compare(value, known[name], $"{path}/{name}");
                }
            }
            else if (told is JsonArray list)
            {
                for (var i = 0; i < list.Count; i++)
                    Compare(list[i]!, read![i], $"{path}/{i}");
            }
        }
    }

    /// <summary>
    /// The slips are a day written before the month, a run of no days and a plan without sets. The
    /// error must name the file, so that its writer can find it.
    /// </summary>
    [Theory]
    [InlineData("""{ "sets": {}, "runs": [ { "from": "31-12", "days": 3 } ] }""")]
    [InlineData("""{ "sets": {}, "runs": [ { "from": "W07-5", "days": 0 } ] }""")]
    [InlineData("""{ "runs": [ { "from": "W07-5", "days": 1 } ] }""")]
    public void ASlipInThePlanIsToldWithItsFile(string plan) =>
        Assert.Contains(
            "sale.json", Assert.Throws<InvalidDataException>(() => PlanOf(GameContent.Read(), "2026-12-23", ("year/sale", plan))).Message);

    public void Dispose() => _folder.Delete(recursive: true);

    /// <summary>
    /// Parsing leaves the kind of the date unspecified, so it is marked as UTC explicitly.
    /// </summary>
    private static DateTime At(string day) =>
        DateTime.SpecifyKind(DateTime.ParseExact(day, "yyyy-MM-dd", CultureInfo.InvariantCulture), DateTimeKind.Utc);

    /// <summary>
    /// A name can include a folder: "year/sale" is written to year/sale.json. All files must be
    /// written before the document is created from the folder.
    /// </summary>
    private ConfigurationDocument PlanOf(GameData data, string day, params (string Name, string Text)[] files)
    {
        foreach (var (name, text) in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder.FullName, name))!);
            File.WriteAllText(Path.Combine(_folder.FullName, name + ".json"), text);
        }
        return new(data, At(day), _folder.FullName);
    }
}
