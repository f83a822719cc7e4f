namespace Duskroll.Career;

/// <summary>An entry with a progress bar.</summary>
public interface IProgressiveBar
{
    /// <summary>From 0 to 1.</summary>
    float Progress { get; }

    /// <summary>Progress when the player last saw the bar, where the animation starts.</summary>
    float LastProgress { get; set; }

    bool CanCollect();

    bool Collected();

    bool ShowProgressBar();
}
