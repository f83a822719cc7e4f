/*
 * Turns the ids, counters and texts of a player's server record into a Profile, looking most ids
 * up in the data argument and medals in App. Create makes a profile and hands it to Deserialize,
 * which can also refresh an existing one. Deserialize copies plain values itself and leaves tank,
 * tokens, clans and ammo to helpers. Values are assigned one after another, so an exception
 * part-way leaves the profile partly filled.
 */
using System.Globalization;
using Duskroll.Data;

namespace Duskroll.Players.Records;

public sealed partial class UserProfile
{
    /// <summary>Ammo for slots that the server doesn't specify.</summary>
    private static readonly UniqueId[] _defaultAmmo =
    [
        new("92d7a0db-a272-c495-a9a9-68a669a36509"),
        new("b61a30fd-c653-54cc-8bb9-862b0f9b3aa0"),
        new("7f31d56c-1d11-1442-1a24-81f7e95223c0"),
    ];

    /// <summary>Creates the public profile of any player.</summary>
    public Profile Create(Profile.IData data)
    {
        var profile = new Profile(data, publicId);
        Deserialize(profile, data);
        return profile;
    }

    /// <summary>Fills in the public part of a profile. Unknown values are replaced by defaults or omitted; unknown ammo throws.</summary>
    public void Deserialize(Profile profile, Profile.IData data)
    {
        profile.CountryFlag = data.Flags.Get(countryFlagId);
        profile.Nickname = name ?? throw new InvalidDataException("The user has no name");
        profile.Rank = data.Ranks.Get(rankId);
        // An unknown level falls back to the first one, so the list must not be empty. The league
        // follows the same rule, while PreviousLeague may end up null.
        profile.PlayerLevel = data.PlayerLevels.Get(levelId) ?? data.PlayerLevels[0];
        profile.League = data.Leagues.Get(leagueId) ?? data.Leagues[0];
        profile.PreviousLeague = data.Leagues.Get(previousLeague);
        profile.SubLeague = subLeague;
        // Get yields null for an unknown medal and OfType drops it, so the result can be shorter
        // than the record's list. Null medals give an empty list.
        profile.Medals = [.. (medals ?? []).Select(id => App.Medals.Get(id)).OfType<MedalData>()];
        // A null deck, ammo or token collection leaves the profile's present value alone instead
        // of clearing it.
        if (battleDeck != null)
            profile.BattleDeck = [.. battleDeck.Select(data.PowerUpCards.Get)];
        if (ammoCollection != null)
            profile.Ammo = ammoCollection.ToDictionary(ammo => data.Ammo[ammo.Key], ammo => ammo.Value);
        if (tokenCollection != null)
            profile.TankToken = TokensOf(data).ToDictionary();
        // The score arrives as text. Null, non-numeric text and numbers too large for an int
        // become 0: "1200" gives 1200, "12.5" gives 0.
        profile.LeagueScore = int.TryParse(leagueScore, NumberStyles.Integer, CultureInfo.InvariantCulture, out var score) ? score : 0;
        profile.Stats = new(
            totalBattles, totalWins, totalLoses, totalKills, totalDeaths, shotsFired, shotsOnTarget, distanceDriven, totalScore);
        EquipTank(profile, data);
        profile.ClanId = clanId;
        profile.ClanName = clanName;
        if (clans != null)
            profile.PlayerClan = CreateClanData(clans);
        profile.EquippedAmmoDatas = EquipAmmo(data);
    }

    /// <summary>Creates an owned tank with the upgrades from the record.</summary>
    private static TankData.Item CreateTank(TankData definition, Tank? record)
    {
        var item = definition.CreateItem();
        // Without a record the tank stays as CreateItem made it, with no upgrades applied.
        if (record == null)
            return item;
        item.PartsUpgrades.SetFromInfo((record.partsLevels ?? new PartsLevels()).ToInfo());
        item.TechPoints = record.techTreePoints;
        foreach (var upgrade in record.techUpgrades ?? [])
            item.TechTreeState.InjectNodeUpgraded(upgrade.upgradeId);
        if (record.techSkill is { } skill)
            item.TechTreeState.InjectTechSkillNode(skill);
        return item;
    }

