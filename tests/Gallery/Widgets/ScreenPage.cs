/*
 * Opens a sample battle screen with a top bar, three tabs and a main button. Open appends the
 * nested Sample window, whose Build makes the tabs from MakePage and then lists frame, tabs, pages
 * and button as its children.
 */
using Duskroll.Engine.Interface;
using Duskroll.Gallery.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>A full-screen window: bar, tabs with their pages, and the main action at the lower right.</summary>
public sealed class ScreenPage : WindowPage
{
    public override string Name => "widgets/screen";

    protected override void Open(ScreenManager manager) => manager.AppendNewWindow(new Sample());

    private sealed class Sample : Window
    {
        protected override void Build()
        {
            // Tournament gets a badge but no page.
            var tabs = new TabBar(
                new Tab("Solo", MakePage("Team Battle", "Free for All", "Conquest")),
                new Tab("Squad", MakePage("Team Battle")),
                new Tab("Tournament") { Badge = { IsOn = true } });
            (tabs.Anchor, tabs.Position) = (Anchor.Top, new(0, -130));
            var screen = new ScreenFrame(this, "Battle", Purse.Fuel, Purse.Silver, Purse.Gold);
            screen.Bar.ShowSubject("Bramble Mk II", "Tier 4 · All-rounder");
            Children = [screen, tabs, tabs.Pages, new MainButton("Battle") { Note = "Team Battle · 1 fuel" }];
        }

        /// <summary>
        /// The picture's path comes from the name: "Free for All" becomes "modes/free-for-all", so
        /// renaming a mode also changes which picture is loaded.
        /// </summary>
        private static HorizontalLayout MakePage(params string[] modes) => new()
        {
            Anchor = Anchor.Centre, Position = new(0, 20), Spacing = 30, Stretch = false, Align = Anchor.Bottom,
            Children =
            [
                .. modes.Select(
                    (name, i) => new Poster(new("modes/" + name.ToLowerInvariant().Replace(' ', '-')), name, "Destroy enemy tanks.")
                    {
                        // Position alone decides the state: the first poster is larger and chosen,
                        // the third locked. Squad has one mode and thus no locked poster.
                        Size = i == 0 ? new(600, 604) : new(552, 556), IsChosen = i == 0, IsLocked = i == 2,
                    }),
            ],
        };
    }
}
