namespace Duskroll.Engine.Platform;

/// An advertisement that is there, and can be shown once.
public interface ILoadedAd
{
    /// The class that speaks to the partner it comes from.
    string Adapter { get; }

    bool CanShow { get; }

    /// Tells what becomes of it, on any thread, with a few words for the log. It ends with <see cref="Step.Closed"/> or <see cref="Step.Failed"/>.
    void Show(Action<Step, string> told);

    void Destroy();

    enum Step
    {
        Opened,

        /// Its advertiser pays for it.
        Paid,

        /// The player has earned what it promised.
        Rewarded,
        Closed,

        /// It could not be shown.
        Failed,
    }
}
