/*
 * Describes the lucky draw, the fortune tower, military merit and the check-in, mostly as data.
 * The methods answer small questions from the settings, such as a price, a score or a locked
 * reward, and change nothing. The player's own progress comes in through their parameters.
 */
namespace Duskroll.Players.Records;

public sealed partial class Metagame
{
    public sealed class LuckDraw
    {
        public List<AnnexList>? newRewards;
        public List<AccRechargeActivityContent>? extraRewards;
        public LuckDrawConfig? config;
        public List<LuckDrawRewardsByVersionData>? rewardsByVersion;
    }

    public sealed class AnnexList
    {
        public List<Email.Annex>? contents;
    }

    public sealed class LuckDrawConfig
    {
        public int onceHardCurrency, onceLuckyTicket, tenTimesHardCurrency, tenTimesLuckDraw, engineLimit, engineBuff;
        public float buffValue;
    }

    public sealed class LuckDrawRewardsByVersionData
    {
        public string? version;
        public List<AnnexList>? rewards;
    }

    public sealed class FortuneTower
    {
        public FortuneTowerConfig? config;
        public FortuneTowerRewards? rewards;
    }

    public sealed class FortuneTowerConfig
    {
        public int topLevel, entryFee;
        /// <summary>
        /// A null list matches no floor. With 3 in littleRewardArea and 5 in bigRewardArea, IsRich
        /// is true for both floors and IsRichest just for 5.
        /// </summary>
        public List<int>? deathCost, littleRewardArea, bigRewardArea;

        /// <summary>True for floors with better rewards and without mines.</summary>
        public bool IsRich(int floor) => littleRewardArea?.Contains(floor) == true || IsRichest(floor);

        public bool IsRichest(int floor) => bigRewardArea?.Contains(floor) == true;
    }

    public sealed class FortuneTowerRewards
    {
        public Email.Annex? finalRewards;
    }

    public sealed class MilitaryMerit
    {
        public int category;
        /// <summary>
        /// PriceOf reads this without a null check, so it must be set before a price is asked for.
        /// </summary>
        public MilitaryMeritConfig? config;
        public List<MilitaryMeritContent>? contents;
        public List<MilitaryMeritRewardsByVersion>? rewardsByVersion;

        /// <summary>Price of missing points, in gold.</summary>
        public int PriceOf(int points) => (int)MathF.Ceiling(config!.convertRate * points);
    }

    public sealed class MilitaryMeritConfig
    {
        public bool enabled;
        public string? rankUnlocked;
        /// <summary>
        /// ScoreOf doesn't apply dailyLimit; the caller has to. With 10 per battle and 5 per kill,
        /// 3 battles and 4 kills give 50.
        /// </summary>
        public int dailyLimit, rewardPerBattle, rewardPerKill, convertLimitDays;
        /// <summary>
        /// PriceOf rounds up, so a fraction costs a whole unit: at a rate of 0.5, 3 points cost 2.
        /// </summary>
        public float convertRate;
        /// <summary>
        /// Zero or less turns the lock off. With a limit of 100 and no gear, target 100 is open and
        /// 101 is held back.
        /// </summary>
        public int gearLimit;
        public string? startDate, endDate;

        public DateTime? StartDate => ServerDate.Parse(startDate);

        public DateTime? EndDate => ServerDate.Parse(endDate);

        /// <summary>Points for a number of battles and kills.</summary>
        public int ScoreOf(int battles, int kills) => (battles * rewardPerBattle) + (kills * rewardPerKill);

        /// <summary>Returns whether a reward is locked: targets above the limit need the gear.</summary>
        public bool HoldsBack(int target, bool hasGear) => gearLimit > 0 && !hasGear && target > gearLimit;
    }

    public sealed class MilitaryMeritContent
    {
        public int target;
        public Email.Annex? rewards, extraRewards;
    }

    public sealed class MilitaryMeritRewardsByVersion
    {
        public string? version;
        public List<MilitaryMeritContent>? contents;
    }

    public sealed class NewCheckIn
    {
        /// <summary>
        /// Null can occur at two levels: this list, and the rewards inside an entry.
        /// </summary>
        public List<Email.Annexes>? rewards;
        public Email.Annexes? bigRewards;
    }
}
