/*
 * Turns the table of missions into JSON text and writes it over the old data file. The nested
 * loops pair each mission with each level column; a pair that has a goal becomes one record, with
 * its reward taken from pay by slot and column. All records go into one StringBuilder, whose
 * opening brace is written before the loops and whose closing brace comes with the two season
 * records, so the order of the steps is the order of the file. The disk is touched only when the
 * text is complete.
 */
#:project ../src/Game/Game.csproj

// Generates content/data/missions.json from the table below: dotnet run tools/missions.cs. Each day has one mission for each slot: two
// small ones that are done along the way, and two that pay as much as a won battle or more.

using System.Globalization;
using System.Text;
using Duskroll.Core.Ids;

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

// Level ranges for the columns of the tables.
(string Name, int From, int To)[] columns = [("Beginners", 1, 9), ("Veterans", 10, 19), ("Experts", 20, 29), ("Masters", 30, 0)];

// Slot, text, picture, minimum level, goal by column (0 for none), what counts, and further conditions. Ids contain
// the text; Words shows another one without changing them.
Mission[] missions =
[
    new(1, "battles", "places/tanks", 1, [2, 2, 2, 2], "Battle"),
    new(1, "tanks", "icons/kills", 1, [3, 4, 4, 4], "Kill"),
    new(1, "hits", "icons/scope", 1, [15, 18, 20, 20], "Hit"),
    new(1, "pickups", "boosts/damage-boost", 1, [4, 5, 5, 5], "Pickup"),
    new(1, "metres", "icons/raise", 1, [1000, 1000, 1000, 1000], "Drive"),
    new(1, "rear-hits", "icons/revenge", 3, [3, 4, 4, 4], "RearHit"),

    new(2, "battles-in", "modes/team-battle", 1, [2, 2, 2, 2], "Battle", Mode: "Team Battle"),
    new(2, "win-in", "modes/team-battle", 3, [1, 1, 1, 1], "Win", Mode: "Team Battle"),
    new(2, "battles-in", "modes/free-for-all", 2, [2, 2, 2, 2], "Battle", Mode: "Free for All"),
    new(2, "best-three-in", "modes/free-for-all", 4, [1, 1, 1, 1], "Place", Mode: "Free for All", Words: "top-three-in"),
    new(2, "battles-in", "modes/conquest", 4, [2, 2, 2, 2], "Battle", Mode: "Conquest"),
    new(2, "tanks-in", "modes/conquest", 4, [7, 9, 9, 10], "Kill", Mode: "Conquest"),
    new(2, "battles-in", "modes/capture-the-flag", 6, [2, 2, 2, 2], "Battle", Mode: "Capture the Flag"),
    new(2, "win-in", "modes/capture-the-flag", 6, [1, 1, 1, 1], "Win", Mode: "Capture the Flag"),
    new(2, "battles-in", "modes/last-tank-standing", 9, [2, 2, 2, 2], "Battle", Mode: "Last Tank Standing"),
    new(2, "last-three-in", "modes/last-tank-standing", 10, [0, 1, 1, 1], "Place", Mode: "Last Tank Standing"),
    new(2, "battles-in", "modes/no-way-back", 12, [0, 2, 2, 2], "Battle", Mode: "No Way Back"),
    new(2, "win-in", "modes/no-way-back", 12, [0, 1, 1, 1], "Win", Mode: "No Way Back"),

    new(3, "upgrade", "places/upgrade", 1, [1, 1, 1, 1], "Upgrade"),
    new(3, "crates", "chests/bronze-crate", 2, [2, 2, 2, 2], "Crate"),
    new(3, "cards", "places/loadout", 3, [2, 3, 4, 4], "Card"),
    new(3, "rare-cards", "cards/shield", 10, [0, 1, 2, 2], "RareCard"),
    new(3, "special-hits", "ammo/fire", 5, [5, 6, 8, 8], "SpecialHit"),
    new(3, "battles-in-scout", "places/tanks", 4, [2, 2, 2, 2], "Battle", Tank: "scout"),
    new(3, "battles-in-all-rounder", "places/tanks", 4, [2, 2, 2, 2], "Battle", Tank: "all-rounder"),
    new(3, "battles-in-heavy", "places/tanks", 4, [2, 2, 2, 2], "Battle", Tank: "heavy"),
    new(3, "rear-hits-in-scout", "icons/revenge", 10, [0, 5, 6, 6], "RearHit", Tank: "scout"),
    new(3, "hits-in-all-rounder", "icons/scope", 10, [0, 25, 25, 30], "Hit", Tank: "all-rounder"),
    new(3, "tanks-in-heavy", "icons/kills", 10, [0, 6, 6, 6], "Kill", Tank: "heavy"),

    new(4, "wins", "icons/scores", 1, [2, 2, 2, 2], "Win"),
    new(4, "tanks", "icons/kills", 1, [8, 10, 10, 10], "Kill"),
    new(4, "hits", "icons/scope", 1, [35, 45, 45, 50], "Hit"),
    new(4, "rear-hits", "icons/revenge", 5, [8, 9, 9, 9], "RearHit"),
    new(4, "pickups", "boosts/damage-boost", 3, [10, 11, 11, 12], "Pickup"),
    new(4, "combo", "boosts/fire-rate-boost", 5, [2, 3, 3, 3], "Combo", IsInOneBattle: true),
    new(4, "tanks-at-once", "icons/kills", 4, [4, 5, 5, 5], "Kill", IsInOneBattle: true),
    new(4, "hits-at-once", "icons/scope", 4, [16, 19, 20, 20], "Hit", IsInOneBattle: true),
    new(4, "best-three", "icons/scores", 3, [1, 1, 1, 1], "Place"),
    new(4, "best-three-in", "modes/conquest", 10, [0, 1, 1, 1], "Place", Mode: "Conquest"),
    new(4, "tanks-in", "modes/capture-the-flag", 10, [0, 10, 10, 11], "Kill", Mode: "Capture the Flag"),
    new(4, "tanks-in", "modes/last-tank-standing", 15, [0, 2, 2, 2], "Kill", Mode: "Last Tank Standing"),
    new(4, "tanks-in", "modes/no-way-back", 15, [0, 2, 2, 2], "Kill", Mode: "No Way Back"),
];

