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
        public List<int>? deathCost, littleRewardArea, bigRewardArea;

        /// <summary>Its cards are better, and none of them is a mine.</summary>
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
        public MilitaryMeritConfig? config;
        public List<MilitaryMeritContent>? contents;
        public List<MilitaryMeritRewardsByVersion>? rewardsByVersion;

        /// <summary>What missing points cost in gold.</summary>
        public int PriceOf(int points) => (int)MathF.Ceiling(config!.convertRate * points);
    }

    public sealed class MilitaryMeritConfig
    {
        public bool enabled;
        public string? rankUnlocked;
        public int dailyLimit, rewardPerBattle, rewardPerKill, convertLimitDays;
        public float convertRate;
        public int gearLimit;
        public string? startDate, endDate;

        public DateTime? StartDate => ServerDate.Parse(startDate);

        public DateTime? EndDate => ServerDate.Parse(endDate);

        /// <summary>What so many battles and kills are worth together.</summary>
        public int ScoreOf(int battles, int kills) => (battles * rewardPerBattle) + (kills * rewardPerKill);

        /// <summary>Beyond the limit rewards wait for the gear, whatever the score.</summary>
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
        public List<Email.Annexes>? rewards;
        public Email.Annexes? bigRewards;
    }
}
