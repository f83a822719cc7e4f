using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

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
}
