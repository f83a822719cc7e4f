#:project ../src/Game/Game.csproj

// Generates content/data/tanks from the tables below and prints a summary: dotnet run tools/tanks.cs. Change values here: changes in the
// generated files are lost on the next run.

using System.Globalization;
using System.Text;
using Duskroll.Core.Ids;

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

const float Mass = 30;

string[] yards = ["scout", "all-rounder", "heavy"];

// For each tier: the rank that unlocks it, prices of a tank and of a full set of upgrades, levels of each part, build time of the last
// level, and the price of one share of the tech tree. A full set costs as much as the next tank.
Tier[] tiers =
[
    new(1, "Recruit", Price: 250, Upgrades: 1000, Levels: 3, Build: 0, Tech: 4),
    new(2, "Private", Price: 1000, Upgrades: 1800, Levels: 3, Build: 30, Tech: 6),
    new(3, "Corporal", Price: 1800, Upgrades: 3200, Levels: 4, Build: 60, Tech: 9),
    new(4, "Staff Sergeant", Price: 3200, Upgrades: 5500, Levels: 4, Build: 120, Tech: 12),
    new(5, "Warrant Officer", Price: 5500, Upgrades: 9500, Levels: 4, Build: 300, Tech: 16),
    new(6, "Lieutenant", Price: 9500, Upgrades: 15500, Levels: 5, Build: 600, Tech: 22),
    new(7, "Major", Price: 15500, Upgrades: 24000, Levels: 5, Build: 900, Tech: 30),
    new(8, "Colonel", Price: 24000, Upgrades: 38000, Levels: 5, Build: 1800, Tech: 40),
    new(9, "Brigadier", Price: 38000, Upgrades: 60000, Levels: 5, Build: 3600, Tech: 50),
    new(10, "Major General", Price: 60000, Upgrades: 75000, Levels: 5, Build: 7200, Tech: 60),
];

// Skills by the step of the tech tree that teaches them. A path is named after its first skill unless it has a name of its own.
(string Step, string[] Skills)[] lessons =
[
    ("Gunnery", ["Hot Streak", "Grudge", "Quick Loader", "Big Bore", "Slow Burn", "Cornered", "First Strike", "Burning Tips"]),
    ("Workshop", ["Field Repairs", "Second Wind", "Idle Hands", "Trophy Hunter", "Thick Skin"]),
    ("Signals", ["Radio Silence", "Far Ears", "Reflex"]),
    ("Drill", ["Getaway", "Head Start", "Reflex", "Dug In", "Cornered", "Idle Hands"]),
    ("Optics", ["Steady Aim", "First Strike", "Far Ears", "Hot Streak", "Grudge"]),
    ("Armoury",
        ["Long Hands", "Burning Tips", "Thick Skin", "Big Bore", "Quick Loader", "Slow Burn", "Dug In", "Head Start", "Second Wind"]),
];

