/*
 * Carries one participant's identity, team and profile across the network, and changes the stock
 * of ammo and cards during a battle. An instance built from a Profile is usable at once; after
 * Deserialize it holds only a ProfileFactory until Data is set, and reading Profile before that
 * throws. The equipment, ammo and deck members read through Profile, so they share that
 * precondition, and AddAmmo and ConsumeCard change the profile's own collections.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

/// <summary>A participant of a battle, player or bot: profile, team and statistics.</summary>
public sealed partial class BattleProfile : INetworkRecord
{
    private Profile? _profile;
    private ProfileFactory? _profileFactory;

    /// <summary>For deserialisation.</summary>
    public BattleProfile() => Stats = new BattleStats();

    public BattleProfile(short playerId, Profile profile, GameTeam team)
    {
        PlayerId = playerId;
        _profile = profile;
        Team = team;
        Stats = new BattleStats(profile);
    }

    public BattleStats Stats { get; set; }

    /// <summary>Short id that is unique in the match and known to all its clients.</summary>
    public short PlayerId { get; private set; }

    public GameTeam Team { get; private set; }

    /// <summary>The player's public profile.</summary>
    public Profile Profile => _profile ?? throw new InvalidOperationException("A battle profile that was read needs the game's data first");

    /// <summary>Resolves the ids of a deserialised profile.</summary>
    public Profile.IData Data
    {
        // An existing profile is kept, so a second assignment changes nothing until Deserialize
        // clears it. Without a factory the profile stays as it is.
        set => _profile ??= _profileFactory?.Create(value);
    }

    public UniqueId PublicId => Profile.PublicId;

    public string Nickname => Profile.Nickname;

    public string ClanName => Profile.ClanName;

    public FlagData? CountryFlag => Profile.CountryFlag;

    public RankData? Rank => Profile.Rank;

    public TankData.Item? EquippedTank => Profile.EquippedTank;

    public List<AmmoData.Item?>? EquippedAmmoDatas => Profile.EquippedAmmoDatas;

    public TankDecalData.Item? EquippedDecal => Profile.EquippedDecal;

    public TankPatternData.Item? EquippedPattern => Profile.EquippedPattern;

    public SkillData? EquippedTechSkill => Profile.EquippedTechSkill;

    public List<PowerUpCardData?>? BattleDeck => Profile.BattleDeck;

    /// <summary>Special ammunition that the player has in this battle.</summary>
    public Dictionary<AmmoData, int> Ammo => Profile.Ammo;

    /// <summary>
    /// Standard ammo counts as unlimited and isn't looked up; other ammo without an entry counts as
    /// 0.
    /// </summary>
    public int GetAmmoAmount(AmmoData ammo) => ammo.Standard ? int.MaxValue : Ammo.GetValueOrDefault(ammo);

    public bool HasAmmo(AmmoData ammo) => GetAmmoAmount(ammo) > 0;

    /// <summary>Changes the stock, clamped between 0 and the ammo's limit. Returns false when nothing changed.</summary>
    public bool AddAmmo(AmmoData ammo, int amount)
    {
        // Standard ammo has no stored stock, so it reports no change, and ConsumeAmmo returns null
        // for it too.
        if (ammo.Standard)
            return false;
        var old = GetAmmoAmount(ammo);
        // The sum is made in long so that a large amount can't overflow before the clamp. With 3
        // in stock and a limit of 5, adding 4 stores 5 and returns true; adding 1 more returns
        // false.
        var now = (int)Math.Clamp((long)old + amount, 0, ammo.Limit);
        if (now == old)
            return false;
        Ammo[ammo] = now;
        return true;
    }

    /// <summary>Removes one shell; returns null when there was none.</summary>
    public AmmoData? ConsumeAmmo(AmmoData ammo) => AddAmmo(ammo, -1) ? ammo : null;

    /// <summary>Adds the ammo that a pack grants.</summary>
    public void Claim(IEnumerable<ClaimableFactoryData> claimables)
    {
        // Claimables of other types are skipped, and what exceeds an ammo's limit is lost in
        // AddAmmo's clamp.
        foreach (var factory in claimables.OfType<AmmoFactoryData>())
            AddAmmo(factory.Ammo!, factory.Amount);
    }

    /// <summary>True when the stock has room for all ammo that a pack grants.</summary>
    public bool CanClaim(IEnumerable<ClaimableFactoryData> claimables) => claimables.OfType<AmmoFactoryData>()
        .All(f => f.Ammo!.Standard || (long)GetAmmoAmount(f.Ammo) + f.Amount <= f.Ammo.Limit);

    /// <summary>Empties a deck slot and returns its card, or null.</summary>
    public PowerUpCardData? ConsumeCard(int slot)
    {
        if (BattleDeck is not { } deck || slot < 0 || slot >= deck.Count)
            return null;
        // The slot is set to null rather than removed, so the other cards keep their slot numbers.
        var card = deck[slot];
        deck[slot] = null;
        return card;
    }

    public void Serialize(NetworkWriter writer)
    {
        writer.Write(PlayerId);
        writer.WriteEnum(Team);
        writer.Write(PublicId);
        writer.Write(IdOf(CountryFlag));
        writer.Write(IdOf(Rank));
        writer.Write(Nickname);
        writer.Write(ClanName);
        // Writes a fixed number of ids, with Empty for missing cards, so no count has to precede
        // them.
        for (var slot = 0; slot < Profile.LoadoutSlots; slot++)
            writer.Write(IdOf(BattleDeck?.ElementAtOrDefault(slot)));
        SerializeStats(writer);
        // Without a tank, an empty id and five zeros are written, which keeps the layout the same.
        var tank = EquippedTank;
        writer.Write(IdOf(tank));
        writer.Write((byte)(tank?.PartsUpgrades.Muzzle ?? 0));
        writer.Write((byte)(tank?.PartsUpgrades.Turret ?? 0));
        writer.Write((byte)(tank?.PartsUpgrades.Chassis ?? 0));
        writer.Write((byte)(tank?.PartsUpgrades.Track ?? 0));
        writer.Write((byte)(tank?.PartsUpgrades.Engine ?? 0));
        writer.Write(IdOf(EquippedDecal));
        writer.Write(IdOf(EquippedPattern));
        writer.Write(IdOf(Profile.EquippedTechNode));
        writer.Write(Ammo.Count);
        foreach (var (ammo, amount) in Ammo)
        {
            writer.Write(ammo.UniqueId);
            writer.Write(amount);
        }
    }

    public void Deserialize(NetworkReader reader)
    {
        PlayerId = reader.ReadInt16();
        Team = reader.ReadEnum<GameTeam>();
        // Everything that Serialize writes after Team is left to the factory, so a change of the
        // order there must be matched in its reading code.
        _profileFactory = reader.Read<ProfileFactory>();
        // Cleared so that Data builds a new profile instead of keeping the previous one.
        _profile = null;
    }

    public void SerializeStats(NetworkWriter writer)
    {
        // These nine totals come from the profile, not from this battle's own Stats property;
        // DeserializeStats reads nine integers back by position.
        var stats = Profile.Stats;
        writer.Write(stats.Battles);
        writer.Write(stats.Wins);
        writer.Write(stats.Loses);
        writer.Write(stats.Kills);
        writer.Write(stats.Deaths);
        writer.Write(stats.ShotsFired);
        writer.Write(stats.ShotsHit);
        writer.Write(stats.DistanceDriven);
        writer.Write(stats.Score);
    }

    public static Profile.BattleStats DeserializeStats(NetworkReader reader) => new(
        reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(),
        reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());

    private static UniqueId IdOf(IUniquelyIdentified? item) => item?.UniqueId ?? UniqueId.Empty;
}
