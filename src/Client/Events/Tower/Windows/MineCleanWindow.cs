using System.Collections;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using static Duskroll.Events.Tower.FortuneTowerManager;

namespace Duskroll.Events.Tower.Windows;

/// <summary>Entrance of the fortune tower: a view of the whole tower, its top prizes and the price of a climb.</summary>
public sealed partial class MineCleanWindow : ProfileWindow
{
    private FortuneTower? _currentState;
    private bool _isLeaving;

    public override UIScreen Screen => field ??= new SceneObject("Fortune tower").Add(new UIScreen { Windows = { this } });

    internal static int TopFloor => App.ActivityData.fortuneTowerConfig?.topLevel ?? 0;

    /// <summary>True when the server's configuration has a tower.</summary>
    public static bool IsThere => TopFloor > 0;

    public static void Open()
    {
        if (App.ScreenManager is { } menus && IsThere)
            menus.ShowScreen(menus.Take<MineCleanWindow>().Screen);
    }

    public override void Show()
    {
        base.Show();
        _isLeaving = false;
        TowerStage.Current?.ShowWhole(this, TopFloor);
        Analytics.SendFortuneEvent_Show();
        if (App.UserProfile is { FortuneTowerData: null })
            RefreshClimb();
    }

    public override void Dismiss()
    {
        base.Dismiss();
        TowerStage.Current?.End(this);
    }

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Bar.ShowPlayer(profile);
        if (!IsThere)
        {
            Leave();
            return;
        }
        _currentState = profile.FortuneTowerData;
        ShowPrice(profile);
    }

    /// <summary>The tower has closed while the window was open.</summary>
    private void Leave()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        App.ShowMessage(Texts.TowerIsClosed);
        Withdraw();
    }

    /// <summary>Continues the current climb, or starts one after the price is confirmed.</summary>
    private IEnumerator? StartSmallGame()
    {
        if (_currentState is not { } state)
        {
            RefreshClimb();
            return null;
        }
        if (!CanEnterTower)
            return null;
        return state.isInTower ? Enter() : StartFortuneTower(state.isFree ? FortuneTower_Free : FortuneTower_Gold);
    }

    private IEnumerator StartFortuneTower(string type)
    {
        var fee = 0;
        if (type == FortuneTower_Gold)
        {
            var agreed = App.Store.ConfirmPurchase(static () => App.ActivityData.FortuneTowerEntryFee, Store.Currency.Hard, Texts.AskClimb);
            yield return agreed;
            if (!agreed.Valid)
                yield break;
            fee = agreed.Result!.Value;
        }
        var request = App.StartFortuneTower(type, fee);
        yield return request;
        // Without an answer the climb may have started anyway, so the server's state is fetched.
        if (!request.Valid)
            RefreshClimb();
        request.Demand();
        Analytics.SendFortuneEvent_Start(type, fee);
        Enter();
    }

    /// <summary>Replaces this window by the climb, unless the player has opened another screen meanwhile.</summary>
    private IEnumerator? Enter()
    {
        if (App.ScreenManager is not { } menus || !menus.IsOnTop(this))
            return null;
        TowerButton.New.MarkSeen();
        menus.ShowScreen(menus.Take<MineCleanPopUp>().Screen);
        menus.RemovePreviewScreen();
        return null;
    }
}