// Each tank has a character that players can describe. Tier, name and yard; energy, damage and reload time; damage factors for front, side
// and back; speed (m/s) and acceleration; turn rates of hull and turret (degrees per second); the gun's bonus; and the skills of each step
// of the tech tree.
Tank[] tanks =
[
    new(1, "Gnat", "scout", 880, 190, 2.05, [1, 1, 1.1], 15, 2, 85, 170, "",
        "Getaway, Hot Streak"),
    new(1, "Thistle", "all-rounder", 1000, 300, 3.2, [0.92, 1, 1.15], 12.6, 1.45, 65, 115, "",
        "Field Repairs, Steady Aim"),
    new(1, "Boulder", "heavy", 1130, 450, 4.62, [0.85, 1, 1.3], 10.5, 1.2, 52, 85, "",
        "Thick Skin, Slow Burn"),
    new(2, "Finch", "scout", 1050, 320, 2.95, [1, 1, 1.1], 14, 3.2, 110, 140, "",
        "Reflex, Getaway, Head Start"),
    new(2, "Nettle", "all-rounder", 1155, 235, 2.35, [0.95, 0.95, 0.95], 12.5, 1.5, 70, 190, "",
        "Grudge, Field Repairs+Cornered, Quick Loader+Long Hands"),
    new(2, "Anvil", "heavy", 1355, 400, 3.42, [0.68, 1, 1.7], 9.5, 1.2, 54, 80, "",
        "Dug In+Idle Hands, Thick Skin, Slow Burn"),
    new(3, "Skimmer", "scout", 1210, 350, 2.75, [1, 1, 1.1], 18, 0.95, 55, 130, "back",
        "Head Start, Getaway+Far Ears, Hot Streak"),
    new(3, "Hawthorn", "all-rounder", 1335, 640, 4.3, [1, 1, 1.2], 12, 1.4, 60, 72, "long",
        "First Strike, Steady Aim+Radio Silence, Far Ears+Big Bore"),
    new(3, "Bulwark", "heavy", 1685, 350, 3.4, [0.82, 1, 1.2], 10.5, 1.2, 56, 95, "front",
        "Idle Hands+Thick Skin, Field Repairs, Long Hands"),
    new(4, "Dart", "scout", 1415, 690, 3.48, [1, 1, 1.1], 16.5, 1.8, 125, 50, "fresh",
        "Big Bore, First Strike+Getaway, Head Start, Reflex"),
    new(4, "Bramble Mk II", "all-rounder", 1510, 280, 2.4, [0.95, 0.85, 1], 13, 1.6, 80, 220, "side",
        "Burning Tips, Grudge+Field Repairs, Quick Loader+Trophy Hunter, Cornered"),
    new(4, "Rampart", "heavy", 1890, 655, 4.05, [0.68, 1.15, 1.8], 9.5, 1.1, 51, 75, "front",
        "Dug In+Slow Burn, Thick Skin, Idle Hands, Second Wind"),
    new(5, "Whirl", "scout", 1725, 290, 1.46, [1.08, 1.08, 1.12], 13.5, 2, 150, 260, "weak",
        "Reflex, Getaway+First Strike, Long Hands, Radio Silence"),
    new(5, "Briar", "all-rounder", 1995, 660, 4.15, [0.95, 1, 1.15], 14.5, 1.7, 72, 115, "pair",
        "Trophy Hunter, Head Start+Grudge, Steady Aim+Hot Streak, Cornered"),
    new(5, "Redoubt", "heavy", 2015, 930, 4.6, [0.7, 1, 1.3], 9, 1.1, 51, 60, "long",
        "Dug In+Slow Burn, Far Ears, Idle Hands, Field Repairs"),
    new(6, "Squall", "scout", 1920, 550, 2.7, [1, 1, 1.1], 17.5, 1.9, 105, 165, "back",
        "Head Start, Reflex+Grudge, Getaway, Quick Loader, Trophy Hunter"),
    new(6, "Blackthorn", "all-rounder", 2240, 870, 4.2, [0.95, 1, 1.2], 14, 1.5, 68, 105, "fresh",
        "First Strike, Steady Aim+Burning Tips, Radio Silence, Cornered, Big Bore"),
    new(6, "Palisade", "heavy", 2470, 620, 4.0, [0.82, 0.82, 0.82], 10.5, 1.2, 60, 85, "side",
        "Thick Skin+Second Wind, Field Repairs, Long Hands, Idle Hands, Grudge"),
    new(7, "Zephyr", "scout", 2135, 1270, 4.3, [1, 1, 1.1], 15.5, 1.8, 85, 75, "long",
        "Far Ears, Radio Silence+First Strike, Steady Aim, Reflex, Getaway"),
    new(7, "Ironwood", "all-rounder", 2995, 675, 3.5, [0.9, 1, 1.1], 13, 1.4, 64, 125, "weak",
        "Field Repairs, Second Wind+Grudge, Thick Skin, Cornered, Long Hands"),
    new(7, "Citadel", "heavy", 3075, 1135, 5.3, [0.6, 1, 1.5], 9.5, 1.1, 53, 70, "front",
        "Idle Hands+Dug In, Slow Burn, Burning Tips, Far Ears, Thick Skin"),
    new(8, "Dustdevil", "scout", 2805, 555, 1.95, [1.1, 1.1, 1.2], 18, 1.8, 95, 200, "side",
        "Getaway, Head Start, Reflex, Long Hands, Hot Streak, Far Ears"),
    new(8, "Wildfire", "all-rounder", 3060, 890, 3.3, [0.92, 1, 1.15], 15, 1.5, 70, 130, "weak",
        "Burning Tips, Trophy Hunter, Grudge, Cornered, Steady Aim, Hot Streak"),
    new(8, "Monolith", "heavy", 3650, 1655, 5.85, [0.64, 0.95, 1.5], 9, 1.1, 51, 68, "weak",
        "Slow Burn, Dug In, First Strike, Second Wind, Steady Aim, Idle Hands"),
    new(9, "Nightfall", "scout", 2970, 1355, 4.0, [1, 1, 1.1], 17.5, 1.8, 95, 135, "back",
        "Radio Silence, Reflex, First Strike, Head Start, Far Ears, Trophy Hunter"),
    new(9, "Sunder", "all-rounder", 3385, 1730, 4.95, [1.05, 1.15, 1.4], 14, 1.5, 66, 95, "side",
        "First Strike, Steady Aim, Grudge, Cornered, Burning Tips, Getaway"),
    new(9, "Megalith", "heavy", 4585, 1130, 4.35, [0.75, 0.95, 1.2], 9, 1, 51, 80, "front",
        "Second Wind, Idle Hands, Thick Skin, Field Repairs, Dug In, Long Hands"),
    new(10, "Vesper", "scout", 3680, 1775, 3.6, [1, 1, 1.1], 17.5, 1.8, 90, 70, "long",
        "Far Ears, First Strike, Radio Silence, Getaway, Steady Aim, Head Start"),
    new(10, "Duskfall", "all-rounder", 4435, 975, 3.05, [0.88, 1, 1.1], 14, 1.6, 76, 140, "pair",
        "Hot Streak, Trophy Hunter, Long Hands, Cornered, Burning Tips, Second Wind"),
    new(10, "Massif", "heavy", 4750, 2110, 5.7, [0.6, 0.85, 1.3], 9, 1, 51, 58, "front",
        "Dug In, Thick Skin, Slow Burn, Idle Hands, Cornered, Field Repairs"),
];

