using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;

namespace Duskroll.LocalServer.Configuration;

/// <summary>The remote configuration: a document that games apply over their own data. It contains the same data, overridden by the files
/// in content/server/configuration (one for each section) and then by the events of the year. It stays identical until an event ends,
/// because every change makes all games fetch it again.</summary>
public sealed class ConfigurationDocument
{
    private readonly GameData _data;
    private readonly JsonObject _lasting;
    private readonly Year _year;
    private readonly Year.Page _page;

    /// <summary>Sections that also exist in the game data, as they currently apply.</summary>
    private readonly Dictionary<string, JsonNode?> _inForce;

    public ConfigurationDocument(GameData data, DateTime now)
        : this(data, now, ContentFolder.Find("server") ?? "")
    {
    }

    public ConfigurationDocument(GameData data, DateTime now, string folder)
        : this(data, Alone(data, () => (JsonObject)Json.Write(Write(data))!), folder, now)
    {
    }

    private ConfigurationDocument(GameData data, JsonObject own, string folder, DateTime now)
        : this(
            data, Complete(own, Path.Combine(folder, "configuration")), new Year(Path.Combine(folder, "year")), now,
            own.Where(static section => section.Value != null).ToDictionary())
    {
    }

    private ConfigurationDocument(GameData data, JsonObject lasting, Year year, DateTime now, Dictionary<string, JsonNode?> inForce)
    {
        (_data, _lasting, _year, _page) = (data, lasting, year, year.Open(now));
        var document = (JsonObject)Year.Merge(lasting, _page.Sections, joins: true)!;
        Values = Json.Read<Metagame>(document)!;
        _inForce = inForce.Keys.ToDictionary(section => section, section => document[section]);
        // The server itself uses the values that it sends to the games.
        var isOther = inForce.Any(section => !JsonNode.DeepEquals(section.Value, document[section.Key]));
        Activities = Alone(data, () =>
        {
            if (isOther)
                App.InjectMetagame(Values);
            return App.ReadActivities(Values);
        });
        var text = Json.Text(document);
        Hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
        Text = Encoding.UTF8.GetBytes(Json.Text(new JsonObject { ["shasum"] = Hash, ["metagameJson"] = document }));
    }

    /// <summary>When the first running event ends, and another document replaces this one.</summary>
    public DateTime Until => _page.Until;

    public string Hash { get; }

    public Metagame Values { get; }

    /// <summary>Running events and sales, with their rules.</summary>
    public Activity Activities { get; }

    /// <summary>The document with its hash, as UTF-8.</summary>
    public byte[] Text { get; }

    /// <summary>This document, or the one for another time.</summary>
    public ConfigurationDocument At(DateTime now) => _page.Since <= now && now < Until ? this : new(_data, _lasting, _year, now, _inForce);

    /// <summary>Writes all sections that exist in the game data.</summary>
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

    /// <summary>Runs the work in an empty host, without a signed-in player, so that prices are written without discounts.</summary>
    private static T Alone<T>(GameData data, Func<T> work)
    {
        // Several servers of one process may share the data.
        lock (data)
            return Open(data, work);
    }

    private static T Open<T>(GameData data, Func<T> work)
    {
        using var host = new Host();
        using var _ = host.Enter();
        data.Open(host);
        ServerTexts.Open(host);
        return work();
    }

    private static JsonObject Complete(JsonObject own, string folder)
    {
        var document = (JsonObject)own.DeepClone();
        foreach (var file in Year.JsonFiles(folder))
        {
            var section = Path.GetFileNameWithoutExtension(file);
            document[section] = Year.Merge(document[section], ServerTexts.Read(file));
        }
        return document;
    }
}
