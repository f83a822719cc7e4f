/*
 * Shows a text with the number of such battles, and a button or the Enter key closes it.
 */
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Explains why a battle paid nothing: the player came last too often today.</summary>
public sealed class NegativeBattlePopUp : Window
{
    private Label _why = null!;

    public override void Show()
    {
        base.Show();
        // Set at each showing rather than in Build, so that a reopened window has the current
        // count.
        _why.Text = Texts.LastTooOftenMore.GetLocalized($"{App.ActivityData.negativeBattleTimes}");
    }

    protected override void Build() => Children =
    [
        new WindowFrame(this, Texts.LastTooOften, _why = new Label(Look.Body))
        {
            Actions = [new Button(Texts.Continue, Look.Main) { Clicked = Back, TakesEnter = true }],
        },
    ];
}