// Bonus of all upgrades of a part together, and the part's share of the price. A full set is worth almost a tier.
Part[] parts =
[
    new("muzzle", Price: 0.26, Damage: 0.18),
    new("turret", Price: 0.24, Rate: 0.06, Turret: 0.24),
    new("chassis", Price: 0.24, Energy: 0.16),
    new("track", Price: 0.14, Movement: 0.04, Side: 0.12),
    new("engine", Price: 0.12, Movement: 0.12),
];

// Extra bonus of single levels: part, level, and the lowest tier that has it. The gun's is the tank's own bonus.
(string Part, int Level, int Tier, string Change)[] firsts =
[
    ("turret", 2, 5, "\"zoomLevel\": \"+1\""),
    ("chassis", 3, 8, "\"backArmorMultiplier\": \"-0.2\""),
];

Dictionary<string, string> extras = new()
{
    ["long"] = "\"baseLongShotDistance\": \"+24\", \"incrementalLongShotDistance\": 0.2, \"maxLongShotDamageMultiplier\": \"+0.2\"",
    ["front"] = "\"frontDamageMultiplier\": \"+0.15\"",
    ["side"] = "\"sideDamageMultiplier\": \"+0.2\"",
    ["back"] = "\"backDamageMultiplier\": \"+0.4\"",
    ["fresh"] = "\"fullEnergyDamageMultiplier\": \"+0.2\"",
    ["weak"] = "\"lowEnergyDamageMultiplier\": \"+0.2\"",
    ["pair"] = "\"shells\": \"+1\"",
};

// Tanks with other prices than soft currency.
Dictionary<string, string> special = new()
{
    ["Bramble Mk II"] = """ "requiresPremium": true, "storeInfo": { "hardCurrencyCost": 350 }, """,
    ["Whirl"] = """ "storeInfo": { "hardCurrencyCost": 450 }, """,
    ["Palisade"] = """ "requiresPremium": true, "storeInfo": { "hardCurrencyCost": 800 }, """,
    ["Wildfire"] = """ "requiresMilitaryToken": true, "requireMilitaryNumber": 300, "storeInfo": {}, """,
};

