using Duskroll.Data;

namespace Duskroll.Players.Records;

/// <summary>Mails, and the reward bundle (<see cref="Annex"/>) that mails and most events use.</summary>
public sealed class Email
{
    public const int EMAIL_UNREAD = 0;
    public const int EMAIL_AVAILABLE_REWARD = 1;
    public const int EMAIL_READ = 2;
    public const int EMAIL_RECEIVED_REWARD = 3;

    public sealed class Annex
    {
        public int softCurrency, hardCurrency, energy, techTreePoints, localTechTreePoints, score, vipPoints;
        public int luckyTicket, militaryToken;
        public Dictionary<UniqueId, EmailPowerUpAndAmmo> powerUpCards = [];
        public List<EmailPowerUpAndAmmo> ammos = [];
        public List<UniqueId> patterns = [];
        public List<UniqueId> decals = [];
        public List<UniqueId> unlimitedEnergies = [];
        public List<UniqueId> chests = [];
        public List<UniqueId> duroz = [];
        public List<TokenReward> tokens = [];
        public Dictionary<UniqueId, PartsLevels> tankParts = [];
        public int rarity;
        public bool death;
        public int vipDays, extraCheckin, militaryMerit, storePoint;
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

        public string? Body => bodyByLangs?.GetValueOrDefault(LocalizationManager.CurrentLanguage) ?? body;
    }

    public sealed class UserEmails
    {
        public List<UserEmail>? emails;
    }
}
