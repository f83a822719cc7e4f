using Duskroll.Server.Routes;
using Tasks = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Accounts;

public sealed class CutLineTests : AccountServerTest
{
    /// <summary>Players whose connection breaks during purchases have received exactly what they paid for.</summary>
    [Fact]
    public void NobodyPaysForNothingWhenHisLineIsCut()
    {
        var counts = Tasks.WhenAll(
            Enumerable.Range(0, 60).Select(i => Tasks.Run(async () => await CutLines.BuyUntilCut(Server, new Random(i)))))
            .GetAwaiter().GetResult();
        Assert.All(counts, count => Assert.Equal(count.Paid, count.Got));
        Assert.Contains(counts, count => count.Paid > 0);
    }

    /// <summary>The player's game has signed in again, and could have fetched the account before this request changes it.</summary>
    [Fact]
    public void ARequestOfAReplacedConnectionIsRefused()
    {
        LeaveContext();
        var (former, _) = SilentClient.Enter(Server);
        var held = HoldAnswers(Server, former.AccountId);
        var late = former.Handle(UserHandler.ViewPurchaseReward, []).AsTask();
        SilentClient.Enter(Server, id: former.AccountId);
        held.Set();
        Assert.NotNull(late.GetAwaiter().GetResult()["error"]);
    }
}
