/*
 * Runs scene changes as routines that coordinate loading, fading and the loading indicator.
 * ChangeScene loads the bundles, holds the new scene back until the fade-out and the caller's
 * preparation are done, then activates it and waits for additive scenes and ExtraLoading before
 * fading in. OnSceneLoaded, subscribed in OnCreated, hands the loaded scene to the callback stored
 * in _awaited. ChangingScene tells callers that a change is under way; it is set only after the
 * bundles have loaded.
 */
using System.Collections;
using Duskroll.Core.Assets;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface;

namespace Duskroll.Core;

/// <summary>Base of the application object: changes scenes, with an overlay to fade and a loading indicator.</summary>
public abstract class AppBase<T> : AutoLoadManager<T> where T : AppBase<T>
{
    private const float AwaitsActivation = 0.9f;
    private const int InFrontOfAll = 1000;

    /// <summary>
    /// Holds one callback at a time; a later scene change that brings its own replaces it.
    /// </summary>
    private (string Scene, Action Callback)? _awaited;
    private int _additiveScenesLoading;
    private bool _extraLoading;

    public static ScreenOverlay ScreenOverlay => Running.Overlay;

    /// <summary>While true, a scene change in progress doesn't finish.</summary>
    public static bool ExtraLoading
    {
        get => Running._extraLoading;
        set => Running._extraLoading = value;
    }

    public virtual bool IsAudioMuted => false;

    protected ScreenOverlay Overlay { get; init; } = new();

    /// <summary>Shown while a scene loads.</summary>
    public SceneObject LoadingIndicator
    {
        get;
        set
        {
            // The former indicator is destroyed before it is replaced. While the overlay has no
            // parent yet, the new one isn't attached here; OnCreated does that.
            field.Destroy();
            field = value;
            value.Active = false;
            Overlay.Object.Parent?.AddChild(value);
        }
    } = new("LoadingIndicator") { Active = false };

    /// <summary>Scene that is loaded in between when the current one has to be unloaded first.</summary>
    protected string EmptySceneName { get; init; } = "EmptyScene";

    public bool ChangingScene { get; private set; }

    public bool ShowLoadingIndicator
    {
        get => LoadingIndicator.ActiveInScene;
        set => LoadingIndicator.Active = value;
    }

    /// <summary>
    /// Turns a missing instance into a clear exception for the static members, which all go through
    /// here.
    /// </summary>
    private static AppBase<T> Running => Instance ?? throw new InvalidOperationException("This run has no application object");

    /// <summary>Loads a scene's bundles and adds the scene to the open ones.</summary>
    [Unused]
    public static Routine LoadSceneAdditiveAsync(SceneAssetId scene)
    {
        var app = Running;
        // Counted before the routine starts, so that a scene change in progress already waits for
        // this scene. AddScene takes it off again.
        app._additiveScenesLoading++;
        return app.StartRoutine(app.AddScene(scene));
    }

