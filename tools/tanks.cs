#:project ../src/Game/Game.csproj

// Computes the numbers of all tanks from a few curves and writes content/data/tanks: dotnet run tools/tanks.cs
// The files stay what counts: change a single number there, or a curve here, and run this again.

using System.Globalization;
using System.Text;
using Duskroll.Core.Ids;

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

const float Mass = 30;

// Roles differ in everything but worth. All against all of one tier need three to five hits.
Role[] roles =
[
    new("scout", Energy: 0.88, Damage: 0.85, Reload: 2.6, Front: 0.95, Back: 1.1, Speed: 15, Drag: 1.7, Turn: 80, Turret: 150, Price: 0.95),
    new("all-rounder", Energy: 1, Damage: 1, Reload: 3.2, Front: 0.92, Back: 1.15, Speed: 12.6, Drag: 1.45, Turn: 65, Turret: 115, Price: 1),
    new("heavy", Energy: 1.15, Damage: 1.2, Reload: 4, Front: 0.92, Back: 1.15, Speed: 10.4, Drag: 1.2, Turn: 51, Turret: 88, Price: 1.05),
];

// For each tier: the rank that opens it, what a tank and a full set of upgrades cost, how many levels a part has, how long the
// last of them is built, and what one share of the tech tree costs. A full set costs what the next tank costs.
Tier[] tiers =
[
    new(1, "Recruit", Price: 250, Upgrades: 1000, Levels: 3, Build: 0, Tech: 4),
    new(2, "Private", Price: 1000, Upgrades: 1800, Levels: 4, Build: 30, Tech: 6),
    new(3, "Corporal", Price: 1800, Upgrades: 3200, Levels: 5, Build: 60, Tech: 9),
    new(4, "Staff Sergeant", Price: 3200, Upgrades: 5500, Levels: 6, Build: 120, Tech: 12),
    new(5, "Warrant Officer", Price: 5500, Upgrades: 9500, Levels: 6, Build: 300, Tech: 16),
    new(6, "Lieutenant", Price: 9500, Upgrades: 15500, Levels: 8, Build: 600, Tech: 22),
    new(7, "Major", Price: 15500, Upgrades: 24000, Levels: 8, Build: 900, Tech: 30),
    new(8, "Colonel", Price: 24000, Upgrades: 36000, Levels: 10, Build: 1800, Tech: 40),
    new(9, "Brigadier", Price: 36000, Upgrades: 52000, Levels: 10, Build: 3600, Tech: 50),
    new(10, "Major General", Price: 52000, Upgrades: 75000, Levels: 10, Build: 7200, Tech: 60),
];

string[][] names =
[
    ["Gnat", "Thistle", "Boulder"], ["Finch", "Nettle", "Anvil"], ["Skimmer", "Hawthorn", "Bulwark"],
    ["Dart", "Bramble Mk II", "Rampart"], ["Whirl", "Briar", "Redoubt"], ["Squall", "Blackthorn", "Palisade"],
    ["Zephyr", "Ironwood", "Citadel"], ["Dustdevil", "Wildfire", "Monolith"], ["Nightfall", "Sunder", "Megalith"],
    ["Vesper", "Duskfall", "Massif"],
];

// What all upgrades of a part add to a new tank together, and their share of the price. A full set is worth almost a tier.
Part[] parts =
[
    new("muzzle", Price: 0.26, Damage: 0.13),
    new("turret", Price: 0.24, Damage: 0.04, Rate: 0.08),
    new("chassis", Price: 0.24, Energy: 0.12),
    new("track", Price: 0.14, Energy: 0.05, Movement: 0.03),
    new("engine", Price: 0.12, Movement: 0.08),
];

// The skills at the ends of each role's tech tree, the first ones from tier 1 on.
Dictionary<string, string[]> skills = new()
{
    ["scout"] = ["Far Ears", "Getaway", "Hot Streak", "Quick Loader", "First Strike", "Radio Silence"],
    ["all-rounder"] = ["Field Repairs", "Hot Streak", "Steady Aim", "Cornered", "Trophy Hunter", "Head Start"],
    ["heavy"] = ["Thick Skin", "Slow Burn", "Big Bore", "Second Wind", "Dug In", "Burning Tips"],
};

// What else a step leads to, while the tree has room for it (six skills): the step's place, the first and the last tier, the skill.
Dictionary<string, (int Step, int First, int Last, string Skill)[]> others = new()
{
    ["scout"] = [(1, 3, 7, "Reflex")],
    ["all-rounder"] = [(1, 2, 7, "Grudge"), (2, 2, 5, "Long Hands")],
    ["heavy"] = [(0, 2, 7, "Idle Hands")],
};

