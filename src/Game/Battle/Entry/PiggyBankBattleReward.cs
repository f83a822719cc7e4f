/*
 * Shows a small plate after a battle that put gold into the piggy bank. It is built inactive, and
 * Show makes it visible only if the manager wants the reward told and the bank holds something.
 */
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// The first gold that a piggy bank saves, told where it was earned. Later it is only mentioned in passing.
public sealed class PiggyBankBattleReward : Panel
{
    private readonly Label _wonBattleDepositText = new(Look.Strong) { Anchor = Anchor.Fill, Margins = new(84, 0, 16, 0), Align = Anchor.Left, Wraps = false };

    public PiggyBankBattleReward() : base(Look.GoldPlate)
    {
        (Size, Active, StopsPointer) = (new(460, 72), false, false);
        // The clear button comes last and fills the plate, which makes all of it clickable.
        Children =
        [
            new Image(new("places/bank")) { Anchor = Anchor.Left, Position = new(16, 0), Size = new(54), StopsPointer = false }, _wonBattleDepositText,
            new Button(new ButtonStyle(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill, Clicked = () => Clicked?.Invoke() },
        ];
    }

    public Action? Clicked { get; set; }

    public void Show()
    {
        if (App.PiggyBankManager is not { } manager || !manager.NotifyBattleRewardAtBattleEnd() || manager.GetCurrentBankInfo() is not { BankLoad: > 0 } bank)
            return;
        // A load equal to this battle's deposit means that the bank was empty before: 5 of 5 is a
        // beginning, 5 of 12 an addition.
        var isNew = bank.BankLoad == bank.BattleDeposit;
        _wonBattleDepositText.Text = (isNew ? Texts.PiggyBankBegins : Texts.PiggyBankSaved).GetLocalized($"{bank.BattleDeposit}");
        Active = true;
        // Needs a parent with a widget, from which the gold flies to this plate.
        FlyingGain.Show(Object.Parent!.Get<Widget>()!, Icons.Get("gold"), 8, to: this);
    }
}
