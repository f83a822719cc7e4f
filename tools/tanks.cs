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

// For each tier: the battles that a player spends in it, what an average one pays, and the rank that opens it.
Tier[] tiers =
[
    new(1, Battles: 6, Pay: 140, Rank: "Recruit", Levels: 3),
    new(2, Battles: 10, Pay: 165, Rank: "Lance Corporal", Levels: 4),
    new(3, Battles: 16, Pay: 195, Rank: "Sergeant", Levels: 5),
    new(4, Battles: 24, Pay: 230, Rank: "Master Sergeant", Levels: 6),
    new(5, Battles: 34, Pay: 270, Rank: "Second Lieutenant", Levels: 6),
    new(6, Battles: 46, Pay: 320, Rank: "Captain", Levels: 8),
    new(7, Battles: 60, Pay: 380, Rank: "Lieutenant Colonel", Levels: 8),
    new(8, Battles: 76, Pay: 445, Rank: "Brigadier", Levels: 10),
    new(9, Battles: 95, Pay: 520, Rank: "Lieutenant General", Levels: 10),
    new(10, Battles: 120, Pay: 600, Rank: "Marshal", Levels: 10),
];

string[][] names =
[
    ["Gnat", "Thistle", "Boulder"], ["Finch", "Nettle", "Anvil"], ["Skimmer", "Hawthorn", "Bulwark"],
    ["Dart", "Bramble Mk II", "Rampart"], ["Whirl", "Briar", "Redoubt"], ["Squall", "Blackthorn", "Palisade"],
    ["Zephyr", "Ironwood", "Citadel"], ["Dustdevil", "Wildfire", "Monolith"], ["Nightfall", "Sunder", "Megalith"],
    ["Vesper", "Duskfall", "Massif"],
];

// What all upgrades of a part add to a new tank together. A full set is worth almost a tier.
Part[] parts =
[
    new("muzzle", Damage: 0.13),
    new("turret", Damage: 0.04, Rate: 0.08),
    new("chassis", Energy: 0.12),
    new("track", Energy: 0.05, Movement: 0.03),
    new("engine", Movement: 0.08),
];

// The skills at the ends of each role's tech tree, the first ones from tier 1 on.
Dictionary<string, string[]> skills = new()
{
    ["scout"] = ["Far Ears", "Getaway", "Hot Streak", "Quick Loader", "First Strike", "Radio Silence"],
    ["all-rounder"] = ["Field Repairs", "Hot Streak", "Steady Aim", "Cornered", "Trophy Hunter", "Head Start"],
    ["heavy"] = ["Thick Skin", "Slow Burn", "Big Bore", "Second Wind", "Dug In", "Burning Tips"],
};

// A few tanks are not bought with soft currency alone.
Dictionary<string, string> special = new()
{
    ["Bramble Mk II"] = """ "requiresPremium": true, "storeInfo": { "hardCurrencyCost": 350 }, """,
    ["Whirl"] = """ "storeInfo": { "hardCurrencyCost": 450 }, """,
    ["Palisade"] = """ "requiresPremium": true, "storeInfo": { "hardCurrencyCost": 800 }, """,
    ["Wildfire"] = """ "requiresMilitaryToken": true, "requireMilitaryNumber": 1200, "storeInfo": {}, """,
};

// Medals that some tanks ask for beside their price.
Dictionary<string, string> medals = new()
{
    ["Nightfall"] = "Night Watch",
    ["Duskfall"] = "Last Light",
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
    var price = tier.Number == 1 ? (role.Name == "all-rounder" ? 0 : 250) : Nice(0.6 * tiers[tier.Number - 2].Battles * tiers[tier.Number - 2].Pay * role.Price);
    var sale = special.GetValueOrDefault(name, $"\"storeInfo\": {{ \"softCurrencyCost\": {price} }},");
    if (medals.TryGetValue(name, out var medal))
        sale += $" \"medalRequirements\": [\"{medal}\"],";
    var length = 1 + ((tier.Number - 1) / 9f) + (Array.IndexOf(roles, role) * 0.3f);

    text.Append($$"""
      "{{name}}": {
        "uniqueId": "{{Id("tank", slug)}}",
        "title": "tanks.{{slug}}",
        "tankOrigin": "tanks.origin-{{role.Name}}",
        "tankType": "tanks.type-{{role.Name}}",
        "tier": {{tier.Number}},
        "unlockedRank": "{{tier.Rank}}",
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
            var (cost, time) = CostOf(tier, level);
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
    Add("turnForce", turnForce * part.Movement, 0);
    return string.Join(", ", changes);
}

// The later a level, the more of the tank's whole upgrade budget it takes; the first ones come at once.
(int Cost, TimeSpan Time) CostOf(Tier tier, int level)
{
    var weights = Enumerable.Range(1, tier.Levels).Sum(l => Math.Pow(1.35, l));
    var budget = 1.2 * tier.Battles * tier.Pay / parts.Length;
    var seconds = 20 * Math.Pow(2.05, tier.Number - 1) * Math.Pow((level - 1) / (double)(tier.Levels - 1), 1.6);
    return (Nice(budget * Math.Pow(1.35, level) / weights), TimeSpan.FromSeconds(seconds < 15 ? 0 : Round(seconds, seconds < 600 ? 15 : 300)));
}

// A root, then a way to each skill; the later skills lie behind another step.
IEnumerable<string> TreeOf(Tier tier, Role role, string slug)
{
    string[] steps = ["Gunnery", "Workshop", "Signals", "Drill", "Optics", "Armoury"];
    var count = Math.Min(6, 2 + (tier.Number / 2));
    string Node(string name, int depth, string type, double share)
    {
        var cost = Nice(share * 14 * Math.Pow(1.2, tier.Number - 1));
        return $"      {{ \"name\": \"{name}\", \"uniqueId\": \"{Id("tech", $"{slug}-{Slug(name)}")}\", \"depth\": {depth}, \"type\": \"{type}\", \"storeInfo\": {{ \"techPointsCost\": {cost} }} }}";
    }
    yield return Node("Basics", 0, "Basics", 1);
    for (var i = 0; i < count; i++)
    {
        yield return Node(steps[i], 1, steps[i], 2 + i);
        if (i >= 3)
            yield return Node(steps[i] + " II", 2, steps[i], 4 + i);
        yield return Node(skills[role.Name][i], i >= 3 ? 3 : 2, skills[role.Name][i], 6 + (2 * i));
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

internal sealed record Tier(int Number, int Battles, int Pay, string Rank, int Levels);

internal sealed record Part(string Name, double Energy = 0, double Damage = 0, double Rate = 0, double Movement = 0);
