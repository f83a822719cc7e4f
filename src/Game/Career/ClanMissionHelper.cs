/*
 * Keeps the current and the previous state of the legion's mission and works out which transition
 * the UI should show between them. SetCurrentMission is the entry: it compares the new item with
 * the current one in a Change, sets the caller's flags, shifts the two items and lets Describe
 * build NextUITransitionData. Several changes can come at once, and later checks in Describe
 * override the type set by earlier ones.
 */
namespace Duskroll.Career;

/// <summary>Compares the legion's current mission with the former state, for animations.</summary>
public sealed class ClanMissionHelper
{
    private const float Tenth = 0.1f;

    private ClanMissionData.Item? _lastItem;
    private ClanMissionData.Item? _currentItem;

    public enum Transition
    {
        None,
        NewMission,
        Progressed,

        /// <summary>At least 10 percent, which is worth an animation.</summary>
        Progressed10Percent,
        LeveledUp,
        ClaimPhaseBegin,
    }

    public ClanMissionData.Item? CurrentItem => _currentItem;

    /// <summary>
    /// Null until the first SetCurrentMission; after that each call replaces it, even when nothing
    /// changed.
    /// </summary>
    public UIData? NextUITransitionData { get; private set; }

    /// <summary>True when a phase, contributing or claiming, has just ended.</summary>
    public bool GrindOrClaimEnd { get; set; }

    public bool HasMission() => _currentItem != null;

    /// <summary>Applies the server's data. Changes outside a battle raise both flags, except for a small progress alone.</summary>
    public void SetCurrentMission(ClanMissionData.Item? newItem, ref bool hasNewData, ref bool invokeUI, bool hasNewDailyMissionData)
    {
        var (former, isFirstEver) = (_currentItem, _lastItem == null && _currentItem == null);
        // Without two items there is nothing to compare, and the default Change reports no
        // difference.
        var change = newItem != null && former != null ? new Change(former, newItem) : default;
        if (newItem != null && (former == null || change.IsAny || isFirstEver))
        {
            // Overwrites what the caller passed in, so during a battle both flags become false.
            // When newItem is null or nothing changed, they keep their values.
            hasNewData = invokeUI = App.State != App.AppState.Battle;
            // Progress from 0.41 to 0.48 within a level still invokes the UI but doesn't count as
            // new data, unless there is new daily mission data too.
            if (change is { HasProgressed: true, HasCrossedTenth: false, HasLeveledUp: false } && !hasNewDailyMissionData)
                hasNewData = false;
        }
        (_lastItem, _currentItem) = (former, newItem);
        // Must follow the shift of the items, as Describe reads both fields.
        NextUITransitionData = Describe(change);
    }

    private UIData Describe(Change change)
    {
        var shown = new UIData { mission = _currentItem };
        if (_currentItem is { } item)
        {
            (shown.currentAttribute, shown.currentGoal, shown.currentProgress) = (item.CurrentAttribute, item.GoalAttribute, item.Progress);
            (shown.currentLevel, shown.maxLevel, shown.rewardValue) = (item.Level, item.Data.MaxMissionLevel, item.GetReward());
        }
        // Comes first because a new assignment has no progress to compare with the old one;
        // GrindOrClaimEnd isn't consumed on this way out.
        if (change.IsNewAssignment)
        {
            shown.type = Transition.NewMission;
            return shown;
        }
        if (change.HasProgressed)
        {
            shown.type = change.HasCrossedTenth ? Transition.Progressed10Percent : Transition.Progressed;
            (shown.lastAttribute, shown.lastGoal, shown.lastProgress) =
                (_lastItem!.CurrentAttribute, _lastItem.GoalAttribute, _lastItem.Progress);
        }
        // Replaces the type set for progress but keeps the last values, from which the bar starts.
        if (change.HasLeveledUp)
            (shown.type, shown.lastLevel) = (Transition.LeveledUp, _lastItem!.Level);
        if (change.IsOtherClan)
            shown.type = Transition.None;
        // Checked last, so it wins over the types above; the flag is cleared so that it works
        // once.
        if (GrindOrClaimEnd || change.HasGrindEnded)
            (shown.type, GrindOrClaimEnd) = (Transition.ClaimPhaseBegin, false);
        return shown;
    }

    /// <summary>Data of the next animation.</summary>
    public sealed record UIData
    {
        public Transition type;
        public int currentGoal, currentAttribute;
        public float currentProgress, currentLevel, maxLevel;
        public int rewardValue, lastGoal, lastAttribute;
        public float lastProgress, lastLevel;
        public ClanMissionData.Item? mission;

        /// <summary>Ignores the mission's instance, so that equal data from two answers is shown once.</summary>
        public bool Equals(UIData? other) =>
            other != null && (type, currentAttribute, currentGoal, currentLevel, currentProgress, maxLevel, rewardValue)
                == (other.type, other.currentAttribute, other.currentGoal, other.currentLevel, other.currentProgress, other.maxLevel,
                    other.rewardValue)
            && (lastAttribute, lastGoal, lastLevel, lastProgress)
                == (other.lastAttribute, other.lastGoal, other.lastLevel, other.lastProgress);

        /// <summary>
        /// Uses some of the fields that Equals compares, so equal data still gets equal hashes.
        /// </summary>
        public override int GetHashCode() => HashCode.Combine(type, currentAttribute, currentLevel, rewardValue);
    }

    /// <summary>Difference between two states.</summary>
    private readonly struct Change
    {
        public Change(ClanMissionData.Item former, ClanMissionData.Item now)
        {
            IsNewAssignment = former.LastAssignmentDate != now.LastAssignmentDate;
            IsOtherClan = former.ClanId != now.ClanId;
            HasGrindEnded = former.GotMissionDataDuringGrindPhase() && !now.GotMissionDataDuringGrindPhase();
            // Leaves the progress flags false, since totals of different missions can't be
            // compared.
            if (IsNewAssignment || former.Data != now.Data)
                return;
            HasProgressed = now.AccumulatedProgress > former.AccumulatedProgress;
            // Looks for a passed tenth, not for a gain of 10 percent: 0.38 to 0.41 goes from 3 to
            // 4, while 0.41 to 0.48 stays at 4. Progress restarts after a level-up, so this can be
            // false while HasLeveledUp is true.
            HasCrossedTenth = HasProgressed && MathF.Floor(now.Progress / Tenth) > MathF.Floor(former.Progress / Tenth);
            HasLeveledUp = now.Level > former.Level;
        }

        public bool IsNewAssignment { get; }

        public bool IsOtherClan { get; }

        public bool HasGrindEnded { get; }

        public bool HasProgressed { get; }

        public bool HasCrossedTenth { get; }

        public bool HasLeveledUp { get; }

        public bool IsAny => IsNewAssignment || IsOtherClan || HasGrindEnded || HasProgressed || HasLeveledUp;
    }
}