// A few tanks are not bought with soft currency alone.
Dictionary<string, string> special = new()
{
    ["Bramble Mk II"] = """ "requiresPremium": true, "storeInfo": { "hardCurrencyCost": 350 }, """,
    ["Whirl"] = """ "storeInfo": { "hardCurrencyCost": 450 }, """,
    ["Palisade"] = """ "requiresPremium": true, "storeInfo": { "hardCurrencyCost": 800 }, """,
    ["Wildfire"] = """ "requiresMilitaryToken": true, "requireMilitaryNumber": 300, "storeInfo": {}, """,
};

// Medals that some tanks ask for beside their price.
Dictionary<string, string> medals = new()
{
    ["Nightfall"] = "Night Watch",
    ["Duskfall"] = "Last Light",
};

// And one comes with the last rank.
Dictionary<string, string> ranks = new()
{
    ["Duskfall"] = "Marshal of the Dusk",
};

var folder = Path.Combine(Root(), "content", "data", "tanks");
Directory.CreateDirectory(folder);
Console.WriteLine("tier tank            energy damage reload   km/h  turn  hits taken   price  upgrades  longest build");
foreach (var tier in tiers)
{
    var text = new StringBuilder("{\n");
    for (var i = 0; i < roles.Length; i++)
        Write(text, tier, roles[i], names[tier.Number - 1][i], i == roles.Length - 1);
    text.Append("}\n");
    File.WriteAllText(Path.Combine(folder, $"tier-{tier.Number:00}.json"), text.ToString());
}

