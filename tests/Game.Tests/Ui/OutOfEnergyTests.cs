using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

public sealed class OutOfEnergyTests : WindowTest
{
    /// Each way to more fuel brings what it says, on the server too, and then nothing stands between him and his battle.
    [Theory]
    [InlineData("50")]
    [InlineData("Use it")]
    public void WhoIsOutOfFuelGetsMore(string way)
    {
        Change(player => player.User.energy = 0);
        Fetch();
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        Press(way);
        if (Host.Scenes.Find<PopUpCustomButton>() is { } yes)
            Press(yes.Get<Button>()!);
        var player = App.UserProfile!;
        Assert.True(player.HasEnoughEnergy(1));
        Assert.True(Kept().energy > 0 || Kept().freeEnergyEndingDate > App.ServerTime);
        Frames(60, 0.05);
        Assert.False(Manager.Take<OutOfEnergy>().Active);
    }

    /// The wait is the one for the battle that he wants, not for a fixed amount.
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    public void TheWaitLastsUntilTheBattleCanBePaid(int cost)
    {
        Change(player => player.User.energy = 0);
        Fetch();
        OutOfEnergy.Open(cost);
        Frames(30, 0.02);
        var wait = Manager.Take<OutOfEnergy>().Object.GetAllBelow<Countdown>()[0];
        Assert.Equal(App.UserProfile!.GetRechargeEnergyTime(cost), wait.Until);
    }
}
