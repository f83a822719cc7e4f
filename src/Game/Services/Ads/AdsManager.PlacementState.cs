namespace Duskroll.Services.Ads;

public sealed partial class AdsManager
{
    /// <summary>How often the player watched the videos of one placement in the running cycle.</summary>
    public sealed class PlacementState(PlacementData data)
    {
        public PlacementData Data { get; } = data;

        public DateTime? CycleStartDate { get; set; }

        public int CycleCount { get; set; }

        /// <summary>The account counts those that it pays, and lets the cycle begin with the first of them.</summary>
        public bool HasPaid { get; set; }

        public void Begin(DateTime now) => (CycleCount, CycleStartDate, HasPaid) = (0, now, false);

        /// <summary>The account's cycle is this one, too: else this one would be over sooner, and offer what isn't paid yet. A video that
        /// lasted longer than the cycle is the first of the next one.</summary>
        public void Pay(DateTime now)
        {
            if (HasPaid && now - CycleStartDate <= Data.CycleDuration)
                return;
            if (HasPaid)
                CycleCount = 1;
            (HasPaid, CycleStartDate) = (true, now);
        }
    }
}