// Tanks that require a medal in addition to their price.
Dictionary<string, string> medals = new()
{
    ["Nightfall"] = "Night Watch",
    ["Duskfall"] = "Last Light",
};

// Tanks with another rank than that of their tier.
Dictionary<string, string> ranks = new()
{
    ["Duskfall"] = "Marshal of the Dusk",
};

var folder = Path.Combine(Root(), "content", "data", "tanks");
Directory.CreateDirectory(folder);
Console.WriteLine("tier tank            energy damage reload   km/h  turn  hits taken   price  upgrades  longest build");
foreach (var tier in tiers)
{
    var text = new StringBuilder("{\n  // Written by tools/tanks.cs: a change belongs there.\n");
    var own = tanks.Where(tank => tank.Tier == tier.Number).ToList();
    foreach (var tank in own)
        Write(text, tier, tank, tank == own[^1]);
    text.Append("}\n");
    File.WriteAllText(Path.Combine(folder, $"tier-{tier.Number:00}.json"), text.ToString());
}

void Write(StringBuilder text, Tier tier, Tank tank, bool last)
{
    var (name, slug) = (tank.Name, Slug(tank.Name));
    var (energy, damage, rate) = (tank.Energy, tank.Damage, Math.Round(60 / tank.Reload, 2));
    var force = Math.Round(tank.Speed * tank.Drag * Mass, 1);
    // The drag follows from the turn rate, so that turning stops without overshooting.
    var turnDrag = Math.Round(4 * 0.9 * 0.9 * Math.PI / 180 * tank.Turn, 2);
    var turnForce = Math.Round(tank.Turn * turnDrag * Mass);
    var yard = Array.IndexOf(yards, tank.Yard) - 1;
    // The starter tank is free.
    var price = name == "Thistle" ? 0 : Nice(tier.Price * (1 + (0.05 * yard)));
    var sale = special.GetValueOrDefault(name, $"\"storeInfo\": {{ \"softCurrencyCost\": {price} }},");
    if (medals.TryGetValue(name, out var medal))
        sale += $" \"medalRequirements\": [\"{medal}\"],";
    // Every player has the first rank, so it isn't listed.
    var rank = tier.Number == 1 ? "" : $"\n    \"unlockedRank\": \"{ranks.GetValueOrDefault(name, tier.Rank)}\",";
    var length = 1 + ((tier.Number - 1) / 9f) + ((yard + 1) * 0.3f);

    text.Append($$"""
      "{{name}}": {
        "uniqueId": "{{Id("tank", slug)}}",
        "title": "tanks.{{slug}}",
        "tankOrigin": "tanks.origin-{{tank.Yard}}",
        "tankType": "tanks.type-{{slug}}",
        "tier": {{tier.Number}},{{rank}}
        "power": {{energy + damage}},
        {{sale.Trim()}}
        "baseAttributes": {
          "force": {{force}}, "forwardFriction": {{tank.Drag}}, "turnForce": {{turnForce}}, "rotationFriction": {{turnDrag}}, "turretSpeed": {{tank.Turret}},
          "totalEnergy": {{energy}}, "baseDamage": {{damage}}, "roundsPerMinute": {{rate}},
          "frontArmorMultiplier": {{tank.Armour[0]}}, "sideArmorMultiplier": {{tank.Armour[1]}}, "backArmorMultiplier": {{tank.Armour[2]}},
          "frontDamageMultiplier": 1, "sideDamageMultiplier": 1, "backDamageMultiplier": 1, "lowEnergyDamageMultiplier": 1, "fullEnergyDamageMultiplier": 1,
          "zoomLevel": 1, "shells": 1,
          "baseLongShotDistance": 1, "incrementalLongShotDistance": 1, "minLongShotDamageMultiplier": 1, "maxLongShotDamageMultiplier": 1
        },
        "garageCamera": { "minDistance": {{5.5 + (length * 1.6):0.0}}, "maxDistance": {{8.5 + (length * 1.8):0.0}}, "minYDistance": 4, "maxYDistance": 40, "posOffset": [0, {{0.5 + (length * 0.2):0.0}}, 0] },
        "inGameCamera": { "minDistance": {{7 + (length * 1.2):0.0}}, "maxDistance": {{11 + (length * 1.4):0.0}}, "minYDistance": 13, "maxYDistance": 38, "posOffset": [0, {{1 + (length * 0.3):0.0}}, 0] },
        "shieldSize": {{3.4 + (length * 0.8):0.0}}, "shieldOffset": [0, {{0.5 + (length * 0.15):0.0}}, 0],
        "thumbnail": "tanks/{{slug}}", "thumbnailPack": "tanks/{{slug}}",
        "prefabPath": "Tanks/{{name}}", "prefabAssetId": "{{Id("tank-object", slug)}}",
        "prefabVisual": "TankVisuals/{{name}}", "garagePrefab": "GarageTanks/{{name}}",
        "parts": {

    """);
    var upgrades = 0;
    var longest = TimeSpan.Zero;
    for (var i = 0; i < parts.Length; i++)
    {
        text.Append($"      \"{parts[i].Name}\": {{ \"title\": \"tanks.part-{parts[i].Name}\", \"upgrades\": [\n");
        for (var level = 1; level <= tier.Levels; level++)
        {
            var (cost, time) = CostOf(tier, parts[i], level);
            upgrades += cost;
            longest = time > longest ? time : longest;
            var change = ChangeOf(parts[i], tier, tank, level, rate, force, turnForce);
            var delivery = time == TimeSpan.Zero ? "" : $", \"deliveryTime\": \"{time:hh\\:mm\\:ss}\"";
            text.Append($"        {{ \"uniqueId\": \"{Id("upgrade", $"{slug}-{parts[i].Name}-{level:00}")}\", \"attributesChange\": "
                + $"{{ {change} }}, \"storeInfo\": {{ \"softCurrencyCost\": {cost}{delivery} }} }}{(level < tier.Levels ? "," : "")}\n");
        }
        text.Append(i < parts.Length - 1 ? "      ] },\n" : "      ] }\n");
    }
    text.Append("    },\n    \"techTree\": { \"nodes\": [\n").Append(string.Join(",\n", TreeOf(tier, tank, slug))).Append("\n    ] }\n  }")
        .Append(last ? "\n" : ",\n");

    var hits = tanks.Where(by => by.Tier == tier.Number).Select(by => (int)Math.Ceiling(energy / (by.Damage * tank.Armour[0])));
    Console.WriteLine($"{tier.Number,4} {name,-14} {energy,7} {damage,6} {tank.Reload,5:0.0} s {tank.Speed * 3.6,6:0} {tank.Turn,4:0}°  "
        + $"{string.Join(" / ", hits),10} {price,7} {upgrades,9}  {longest}");
}

