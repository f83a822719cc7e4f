/*
 * Holds one player's state of a mission next to its fixed data. CreateItem gives an item without
 * progress, and Reach then fills it with the server's numbers. From these, exactly one of
 * Collected, CanCollect and ShowProgressBar is true.
 */
namespace Duskroll.Career;

public sealed partial class MissionData
{
    public Item CreateItem() => new(this);

    /// <summary>A player's mission with its progress.</summary>
    public sealed class Item(MissionData data) : IProgressiveBar
    {
        public MissionData Data { get; } = data;

        public float Progress { get; private set; }

        public float LastProgress { get; set; }

        /// <summary>Progress up to the goal.</summary>
        public int CurrentAttribute { get; private set; }

        public int GoalAttribute { get; private set; } = 1;

        public bool RewardCollected { get; private set; }

        /// <summary>Description with the goal highlighted.</summary>
        public string Task => Wording.Format(Data.Description, $"<color=#F7B53E>{GoalAttribute:N0}</color>", Data.Mode?.Title ?? "");

        /// <summary>Sets the server's progress. One-time missions are either done or not.</summary>
        public Item Reach(int progress, int target, bool isCollected)
        {
            // A target of 0 or less counts as reached, which also avoids a division by zero. 12 of
            // 10 gives progress 1 and a current value of 10.
            Progress = target <= 0 ? 1 : MathF.Min(1, (float)progress / target);
            (CurrentAttribute, GoalAttribute, RewardCollected) = (Math.Min(progress, target), target, isCollected);
            // The cast drops partial progress: 3 of 4 is 0.75 and becomes 0 of 1, while 4 of 4
            // becomes 1 of 1.
            if (Data.ProgressionType == Progression.OneTime)
                (Progress, CurrentAttribute, GoalAttribute) = ((int)Progress, (int)Progress, 1);
            return this;
        }

        public bool CanCollect() => !RewardCollected && Progress >= 1;

        public bool Collected() => RewardCollected;

        public bool ShowProgressBar() => !RewardCollected && Progress < 1;

        public override string ToString() =>
            $"[Item: Desc={Data.Description}, Progress={Progress}, CurrentAttribute={CurrentAttribute}, "
            + $"GoalAttribute={GoalAttribute}, RewardValue={Data.RewardValue}, RewardCollected={RewardCollected}, "
            + $"LastProgress={LastProgress}]";
    }
}
