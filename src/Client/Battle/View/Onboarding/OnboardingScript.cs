using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>What the scripted battles of a newcomer share: the overlay is brought down to what he needs now, and the scene that has
/// the script calls its operations. Whatever isn't there is passed over.</summary>
public abstract class OnboardingScript : Component
{
    protected const float ExitTime = 3;

    private TouchDrag? _touchDrag;

    protected GameHud? GameHud { get; private set; }

    protected VirtualJoystick? Joystick { get; private set; }

    protected InputController? Input { get; private set; }

    /// <summary>Whether it sets up the overlay also when the map was there before it.</summary>
    protected virtual bool TakesLoadedMap => true;

    /// <summary>The same way as everybody leaves a battle: who has no account yet gets one first.</summary>
    public void Exit() => GameHud?.Exit();

    public virtual void ExitDelay() => After(ExitTime, Exit);

    public virtual void ShowHud() => SetHud(true);

    public virtual void HideHud() => SetHud(false);

    public virtual void JoystickState(bool enabled)
    {
        if (!Joystick.Exists())
            return;
        Joystick.Enabled = enabled;
        Joystick.Active = enabled;
    }

    /// <summary>Whether the turret can be turned, by touch or by mouse.</summary>
    public void TurrentState(bool enabled) => _touchDrag?.Enabled = enabled;

    public void ShotButtonState(bool enabled)
    {
        if (!Joystick.Exists())
            return;
        Input?.ShotDisabled = !enabled;
        if (enabled)
            GameHud?.ShowShotButton();
        else
            GameHud?.HideShotButton();
    }

    protected override void OnStart()
    {
        TellStart();
        if (Host.Scenes.Find<MapLoader>() is not { } loader)
            return;
        if (TakesLoadedMap && loader.IsScenesLoaded)
            MapLoaded();
        else
            loader.EventFinishedLoadingScenes += MapLoaded;
    }

    protected abstract void TellStart();

    /// <summary>Brings the overlay down to what the script begins with.</summary>
    protected abstract void SetUpHud(GameHud hud);

    protected void ScopeButtonState(bool enabled)
    {
        Input?.ScopeDisabled = !enabled;
        if (enabled)
            GameHud?.ShowScopeButton();
        else
            GameHud?.HideScopeButton();
    }

    protected void SetSightAim(bool shown)
    {
        if (shown)
            GameHud?.ShowSightAim();
        else
            GameHud?.HideSightAim();
    }

    protected void SetKillFeed(bool shown)
    {
        if (shown)
            GameHud?.ShowKillFeed();
        else
            GameHud?.HideKillFeed();
    }

    protected static void StopOrbit() => Camera.Main?.Get<GameCamera>()?.Enabled = false;

    /// <summary>Raises an event as soon as the player drives.</summary>
    protected IEnumerator CheckMove(Action moved)
    {
        while (Input is not { } input || input.JoystickValue.Length() < 1e-4f)
            yield return Wait.EndOfFrame;
        moved();
    }

    /// <summary>The end of the first battle is rewarded once, and told. The overlay is there again to show it.</summary>
    protected bool GiveReward()
    {
        if (!GameHud.Exists() || App.UserProfile is not { } profile)
            return false;
        var (soft, hard) = (profile.SoftCurrency, profile.HardCurrency);
        (profile.TutorialDone, profile.BattleTutorialDone) = (true, true);
        Analytics.FinishTutorial();
        ShowHud();
        TellGain(Store.Currency.Soft, profile.SoftCurrency - soft, profile.SoftCurrency);
        TellGain(Store.Currency.Hard, profile.HardCurrency - hard, profile.HardCurrency);
        return true;
    }

    private static void TellGain(Store.Currency currency, int gain, int total)
    {
        if (gain > 0)
            Analytics.CurrencyVariation(currency, "TutorialReward", gain, total);
    }

    private void SetHud(bool enabled)
    {
        if (!GameHud.Exists())
            return;
        foreach (var canvas in GameHud.GetAllBelow<Canvas>(inactive: true))
            canvas.Enabled = enabled;
    }

    private void MapLoaded()
    {
        GameHud = Host.Scenes.Find<GameHud>();
        Joystick = Host.Scenes.Find<VirtualJoystick>();
        Input = Host.Scenes.Find<InputController>();
        _touchDrag = Host.Scenes.Find<TouchDrag>();
        if (GameHud != null)
            SetUpHud(GameHud);
    }
}