    public static void Quit(bool fadeOut)
    {
        var app = Running;
        if (fadeOut)
            app.StartRoutine(app.FadeAndQuit());
        else
            app.Host.Quit();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // An overlay that already has a parent keeps it. Either way the parent exists afterwards,
        // which the next step relies on.
        if (Overlay.Object.Parent == null)
            Object.AddChild(new Canvas { Order = InFrontOfAll, TakesKeys = false, Children = [Overlay] }.Object);
        if (LoadingIndicator.Parent == null)
            Overlay.Object.Parent!.AddChild(LoadingIndicator);
        if (!Host.Scenes.Knows(EmptySceneName))
            Host.Scenes.Register(EmptySceneName, _ => { });
        Host.Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDestroyed()
    {
        Host.Scenes.Loaded -= OnSceneLoaded;
        base.OnDestroyed();
    }

    /// <summary>Replaces all open scenes by another one. Reports the progress from 0 to 1, and calls <paramref name="loaded"/> when the
    /// scene has loaded. <paramref name="prepare"/> runs before the new scene is activated, after the former one has faded out.</summary>
    public Routine LoadSceneAsync(
        SceneAssetId scene,
        Action? loaded = null,
        Action<float>? progress = null,
        bool unloadCurrentFirst = false,
        bool fadeOut = false,
        float fadeOutDelay = 0,
        bool fadeIn = false,
        IEnumerator? prepare = null) =>
        StartRoutine(ChangeScene(scene, loaded, progress, unloadCurrentFirst, fadeOut, fadeOutDelay, fadeIn, prepare));

    [Unused]
    protected void InitialFadeFromBlack()
    {
        Overlay.Cover();
        StartRoutine(FadeInAtStart());
    }

    private IEnumerator ChangeScene(
        SceneAssetId scene, Action? loaded, Action<float>? progress, bool unloadCurrentFirst, bool fadeOut, float fadeOutDelay,
        bool fadeIn, IEnumerator? prepare)
    {
        // Disposed only when the routine ends, because the scene is loaded through it further
        // down. If the bundles fail, the routine leaves before touching the flag, the priority or
        // the overlay, and calls neither callback.
        using var bundles = AssetManager.LoadBundlesTask(scene);
        yield return bundles;
        if (bundles.IsFaulted)
        {
            Log.Warning($"The bundles of scene {scene.Guid} can't be loaded: {bundles.Exception}");
            yield break;
        }
        ChangingScene = true;
        var loading = Host.Get<Background>();
        // Restored in the finally block, which also runs when the routine leaves early because
        // there is no load task.
        var priority = loading.Priority;
        loading.Priority = LoadingPriority.BelowNormal;
        var isFadingOut = false;
        try
        {
            if (unloadCurrentFirst)
            {
                // Awaited here, unlike in the next branch, because loading the empty scene removes
                // the current one from view.
                if (fadeOut)
                    yield return Overlay.FadeToBlack();
                else
                    Overlay.Cover();
                ShowLoadingIndicator = true;
                loading.Priority = LoadingPriority.High;
                Host.Scenes.Load(EmptySceneName);
                yield return null;
            }
            else if (fadeOut)
            {
                // Not awaited: the scene loads at low priority while the fade plays, and HurryUp
                // raises the priority once it is over.
                Overlay.FadeToBlack();
                isFadingOut = true;
            }
            else
            {
                HurryUp();
            }
            if (bundles.LoadSceneTask(scene, SceneMode.Single) is not { } load)
                yield break;
            load.AllowSceneActivation = false;
            // Registered before activation is allowed, so that OnSceneLoaded finds the callback
            // when the scene arrives.
            if (loaded != null)
                _awaited = (load.Name, loaded);
            // Reports changes only: progress of 0, 0.4, 0.4 and 0.9 calls back with 0.4 and 0.9.
            // The final 1 is reported after activation and all waiting.
            for (var told = 0f; ;)
            {
                if (load.Progress != told)
                    progress?.Invoke(told = load.Progress);
                if (load.Progress >= AwaitsActivation)
                    break;
                if (isFadingOut && !Overlay.IsFading())
                {
                    isFadingOut = false;
                    HurryUp();
                }
                yield return null;
            }
            // Loading may be quicker than the fade; activating now would cut the fade short.
            while (isFadingOut && Overlay.IsFading())
                yield return null;
            HurryUp();
            if (prepare != null)
                yield return prepare;
            // Needed even after a fade-out-less change, so that the new scene first appears behind
            // black and FadeIn can reveal it.
            if (fadeIn)
                Overlay.Cover();
            load.AllowSceneActivation = true;
            yield return load;
            Host.Get<AssetStore>().ForgetUnused();
            yield return null;
            // ChangingScene stays true during this wait, so whoever sets ExtraLoading must clear
            // it for the change to end.
            while (_additiveScenesLoading > 0 || _extraLoading)
                yield return null;
            progress?.Invoke(1);
            yield return null;
            // Runs as a routine of its own, so ChangingScene is already false while the picture
            // still fades in.
            if (fadeIn)
                StartRoutine(FadeIn(fadeOutDelay));
        }
        finally
        {
            loading.Priority = priority;
            ChangingScene = false;
        }

        void HurryUp()
        {
            // Without a loaded callback this hides the indicator, even if the caller has shown it
            // before.
            ShowLoadingIndicator = loaded != null;
            loading.Priority = LoadingPriority.High;
        }
    }

    private IEnumerator AddScene(SceneAssetId scene)
    {
        try
        {
            using var bundles = AssetManager.LoadBundlesTask(scene);
            yield return bundles;
            if (bundles.IsFaulted)
                Log.Warning($"Scene {scene.Guid} can't be added: {bundles.Exception}");
            else
                yield return bundles.LoadSceneTask(scene, SceneMode.Additive);
        }
        finally
        {
            // Also reached when the bundles fail; otherwise scene changes would wait for this
            // scene forever.
            _additiveScenesLoading--;
        }
    }

    private IEnumerator FadeIn(float delay)
    {
        yield return Wait.Seconds(delay);
        ShowLoadingIndicator = false;
        Overlay.FadeFromBlack();
    }

    private IEnumerator FadeInAtStart()
    {
        // Gives additive loads that begin in this frame time to be counted before the loop checks
        // for them.
        yield return null;
        while (_additiveScenesLoading > 0)
            yield return null;
        Overlay.FadeFromBlack();
    }

    private IEnumerator FadeAndQuit()
    {
        yield return Overlay.FadeToBlack();
        Host.Quit();
    }

    /// <summary>Ignores other scenes, which may be added meanwhile.</summary>
    private void OnSceneLoaded(Scene scene)
    {
        if (_awaited is not { } awaited || awaited.Scene != scene.Name)
            return;
        // Cleared before the call, so that the callback runs once even if it starts loading
        // another scene.
        _awaited = null;
        awaited.Callback();
    }
}
