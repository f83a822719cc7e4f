using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// Daily missions: drawing, counting and paying them.
public sealed partial class Player
{
    private const int BestPlaces = 3;

    /// <summary>Days until a letter about missions expires; there may be one every day.</summary>
    private const int DaysToReadOfMissions = 3;

    /// <summary>Missions ask for tanks at most so many tiers below the player's best one.</summary>
    private const int LowerTiers = 2;

    /// <summary>Missions of the player's current day: one for each slot, chosen for his level.</summary>
    public DailyMissions Missions
    {
        get
        {
            if (Account.Missions is not { } set || EndOf(set) <= Now)
            {
                var drawn = DrawMissions().Concat(Data.Missions.Where(mission => mission.IsEvent && MilitaryOrders.HasTokenSeason));
                set = new()
                {
                    lastUpdate = Now,
                    utcOffset = Account.TimeZone,
                    missions = drawn.ToDictionary(
                        mission => mission.UniqueId.ToString(),
                        mission => new DailyMissions.DailyMission
                        {
                            missionId = mission.UniqueId, targetValue = mission.Goal, isEvent = mission.IsEvent,
                        }),
                };
                // The game has been open since before midnight, and doesn't know of this pay.
                HasUnaskedGains |= Pay(Account.FormerMissions);
                (Account.FormerMissions, Account.Missions) = (Account.Missions, set);
            }
            return set;
        }
    }

    /// <summary>Pays a mission and returns its set; yesterday's can still be claimed. <c>IsPaidNow</c> is false when it was paid
    /// before.</summary>
    public (DailyMissions Set, bool IsPaidNow) ClaimMission(UniqueId id)
    {
        bool IsDone(DailyMissions.DailyMission mission) => mission.missionId == id && mission.progress >= mission.targetValue;
        var set = new[] { Account.Missions, Account.FormerMissions }.FirstOrDefault(set => set?.missions!.Values.Any(IsDone) == true)
            ?? throw new Refusal("This mission isn't done");
        var mission = set.missions!.Values.First(IsDone);
        if (mission.rewardCollected)
            return (set, false);
        Granted.Add(Pay(mission));
        return (set, true);
    }

    /// <summary>Pays finished missions that nobody claimed before midnight. Called when the profile is fetched, because the game adds
    /// itself what it claims.</summary>
    public void PayFormerMissions()
    {
        SendFormerClanMissions();
        SendFormerSpoils();
        Promises.SendExpired();
        Pay(Account.FormerMissions);
        if (Account.Missions is { } set && EndOf(set) <= Now)
            Pay(set);
    }

    /// <summary>Pays finished missions that weren't claimed, and mails the player about it. Returns whether there were any.</summary>
    private bool Pay(DailyMissions? former)
    {
        var left = former?.missions!.Values.Where(
            mission => mission.progress >= mission.targetValue && !mission.rewardCollected
                && (!mission.isEvent || (SeasonShop.IsOpen && SeasonShop.HasCoinsOf(former.lastUpdate)))).ToList() ?? [];
        left.ForEach(mission => (User.missionsPay ??= new()).Add(Pay(mission)));
        if (left.Count > 0)
            Mailer.SendNotice(this, "career.missions", DaysToReadOfMissions);
        return left.Count > 0;
    }

    /// <summary>Pays a mission and returns its reward.</summary>
    private Email.Annex Pay(DailyMissions.DailyMission mission)
    {
        mission.rewardCollected = true;
        var reward = Data.Missions.Get(mission.missionId)?.Rewards ?? new();
        this.Gain(reward);
        return reward.ToBundle();
    }

    /// <summary>Draws one mission for each slot, no two with the same task, and if possible none of yesterday's.</summary>
    private List<MissionData> DrawMissions()
    {
        List<MissionData> drawn = [];
        // Slots with the fewest possible tasks draw first, so that no other slot takes their only one.
        foreach (var kind in Data.Missions.Where(mission => !mission.IsEvent && mission.IsFor(Level.Level) && CanDo(mission))
            .GroupBy(mission => mission.Slot).OrderBy(kind => kind.DistinctBy(mission => mission.Counts).Count()))
        {
            var open = kind.Where(mission => !drawn.Exists(other => other.Counts == mission.Counts)).ToList();
            var fresh = open.Where(mission => Account.Missions?.missions!.ContainsKey(mission.UniqueId.ToString()) != true).ToList();
            // Prefers another mode than the last battle's.
            var elsewhere =
                fresh.Where(mission => mission.Mode == null || mission.Mode.UniqueId != Battles.FirstOrDefault()?.modeId).ToList();
            if (DrawOne(elsewhere.Count > 0 ? elsewhere : fresh.Count > 0 ? fresh : open) is { } mission)
                drawn.Add(mission);
        }
        drawn.Sort(static (a, b) => a.Slot.CompareTo(b.Slot));
        return drawn;
    }

