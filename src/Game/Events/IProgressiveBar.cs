namespace Duskroll.Events;

/// What a row with a bar can show.
public interface IProgressiveBar
{
    /// From 0 to 1.
    float Progress { get; }

    /// Where the player last saw the bar.
    float LastProgress { get; set; }

    bool CanCollect();

    bool Collected();

    bool ShowProgressBar();
}
