/*
 * Drives the whole injection: Run walks through the configuration in a fixed order and pairs each
 * section with the records of the game's data and a method that writes them. Override reaches
 * records by id through Each, writes them and reports each one to the callback. Ids the game
 * doesn't know are logged and skipped, whereas missing required values and unreadable ones throw
 * and stop the run. Nothing is rolled back then, so sections written earlier stay applied.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

/// <summary>Applies the server's configuration to the game's data, section by section: a later one may read what an earlier one wrote.
/// Changes existing records only and never adds any.</summary>
internal sealed partial class Injection(Metagame told, Action<IOverridable> overridden)
{
    private readonly Metagame _told = told;
    private readonly Action<IOverridable> _overridden = overridden;
    /// <summary>
    /// Taken once, when the object is created; a later change of Current isn't seen.
    /// </summary>
    private readonly GameData _data = GameData.Current;

    private Metagame.GameInfo Game => Required(_told.game);

    /// <summary>
    /// Checked when used: without this section, Run throws only after the sections before it have
    /// been applied.
    /// </summary>
    private Metagame.Battle Battle => Required(_told.battle);

    private Metagame.Store Store => Required(_told.store);

    public void Run()
    {
        // Must run before the packs: PackReader compares their energy with the limit written here.
        WriteBalance();
        Each(Game.ads, id => _data.Balance.AdsPlacements.Find(ad => ad.UniqueId == id), Write);
        _overridden(_data.Balance);
        // Lists are turned into pairs of id and entry, the form that Each expects. If an id occurs
        // twice, the later entry is applied last and wins.
        Override(Required(Game.tournamentRewards).Select(reward => KeyValuePair.Create(reward.id, reward)), _data.TournamentRewards, Write);
        Override(Game.clanWarRankRewards?.Select(reward => KeyValuePair.Create(reward.id, reward)), _data.ClanWarRankRewards, Write);
        Override(Required(Game.tournaments), _data.Tournaments, Write);
        Override(Required(Game.medals), _data.Medals, (medal, told) => medal.ResetByLeague = told.resetByLeague);
        WriteSkipDeliveryCosts();
        WriteVipLevels();
        Override(Required(Store.iapCoupon), _data.DiscountCoupons, Write);
        Override(Required(Store.hcVipReward), _data.RewardCoupons, Write);
        Override(Required(Battle.ranks), _data.Ranks, Write);
        Override(Required(Battle.playerLevels), _data.PlayerLevels, Write);
        Override(Required(Battle.leagues), _data.Leagues, Write);
        Override(Required(Battle.gameModes), _data.Modes, Write);
        Override(Required(Battle.gameMaps), _data.Maps, (map, told) => map.UnlockedLevel = GetUnlockedLevelData(told.levelUnlocked));
        // Sections without Required are optional: null leaves the records as they are.
        Override(Battle.skills, _data.Skills, (skill, told) => skill.Overwrite(told));
        Override(Battle.ammo, _data.Ammo, (ammo, told) => ammo.Overwrite(told));
        Override(Required(Store.decal), _data.Decals, Write);
        Override(Required(Store.pattern), _data.Patterns, Write);
        Override(Required(Store.tank), _data.Tanks, Write);
        // Second pass over the ammunition, for the limit, which the store section holds.
        Override(Required(Store.ammo), _data.Ammo, (ammo, told) => ammo.Limit = told.limit);
        Override(Required(Store.token), _data.Tokens, (token, told) => token.Limit = told.limit);
        Override(Required(Store.chest), _data.Chests, Write);
        Override(Required(Store.pack), _data.Packs, Write);
        Override(Store.piggyBank, _data.PiggyBank, Write);
        // Changes the running game's object in place, whereas ReadActivities fills a new one.
        // Neither reports to the callback.
        WriteActivities(App.ActivityData);
        Override(Required(Required(_told.clanMissions).missions), _data.ClanMissions, Write);
        Override(Required(Required(_told.dailyMissions).missions), _data.Missions, Write);
        Override(_told.clan, _data.Clans, Write);
        Override(_told.clanWars, _data.ClanWars, Write);
        Override(_told.powerupShop, _data.PowerUpShop, Write);
        // An absent section is skipped, but one without cards throws.
        Override(_told.powerUpCards == null ? null : Required(_told.powerUpCards.cards), _data.Cards, Write);
        Override(_told.battlePacks?.Select(pack => KeyValuePair.Create(pack.id, pack)), _data.BattlePacks, Write);
    }

    /// <summary>Throws when a required value is missing, which ends the injection.</summary>
    private static T Required<T>(T? value, [CallerArgumentExpression(nameof(value))] string name = "")
        where T : class =>
        value ?? throw Missing(name);

    private static int Required(int? value, [CallerArgumentExpression(nameof(value))] string name = "") => value ?? throw Missing(name);

    /// <summary>
    /// The name is the text of the caller's argument: Required(_told.game) ends in "no told.game".
    /// </summary>
    private static InvalidDataException Missing(string name) => new($"The server's configuration has no {name.TrimStart('_')}");

    /// <summary>
    /// IsDefined lets only exact member names through; Parse alone would also take numbers such as
    /// "1". Null is replaced because IsDefined throws on it.
    /// </summary>
    private static T Member<T>(string? name)
        where T : struct, Enum =>
        Enum.IsDefined(typeof(T), name ?? "")
            ? Enum.Parse<T>(name!)
            : throw new InvalidDataException($"{name} is no {typeof(T).Name} in the server's configuration");

    /// <summary>
    /// Takes "12" and "-3", but neither spaces nor group separators, whatever the culture of the
    /// machine.
    /// </summary>
    private static int Number(string text) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new InvalidDataException($"{text} is no number in the server's configuration");

    private static Utils.Range Range(int min, int max) => new() { Min = min, Max = max };

    /// <summary>Converts hours to a time span; a negative number means minutes.</summary>
    private static TimeSpan Hours(int hours) => hours >= 0 ? TimeSpan.FromHours(hours) : -TimeSpan.FromMinutes(hours);

    /// <summary>Applies each entry to the record with its id, in the server's order. Logs and skips unknown ids.</summary>
    private static void Each<TTold, TRecord>(
        IEnumerable<KeyValuePair<UniqueId, TTold>>? told, Func<UniqueId, TRecord?> find, Action<TRecord, TTold> write)
        where TTold : notnull
        where TRecord : class
    {
        foreach (var (id, entry) in told ?? [])
        {
            // An unknown id is skipped even if its entry is null; a known id with a null entry
            // throws.
            if (find(id) is { } record)
                write(record, entry ?? throw Missing($"{typeof(TRecord).Name} {id}"));
            else
                Log.Warning($"The server's configuration has an unknown {typeof(TRecord).Name}: {id}");
        }
    }

    private RankData? GetUnlockedRankData(UniqueId id) => _data.Ranks.Requirement(id);

    private PlayerLevelData? GetUnlockedLevelData(UniqueId id) => _data.PlayerLevels.Requirement(id);

    private void Override<TTold, TRecord>(
        IEnumerable<KeyValuePair<UniqueId, TTold>>? told, UniquelyIdentifiedList<TRecord> records, Action<TRecord, TTold> write)
        where TTold : notnull
        where TRecord : class, IUniquelyIdentified, IOverridable =>
        Each<TTold, TRecord>(told, records.Get, (record, entry) => Override(entry, record, write));

    /// <summary>
    /// For a single record. Null means that the section is absent: the record is neither written
    /// nor reported.
    /// </summary>
    private void Override<TTold, TRecord>(TTold? told, TRecord record, Action<TRecord, TTold> write)
        where TRecord : class, IOverridable
    {
        if (told == null)
            return;
        write(record, told);
        // Reported after writing, so the callback sees the finished values. If the write throws,
        // it isn't called.
        _overridden(record);
    }
}
