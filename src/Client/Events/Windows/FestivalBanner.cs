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

    public override void Show()
    {
        base.Show();
        _leftTime.Until = ServerDate.Parse(App.ActivityData.battlefieldVfxActivity?.endDate);
    }

    protected override void Build() =>
        Children = [new WindowFrame(this, Texts.Festival, _leftTime, new Label(Texts.FestivalWords, Look.Body)) { Width = 900 }];
}