// Rewards of each slot, by column.
string[][] pay =
[
    [.. new[] { 30, 40, 75, 135 }.Select(silver => $"\"softCurrency\": {silver}, \"energy\": 1")],
    ["\"softCurrency\": 120, \"score\": 80", "\"softCurrency\": 170, \"score\": 200", "\"softCurrency\": 300, \"score\": 300",
        "\"softCurrency\": 540, \"score\": 450"],
    ["\"softCurrency\": 30, \"globalTechPoints\": 6", "\"softCurrency\": 40, \"globalTechPoints\": 8",
        "\"softCurrency\": 75, \"globalTechPoints\": 12", "\"softCurrency\": 135, \"globalTechPoints\": 20"],
    ["\"softCurrency\": 180, \"hardCurrency\": 4", "\"softCurrency\": 255, \"hardCurrency\": 4",
        "\"softCurrency\": 450, \"hardCurrency\": 5", "\"softCurrency\": 810, \"hardCurrency\": 5"],
];

// Modes whose battles cost two fuel.
string[] dear = ["Last Tank Standing", "No Way Back"];

var text = new StringBuilder("{\n  // Written by tools/missions.cs: a change belongs there.\n");
var count = 0;
foreach (var mission in missions)
{
    // The same index is used for columns, Goals and the inner arrays of pay, so they need the same
    // order and length.
    for (var column = 0; column < columns.Length; column++)
    {
        var (name, from, to) = columns[column];
        // An upper limit of 0 means none. A mission from level 9 stays in Beginners with the range
        // 9 to 9; one from level 15 gets 15 to 19 in Veterans.
        if (mission.Goals[column] == 0 || (to > 0 && to < mission.From))
            continue;
        // With the column's name this forms the record's key and the source of its id, so slot,
        // text and mode must be unique as a set, and changing one of them gives a new id. Null
        // parts are removed because Join would leave a hyphen for them: "1-battles" without a
        // mode, "2-best-three-in-free-for-all" with one.
        var slug = string.Join('-', new[] { $"{mission.Place}", mission.Text, mission.Mode?.ToLowerInvariant().Replace(' ', '-') }
            .Where(part => part != null));
        // Slots count from 1, the array from 0. Slot 1 gets no extra fuel here because its pay
        // already has an "energy" key, which would then appear twice. No Way Back in slot 4 gives
        // Veterans 255 softCurrency, 4 hardCurrency and 2 energy.
        var rewards = pay[mission.Place - 1][column] + (mission.Place != 1 && dear.Contains(mission.Mode) ? ", \"energy\": 2" : "");
        // With two dollar signs, single braces are JSON and double ones hold values. The text
        // stops inside the record, without a comma or line end, so that the optional fields below
        // can follow, each bringing its own comma.
        text.Append($$"""
              "{{slug}} for {{name}}": {
                "uniqueId": "{{UniqueId.GenerateName(UniqueId.NamespaceURL, $"duskroll/mission/{slug}-{name.ToLowerInvariant()}")}}", "description": "missions.{{mission.Words ?? mission.Text}}", "rewardSprite": "{{mission.Picture}}",
                "deed": "{{mission.Deed}}", "goal": {{mission.Goals[column]}}, "slot": {{mission.Place}}, "fromLevel": {{Math.Max(from, mission.From)}}{{(to > 0 ? $", \"toLevel\": {to}" : "")}}
            """);
        if (mission.Mode != null)
            text.Append($", \"mode\": \"{mission.Mode}\"");
        if (mission.Tank != null)
            text.Append($", \"tankType\": \"{mission.Tank}\"");
        if (mission.IsInOneBattle)
            text.Append(", \"isInOneBattle\": true");
        if (mission.Deed == "Upgrade")
            text.Append(", \"progressionType\": \"OneTime\"");
        // Only slot 4 has a rewardValue other than 0: 4 in the first two columns and 5 in the
        // others, the same numbers as its hardCurrency in pay. The comma at the end suits even the
        // last record, because the season's follow.
        text.Append($", \"rewardValue\": {(mission.Place == 4 ? column < 2 ? 4 : 5 : 0)},\n    \"rewards\": {{ {rewards} }}\n  }},\n");
        count++;
    }
}
// Season missions are additional and pay in season coins.
const string Season = "f5766a10-48f7-595c-9756-4e1447fd52ed";
// These two have fixed ids, no slot or levels, and aren't in count. The last one has no comma, and
// the final brace closes the object opened before the loops.
text.Append($$"""
      "Season Battles": {
        "uniqueId": "3a6344c1-de73-56ad-9cc3-875b0ff22ab0", "description": "missions.battles", "rewardSprite": "places/tanks",
        "deed": "Battle", "goal": 4, "isEvent": true, "rewards": { "tokens": [{ "id": "{{Season}}", "amount": 5 }] }
      },
      "Season Wins": {
        "uniqueId": "ebcd7625-e33d-5993-9e44-7df66022260c", "description": "missions.wins", "rewardSprite": "icons/scores",
        "deed": "Win", "goal": 2, "isEvent": true, "rewards": { "tokens": [{ "id": "{{Season}}", "amount": 5 }] }
      }
    }

    """);
File.WriteAllText(Path.Combine(Root(), "content", "data", "missions.json"), text.ToString());
Console.WriteLine($"{missions.Length} missions, {count} records and two of the season");

static string Root()
{
    var at = Directory.GetCurrentDirectory();
    // Climbs from the working directory to the folder with the solution file; from tools that is
    // one step. Above the topmost folder GetDirectoryName gives null, which ends the search with
    // the exception.
    while (!File.Exists(Path.Combine(at, "Duskroll.slnx")))
        at = Path.GetDirectoryName(at) ?? throw new DirectoryNotFoundException("Run this inside the repository");
    return at;
}

/// <summary>
/// One row of the table. Place is the slot, 1 to 4, and Goals needs a number for each column. Mode
/// and Tank add a field only when set; Words replaces Text in the description but not in the id.
/// </summary>
internal sealed record Mission(int Place, string Text, string Picture, int From, int[] Goals, string Deed, string? Mode = null,
    string? Tank = null, bool IsInOneBattle = false, string? Words = null);
