/*
 * Rebuilds a player's battle profile from network data in two steps. Deserialize only stores raw
 * ids and numbers in the fields, so it needs no catalogue. Create then looks the ids up in the
 * given data and builds the profile, with CreateTank restoring the tank and its part levels.
 * Deserialize must therefore have run before Create.
 */
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

public sealed partial class BattleProfile
{
    /// <summary>A deserialised profile, whose ids are resolved once the game's data is known.</summary>
    private sealed class ProfileFactory : INetworkRecord
    {
        /// <summary>
        /// The number of slots isn't transmitted, so sender and receiver must agree on
        /// LoadoutSlots; otherwise all later reads are shifted.
        /// </summary>
        private readonly UniqueId[] _battleDeck = new UniqueId[Profile.LoadoutSlots];
        /// <summary>
        /// Deserialize appends without clearing, so one instance serves one read.
        /// </summary>
        private readonly List<(UniqueId Id, int Amount)> _ammo = [];
        private UniqueId _publicId;
        private UniqueId _countryFlagId;
        private UniqueId _rankId;
        private string _nickName = "";
        private string _clanName = "";
        private Profile.BattleStats _stats;
        private UniqueId _equippedTankId;
        private (int Muzzle, int Turret, int Chassis, int Track, int Engine) _equippedTankLevels;
        private UniqueId _equippedDecalId;
        private UniqueId _equippedPatternId;
        private UniqueId _equippedTechNodeId;

        /// <summary>Not supported: <see cref="BattleProfile"/> writes the format.</summary>
        public void Serialize(NetworkWriter writer) => throw new NotSupportedException();

        /// <summary>
        /// The data carries no field names: the order and width of these reads must match what
        /// BattleProfile writes, and a change on one side needs the same change on the other.
        /// </summary>
        public void Deserialize(NetworkReader reader)
        {
            _publicId = reader.ReadUniqueId();
            _countryFlagId = reader.ReadUniqueId();
            _rankId = reader.ReadUniqueId();
            _nickName = reader.ReadString();
            _clanName = reader.ReadString();
            for (var slot = 0; slot < Profile.LoadoutSlots; slot++)
                _battleDeck[slot] = reader.ReadUniqueId();
            _stats = DeserializeStats(reader);
            _equippedTankId = reader.ReadUniqueId();
            // Tuple elements are evaluated from left to right, so the bytes arrive as muzzle,
            // turret, chassis, track and engine. Reordering them would swap the levels silently.
            _equippedTankLevels = (reader.ReadByte(), reader.ReadByte(), reader.ReadByte(), reader.ReadByte(), reader.ReadByte());
            _equippedDecalId = reader.ReadUniqueId();
            _equippedPatternId = reader.ReadUniqueId();
            _equippedTechNodeId = reader.ReadUniqueId();
            // The count is read once, before the first entry; each entry is an id followed by its
            // amount.
            for (var left = reader.ReadCount(20); left > 0; left--)
                _ammo.Add((reader.ReadUniqueId(), reader.ReadInt32()));
        }

        /// <summary>Resolves the ids; unknown ones are skipped.</summary>
        public Profile Create(Profile.IData data)
        {
            // The deck isn't filtered, so a card that can't be found doesn't move the following
            // ones to other slots.
            var profile = new Profile(data, _publicId)
            {
                CountryFlag = data.Flags.Get(_countryFlagId),
                Rank = data.Ranks.Get(_rankId),
                Nickname = _nickName,
                ClanName = _clanName,
                BattleDeck = [.. _battleDeck.Select(data.PowerUpCards.Get)],
                Stats = _stats,
                EquippedTank = CreateTank(data),
                EquippedDecal = data.TankDecals.Get(_equippedDecalId)?.CreateDecalItem(),
                EquippedPattern = data.TankPatterns.Get(_equippedPatternId)?.CreatePatternItem(),
            };
            foreach (var (id, amount) in _ammo)
            {
                // Ammunition missing from the catalogue is dropped together with its amount, as
                // there is no key to store it under.
                if (data.Ammo.Get(id) is { } ammo)
                    profile.Ammo[ammo] = amount;
            }
            return profile;
        }

        private TankData.Item CreateTank(Profile.IData data)
        {
            // An unknown tank is replaced by the catalogue's first, so the profile has a tank in
            // any case. The transmitted part levels are then applied to that one.
            var tank = (data.Duroz.Get(_equippedTankId) ?? data.Duroz[0]).CreateItem();
            tank.PartsUpgrades.Muzzle = _equippedTankLevels.Muzzle;
            tank.PartsUpgrades.Turret = _equippedTankLevels.Turret;
            tank.PartsUpgrades.Chassis = _equippedTankLevels.Chassis;
            tank.PartsUpgrades.Track = _equippedTankLevels.Track;
            tank.PartsUpgrades.Engine = _equippedTankLevels.Engine;
            // The node's id is handed over as it was read, without a lookup in the catalogue here.
            tank.TechTreeState.InjectTechSkillNode(_equippedTechNodeId);
            return tank;
        }
    }
}
