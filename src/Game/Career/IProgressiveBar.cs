namespace Duskroll.Career;

/// <summary>What a row with a bar can show.</summary>
public interface IProgressiveBar
{
    /// <summary>From 0 to 1.</summary>
    float Progress { get; }

    /// <summary>Where the player last saw the bar.</summary>
    float LastProgress { get; set; }

    bool CanCollect();

    bool Collected();

    bool ShowProgressBar();
}
