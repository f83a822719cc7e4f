using System.Collections;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Mail.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>The Christmas calendar: a reward for each day, which is granted automatically, and crates for a number of days.</summary>
public sealed partial class XmasEventWindow : ProfileWindow
{
    private const string BigPrefix = "big_";
    private const float GiftDelay = 1;
    private const float DropTime = 0.35f;
    private const float RedrawDelay = 0.25f;

    /// <summary>Usual length of a tank including its gun, in metres.</summary>
    private const float UsualLength = 5;

    private static readonly Parade.View _view = new(new(0.2f, 1.7f, -13.6f), new(3.45f, 1.5f, 0), 34);

    private FairyLights? _lights;

    /// <summary>The reward that is currently animated.</summary>
    private XmasEventReward? _coming;

    public override UIScreen Screen => field ??= new SceneObject("Christmas").Add(new UIScreen { Windows = { this } });

    public static XmasEvent? Data => App.UserProfile?.Christmas;

    /// <summary>The reward that was granted but not shown yet.</summary>
    public static XmasEventReward? XmasReward => Data?.reward;

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(menus.Take<XmasEventWindow>().Screen);
    }

    /// <summary>Number of days on which the player has collected a reward.</summary>
    public static int GetCheckinCount(XmasEvent calendar) =>
        calendar.collectedRewards?.Count(static key => !key.StartsWith(BigPrefix, StringComparison.Ordinal)) ?? 0;

    /// <summary>Number of crates to collect.</summary>
    public static int CountReady(XmasEvent calendar)
    {
        var days = GetCheckinCount(calendar);
        return calendar.bigRewards?.Where((reward, at) => days >= reward.nCheckins && !IsCollected(calendar, at)).Count() ?? 0;
    }

    public override void Show()
    {
        _coming = null;
        base.Show();
        Host.Scenes.Find<NotificationsController>()?.Locked = true;
    }

    public override void Dismiss()
    {
        base.Dismiss();
        Host.Scenes.Find<NotificationsController>()?.Locked = false;
        Parade.Current?.End();
        // Adds the reward even when its animation hasn't finished.
        if (XmasReward is { } waiting && !IsCrate(waiting))
            ApplyReward();
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (profile.Christmas is not { rewards: not null, bigRewards: not null } calendar)
            return;
        Setup(calendar);
        if (profile.EquippedTank is { } tank)
            ShowTank(profile, tank);
        // The next day's reward may arrive while the window is open.
        if (calendar.reward is not { } gift || gift == _coming || EndOf(calendar) <= App.ServerTime)
            return;
        _coming = gift;
        StartRoutine(OnEnableAnimation());
    }

    /// <summary>End of the calendar, by its own dates.</summary>
    internal static DateTime EndOf(XmasEvent calendar) => calendar.startDate.AddDays(calendar.rewards!.Count);

    private static bool IsCollected(XmasEvent calendar, int at) => calendar.collectedRewards?.Contains($"{BigPrefix}{at}") == true;

    /// <summary>Adds a reward that the server has granted to the profile. Crates stay on the server until they are opened.</summary>
    internal static void Grant(XmasEventReward reward, LocalProfile profile)
    {
        if (reward.softCurrency > 0)
            profile.GainSilently(() => profile.SoftCurrency += reward.softCurrency.Value);
        else if (reward.hardCurrency > 0)
            profile.GainSilently(() => profile.HardCurrency += reward.hardCurrency.Value);
    }

    private static bool IsCrate(XmasEventReward reward) => !(reward.softCurrency > 0 || reward.hardCurrency > 0);

    /// <summary>Animates the reward: it drops into its day and flies to its counter.</summary>
    private IEnumerator OnEnableAnimation()
    {
        if (Data is not { } calendar || calendar.GiftDay >= _days.Count)
            yield break;
        var cell = _days.Rows.ElementAt(calendar.GiftDay);
        cell.Thumbnail.Active = false;
        try
        {
            yield return Wait.EndOfFrame;
            yield return Wait.Seconds(GiftDelay);
            cell.Thumbnail.Active = true;
            for (var time = 0f; time < DropTime; time += Clock.UnscaledDelta)
            {
                var part = time / DropTime;
                (cell.Thumbnail.Position, cell.Thumbnail.Zoom) = (new(0, 260 * (1 - part) * (1 - part)), 2 - part);
                yield return null;
            }
        }
        finally
        {
            // Also when the player closes the window meanwhile.
            (cell.Thumbnail.Active, cell.Thumbnail.Position, cell.Thumbnail.Zoom) = (true, default, 1);
        }
        App.GarageAudio?.PlayRewardSound();
        if (cell.Thumbnail.Picture is { } picture)
            FlyingGain.Show(cell, picture);
        ApplyReward();
    }

    /// <summary>Opens a crate through the server. Silver and gold are already credited, so they are only marked as shown.</summary>
    private void ApplyReward()
    {
        if (Data is not { reward: { } reward } calendar || App.UserProfile is not { } profile)
            return;
        if (IsCrate(reward))
        {
            App.Instance.StartRoutine(ClaimRewardsInternal());
            return;
        }
        calendar.reward = null;
        profile.Touch();
    }

    private static void ApplyRewardInternal(XmasEventReward? reward)
    {
        if (reward == null)
        {
            Log.Error("[XmasEventWindow] no reward to apply");
            return;
        }
        if (App.UserProfile is not { } profile)
            return;
        if (IsCrate(reward))
            App.Instance.StartRoutine(ClaimRewardsInternal());
        else
            Grant(reward, profile);
    }

    /// <summary>Opens the crate. After a failure the next answer contains it again.</summary>
    private static IEnumerator ClaimRewardsInternal()
    {
        var owner = App.UserProfile;
        var claim = App.ClaimXmasRewards();
        yield return claim;
        if (claim.Outcome is not { } crates)
            yield break;
        Data?.reward = null;
        App.UserProfile?.Touch();
        ClanWarClaimRewardPopUp.Open(crates, owner);
    }

    private IEnumerator? GoOn()
    {
        if (Data is { } calendar && App.ServerTime < EndOf(calendar))
            return CollectBigReward();
        MailPopUp.Open();
        return null;
    }

    /// <summary>Collects the first crate for which the player has enough days.</summary>
    private static IEnumerator CollectBigReward()
    {
        var collect = App.CollectXmasBigReward();
        yield return collect;
        var (reward, key) = collect.Demand() is { } answer ? (answer.reward, answer.key) : default;
        if (key != null)
            Data?.collectedRewards?.Add(key);
        ApplyRewardInternal(reward);
        yield return Wait.Seconds(RedrawDelay);
        App.UserProfile?.Touch();
    }

    private void ShowTank(LocalProfile profile, TankData.Item tank)
    {
        if (Parade.Current is not { } parade)
            return;
        // Long tanks stand further back, so that the gun doesn't cover the calendar.
        var design = TankDesigns.Current.Of(tank.Data);
        var more = MathF.Max(0, design.Reach + (design.Hull.Length / 2) - UsualLength);
        parade.Show(_view, new Parade.Entry(
            tank.Data, new(-0.35f - (0.1f * more), -0.6f + (0.7f * more)), 150, (Garage.TankPatternData?)profile.EquippedPattern?.Data,
            (Garage.TankDecalData?)profile.EquippedDecal?.Data, tank));
        if (parade.Tanks.FirstOrDefault() is not { } model)
            return;
        if (!_lights.Exists() || _lights.Object.Parent != model.Object)
            model.Object.AddChild((_lights = new FairyLights(model)).Object);
        _lights.Lit = XmasEventManager.Lit;
    }
}
