namespace Duskroll.Services.Ads;

public sealed partial class AdsManager
{
    /// <summary>How often the player watched the videos of one placement in the running cycle.</summary>
    public sealed class PlacementState(PlacementData data)
    {
        public PlacementData Data { get; } = data;

        public DateTime? CycleStartDate { get; set; }

        public int CycleCount { get; set; }
    }
}