// Computes a level's bonus as the difference of rounded sums, so that all levels together give the exact total.
string ChangeOf(Part part, Tier tier, Tank tank, int level, double rate, double force, double turnForce)
{
    double Step(double total, int digits) =>
        Math.Round(total * level / tier.Levels, digits) - Math.Round(total * (level - 1) / tier.Levels, digits);
    List<string> changes = [];
    void Add(string attribute, double total, int digits)
    {
        if (total > 0)
            changes.Add($"\"{attribute}\": \"+{Math.Round(Step(total, digits), digits)}\"");
    }
    Add("totalEnergy", tank.Energy * part.Energy, 0);
    Add("baseDamage", tank.Damage * part.Damage, 0);
    Add("roundsPerMinute", rate * part.Rate, 2);
    Add("turretSpeed", tank.Turret * part.Turret, 1);
    Add("force", force * part.Movement, 1);
    // Engine upgrades also turn the tank faster: servers store movement as one value.
    if (part.Movement > 0)
        changes.Add($"\"turnForce\": \"+{Math.Round(turnForce / force * Step(force * part.Movement, 1), 3)}\"");
    if (part.Side > 0)
        changes.Add($"\"sideArmorMultiplier\": \"-{Math.Round(Step(part.Side, 3), 3)}\"");
    if (part.Name == "muzzle" && level == 2 && extras.TryGetValue(tank.Extra, out var extra))
        changes.Add(extra);
    changes.AddRange(
        firsts.Where(first => first.Part == part.Name && first.Level == level && first.Tier <= tier.Number).Select(first => first.Change));
    return string.Join(", ", changes);
}

