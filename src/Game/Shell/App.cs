namespace Duskroll.Shell;

/// The one application object of a run, and the way from everywhere to what lives as long as the run.
public sealed partial class App
{
    /// Whether there is an application object to ask.
    public static bool IsValid => Host.IsAnyCurrent;

    /// The current host's application object.
    public static App Instance => Host.Current.Get<App>();
}
