/*
 * Converts a player's tanks once to the present number of part levels and the present skills.
 * CatchUp calls MoveUpgrades, which completes orders for levels that are gone, scales each part's
 * level and then renames the tech nodes. The former level counts and the node names come from a
 * JSON file, read when first needed and shared by all players.
 */
using System.Globalization;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// Migrates tanks that had more, smaller levels and other skills: each part keeps its share of the way.
public sealed partial class Player
{
    private static readonly Lazy<MovedUpgrades> _moved =
        new(static () => Json.Read<MovedUpgrades>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "moved-upgrades.json")))!);

    private void MoveUpgrades()
    {
        if (Account.HasMovedUpgrades)
            return;
        // A second pass would scale the levels again: 10 of 20 becomes 5 of 10, and then 3.
        Account.HasMovedUpgrades = true;
        foreach (var owned in Tanks)
        {
            if (Data.Tanks.Get(owned.tankId) is not { } tank)
                continue;
            var former = _moved.Value.levels[tank.Tier];
            if (owned.partsLevels is { } levels)
            {
                // Orders for levels that no longer exist are completed.
                foreach (var (part, _) in tank.Parts)
                {
                    // With 20 former levels and 10 now, this looks for orders of levels 11 to 20.
                    // Raise counts in former levels, so it must come before Move.
                    for (var level = tank.Parts[part].Count + 1; level <= former; level++)
                    {
                        if (Orders.RemoveAll(order => order.itemId == IdOf(tank, part, level)) > 0)
                            Raise(levels, part);
                    }
                }
                levels.track = Move(levels.track, former, tank.Parts.Track.Count);
                levels.engine = Move(levels.engine, former, tank.Parts.Engine.Count);
                levels.muzzle = Move(levels.muzzle, former, tank.Parts.Muzzle.Count);
                levels.turret = Move(levels.turret, former, tank.Parts.Turret.Count);
                levels.chassis = Move(levels.chassis, former, tank.Parts.Chassis.Count);
            }
            foreach (var node in owned.techUpgrades ?? [])
                node.upgradeId = NodeFor(node.upgradeId);
            // Two former nodes may lead to the same new one; the first is kept.
            owned.techUpgrades = owned.techUpgrades?.DistinctBy(static node => node.upgradeId).ToList();
            owned.techSkill = owned.techSkill is { } skill ? NodeFor(skill) : null;
        }

        static UniqueId NodeFor(UniqueId node) => _moved.Value.techNodes.GetValueOrDefault(node, node);
    }

    /// <summary>
    /// The id is derived from the name, so the text must match to the letter: level 7 of the track
    /// of "Iron Fox" is "iron-fox-track-07".
    /// </summary>
    private static UniqueId IdOf(TankData tank, TankData.PartName part, int level) => UniqueId.GenerateName(
        UniqueId.NamespaceURL, string.Create(
            CultureInfo.InvariantCulture,
            $"duskroll/upgrade/{tank.Name.ToLowerInvariant().Replace(' ', '-')}-{part.ToString().ToLowerInvariant()}-{level:00}"));

    private static void Raise(UserProfile.PartsLevels levels, TankData.PartName part) => _ = part switch
    {
        TankData.PartName.Muzzle => levels.muzzle++,
        TankData.PartName.Turret => levels.turret++,
        TankData.PartName.Chassis => levels.chassis++,
        TankData.PartName.Track => levels.track++,
        _ => levels.engine++,
    };

    /// <summary>
    /// Rounds up, so that no progress falls to zero: 7 of 20 becomes (70 + 19) / 20 = 4 of 10, and
    /// 1 stays 1. Level 0 stays 0, and nothing exceeds the present count.
    /// </summary>
    private static int Move(int level, int former, int now) => Math.Min(now, ((level * now) + former - 1) / former);

    private sealed class MovedUpgrades
    {
        /// <summary>Former number of levels of a part, by tier.</summary>
        public Dictionary<int, int> levels = [];

        public Dictionary<UniqueId, UniqueId> techNodes = [];
    }
}
