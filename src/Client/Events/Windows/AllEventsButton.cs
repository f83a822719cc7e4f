using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>The last tile of the strip, which opens the posters of all events.</summary>
[HomePart(HomeEdge.EventStrip, int.MaxValue)]
public sealed class AllEventsButton() : HomeButton("events", Texts.AllEvents)
{
    protected override void Open(ScreenManager menus) => ActivityPopUp.Open();

    protected override void Refresh(LocalProfile profile) =>
        SetNote(Texts.EventsOn.GetLocalized($"{Host.Current.Scenes.Find<ScrollViewGuideWindow>()?.Count ?? 0}"));
}