// Each level costs more than the one before. The first ones are a better buy than the next tank, and are built at once.
(int Cost, TimeSpan Time) CostOf(Tier tier, Part part, int level)
{
    const double Growth = 1.2;
    var weights = Enumerable.Range(1, tier.Levels).Sum(l => Math.Pow(Growth, l));
    var seconds = tier.Build * Math.Pow((level - 1) / (double)(tier.Levels - 1), 1.6);
    return (Nice(tier.Upgrades * part.Price * Math.Pow(Growth, level) / weights),
        TimeSpan.FromSeconds(seconds < 15 ? 0 : Round(seconds, seconds < 600 ? 15 : 300)));
}

// A root with a path to each skill; later skills are behind another step.
IEnumerable<string> TreeOf(Tier tier, Tank tank, string slug)
{
    var skills = tank.Skills.Split(", ").Select(way => way.Split('+')).ToList();
    var fitting = skills.ConvertAll(way => lessons.Where(lesson => lesson.Skills.Contains(way[0])).Select(lesson => lesson.Step).ToList());
    var steps = new string[skills.Count];
    // Paths with the fewest options choose their step first, and take the least used one.
    foreach (var (i, found) in fitting.Index().OrderBy(way => way.Item.Count))
        steps[i] = found.MinBy(step => steps.Count(other => other == step))!;
    // Ids stay fixed even if a path is renamed: players' progress refers to them.
    string[] ways = ["gunnery", "workshop", "signals", "drill", "optics", "armoury"];
    string Node(string name, int depth, string type, double share, string id)
    {
        var cost = Nice(share * tier.Tech);
        return $"      {{ \"name\": \"{name}\", \"uniqueId\": \"{Id("tech", $"{slug}-{id}")}\", \"depth\": {depth}, \"type\": \"{type}\", "
            + $"\"storeInfo\": {{ \"techPointsCost\": {cost} }} }}";
    }
    yield return Node("Basics", 0, "Basics", 1, "basics");
    foreach (var (i, step) in steps.Index())
    {
        yield return Node(step, 1, step, 2 + i, ways[i]);
        if (i >= 3)
            yield return Node(step + " II", 2, step, 4 + i, ways[i] + "-ii");
        foreach (var (place, skill) in skills[i].Index())
            yield return Node(skill, i >= 3 ? 3 : 2, skill, 6 + (2 * i) + place, Slug(skill));
    }
}

static int Round(double value, int step) => (int)Math.Round(value / step) * step;

// Rounds prices to two significant digits, or three for large ones.
static int Nice(double value) => Round(value, value switch { < 100 => 5, < 1000 => 10, < 10000 => 100, _ => 500 });

static string Slug(string name) => name.ToLowerInvariant().Replace(' ', '-');

static UniqueId Id(string kind, string slug) => UniqueId.GenerateName(UniqueId.NamespaceURL, $"duskroll/{kind}/{slug}");

static string Root()
{
    var at = Directory.GetCurrentDirectory();
    while (!File.Exists(Path.Combine(at, "Duskroll.slnx")))
        at = Path.GetDirectoryName(at) ?? throw new DirectoryNotFoundException("Run this inside the repository");
    return at;
}

internal sealed record Tank(
    int Tier, string Name, string Yard, int Energy, int Damage, double Reload, double[] Armour, double Speed, double Drag, double Turn,
    double Turret, string Extra, string Skills);

internal sealed record Tier(int Number, string Rank, int Price, int Upgrades, int Levels, int Build, int Tech);

internal sealed record Part(string Name, double Price, double Energy = 0, double Damage = 0, double Rate = 0, double Turret = 0,
    double Movement = 0, double Side = 0);
