using Duskroll.Engine.Interface;

namespace Duskroll.Garage.Windows;

/// The garage: the chosen tank, who plays, what they own, and the ways to everything else.
public sealed partial class GarageScreen : Widget
{
    public Action? BattleClicked { get; set; }

    /// Shows a tank's name, class and what it can do.
    public void ShowTank(string name, string kind, ReadOnlySpan<(string Name, float Part, float Gain, string Value)> values)
    {
        (_tankName.Text, _tankKind.Text) = (name, kind);
        for (var i = 0; i < _values.Length; i++)
        {
            _values[i].Active = i < values.Length;
            if (i < values.Length)
                _values[i].Show(values[i].Name, values[i].Part, values[i].Gain, values[i].Value);
        }
    }

    /// The time until the next crate is there.
    public void ShowDelivery(string timeLeft) => _delivery.Caption = timeLeft;

    /// What a battle costs and which one it will be, below the main button.
    public void ShowBattle(string mode) => _battle.Note = mode;
}
