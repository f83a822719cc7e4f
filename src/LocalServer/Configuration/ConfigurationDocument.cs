using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;

namespace Duskroll.LocalServer.Configuration;

/// The document that games write over their own data. It is made from the same content, so that it changes nothing by itself;
/// what stands in the folder content/server/configuration, a file a section, is written over it.
public sealed class ConfigurationDocument
{
    /// A date in those files may be told in days from today: "@-3", "@+14".
    private const char Relative = '@';

    public ConfigurationDocument(GameData data, DateTime now)
        : this(data, now, Path.Combine(ContentFolder.Find("server") ?? "", "configuration"))
    {
    }

    public ConfigurationDocument(GameData data, DateTime now, string folder)
    {
        // Prices are read as they are, not as somebody would pay them.
        using var host = new Host();
        using var _ = host.Enter();
        data.Open(host);
        var document = (JsonObject)Json.Write(Write(data))!;
        var isOther = false;
        foreach (var file in Files(folder))
        {
            var section = Path.GetFileNameWithoutExtension(file);
            var (own, told) = (document[section], Merge(document[section], Date(Json.Parse(File.ReadAllText(file)), now.Date)));
            isOther |= own != null && !JsonNode.DeepEquals(own, told);
            document[section] = told;
        }
        Values = Json.Read<Metagame>(document)!;
        // This server plays by what it tells the games.
        if (isOther)
            App.InjectMetagame(Values);
        Day = now.Date;
        var text = Json.Text(document);
        Hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
        Text = Json.Text(new JsonObject { ["shasum"] = Hash, ["metagameJson"] = document });
    }

    public DateTime Day { get; }

    public string Hash { get; }

    public Metagame Values { get; }

    /// The document with its hash around it.
    public string Text { get; }

    /// All sections that the game's data tell.
    public static Metagame Write(GameData data) => new()
    {
        game = GameSections.WriteGame(data),
        initialUser = GameSections.WriteInitialUser(data.Balance),
        chests = GameSections.WriteChests(data.Balance),
        battle = GameSections.WriteBattle(data),
        store = StoreSections.Write(data),
        powerUpCards = GameSections.WriteCards(data),
        dailyMissions = SocialSections.WriteMissions(data),
        clanMissions = SocialSections.WriteClanMissions(data),
        clan = SocialSections.WriteRules(data.Clans),
        clanWars = SocialSections.WriteWars(data.ClanWars),
        battlePacks = SocialSections.WriteBattlePacks(data),
        powerupShop = StoreSections.WriteCardShop(data.PowerUpShop),
    };

    private static IEnumerable<string> Files(string folder) =>
        Directory.Exists(folder) ? Directory.EnumerateFiles(folder, "*.json").Order(StringComparer.Ordinal) : [];

    /// Objects are merged member by member; all else is replaced.
    private static JsonNode? Merge(JsonNode? below, JsonNode? above)
    {
        if (below is not JsonObject target || above is not JsonObject source)
            return above?.DeepClone();
        var merged = (JsonObject)target.DeepClone();
        foreach (var (name, value) in source)
            merged[name] = Merge(merged[name], value);
        return merged;
    }

    private static JsonNode? Date(JsonNode? value, DateTime today) => value switch
    {
        JsonObject item => new JsonObject(item.Select(member => KeyValuePair.Create(member.Key, Date(member.Value, today)))),
        JsonArray list => new JsonArray([.. list.Select(item => Date(item, today))]),
        JsonValue plain when plain.TryGetValue<string>(out var text) && text.StartsWith(Relative)
            && int.TryParse(text.AsSpan(1), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var days) =>
            today.AddDays(days).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture),
        _ => value?.DeepClone(),
    };
}
