using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Explains why the player was removed from a battle: the tank stood still for too long.</summary>
public sealed class OnHookPopUp : Window
{
    protected override void Build() => Children =
    [
        new WindowFrame(this, Texts.StoodStill, new Label(Texts.StoodStillMore, Look.Body))
        {
            Actions = [new Button(Texts.Continue, Look.Main) { Clicked = Back, TakesEnter = true }],
        },
    ];
}
