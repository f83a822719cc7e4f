using Duskroll.Core.Assets;

namespace Duskroll.Shell;

/// The application object: it lives as long as the run, and is the way from everywhere to all that does.
public sealed partial class App : AppBase<App>
{
    /// The current host's application object, made when somebody first asks for it.
    public static new App Instance => AppBase<App>.Instance ?? throw new InvalidOperationException("This run is over");

    /// What it is made from. The managers that a run can't do without sit on the same object.
    internal static Template Template { get; } = new(typeof(App).FullName!, static () => new App { Components = { new AssetManager() } }.Object);

    protected override void OnCreated()
    {
        base.OnCreated();
        SetUpLocalizationLanguage();
        AppDateTime.Initialize();
    }

    protected override void OnFrame() => _userProfile?.Update();
}
