namespace Duskroll.Engine.Platform;

/// <summary>A loaded ad, which can be shown once.</summary>
public interface ILoadedAd
{
    /// <summary>Class name of the partner's adapter.</summary>
    string Adapter { get; }

    bool CanShow { get; }

    /// <summary>Shows the ad and reports each step on any thread, with a text for the log. The last step is <see cref="Step.Closed"/> or
    /// <see cref="Step.Failed"/>.</summary>
    void Show(Action<Step, string> told);

    void Destroy();

    enum Step
    {
        Opened,

        /// <summary>The advertiser pays for this view.</summary>
        Paid,

        /// <summary>The player has earned the ad's reward.</summary>
        Rewarded,
        Closed,

        /// <summary>The ad couldn't be shown.</summary>
        Failed,
    }
}
