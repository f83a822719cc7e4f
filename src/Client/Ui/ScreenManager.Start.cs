using System.Collections;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Ui;

// What the player sees when the menus were loaded.
public sealed partial class ScreenManager
{
    /// <summary>The screen that can't be left: the garage's home.</summary>
    public UIScreen? BootScreen { get; set; }

    public List<ScreenMapping> Mappings { get; } = [];

    /// <summary>What is wanted first; written before the manager starts.</summary>
    public App.MenusScreen AwakeScreen { get; set; }

    /// <summary>Opened in place of the missions window when that one is due.</summary>
    public UIScreen? MissionScreen { get; set; }

    protected override void OnStart()
    {
        BootScreen ??= Take("GarageHome") as UIScreen;
        var mapping = Mappings.Find(m => m.Key == AwakeScreen) ?? new(AwakeScreen, BootScreen);
        // Below a screen the home waits unseen; a window alone lies over it.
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

    /// <summary>Shows what happened while the player was away from the menus, over wherever he goes on to at once: the cups, or the
    /// search for the next battle. Both would sweep it away, or hide it.</summary>
    private IEnumerator PresentNotices()
    {
        yield return Wait.Until(static () => App.IsMetagameConnected && !App.ScreenOverlay.IsFading());
        yield return null;
        if (App.UserProfile is not { } profile)
            yield break;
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
        if (profile.WeekendActivityReward is not { } reward || Take("RewardsWindow") is not IRewardsWindow rewards)
            yield break;
        var activity = App.ActivityData;
        rewards.SetUpCustom(reward, activity.resourcesActivityTitle, activity.resourcesActivityDesc);
        rewards.Append();
    }
}
