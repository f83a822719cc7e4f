/*
 * Announces the festival with a banner and, on a click, with a small pop-up of its own in place of
 * the poster. Both read the same activity data and drop the end time when the activity is off. The
 * pop-up brings itself up to date when it is shown and when its countdown ends.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Core.Clocks;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Banner for the festival, when tanks in battles carry lights.</summary>
[HomePart(HomeEdge.Event, 170)]
public sealed class FestivalBanner() : EventBanner("festival", Texts.Festival)
{
    /// <summary>
    /// Battles is 0 without a profile, so the banner also stays away until there is one.
    /// </summary>
    public override bool IsThere => Battles >= FewBattles && Activities.IsBattlefieldVfxActivity;

    public override DateTime? Start => ServerDate.Parse(Activities.battlefieldVfxActivity?.startDate);

    public override string Words => Texts.FestivalWords;

    public override string Verb => Texts.ToBattle;

    public override void Refresh(LocalProfile profile) =>
        Time.Until = IsThere ? ServerDate.Parse(Activities.battlefieldVfxActivity?.endDate) : null;

    public override void GoOn() => App.ScreenManager?.OpenLevelSelect();

    protected override void Open() => App.ScreenManager?.AppendWindow(App.ScreenManager!.Take<FestivalActivityPopUp>());
}

/// <summary>Describes the festival and its time left.</summary>
public sealed class FestivalActivityPopUp : Window
{
    private readonly TimeChip _leftTime = new() { Words = Ui.Texts.TimeLeft };
    private readonly Label _words = new(Look.Body);

    public override void Show()
    {
        base.Show();
        ShowState();
    }

    protected override void Build()
    {
        // When the time runs out while the window is open, this replaces the description with the
        // notice that the event is over.
        _leftTime.Time.Ended = ShowState;
        Children = [new WindowFrame(this, Texts.Festival, _leftTime, _words) { Width = 900 }];
    }

    private void ShowState()
    {
        // Read once, so that the time and the text can't contradict each other.
        var isOn = App.ActivityData.IsBattlefieldVfxActivity;
        _leftTime.Until = isOn ? ServerDate.Parse(App.ActivityData.battlefieldVfxActivity?.endDate) : null;
        _words.Text = isOn ? Texts.FestivalWords : Texts.EventIsOver;
    }
}
