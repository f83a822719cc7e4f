namespace Duskroll.Battle.Net;

/// <summary>What a match remembers of a player who may leave it and come back. Times are seconds of the match's clock.</summary>
internal sealed class Stay
{
    private double _tankLost = double.NegativeInfinity;

    /// <summary>The others had something for his leaving.</summary>
    public bool IsPaidFor { get; set; }

    /// <summary>He has no tank any more.</summary>
    public void LoseTank(double time) => _tankLost = time;

    /// <summary>How long he has waited for the next one.</summary>
    public float GetWait(double now) => (float)(now - _tankLost);
}
