/*
 * Turns the server's answer about a legion's mission into the values that a progress bar and a
 * phase timer need. The constructor takes a snapshot of clan, progress and dates; Level, targets
 * and rewards are then derived from the total progress through the formulas of ClanMissionData.
 * The phase isn't stored: it follows from the week of LastAssignmentDate and the current server
 * time, so an item can change phase without new data.
 */
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Career;

public sealed partial class ClanMissionData
{
    [Unused]
    public Item CreateItem() => new(this);

    public Item CreateItem(ClanMissions told) => new(this, told);

    /// <summary>A legion's weekly mission from the local player's view. All members contribute until the claim day; then each contributor
    /// can claim the gold of the level reached.</summary>
    public sealed class Item(ClanMissionData data) : IProgressiveBar
    {
        private static readonly TimeSpan _turn = TimeSpan.FromSeconds(2);

        internal Item(ClanMissionData data, ClanMissions told) : this(data)
        {
            // Kept as it was when the data came, so that ClanMissionHelper can notice a change of
            // clan.
            ClanId = App.UserProfile?.ClanId ?? UniqueId.Empty;
            (CanClaim, RewardCollected, UserContribution, AccumulatedProgress) =
                (told.canClaim, told.claimed, told.ownContribution, told.mission!.progress);
            // AccumulatedProgress must be set before this, because Level is computed from it. With
            // targets 100, 150 and 200, a total of 120 is level 1: goal 150 - 100 = 50, current
            // 20, progress 0.4.
            GoalAttribute = data.GetLevelTarget(Level) - GetLastTarget();
            CurrentAttribute = Math.Clamp(AccumulatedProgress - GetLastTarget(), 0, GoalAttribute);
            // At the last level the previous and the next target are the same, so the goal is 0;
            // the check avoids that division and leaves the bar at 0.
            Progress = GoalAttribute == 0 ? 0 : MathF.Min(1, (float)CurrentAttribute / GoalAttribute);
            (LastAssignmentDate, LastReceivedMissionDate) = (told.lastUpdate, App.ServerTime);
        }

        public ClanMissionData Data { get; } = data;

        public UniqueId ClanId { get; }

        public DateTime LastAssignmentDate { get; }

        public DateTime LastReceivedMissionDate { get; }

        public bool CanClaim { get; }

        public bool RewardCollected { get; }

        public int UserContribution { get; }

        /// <summary>The legion's progress of the whole week.</summary>
        public int AccumulatedProgress { get; }

        /// <summary>Progress within the current level, from 0 to 1.</summary>
        public float Progress { get; }

        public int CurrentAttribute { get; }

        public int GoalAttribute { get; }

        public float LastProgress { get; set; }

        public int Level => Data.GetLevel(AccumulatedProgress);

        /// <summary>The Monday on which the mission started.</summary>
        private DateTime WeekStart => LastAssignmentDate.Date.AddDays(1 - Iso8601WeekDay(LastAssignmentDate));

        /// <summary>Monday is 1, Sunday 7.</summary>
        public static int Iso8601WeekDay(DateTime date) => date.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)date.DayOfWeek;

        public int GetLevelTarget(int level) => Data.GetLevelTarget(level);

        public int GetLastTarget() => Level == 0 ? 0 : GetLevelTarget(Level - 1);

        /// <summary>
        /// Equals GetLastTarget at the last level, since GetLevelTarget stops at step
        /// MaxMissionLevel - 1.
        /// </summary>
        public int GetNextTarget() => GetLevelTarget(Level);

        public bool IsComplete() => Level >= Data.MaxMissionLevel;

        [Unused]
        public bool HasNextLevel() => !IsComplete();

        public int GetReward(int level) => Data.GetReward(level);

        public int GetReward() => GetReward(Level);

        [Unused]
        public int NextLevelReward() => GetReward(Level + 1);

        /// <summary>
        /// 0 at the last level, because GetReward clamps the level.
        /// </summary>
        [Unused]
        public int GetCurrentLevelRewardIncrement() => NextLevelReward() - GetReward();

        /// <summary>Negative once rewards can be claimed.</summary>
        public TimeSpan TimeLeftToContribute() => WeekStart.AddDays(Data.BeginClaimIsoWeekday - 1) - App.ServerTime;

        public TimeSpan TimeToNextMission() => WeekStart.AddDays(7) - App.ServerTime;

        /// <summary>Time left in the current phase, contributing or claiming.</summary>
        public TimeSpan TimeRemaining(out bool isContributionTime) =>
            (isContributionTime = IsContributionTime()) ? TimeLeftToContribute() : TimeToNextMission();

        /// <summary>
        /// With claims from weekday 6, the phase ends on Saturday at 0:00, five days after
        /// WeekStart; that very instant still counts as contributing.
        /// </summary>
        public bool IsContributionTime() => TimeLeftToContribute() >= TimeSpan.Zero;

        [Unused]
        public bool CanContribute() => IsContributionTime() && !IsComplete();

        public bool ShowProgressBar() => CanContribute();

        /// <summary>True in the first two seconds of the claim phase, when the server has new data.</summary>
        public bool EnteredCollectionTime() => TimeLeftToContribute() is var left && left < TimeSpan.Zero && left >= -_turn;

        /// <summary>
        /// Judges by the weekday on which the data arrived, not by the current time, so the answer
        /// doesn't change as time passes.
        /// </summary>
        public bool GotMissionDataDuringGrindPhase() => Iso8601WeekDay(LastReceivedMissionDate) < Data.BeginClaimIsoWeekday;

        public bool UserContributed() => UserContribution != 0;

        public bool Collected() => RewardCollected;

        /// <summary>
        /// Relies on the server's flag and not on the phase computed here.
        /// </summary>
        public bool CanCollect() => CanClaim;

        public override string ToString() =>
            $"[Item: Data={Data.Name}, Level={Level}, LastAssignmentDate={LastAssignmentDate}, CanClaim={CanClaim}, "
            + $"UserContribution={UserContribution}, Progress={Progress}, AccumulatedProgress={AccumulatedProgress}, "
            + $"RewardCollected={RewardCollected}]";
    }
}
