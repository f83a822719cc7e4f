/*
 * Checks how JSON from outside becomes the game's records, and how it is written back. Each test
 * reads a short text with Json.Read and looks at what happens to odd, unknown or absent members.
 * The last one is about texts made from translations by Helper.
 */
using Duskroll.Players.Records;

namespace Duskroll.Tests.Players;

public class RecordMappingTests
{
    private const string Id = "92d7a0db-a272-c495-a9a9-68a669a36509";

    /// <summary>
    /// The same value goes into a required and an optional identifier. Nothing throws: the required
    /// one falls back to zeros, while the optional one is null for an empty text or null, but zeros
    /// for a text that is no identifier.
    /// </summary>
    [Theory]
    [InlineData($"\"{Id}\"", Id, Id)]
    [InlineData("\"\"", "00000000-0000-0000-0000-000000000000", null)]
    [InlineData("\"no id\"", "00000000-0000-0000-0000-000000000000", "00000000-0000-0000-0000-000000000000")]
    [InlineData("null", "00000000-0000-0000-0000-000000000000", null)]
    public void ReadsIdentifiersLeniently(string json, string required, string? optional)
    {
        var tank = Json.Read<UserProfile.Tank>($$"""{ "tankId": {{json}}, "techSkill": {{json}} }""")!;

        Assert.Equal(required, tank.tankId.ToString());
        Assert.Equal(optional, tank.techSkill?.ToString());
    }

    /// <summary>
    /// Times with an offset are converted, so 10:20 at +02:00 becomes 08:20. Fractions of a second
    /// are kept, and none are added.
    /// </summary>
    [Theory]
    [InlineData("2026-03-01T10:20:30.1234567Z", "2026-03-01T10:20:30.1234567Z")]
    [InlineData("2026-03-01T10:20:30Z", "2026-03-01T10:20:30Z")]
    [InlineData("2026-03-01T10:20:30+02:00", "2026-03-01T08:20:30Z")]
    public void ReadsAndWritesDatesInUtc(string sent, string written)
    {
        // The unknown member "unheard" is ignored, and the absent count is written as 0.
        var state = Json.Read<UserProfile.AdState>($$"""{ "cycleStartDate": "{{sent}}", "unheard": 1 }""")!;

        Assert.Equal($$"""{"cycleStartDate":"{{written}}","cycleCount":0}""", Json.Text(state));
    }

    [Fact]
    public void NamesEnumerationsAndRefusesUnknownNames()
    {
        Assert.Equal(UserProfile.InventoryItem.ConsumableType.Decal, Json.Read<UserProfile.InventoryItem>("""{ "type": "Decal" }""")!.type);
        // Unlike an unknown member, an unknown name of a value is an error. The exact type of the
        // exception is left open.
        Assert.ThrowsAny<Exception>(() => Json.Read<UserProfile.InventoryItem>("""{ "type": "Hat" }"""));
    }

    [Fact]
    public void KeepsWhatIsWrittenOverTheGamesDataAsText()
    {
        var battle = Json.Read<Metagame.Battle>($$"""{ "skills": { "{{Id}}": { "_energyRange": { "_min": 0.5 }, "Title": "ü" } } }""")!;

        // The inner object isn't mapped but kept as JSON text, without the spaces and with "ü"
        // unescaped.
        Assert.Equal("""{"_energyRange":{"_min":0.5},"Title":"ü"}""", battle.skills![UniqueId.Parse(Id)].content);
    }

    [Fact]
    public void LeavesAbsentMembersAsTheyBegin()
    {
        var annex = Json.Read<Email.Annex>("""{ "softCurrency": 100 }""")!;
        // Absent lists are empty and not null, so they can be counted without a check.
        Assert.Equal((100, 0, 0, 0), (annex.softCurrency, annex.hardCurrency, annex.tokens.Count, annex.tankParts.Count));

        var conditions = Json.Read<Metagame.PackCustomConditions>("{}")!;
        // Absent limits begin wide open, with 99 and int.MaxValue; zeros there would shut nearly
        // everyone out.
        Assert.Equal((0, 99, int.MaxValue), (conditions.minLevel, conditions.maxLevel, conditions.maxHardCurrency));
        Assert.Null(Json.Read<Metagame>("{}")!.battle);
    }

    [Fact]
    public void TellsErrorsApart()
    {
        var error = Json.Read<Error>("""{ "error": "state mismatch", "code": 500, "payload": { "code": 451 } }""")!;
        // One error can be a mismatch and carry a custom code at the same time, so callers can't
        // treat these as exclusive.
        Assert.True(
            error.IsMismatch() && error.HasCustomError(HandlerErrorCode.BotFlag) && !error.HasCustomError(HandlerErrorCode.MissingFields));
        // An error without a payload has no custom code, and asking for one doesn't throw.
        Assert.False(new Error().HasCustomError(HandlerErrorCode.BotFlag));
        Assert.True(new Error().Empty());
    }

    [Fact]
    public void MakesTextsOfTranslations()
    {
        // Without any translation there is no key at all, but null.
        Assert.Null(Helper.CreateLocalizationKey("Offer", []));
        var key = Helper.CreateLocalizationKey("", new() { ["en"] = "Hello", ["de"] = "Hallo" })!;
        // An empty identifier is replaced by "LocalizationKey", and the translations keep their
        // order.
        Assert.Equal(("LocalizationKey", "Hello", "Hallo"), (key.Id, key.Translations[0].Text, key.GetLocalizedWithLanguage("de")));
    }
}