void Write(StringBuilder text, Tier tier, Role role, string name, bool last)
{
    var slug = Slug(name);
    // A new tank beats a full set of upgrades of the tier before by a little, and takes one hit less to kill it.
    var growth = Math.Pow(1.18, tier.Number - 1);
    var energy = Round(1000 * growth * role.Energy, 5);
    var damage = Round(300 * growth * role.Damage, 5);
    var rate = Math.Round(60 / role.Reload * (1 + (0.01 * (tier.Number - 1))), 2);
    var speed = role.Speed * (1 + (0.015 * (tier.Number - 1)));
    var force = Math.Round(speed * role.Drag * Mass, 1);
    // Turning comes to rest without swinging past the stick when its drag follows from its speed.
    var turnDrag = Math.Round(4 * 0.9 * 0.9 * Math.PI / 180 * role.Turn, 2);
    var turnForce = Math.Round(role.Turn * turnDrag * Mass);
    // Everybody begins with this one.
    var price = name == "Thistle" ? 0 : Nice(tier.Price * role.Price);
    var sale = special.GetValueOrDefault(name, $"\"storeInfo\": {{ \"softCurrencyCost\": {price} }},");
    if (medals.TryGetValue(name, out var medal))
        sale += $" \"medalRequirements\": [\"{medal}\"],";
    // The first rank is everybody's, and unlocks nothing.
    var rank = tier.Number == 1 ? "" : $"\n    \"unlockedRank\": \"{ranks.GetValueOrDefault(name, tier.Rank)}\",";
    var length = 1 + ((tier.Number - 1) / 9f) + (Array.IndexOf(roles, role) * 0.3f);

    text.Append($$"""
      "{{name}}": {
        "uniqueId": "{{Id("tank", slug)}}",
        "title": "tanks.{{slug}}",
        "tankOrigin": "tanks.origin-{{role.Name}}",
        "tankType": "tanks.type-{{role.Name}}",
        "tier": {{tier.Number}},{{rank}}
        "power": {{energy + damage}},
        {{sale.Trim()}}
        "baseAttributes": {
          "force": {{force}}, "forwardFriction": {{role.Drag}}, "turnForce": {{turnForce}}, "rotationFriction": {{turnDrag}}, "turretSpeed": {{role.Turret}},
          "totalEnergy": {{energy}}, "baseDamage": {{damage}}, "roundsPerMinute": {{rate}},
          "frontArmorMultiplier": {{role.Front}}, "sideArmorMultiplier": 1, "backArmorMultiplier": {{role.Back}},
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
            var change = ChangeOf(parts[i], tier, level, energy, damage, rate, force, turnForce);
            var delivery = time == TimeSpan.Zero ? "" : $", \"deliveryTime\": \"{time:hh\\:mm\\:ss}\"";
            text.Append($"        {{ \"uniqueId\": \"{Id("upgrade", $"{slug}-{parts[i].Name}-{level:00}")}\", \"attributesChange\": {{ {change} }}, \"storeInfo\": {{ \"softCurrencyCost\": {cost}{delivery} }} }}{(level < tier.Levels ? "," : "")}\n");
        }
        text.Append(i < parts.Length - 1 ? "      ] },\n" : "      ] }\n");
    }
    text.Append("    },\n    \"techTree\": { \"nodes\": [\n").Append(string.Join(",\n", TreeOf(tier, role, slug))).Append("\n    ] }\n  }").Append(last ? "\n" : ",\n");

    var hits = roles.Select(by => (int)Math.Ceiling(energy / Math.Round(300 * growth * by.Damage)));
    Console.WriteLine($"{tier.Number,4} {name,-14} {energy,7} {damage,6} {60 / rate,5:0.0} s {speed * 3.6,6:0} {role.Turn,4:0}°  {string.Join(" / ", hits),10} {price,7} {upgrades,9}  {longest}");
}

// Each level adds its share, so that whole numbers come out even at the top.
string ChangeOf(Part part, Tier tier, int level, int energy, int damage, double rate, double force, double turnForce)
{
    double Step(double total, int digits) => Math.Round(total * level / tier.Levels, digits) - Math.Round(total * (level - 1) / tier.Levels, digits);
    List<string> changes = [];
    void Add(string attribute, double total, int digits)
    {
        if (total > 0)
            changes.Add($"\"{attribute}\": \"+{Math.Round(Step(total, digits), digits)}\"");
    }
    Add("totalEnergy", energy * part.Energy, 0);
    Add("baseDamage", damage * part.Damage, 0);
    Add("roundsPerMinute", rate * part.Rate, 2);
    Add("force", force * part.Movement, 1);
    // What drives the tank turns it as well: the server tells movement as one number.
    if (part.Movement > 0)
        changes.Add($"\"turnForce\": \"+{Math.Round(turnForce / force * Step(force * part.Movement, 1), 3)}\"");
    return string.Join(", ", changes);
}

// Each level costs more than the one before, so the first ones are a better buy than the next tank; they come at once, too.
(int Cost, TimeSpan Time) CostOf(Tier tier, Part part, int level)
{
    const double Growth = 1.2;
    var weights = Enumerable.Range(1, tier.Levels).Sum(l => Math.Pow(Growth, l));
    var seconds = tier.Build * Math.Pow((level - 1) / (double)(tier.Levels - 1), 1.6);
    return (Nice(tier.Upgrades * part.Price * Math.Pow(Growth, level) / weights), TimeSpan.FromSeconds(seconds < 15 ? 0 : Round(seconds, seconds < 600 ? 15 : 300)));
}

// A root, then a way to each skill; the later skills lie behind another step.
IEnumerable<string> TreeOf(Tier tier, Role role, string slug)
{
    string[] steps = ["Gunnery", "Workshop", "Signals", "Drill", "Optics", "Armoury"];
    var count = Math.Min(6, 2 + (tier.Number / 2));
    string Node(string name, int depth, string type, double share)
    {
        var cost = Nice(share * tier.Tech);
        return $"      {{ \"name\": \"{name}\", \"uniqueId\": \"{Id("tech", $"{slug}-{Slug(name)}")}\", \"depth\": {depth}, \"type\": \"{type}\", \"storeInfo\": {{ \"techPointsCost\": {cost} }} }}";
    }
    yield return Node("Basics", 0, "Basics", 1);
    for (var i = 0; i < count; i++)
    {
        yield return Node(steps[i], 1, steps[i], 2 + i);
        if (i >= 3)
            yield return Node(steps[i] + " II", 2, steps[i], 4 + i);
        yield return Node(skills[role.Name][i], i >= 3 ? 3 : 2, skills[role.Name][i], 6 + (2 * i));
        foreach (var other in others[role.Name].Where(other => other.Step == i && other.First <= tier.Number && tier.Number <= other.Last))
            yield return Node(other.Skill, 2, other.Skill, 7 + (2 * i));
    }
}

static int Round(double value, int step) => (int)Math.Round(value / step) * step;

// Prices have two digits that count, or three when they are large.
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

internal sealed record Role(string Name, double Energy, double Damage, double Reload, double Front, double Back, double Speed, double Drag, double Turn, double Turret, double Price);

internal sealed record Tier(int Number, string Rank, int Price, int Upgrades, int Levels, int Build, int Tech);

internal sealed record Part(string Name, double Price, double Energy = 0, double Damage = 0, double Rate = 0, double Movement = 0);
