using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>Piggy bank news after a battle: a new bank, the first gold in it, or a full bank. Other savings only get a short
/// line.</summary>
public sealed class PiggyBankBattleReward : Panel
{
    private static readonly Vector2 _place = new(-187, 0);

    private readonly Image _pig = new(new("places/bank")) { Position = _place, Size = new(54), StopsPointer = false };
    private readonly Label _wonBattleDepositText = new(Look.Strong)
    {
        Anchor = Anchor.Fill, Margins = new(84, 0, 16, 0), Align = Anchor.Left, Wraps = false,
    };
    private readonly DiamondSpreadManager _diamonds;
    private bool _newBank;
    private bool _filledBank;
    private int _battleDeposit;

    public PiggyBankBattleReward() : base(Look.GoldPlate)
    {
        (Size, Active, StopsPointer) = (new(460, 72), false, false);
        Children =
        [
            _pig, _wonBattleDepositText,
            new Button(new ButtonStyle(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill, Clicked = () => Clicked?.Invoke() },
            _diamonds = new DiamondSpreadManager { CircleCenter = new(0, 220), FinalTarget = _place, Collected = () => _pig.Zoom = 1.3f },
        ];
    }

    public Action? Clicked { get; set; }

    /// <summary>Returns false when there is no news.</summary>
    public bool Show()
    {
        if (App.PiggyBankManager is not { HasNewsOfBattle: true } manager || manager.GetCurrentBankInfo() is not { } bank)
            return false;
        (_newBank, _filledBank, _battleDeposit) = (bank.BankLoad <= bank.BattleDeposit, bank.IsFull, bank.BattleDeposit);
        Active = true;
        ShowMessage();
        return true;
    }

    /// <summary>Shows the next message; returns false when there is none. The last one stays as a button to the bank.</summary>
    public bool Finish()
    {
        if (!_newBank)
            return false;
        _newBank = false;
        ShowMessage();
        return true;
    }

    protected override void OnFrame() => _pig.Zoom = Maths.MoveTowards(_pig.Zoom, 1, Clock.UnscaledDelta * 2);

    private void ShowMessage()
    {
        _wonBattleDepositText.Text = _newBank ? Texts.PiggyBankBegins
            : _filledBank ? Texts.PiggyBankFull
            : Texts.PiggyBankSaved.GetLocalized($"{_battleDeposit}");
        _diamonds.Active = !_newBank;
    }
}
