/*
 * Controls the battle pack window and its purchase. Refresh copies the manager's current pack to
 * _pack and has ShowPack draw it; OnFrame repeats this when the manager switches to another pack.
 * The button runs OpenPack, which asks for confirmation, prepares the crate view, and passes it
 * either the rewards or the failure.
 */
using System.Collections;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>The battle pack: a crate that is filled with score. Its lid shows how full it is.</summary>
public sealed partial class BattlePackWindow : ProfileWindow
{
    /// <summary>
    /// Pack on display, which OnFrame compares with the manager's.
    /// </summary>
    private BattlePackManager.BattlePack? _pack;

    private static BattlePackManager Manager => BattlePackManager.Instance!;

    public static void Open()
    {
        if (App.ScreenManager is { } manager)
            manager.AppendWindow(manager.Take<BattlePackWindow>());
    }

    public override void Show()
    {
        base.Show();
        Manager.Sync();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _stage.Bar.ShowPlayer(profile);
        _pack = Manager.CurrentPack;
        ShowPack();
    }

    protected override void OnFrame()
    {
        // A full pack may expire while the window is open.
        if (_pack != null && Manager.CurrentPack != _pack)
            Refresh();
    }

    /// <summary>
    /// Returns null, and so starts nothing, unless the pack can be opened.
    /// </summary>
    private IEnumerator? OpenPack() => _pack is { CanBeOpened: true } ? Open(_pack) : null;

    /// <summary>
    /// Takes the pack as a parameter, so the price asked and the crate shown match even if a
    /// refresh replaces _pack during the question.
    /// </summary>
    private static IEnumerator Open(BattlePackManager.BattlePack pack)
    {
        var agreed = App.Store.ConfirmPurchase(pack.CostToOpen, Store.Currency.Hard, alwaysAsks: true);
        yield return agreed;
        if (!agreed.Valid)
            yield break;
        var view = App.ScreenManager!.Take<ChestOpeningView>();
        view.ShowChestView(pack.Metadata!.Prizes.FindCrate(App.Chests), 0);
        view.ItemBought();
        Manager.OpenBattlePack().OnFinished((Task<BattlePackRewards> opened) =>
        {
            // Checked first because reading Result of a faulted task throws.
            if (!opened.IsFaulted)
            {
                view.ShowRewards(opened.Result.chestRewards!);
                return;
            }
            view.Failed();
            App.ShowWarningMessage(Refusals.Describe(opened.Exception!));
        });
    }
}
