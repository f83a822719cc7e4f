namespace Duskroll.Engine.Platform;

/// <summary>An advertisement that is there, and can be shown once.</summary>
public interface ILoadedAd
{
    /// <summary>The class that speaks to the partner it comes from.</summary>
    string Adapter { get; }

    bool CanShow { get; }

    /// <summary>Tells what becomes of it, on any thread, with a few words for the log. It ends with <see cref="Step.Closed"/> or
    /// <see cref="Step.Failed"/>.</summary>
    void Show(Action<Step, string> told);

    void Destroy();

    enum Step
    {
        Opened,

        /// <summary>Its advertiser pays for it.</summary>
        Paid,

        /// <summary>The player has earned what it promised.</summary>
        Rewarded,
        Closed,

        /// <summary>It could not be shown.</summary>
        Failed,
    }
}
