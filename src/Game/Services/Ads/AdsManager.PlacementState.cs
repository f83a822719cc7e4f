namespace Duskroll.Services.Ads;

public sealed partial class AdsManager
{
    /// <summary>Number of videos that the player has watched for a placement in the current cycle.</summary>
    public sealed class PlacementState(PlacementData data)
    {
        public PlacementData Data { get; } = data;

        public DateTime? CycleStartDate { get; set; }

        public int CycleCount { get; set; }

        /// <summary>True when a video of this cycle has been paid. On the server, a cycle starts with its first payment.</summary>
        public bool HasPaid { get; set; }

        public void Begin(DateTime now) => (CycleCount, CycleStartDate, HasPaid) = (0, now, false);

        /// <summary>Starts the cycle with the first payment, as the server does: it would otherwise end earlier here and offer a video that
        /// the server doesn't pay yet. A payment after the cycle's end starts the next one.</summary>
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
