/*
 * Carries mails and their rewards as plain mutable data, with logic just where rewards are tested,
 * merged or displayed. A UserEmail holds an optional Annex, and Annex.Add folds a second bundle
 * into the first, so several bundles can be summed into one total. PartsLevels converts between
 * the upgrade levels in TankData and a form with public fields. Nothing here takes a lock, so
 * callers must not merge into a bundle while another thread reads it.
 */
using Duskroll.Data;

namespace Duskroll.Players.Records;

/// <summary>Mails, and the reward bundle (<see cref="Annex"/>) that mails and most events use.</summary>
public sealed class Email
{
    /// <summary>
    /// Zero is also what UserEmail.status holds when nothing sets it.
    /// </summary>
    public const int EMAIL_UNREAD = 0;
    public const int EMAIL_AVAILABLE_REWARD = 1;
    public const int EMAIL_READ = 2;
    public const int EMAIL_RECEIVED_REWARD = 3;

    /// <summary>
    /// The collections start empty and aren't nullable, because HasRewards and Add use them without
    /// null checks; setting one to null makes both throw.
    /// </summary>
    public sealed class Annex
    {
        public int softCurrency, hardCurrency, energy, techTreePoints, localTechTreePoints, score, vipPoints;
        public int luckyTicket, militaryToken;
        /// <summary>
        /// Add merges cards by dictionary key, but ammos by the id inside the entry.
        /// </summary>
        public Dictionary<UniqueId, EmailPowerUpAndAmmo> powerUpCards = [];
        public List<EmailPowerUpAndAmmo> ammos = [];
        public List<UniqueId> patterns = [];
        public List<UniqueId> decals = [];
        public List<UniqueId> unlimitedEnergies = [];
        public List<UniqueId> chests = [];
        public List<UniqueId> duroz = [];
        public List<TokenReward> tokens = [];
        /// <summary>
        /// HasRewards doesn't look at these levels, so a bundle with nothing but tankParts counts
        /// as empty.
        /// </summary>
        public Dictionary<UniqueId, PartsLevels> tankParts = [];
        public int rarity;
        public bool death;
        public int vipDays, extraCheckin, militaryMerit, storePoint;

        /// <summary>False for a bundle without any reward; event counters don't count.</summary>
        public bool HasRewards =>
            softCurrency > 0 || hardCurrency > 0 || energy > 0 || techTreePoints > 0 || localTechTreePoints > 0 || score > 0
                || vipPoints > 0 || vipDays > 0 || luckyTicket > 0 || militaryToken > 0
                || powerUpCards.Count + ammos.Count + tokens.Count + duroz.Count > 0
                || patterns.Count + decals.Count + unlimitedEnergies.Count + chests.Count > 0;

        /// <summary>Adds another bundle's rewards. Event counters are omitted.</summary>
        public void Add(Annex other)
        {
            softCurrency += other.softCurrency;
            hardCurrency += other.hardCurrency;
            energy += other.energy;
            techTreePoints += other.techTreePoints;
            localTechTreePoints += other.localTechTreePoints;
            score += other.score;
            vipPoints += other.vipPoints;
            vipDays += other.vipDays;
            luckyTicket += other.luckyTicket;
            militaryToken += other.militaryToken;
            foreach (var (id, card) in other.powerUpCards)
            {
                // TryAdd changes nothing and returns false when the id is already held, and then
                // the amount is added instead: 2 held and 3 more give 5.
                if (!powerUpCards.TryAdd(id, LocalProfile.CopyPowerUpAndAmmo(card)))
                    powerUpCards[id].amount += card.amount;
            }
            foreach (var ammo in other.ammos)
            {
                if (ammos.Find(held => held.id == ammo.id) is { } same)
                    same.amount += ammo.amount;
                else
                    ammos.Add(LocalProfile.CopyPowerUpAndAmmo(ammo));
            }
            foreach (var token in other.tokens)
            {
                // A new TokenReward is created so that a later merge into this bundle doesn't
                // raise the amount in the other one.
                if (tokens.Find(held => held.id == token.id) is { } same)
                    same.amount += token.amount;
                else
                    tokens.Add(new TokenReward { id = token.id, amount = token.amount });
            }
            // Repeats are kept here: two chests with the same id remain two rewards.
            chests.AddRange(other.chests);
            unlimitedEnergies.AddRange(other.unlimitedEnergies);
            patterns.AddRange(other.patterns);
            decals.AddRange(other.decals);
            // Except drops the tanks already held and also repeats within the other list: [A]
            // merged with [A, B, B] gives [A, B].
            duroz.AddRange(other.duroz.Except(duroz));
            // Levels are replaced, not summed, so the bundle added last wins for a tank. Both
            // bundles then share the same PartsLevels object.
            foreach (var (tank, levels) in other.tankParts)
                tankParts[tank] = levels;
        }
    }

    public sealed class EmailPowerUpAndAmmo
    {
        public UniqueId id;
        public int amount;
    }

    /// <summary>The upgrade level of each part of a tank.</summary>
    public class PartsLevels
    {
        public int track, engine, muzzle, turret, chassis;

        public static PartsLevels Of(TankData.PartCollection.UpgradeLevels levels) => new()
        {
            track = levels.Track, engine = levels.Engine, muzzle = levels.Muzzle, turret = levels.Turret, chassis = levels.Chassis,
        };

        /// <summary>
        /// The arguments go by position, in another order than the fields. All five are int, so a
        /// swap could compile and give parts the wrong levels.
        /// </summary>
        public TankData.PartCollection.UpgradeLevels.Info ToInfo() => new(muzzle, turret, chassis, track, engine);
    }

    public sealed class Annexes
    {
        public List<Annex>? rewards;
    }

    public sealed class UserEmail
    {
        public UniqueId emailId;
        public int status;
        public string? title, body;
        public Annex? annex;
        public DateTime startTime, endTime;
        public string? cdkey;

        /// <summary>True when the mail contains uncollected rewards of an ended event.</summary>
        public bool isLeftover;
        public Dictionary<string, string>? titleByLangs, bodyByLangs;

        /// <summary>The title in the player's language if there is one, otherwise the default title.</summary>
        public string? Title => titleByLangs?.GetValueOrDefault(LocalizationManager.CurrentLanguage) ?? title;

        /// <summary>
        /// Falls back to the default for a missing dictionary, language or null text, but an empty
        /// translation is returned as it is.
        /// </summary>
        public string? Body => bodyByLangs?.GetValueOrDefault(LocalizationManager.CurrentLanguage) ?? body;
    }

    public sealed class UserEmails
    {
        public List<UserEmail>? emails;
    }
}
