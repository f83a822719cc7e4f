using System.Collections;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Ui;

// The first screen after the menus were loaded.
public sealed partial class ScreenManager
{
    /// <summary>The root screen, which can't be closed: the garage's home.</summary>
    public UIScreen? BootScreen { get; set; }

    public List<ScreenMapping> Mappings { get; } = [];

    /// <summary>The requested screen; set before the manager starts.</summary>
    public App.MenusScreen AwakeScreen { get; set; }

    /// <summary>Replaces the missions window when that opens automatically.</summary>
    public UIScreen? MissionScreen { get; set; }

    protected override void OnStart()
    {
        BootScreen ??= Take("GarageHome") as UIScreen;
        var mapping = Mappings.Find(m => m.Key == AwakeScreen) ?? new(AwakeScreen, BootScreen);
        // A full screen hides the home, while a single window is shown over it.
        if (mapping.Screen == null)
            ShowScreen(BootScreen);
        else if (mapping.Screen != BootScreen && BootScreen.Exists())
            _screens.Push(BootScreen);
        StartRoutine(Open(mapping));
    }

    private IEnumerator Open(ScreenMapping mapping)
    {
        if (mapping.Delay > 0)
            yield return Wait.Seconds(mapping.Delay);
        if (mapping.Screen != null)
        {
            ShowScreen(mapping.Screen);
            yield return PresentNotices();
        }
        else
            AppendWindow(mapping.Window);
    }

    /// <summary>Shows what has happened during the last battle, on top of the screen that the player continues to.</summary>
    private IEnumerator PresentNotices()
    {
        yield return Wait.Until(static () => App.IsMetagameConnected && !App.ScreenOverlay.IsFading());
        yield return null;
        // Crates that the battle interrupted may be opening already.
        yield return Wait.While(() => IsOpen("ChestOpeningView"));
        if (App.UserProfile is not { } profile)
            yield break;
        var open = Count;
        if (profile.DailyChestData != null && Take("ClanWarClaimRewardPopUp") is IChestRewardsPopup chest)
            profile.ShowOrderChestReward(chest);
        if (profile.IsOnHook)
        {
            AppendWindow(Take("OnHookPopUp") as Window);
            profile.IsOnHook = false;
        }
        else if (profile.IsNegativeBattle)
        {
            AppendWindow(Take("NegativeBattlePopUp") as Window);
            profile.IsNegativeBattle = false;
        }
        if (profile.WeekendActivityReward is { } reward && Take("RewardsWindow") is IRewardsWindow rewards)
        {
            var activity = App.ActivityData;
            rewards.SetUpCustom(reward, activity.resourcesActivityTitle, activity.resourcesActivityDesc);
            rewards.Append();
        }
        HasPoppedUp |= Count > open;
    }
}
