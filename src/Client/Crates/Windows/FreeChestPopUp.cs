/*
 * Shows a crate with its title and leaves the opening to ChestOpeningView: SetUp offers the crate
 * to the base window, Fill displays it, the button goes through Back, and Claim asks the view for
 * the free crate.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Offers a free second crate during an event, with the same contents as the first.</summary>
public sealed class FreeChestPopUp : ClaimWindow<ChestData>
{
    private readonly ChestOpener _chest = new() { Position = new(0, -20), Size = new(420, 340), Yaw = 205 };
    private WindowFrame _frame = null!;

    public void SetUp(ChestData chest) => Offer(chest);

    public void ClaimFreeChest() => Back();

    protected override void Build() => Children =
    [
        _frame = new WindowFrame(this, "", new Label(Texts.FreeCrate, Look.Note) { Align = Anchor.Centre }, new Widget { Height = 400 })
        {
            Width = 760, Actions = [new Button(Texts.Open, Look.Claim) { Clicked = ClaimFreeChest, TakesEnter = true }],
        },
        _chest,
    ];

    protected override void Fill(ChestData chest)
    {
        _frame.Title = chest.Title;
        _chest.Show(chest);
    }

    /// <summary>
    /// Without a screen manager there is no view to ask, and the claim does nothing.
    /// </summary>
    protected override void Claim(ChestData chest) => App.ScreenManager?.Take<ChestOpeningView>().FreeChestItemGet();
}