    private static PlayerClanData CreateClanData(Clan record)
    {
        var clan = new PlayerClanData();
        // Approved clans show their metadata if they have it, banned and denied ones are described
        // without it, and pending ones throw when it is absent.
        clan.Approved = Summarise(record.approved, info => Describe(info, info.metadata));
        clan.Banned = Summarise(record.banned, info => Describe(info, null));
        clan.Denied = Summarise(record.denied, info => Describe(info, null));
        clan.PendingApplications = Summarise(record.pendingApplications, info => Describe(info, Required(info)));
        clan.PendingInvites = Summarise(record.pendingInvites, info => Describe(info, Required(info)));
        // The player's own clan is the last approved one with metadata, after duplicates are
        // removed. DistinctBy keeps the first entry of an id, so A, B, A, all with metadata,
        // selects B. If A is the sole clan and its first entry lacks metadata, a later duplicate
        // doesn't count and no clan is set.
        if (record.approved?.DistinctBy(info => info.clanId).LastOrDefault(info => info.metadata != null) is { metadata: { } own } member)
        {
            clan.Clan = new PlayerClanData.PlayerClan
            {
                publicId = member.clanId,
                name = member.name,
                pattern = own.icon?.pattern ?? default,
                background = own.icon?.background ?? default,
                score = own.score,
                minimumRank = own.minimumRank,
                membershipCount = member.membershipCount,
                levelInClan = member.level,
            };
        }
        return clan;

        static Clan.Metadata Required(Clan.ClanInfo info) =>
            info.metadata ?? throw new InvalidDataException($"The clan {info.clanId} has no metadata");
    }

    /// <summary>
    /// A null list stays null and so remains distinct from an empty one. ToList runs describe at
    /// once, so required metadata that is absent throws here, not when the list is read.
    /// </summary>
    private static List<PlayerClanData.PlayerClans>? Summarise(
        List<Clan.ClanInfo>? clans, Func<Clan.ClanInfo, PlayerClanData.PlayerClans> describe) =>
        clans?.DistinctBy(info => info.clanId).Select(describe).ToList();

    private static PlayerClanData.PlayerClans Describe(Clan.ClanInfo info, Clan.Metadata? metadata) => new()
    {
        publicId = info.clanId,
        name = info.name,
        minimumRank = metadata?.minimumRank ?? default,
        pattern = metadata?.icon?.pattern ?? default,
        background = metadata?.icon?.background ?? default,
        score = metadata?.score ?? 0,
        membershipCount = metadata == null ? 0 : info.membershipCount,
    };

    /// <summary>The player's tokens with their amounts. Unknown tokens are logged and omitted.</summary>
    private IEnumerable<KeyValuePair<TokenData, int>> TokensOf(Profile.IData data)
    {
        foreach (var (id, count) in tokenCollection ?? [])
        {
            if (data.TankTokenDatas.Get(id) is { } token)
                yield return new(token, count);
            else if (id != UniqueId.Empty)
                Log.Warning($"Unknown token {id} in a player's record");
        }
    }

    /// <summary>
    /// An unknown active tank ends the method before any assignment, so the profile keeps its tank,
    /// decal and pattern. A known tank that isn't in duroz is still equipped, without upgrades.
    /// </summary>
    private void EquipTank(Profile profile, Profile.IData data)
    {
        if (data.Duroz.Get(activeTankId) is not { } definition)
            return;
        profile.EquippedTank = CreateTank(definition, duroz?.Find(tank => tank.tankId == activeTankId));
        profile.EquippedDecal = data.TankDecals.Get(activeDecalId)?.CreateDecalItem();
        profile.EquippedPattern = data.TankPatterns.Get(activePatternId)?.CreatePatternItem();
    }

    /// <summary>
    /// Returns exactly three slots. A record with fewer than three ids is ignored as a whole and
    /// gets the defaults. An unknown id leaves its slot null. With defaults D0 to D2 and known ammo
    /// X and Y, [empty, D0, X] gives [null, D0, X], and [empty, X, Y] gives [D0, X, Y].
    /// </summary>
    private List<AmmoData.Item?> EquipAmmo(Profile.IData data)
    {
        var slots = new AmmoData.Item?[_defaultAmmo.Length];
        var named = equippedAmmos is { } ammos && ammos.Count >= slots.Length ? ammos : [.. new UniqueId[slots.Length]];
        for (var slot = 0; slot < named.Count; slot++)
        {
            // Entries past the last slot are not equipped: an empty or known id throws, an unknown
            // one is skipped.
            if (slot >= slots.Length)
            {
                if (named[slot] == UniqueId.Empty || data.Ammo.Contains(named[slot]))
                    throw new InvalidDataException($"There is no ammo slot {slot}");
                continue;
            }
            // An emptied slot gets its default again, unless the player has moved that to another slot.
            if (named[slot] == UniqueId.Empty && named.Contains(_defaultAmmo[slot]))
                continue;
            slots[slot] = data.Ammo.Get(named[slot] == UniqueId.Empty ? _defaultAmmo[slot] : named[slot])?.CreateItem();
        }
        return [.. slots];
    }
}
