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

/// <summary>Base of the onboarding scripts: reduces the interface to what a beginner needs. Their scenes call its methods; missing
/// interface parts are ignored.</summary>
public abstract class OnboardingScript : Component
{
    protected const float ExitTime = 3;

    private TouchDrag? _touchDrag;

    protected GameHud? GameHud { get; private set; }

    protected VirtualJoystick? Joystick { get; private set; }

    protected InputController? Input { get; private set; }

    /// <summary>Whether the interface is also set up when the map was loaded before this script.</summary>
    protected virtual bool TakesLoadedMap => true;

    /// <summary>Leaves the battle in the usual way, which creates an account if there is none yet.</summary>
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

    /// <summary>Enables turning the turret by touch or mouse.</summary>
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
        ReportStart();
        if (Host.Scenes.Find<MapLoader>() is not { } loader)
            return;
        if (TakesLoadedMap && loader.IsScenesLoaded)
            MapLoaded();
        else
            loader.EventFinishedLoadingScenes += MapLoaded;
    }

    protected abstract void ReportStart();

    /// <summary>Reduces the interface to the initial state of the script.</summary>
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

    /// <summary>Makes the call as soon as the player drives.</summary>
    protected IEnumerator CheckMove(Action moved)
    {
        while (Input is not { } input || input.JoystickValue.Length() < 1e-4f)
            yield return Wait.EndOfFrame;
        moved();
    }

    /// <summary>Grants the rewards of the onboarding and shows the interface again; returns false when there is no player or
    /// interface.</summary>
    protected bool GiveReward()
    {
        if (!GameHud.Exists() || App.UserProfile is not { } profile)
            return false;
        var (soft, hard) = (profile.SoftCurrency, profile.HardCurrency);
        (profile.TutorialDone, profile.BattleTutorialDone) = (true, true);
        // The player may close the game before an account has recorded it.
        OnboardingProgress.SaveWon();
        Analytics.FinishTutorial();
        ShowHud();
        ReportGain(Store.Currency.Soft, profile.SoftCurrency - soft, profile.SoftCurrency);
        ReportGain(Store.Currency.Hard, profile.HardCurrency - hard, profile.HardCurrency);
        return true;
    }

    private static void ReportGain(Store.Currency currency, int gain, int total)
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
