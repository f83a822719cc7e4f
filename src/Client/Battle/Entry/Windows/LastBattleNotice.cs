using System.Collections;
using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Tells the player about the battle in which the game was closed: offers to rejoin it, or shows that it was aborted. Its
/// messages wait in routines of <paramref name="owner"/>.</summary>
internal sealed class LastBattleNotice(Component owner)
{
    private bool _isShowing;

    /// <summary>True while the player may be asked whether to return to his battle, or told that it was aborted, and until he has
    /// answered.</summary>
    public bool IsShowing => _isShowing || BattleReconnectManager.Instance is { HasAnnounced: false };

    public void Subscribe()
    {
        BattleReconnectManager.Instance?.BattleReconnectEvent += OfferReturn;
        BattleReconnectManager.Instance?.BattleBrokeOff += ShowBattleEnded;
    }

    public void Unsubscribe()
    {
        BattleReconnectManager.Instance?.BattleReconnectEvent -= OfferReturn;
        BattleReconnectManager.Instance?.BattleBrokeOff -= ShowBattleEnded;
    }

    /// <summary>Offers to rejoin the battle in which the game was closed, if the server says that it is still running.</summary>
    private void OfferReturn(string address) => owner.StartRoutine(ShowLastBattle(LastBattleStatus.Running, () => PopUp.Build()
        .WithTitle(Texts.BattleGoesOn)
        .WithContent(BattleReconnectManager.IsPaid ? Texts.BattleGoesOnMore : Texts.BattleGoesOnUnpaid)
        // Closing the message costs the player his battle.
        .WithAllowBackgroundClick(false)
        .WithButtons(
            new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, null).WithCaption(Texts.StayHere),
            new PopUpButtonData(PopUpButtonData.StyleType.OK, () => owner.StartRoutine(Return(address)))
                .WithCaption(Texts.BackIntoBattle))));

    /// <summary>Shows that the fuel is back, unless the battle was over when the game was closed.</summary>
    private void ShowBattleEnded() => owner.StartRoutine(ShowLastBattle(
        LastBattleStatus.Refunded, static () => PopUp.Build().WithOk(Texts.BattleBrokeOff, Texts.BattleBrokeOffMore, null)));

    /// <summary>Shows a message about the last battle if that has the given status, and waits until it is closed.</summary>
    private IEnumerator ShowLastBattle(LastBattleStatus status, Func<IPopUpBuilder> build)
    {
        _isShowing = true;
        try
        {
            yield return Wait.Until(static () => App.IsMetagameConnected);
            var battle = App.GetLastBattleStatus();
            yield return battle;
            if (battle.Outcome != status)
                yield break;
            var message = build();
            message.Show();
            yield return Wait.While(() => message.PopUp.Exists() && message.PopUp.Active);
        }
        finally
        {
            _isShowing = false;
        }
    }

    private static IEnumerator Return(string address)
    {
        if (App.ScreenManager is not { } menus)
            yield break;
        menus.JoinMatch.LookFor(null);
        menus.AppendWindow(menus.JoinMatch);
        // The question may have been open for long.
        var battle = App.GetLastBattleStatus();
        yield return battle;
        if (battle.Outcome != LastBattleStatus.Running)
        {
            menus.JoinMatch.Fail(battle.IsFaulted ? Texts.NoRoom : Texts.BattleIsOver);
            yield break;
        }
        var port = address.LastIndexOf(':');
        App.NetworkManager.SpectatorMode = false;
        BattleReconnectManager.RecallFight();
        App.NetworkManager.Connect(
            address[..port], int.Parse(address.AsSpan(port + 1), CultureInfo.InvariantCulture), isBack: BattleReconnectManager.IsPaid);
    }
}
