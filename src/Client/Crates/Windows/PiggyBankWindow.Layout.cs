/*
 * Lays out the piggy bank window and turns _state and _bank into what the player sees. Build puts
 * the pig and three rows of information on a SavingStage and adds the help and buy buttons.
 * ShowState writes to _stage and _buy, so it needs Build to have run; Refresh and Celebrate call
 * it after they have set the state.
 */
using Duskroll.Engine.Interface;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

public sealed partial class PiggyBankWindow
{
    private readonly PigView _pig = new() { Anchor = Anchor.BottomRight, Position = new(-265, 190), Size = new(860, 840) };
    private readonly InfoRow _battle = new() { Icon = Icons.Get("kills"), Height = 86, Style = SavingStage.Line };
    private readonly InfoRow _upgrade = new() { Icon = new("places/upgrade"), Height = 86, Style = SavingStage.Line };
    private readonly InfoRow _days = new() { Icon = Icons.Get("time"), Height = 86, Style = SavingStage.Line };
    private SavingStage _stage = null!;
    private MainButton _buy = null!;

    protected override void Build() => Children =
    [
        _stage = new SavingStage(this, Texts.PiggyBank, "gold", _pig, _battle, _upgrade, _days),
        new Button("?", Look.Icon) { Anchor = Anchor.TopLeft, Position = new(748, -156), Size = new(Look.Touch), Clicked = Explain },
        _buy = new MainButton(Texts.OpenFor) { Run = Buy },
    ];

    private static string Describe(int number, string words, string prefix = "+") =>
        $"<color=#7BC043>{prefix}{number:N0}</color>   <size=24>{words}</size>";

    private void ShowState()
    {
        _stage.Caption = _state == State.Opened ? Texts.Smashed : Texts.Saved;
        (_battle.Title, _upgrade.Title, _days.Title) = (
            Describe(_bank.BattleDeposit, Texts.ForEveryBattle), Describe(_bank.UpgradeDeposit, Texts.ForEveryUpgrade), Describe(
                (int)_bank.ExpirationTime.TotalDays, Texts.DaysToOpen.GetLocalized($"{_bank.ExpirationTime.TotalDays:0}"), ""));
        // Has to come before ShowWord below, because Show clears the word and brings the number
        // back.
        _stage.Show(_bank.BankLoad, _bank.MinLoadToOpen, _bank.MaxBankLoad, isGold: true);
        _stage.Until = _state == State.FullLoad ? _bank.ExpiringDate : null;
        _buy.Active = _state != State.Opened;
        // From here on an opened bank is left alone: PigView swaps and empties the pig itself, and
        // the hidden button needs no text.
        if (_state == State.Opened)
            return;
        if (_state == State.NotSynced)
            _stage.ShowWord(Texts.OneMoment);
        (_pig.Load, _pig.IsFull) = ((float)_bank.BankLoad / Math.Max(1, _bank.MaxBankLoad), _state == State.FullLoad);
        // A full bank can be opened too; it differs from CanOpen by its expiry and the tilted
        // helmet.
        var isReady = _state is State.CanOpen or State.FullLoad;
        _buy.Style = isReady ? MainButton.Amber : MainButton.Resting;
        _buy.Verb = isReady ? Texts.OpenFor : Texts.OpensFrom.GetLocalized($"{_bank.MinLoadToOpen:N0}");
        var product = App.Packs.FirstOrDefault(pack => pack.Category == PackItemData.PackCategory.PiggyBank)?.BaseStoreInfo.IapId;
        // The var pattern always matches and just names the price. A bank that can be opened shows
        // it in any case, one that can't only if the text isn't empty.
        if (App.Store.GetPrice(product) is var price && (isReady || price.Length > 0))
            _buy.ShowMoney(price);
        else
            _buy.Note = "";
    }

    private void Explain() => App.ScreenManager?.DescriptionPopUp.SetUp(
        Texts.BankHelpTitle,
        Texts.BankHelp.GetLocalized($"{_bank.MaxBankLoad:N0}", $"{_bank.MinLoadToOpen:N0}", $"{_bank.ExpirationTime.TotalDays:0}"));
}