    /// <summary>Whether the player can do a mission: its mode is open, he has the cards and tanks, parts are left to upgrade, and he knows
    /// crates.</summary>
    public bool CanDo(MissionData mission)
    {
        if (mission.Mode is { } mode && !HasReached(mode.UnlockedLevel))
            return false;
        if (mission.TankType.Length > 0)
        {
            var owned = Tanks.Select(held => Data.Tanks.Get(held.tankId)).OfType<TankData>().ToList();
            if (!owned.Exists(tank => tank.Role == mission.TankType && tank.Tier >= owned.Max(other => other.Tier) - LowerTiers))
                return false;
        }
        return mission.Counts switch
        {
            MissionData.Deed.Upgrade => Tanks.Exists(held => Data.Tanks.Get(held.tankId) is { } tank && held.partsLevels is { } levels
                && tank.Parts.AllUpgrades.Any(upgrade => upgrade.Level > LevelOf(levels, upgrade.Name))),
            MissionData.Deed.Crate => User.finishedChestsTutorial,
            MissionData.Deed.Card => CountCards(static _ => true) >= mission.Goal,
            MissionData.Deed.RareCard => CountCards(static card => card.CardRarity != PowerUpCardData.Rarity.Common) >= mission.Goal,
            MissionData.Deed.SpecialHit => (User.ammoCollection?.Values.Sum() ?? 0) >= 2 * mission.Goal,
            _ => true,
        };
    }

    private int CountCards(Func<PowerUpCardData, bool> which) =>
        User.cardCollection?.Where(held => Data.Cards.Get(held.Key) is { } card && which(card)).Sum(static held => held.Value) ?? 0;

    /// <summary>Advances the missions that ask for this deed.</summary>
    private void Count(MissionData.Deed deed, int times = 1) => Count(deed, times, null);

    private void Count(MissionData.Deed deed, int times, BattleResult? battle)
    {
        CountForClan(deed, times);
        PointsStore.Count(deed, times);
        foreach (var mission in Missions.missions!.Values)
        {
            if (Data.Missions.Get(mission.missionId) is not { } data || data.Counts != deed
                || (data.Mode != null && data.Mode != battle?.Mode)
                || (data.TankType.Length > 0 && Data.Tanks.Get(battle?.TankId ?? User.activeTankId)?.Role != data.TankType))
                continue;
            mission.progress = Math.Min(
                data.IsInOneBattle ? Math.Max(mission.progress, times) : mission.progress + times, mission.targetValue);
        }
    }

    private void Count(BattleResult battle)
    {
        Count(MissionData.Deed.Battle, 1, battle);
        Count(MissionData.Deed.Win, battle.win ? 1 : 0, battle);
        Count(MissionData.Deed.Kill, battle.kills, battle);
        Count(MissionData.Deed.Hit, battle.shotsOnTarget, battle);
        Count(MissionData.Deed.Pickup, battle.dropsTotal, battle);
        Count(MissionData.Deed.Drive, battle.distanceDriven, battle);
        Count(MissionData.Deed.RearHit, battle.hitsAtEnemyRear, battle);
        Count(MissionData.Deed.Place, battle.battlefieldRank is >= 1 and <= BestPlaces ? 1 : 0, battle);
        Count(MissionData.Deed.Card, battle.commonPowerupsUsed + battle.rarePowerupsUsed + battle.epicPowerupsUsed, battle);
        Count(MissionData.Deed.RareCard, battle.rarePowerupsUsed + battle.epicPowerupsUsed, battle);
        Count(MissionData.Deed.SpecialHit, battle.SpecialHits, battle);
        Count(MissionData.Deed.Combo, battle.maxComboMultiplier, battle);
    }

    /// <summary>Midnight in the time zone in which the day began.</summary>
    private static DateTime EndOf(DailyMissions set) => set.lastUpdate.AddMinutes(set.utcOffset).Date.AddDays(1).AddMinutes(-set.utcOffset);
}
